/*
 * Checks when an action on a held entity goes on, moves its entity or ends. Lift puts an oak in
 * hand with a chosen action, the tests then raise a click, open a window or announce a location
 * load, and LetGo clears up. The outcome is read from the selected entity and its position, or
 * from a story written by the start and end observers.
 */
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/city/placement/support/StatesCity.h"

using enum MoveEntityAction;

namespace {

class ActionRulesTest : public StatesCity {
 protected:
  static constexpr int oak = 1010;
  static constexpr Vector2i start{50, 94}, elsewhere{57, 95};

  // Something that is being placed or moved.
  EntityBehaviour& Lift(MoveEntityAction action) {
    // The entity is stored before its behaviour is made and the action starts, and only a move
    // from the warehouse marks it so.
    held = Make(oak, start);
    held->SetStored(action == MovingFromWarehouse);
    auto& behaviour = Places().InitNewBehaviour(*held);
    held->IsometricData->StartAction(action);
    return behaviour;
  }
  // The entity is freed last, after a frame has passed since its view was destroyed.
  void LetGo() {
    Actions().CancelCurrentAction();
    held->DestroyView();
    Step();
    held.reset();
  }

  std::unique_ptr<Entity> held;
};

TEST_F(ActionRulesTest, ATapElsewhereMovesOrEndsWhatIsInHand) {
  enum Tapped { Itself, Other, Ground };
  struct Case {
    InputMode mode;
    MoveEntityAction action;
    Tapped tapped;
    const char* outcome;
  };
  for (auto [mode, action, tapped, outcome] : {
           Case{InputMode::Standard, Moving, Itself, "stays"},
           {InputMode::Standard, Moving, Other, "ends"},
           {InputMode::Standard, Moving, Ground, "moves"},
           {InputMode::Standard, FromItem, Other, "ends"},
           {InputMode::Standard, Placing, Other, "moves"},
           {InputMode::Standard, MovingFromWarehouse, Other, "moves"},
           {InputMode::Building, Moving, Itself, "stays"},
           {InputMode::Building, Moving, Other, "stays"},
           {InputMode::Building, Moving, Ground, "moves"},
           {InputMode::Building, Placing, Other, "moves"},
       }) {
    if (mode == InputMode::Building) MapInput().OnBuildingModeOn();
    EntityBehaviour& behaviour = Lift(action);
    // A tap on the ground is a click without an object.
    Component* object = tapped == Itself ? &behaviour : tapped == Other ? &Find(ReadyHouse) : nullptr;
    MapInput().OnMapClick.Raise(object, elsewhere);
    bool isRunning = Actions().SelectedEntity.Get() == &behaviour;
    bool hasMoved = held->IsometricData->Position() == elsewhere;
    // Ending outranks moving: once the behaviour is no longer selected, its position doesn't
    // count.
    EXPECT_STREQ(!isRunning ? "ends" : hasMoved ? "moves" : "stays", outcome) << int(mode) << " " << int(action) << " " << tapped;
    LetGo();
    MapInput().OnBuildingModeOff();
  }
}

TEST_F(ActionRulesTest, WhateverElseBeginsEndsTheAction) {
  std::string story;
  Actions().EntityStartMoveObservable().On(this, [&](const EntityMoveData& move) { story += fmt::format("{} ", NameOf(move.MoveAction)); });
  Actions().EntityEndMoveObservable().On(
      this, [&](const EntityFinishMoveData& move) { story += fmt::format("{}{} ", move.IsApplied ? "+" : "-", NameOf(move.MoveAction)); });
  auto& house = *Find(EarningHouse).Entity;

  house.IsometricData->StartMoving();
  // Lifting the oak interrupts the house, so its end, written with a minus for not applied, stands
  // between the two starts.
  Lift(Placing);
  EXPECT_EQ(story, "Moving -Moving Placing ") << "the end is told before the new start";
  LetGo();

  story.clear();
  house.IsometricData->StartMoving();
  // With this flag a window leaves the move running; without it the next window cancels the move.
  house.IsometricData->AllowWindows = true;
  MessageWindow::MakeOkMessage("A question that belongs to it");
  Run(1);
  EXPECT_EQ(story, "Moving ");
  house.IsometricData->AllowWindows = false;
  MessageWindow::MakeOkMessage("Another one");
  Run(1);
  EXPECT_EQ(story, "Moving -Moving ");
  UIController::Instance()->WindowManager().CloseAllWindows();
  Run(1);

  story.clear();
  house.IsometricData->StartMoving();
  // Only the event is raised, no location is loaded, and that alone must end the move.
  Maps().Map->OnLocationStartLoad.Raise("def", false);
  EXPECT_EQ(story, "Moving -Moving ");
  EXPECT_EQ(Actions().EntityAction, None);
}

}  // namespace
