/*
 * Keeps the record of the entity in the player's hand and decides what a tap, a window, a change
 * of mode or a new location does to it. StartAction notes the entity and subscribes to its
 * isometric data; when that reports an end, FinishAction clears the record and tells the listeners
 * of the end stream. Interruptions therefore mostly call ApplyAction or CancelAction on the data
 * instead of touching the record. The static functions hold back windows and new things with a
 * routine that looks again every frame until the hand is free.
 */
#include "game/city/placement/EntityActionManager.h"

#include "engine/input/Input.h"
#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/IntRect.h"
#include "game/city/map/MapController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/Localization.h"
#include "game/net/NetworkController.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/ITutorials.h"
#include "game/ui/JourneyScreen.h"
#include "game/ui/MessageController.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

using enum MoveEntityAction;
using Hand = WindowManager::Hand;

namespace {

InputManagerMiddleMan& MapInput() { return *MainController::Instance()->InputManager; }
// Nothing is checked on the way, so callers test the reference before they ask for its place.
EntityIsometricData& PlaceOf(const Ref<EntityBehaviour>& behaviour) { return *behaviour->Entity->IsometricData; }
bool IsOfRow(MoveEntityAction action) { return action == ContinuousPlacingCore || action == ContinuousSelecting; }
void Say(const char* textKey) { MessageController::Instance()->DoCanvasMessage({0, 0}).SetText(Localization::Loc(textKey), Color::White); }
bool IsOverTrees(const Ref<EntityBehaviour>& behaviour) { return !ObstacleEntity::Under({behaviour->Entity.Get()}).empty(); }
std::string NameIn(const Ref<EntityBehaviour>& behaviour) { return behaviour ? behaviour->Object().name : "none"; }

EntityActionManager* CurrentActions() {
  auto maps = MapController::Instance();
  return maps ? maps->EntityActionManager.get() : nullptr;
}

bool IsBusy(const EntityActionManager& actions) { return actions.SelectedEntity || GreatMoment::IsOn(); }

// A journey closes the last window, too. What waits for that has its time where the player arrives.
bool MustWait(const EntityActionManager& actions) { return JourneyScreen::IsUp || IsBusy(actions); }

bool IsAnyWindowOpen() {
  auto ui = UIController::Instance();
  return ui && ui->WindowManager().IsAnyWindowOpen();
}

// Whoever has asked first comes first.
struct Turn {
  // Counts the routines that wait. WhenHandIsFree reads it, so a new request lines up behind them
  // even if the hand is already free at that moment.
  static inline int waiting = 0;

  Turn() { ++waiting; }
  ~Turn() { --waiting; }
};

// The two differ while a window is open: with a full hand, this one lets an answer open on top of
// it, while the next one goes on waiting, even with a free hand.
bool MustWaitForWindow(const EntityActionManager& actions) { return MustWait(actions) && !IsAnyWindowOpen(); }
bool MustWaitForMap(const EntityActionManager& actions) { return MustWait(actions) || IsAnyWindowOpen(); }

// In a row one piece follows the other within a frame. The tap that frees his hand wasn't for what opens then.
Routine OpenWhenFree(Ref<EntityActionManager> actions, Callback<> open, std::function<bool(const EntityActionManager&)> mustWait) {
  {
    // The inner scope ends the turn before open() runs. Otherwise a callback that calls
    // WhenHandIsFree would find its own turn still counted and wait without need.
    Turn turn;
    // At least one frame passes, even if the hand is free. The manager is tested anew each time,
    // because it may be gone when the routine wakes up.
    do co_await NextFrame();
    while (actions && (mustWait(*actions) || Input::WasReleased()));
  }
  // If the manager has gone in the meantime, the callback is dropped without being run.
  if (actions) open();
}

// Whoever leaves the game with a moved house in his hand finds it where he has brought it.
class LeavingWithFullHand : public Component {
 public:
  void OnApplicationPause(bool paused) override {
    auto* actions = CurrentActions();
    if (!paused || !actions || !actions->SelectedEntity || ITutorials::Current().IsActive()) return;
    // SetDownMoved applies nothing but Moving, so something new isn't placed by leaving. Over
    // trees it is skipped, as it would ask a question while the game is in the background. The
    // batch is sent at once in either case, since a paused app may never run again.
    if (!IsOverTrees(actions->SelectedEntity)) actions->SetDownMoved();
    NetworkController::Instance()->SendCurrentBatch();
  }
};

}  // namespace

std::string EntityMoveData::ToString() const {
  return fmt::format("{} {}; continuousSelecting: {}", NameOf(MoveAction), NameIn(EntityBehaviour), IsContinuousSelecting);
}

std::string EntityFinishMoveData::ToString() const {
  return fmt::format("{} {} applied: {}; continuousSelecting: {}", NameOf(MoveAction), NameIn(EntityBehaviour), IsApplied,
                     IsContinuousSelecting);
}

EntityActionManager::EntityActionManager() {
  auto& windows = Windows();
  windows.OnWindowOpened.On(this, &EntityActionManager::OnWindowOpened);
  // The window manager keeps this function, perhaps longer than this object lives. The reference
  // tells when it is gone, and the hand then counts as free.
  windows.PlayersHand = [self = Ref(this)] { return self ? self->PlayersHand() : Hand::Free; };
  MapInput().OnInputModeChanged.On(this, &EntityActionManager::OnInputModeChanged);
  MapController::Instance()->Map->OnLocationStartLoad.On(this, [this](const std::string&, bool) { CancelCurrentAction(); });
  MapController::Instance()->Object().Add<LeavingWithFullHand>();
}

void EntityActionManager::StartAction(EntityBehaviour& entity, MoveEntityAction action, bool isContinuousSelecting) {
  // Must come before the new entity is noted, or it would cancel that one. In a row the earlier
  // pieces keep their action while the next one starts.
  if (SelectedEntity && !IsOfRow(action)) PlaceOf(SelectedEntity).CancelAction();
  SelectedEntity = &entity;
  EntityAction = action;
  auto onFinish = [this](bool applied, MoveEntityAction finished, const Ref<EntityBehaviour>& moved) {
    FinishAction(moved, finished, applied, false);
  };
  // One entry for each running action: a row of three pieces has three, and each can end by
  // itself.
  finishes.emplace_back(&entity, PlaceOf(&entity).OnMoveActionFinish.On(this, onFinish));
  // Needs EntityAction to be set already, because UpdateView hands it to the views. FinishAction
  // keeps the same order with None.
  UpdateNearestView(&entity);
  clicks.End();
  clicks = MapInput().OnMapClick.On(this, &EntityActionManager::OnMapClick);
  entityStartMoveSubject.Next({&entity, action, isContinuousSelecting});
}

// The entity comes by value for a reason: FinishCurrentAction passes SelectedEntity itself, which
// is cleared below, and a reference would be empty before the views and listeners get it.
void EntityActionManager::FinishAction(Ref<EntityBehaviour> entity, MoveEntityAction action, bool applied, bool isContinuousSelecting) {
  clicks.End();
  // Ends the subscription of this entity and of those that no longer exist. If B finishes in a row
  // of A, B and C, then A and C are still listened to.
  std::erase_if(finishes, [&](auto& finish) {
    if (finish.first && finish.first != entity) return false;
    finish.second.End();
    return true;
  });
  SelectedEntity = nullptr;
  EntityAction = None;
  UpdateNearestView(entity);
  entityEndMoveSubject.Next({entity, action, applied, isContinuousSelecting});
}

// Closes the record without applying or cancelling anything on the entity. The action comes from
// its data, since EntityAction can differ for the first piece of a row.
void EntityActionManager::FinishCurrentAction(bool applied, bool isContinuousSelecting) {
  if (SelectedEntity) FinishAction(SelectedEntity, PlaceOf(SelectedEntity).Action, applied, isContinuousSelecting);
}

void EntityActionManager::CancelCurrentAction() {
  if (SelectedEntity) PlaceOf(SelectedEntity).CancelAction();
}

bool EntityActionManager::SetDownMoved() {
  if (!SelectedEntity) return true;
  // Kept as a reference, because SelectedEntity may be empty after ApplyAction, when the last line
  // still needs the data.
  auto& place = PlaceOf(SelectedEntity);
  // A house turned on the spot has the same position but another direction, so it counts as
  // changed and is applied.
  bool isAsBefore = place.Position() == place.OldPosition && place.Direction() == place.OldDirection;
  if (place.Action == Moving && isAsBefore) return place.CancelAction(), true;  // the server has nothing to hear
  if (place.Action == Moving) {
    bool fits = place.CanBePlaced();
    place.ApplyAction();
    if (!fits) Say("#PUT_BACK");
  }
  return !place.AllowWindows;
}

void EntityActionManager::WhenHandIsFree(Callback<> open) {
  auto* actions = CurrentActions();
  if (!actions || (!MustWait(*actions) && Turn::waiting == 0)) return open();
  MainController::Instance()->Start(OpenWhenFree(actions, std::move(open), MustWait));
}

bool EntityActionManager::MayAnswer() {
  auto* actions = CurrentActions();
  return !actions || !IsBusy(*actions) || IsAnyWindowOpen();
}

void EntityActionManager::OverWindowOrWhenHandIsFree(Callback<> open) {
  // Without a manager MayAnswer is true, so the routine below gets one that exists. Turns aren't
  // looked at here: an answer may overtake windows that are waiting.
  if (MayAnswer()) open();
  else MainController::Instance()->Start(OpenWhenFree(CurrentActions(), std::move(open), MustWaitForWindow));
}

void EntityActionManager::Tell(const std::string& answer) {
  OverWindowOrWhenHandIsFree(Callback<>::OfValues([answer] {
    if (UIController::Instance()) MessageWindow::MakeOkMessage(answer);  // an error screen has no windows
  }));
}

void EntityActionManager::IntoFreeHand(Callback<> take) {
  MainController::Instance()->Start(OpenWhenFree(CurrentActions(), std::move(take), MustWaitForMap));
}

void EntityActionManager::UpdateNearestView(const Ref<EntityBehaviour>& underAction) {
  if (!underAction || !underAction->Entity->Data->mapData.smartConnectionId) return;
  UpdateView(underAction->Entity.Get());
  auto& place = PlaceOf(underAction);
  auto& grid = MapController::Instance()->Map->Grid;
  // The loops visit the cells along the four sides, without the corners, as pieces join only side
  // by side. For x from 4 to 5 and y 7, these are (3,7), (6,7), (4,6), (4,8), (5,6) and (5,8).
  // Empty cells are sorted out by UpdateView.
  IntRect cells = IntRect::Footprint(place.Position(), place.Size());
  for (int y = cells.ymin; y <= cells.ymax; ++y) {
    for (int x : {cells.xmin - 1, cells.xmax + 1}) UpdateView(grid.GetEntity({x, y}));
  }
  for (int x = cells.xmin; x <= cells.xmax; ++x) {
    for (int y : {cells.ymin - 1, cells.ymax + 1}) UpdateView(grid.GetEntity({x, y}));
  }
}

void EntityActionManager::UpdateView(Entity* entity) {
  if (!entity || !entity->EntityBehaviour || !entity->EntityBehaviour->EntityView) return;
  if (entity->Data->mapData.smartConnectionId) entity->EntityBehaviour->EntityView->UpdateView(EntityAction, true);
}

// While the player arranges the city, what he moves stays in his hand. Otherwise a tap on something else sets it down.
void EntityActionManager::OnMapClick(const Ref<Component>& mapObject, Vector2i cell) {
  if (!SelectedEntity || mapObject.Get() == SelectedEntity.Get()) return;
  MoveEntityAction action = PlaceOf(SelectedEntity).Action;  // the first piece of a row moves like any other until the row begins
  if (ITutorials::Current().IsActive() || IsOfRow(action)) return;
  if (mapObject && curInputMode == InputMode::Building && action == Moving) return;
  // A tap on another object doesn't let go of something new. Like a tap on bare ground, it brings
  // it to the tapped cell.
  bool isNew = action == MovingFromWarehouse || action == Placing;
  if (mapObject && curInputMode != InputMode::Building && !isNew) return LetGo();
  PlaceOf(SelectedEntity).Move(cell, true);
}

WindowManager::Hand EntityActionManager::PlayersHand() const {
  if (!SelectedEntity) return Hand::Free;
  // A question about the held entity is a window, too. Asking keeps OnWindowOpened from letting go
  // of the very thing that the question is about.
  return PlaceOf(SelectedEntity).AllowWindows ? Hand::Asking : Hand::Full;
}

void EntityActionManager::OnWindowOpened(BaseWindow*) {
  if (PlayersHand() == Hand::Full) LetGo();
}

// What has been moved stays where it is, unless that would ask about trees, over what the player has turned to.
void EntityActionManager::LetGo() {
  if (!SelectedEntity) return;
  // Read first, because setting the entity down may clear SelectedEntity, and the messages below
  // depend on what the action was.
  MoveEntityAction action = PlaceOf(SelectedEntity).Action;
  if (!IsOverTrees(SelectedEntity)) SetDownMoved();
  else if (action == Moving) Say("#PUT_BACK");
  // Ends what SetDownMoved hasn't: things that are new, and a house over trees, which goes back to
  // its old place. If nothing is held any more, this does nothing.
  CancelCurrentAction();
  if (action == FromItem && !IsAnyWindowOpen()) Say("#BACK_IN_WAREHOUSE");
}

void EntityActionManager::OnInputModeChanged(InputMode inputMode) {
  // Worked out before the next line overwrites the old mode.
  bool isLeaving = curInputMode == InputMode::Building && inputMode != InputMode::Building;
  curInputMode = inputMode;
  if (!isLeaving || !SelectedEntity) return;
  CancelCurrentAction();
  SelectedEntity = nullptr;
}
