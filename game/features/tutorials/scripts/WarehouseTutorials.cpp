/*
 * Leads to a recipe in its workshop, to a thing in the warehouse or to a building with a new skin.
 * Most scripts read the city in the constructor and lay down all their steps there.
 * RateAppPlaceFromWarehouseTutorial goes on planning while it runs: FindRoom remembers the entity
 * in hand when the accept step starts, AfterPlacing uses it to add the last steps, and End passes
 * on to the callback of the caller.
 */
#include "game/features/tutorials/scripts/WarehouseTutorials.h"

#include "game/base/RequestResult.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/LocationBuildingData.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceFinder.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/EntityTutorEngine.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/tutorials/steps/MapTooltipSteps.h"
#include "game/features/warehouse/WarehouseWindow.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr const char* OBSTACLES = "Prefabs/UI/Windows/RemoveObstaclesWindow";

EntityActionManager& Actions() { return *MapController::Instance()->EntityActionManager; }

// Takes the result by value, since a coroutine can outlive the variables of its caller.
// AfterPlacing relies on copies sharing one outcome: one copy is set by a handler, another is
// polled here.
Routine Until(RequestResult<> result) {
  while (!result.Done()) co_await NextFrame();
}

std::shared_ptr<TutorialAssistData> SkippableWords(const char* key, HoleType hole, const char* portrait = "") {
  auto words = Pieces::Words(key, AssistDataPosition::Top, hole, portrait);
  words->SkipTutorialEnabled = true;
  return words;
}

}  // namespace

// Finds the workshop, leads to it and then points at the recipe in its window. A recipe that is
// not available leaves the script empty.
CraftTutorial::CraftTutorial(const CraftData& craftData) {
  if (!craftData.IsAvailable()) return;
  EntityTutorEngine engine;
  engine.entityId = craftData.entityId;
  engine.location = MapController::Instance()->Map->CurrentLocation->id;
  auto* workshop = dynamic_cast<BuildingEntity*>(engine.FindExisting());
  // The search began in the current location. If it found nothing there, the limit is lifted for
  // Run and for the second search below.
  if (!workshop) engine.location = {};
  // The window of another workshop has no such recipe: an ingredient of one is often the product of another.
  auto window = CraftEntity::WindowPath(DataBaseController::Instance().GetNonNullEntityData(craftData.entityId));
  // With the window of this very workshop open, no way is needed; the window must only be kept
  // from closing.
  if (Windows().IsEntityWindowInQueueOrOpen(window, craftData.entityId)) {
    CloseWindowsAutomaticly = false;
  } else {
    ReplaceTutorial(engine.Run());
    if (!workshop) workshop = dynamic_cast<BuildingEntity*>(engine.FindExisting());
    // The recipe step makes sense only if the way ends at a workshop that can be opened. One still
    // being built, or lying in the warehouse, gets the way alone.
    bool leadsInside = workshop && workshop->IsBuildingFinished() && !workshop->Stored();
    if (IsEmpty() || !leadsInside) return;
  }
  Step(Pieces::InWindow(window, craftData.id));
}

ItemTutorial::ItemTutorial(int itemId) { ReplaceTutorial(ResourceTutorial(ResourceType(AwardType::item, itemId), false)); }

PlaceFromWarehouseTutorial::PlaceFromWarehouseTutorial(int entityId) {
  auto words = SkippableWords("", HoleType::Arrow);
  // Composed by a function because the text contains the name of the entity, which a fixed key
  // could not carry.
  words->DescFunc = [entityId] { return Localization::LocEx("#WAITS_IN_WAREHOUSE", Localization::GetEntityName(entityId)); };
  Step(HudTutorialStep::Create(HudBehaviour::WAREHOUSE_BUTTON_WAY, true), words);
  Step(Pieces::InWindow(WarehouseWindow::TEMPLATE_PATH, entityId), SkippableWords("#BINGO_TUTORIAL_8", HoleType::Hand));
}

// Borrows the two steps of the plain script and adds a third, which waits for the placement to be
// accepted.
RateAppPlaceFromWarehouseTutorial::RateAppPlaceFromWarehouseTutorial(int entityId, std::function<void()> onEnd) : onEnd(std::move(onEnd)) {
  AddSteps(PlaceFromWarehouseTutorial(entityId).CurrentSteps());
  // Asked anew at each call: nothing has been taken out of the warehouse yet while the script is
  // being built.
  auto inHand = [] { return Actions().SelectedEntity ? Actions().SelectedEntity->Entity.Get() : nullptr; };
  auto& accept = Step(std::make_shared<TStepActionWithObject>(inHand, MoveActionTutorialType::accept));
  accept.OnStart.On(&accept, [this, &accept] {
    // Only now is the entity in hand, so this cannot be done in the constructor.
    FindRoom();
    // Whatever lies there has to be cleared first, and that window asks for it.
    UIController::Instance()
        ->WindowManager()
        .EnqueredWindowObservable()
        .TakeUntil(accept.EndStepObservable())
        .On(&accept, [&accept](const std::string& path) {
          // Finishing here lets AfterPlacing run with the obstacle window queued or open. The
          // check keeps a step that has already ended from being finished twice.
          if (path == OBSTACLES && !accept.IsFinished()) accept.Finish();
        });
  });
  accept.OnFinished.On(this, [this] { AfterPlacing(); });
}

void RateAppPlaceFromWarehouseTutorial::FindRoom() {
  // Kept in a field because the selection may have changed by the time AfterPlacing asks whether
  // the same entity is still in hand.
  entity = Actions().SelectedEntity;
  if (!entity || !entity->Entity) return;
  auto& place = *entity->Entity->IsometricData;
  place.Move(EntityPlaceFinder(*MapController::Instance()->Map).Search(*entity->Entity, place.Position(), 300), true);
}

// Adds steps to the running script: first the question about obstacles, if it was asked, then the
// wait for the workers.
void RateAppPlaceFromWarehouseTutorial::AfterPlacing() {
  auto& windows = Windows();
  if (windows.IsWindowInQueueOrOpen(OBSTACLES)) {
    // The window may only be queued so far, and it has to open before its closing can be awaited.
    Step(std::make_shared<WaitWindowOpen>(OBSTACLES));
    auto& question = Step(std::make_shared<CloseWindowStep>(OBSTACLES));
    question.CanPass = false;
    question.OnFinished.On(this, [this, &windows] {
      // Still in hand means that it was not placed, so there are no workers to wait for. Another
      // window also ends the script here.
      bool isStillInHand = entity && entity == Actions().SelectedEntity;
      if (windows.IsAnyWindowInQueueOrOpen() || isStillInHand) TutorialController::Instance()->EndCurrentTutorial();
    });
  }
  if (!entity) return;
  RequestResult<> settled;
  // Subscribed before the step begins: if the animation ends while the question is still on
  // screen, the result is already done and the wait is over at once.
  entity->EntityView->OnWorkersAnimEnd.On(this, [settled] { settled.OnResult({}); });
  Step(std::make_shared<RoutineStep>([settled]() -> Routine { return Until(settled); }));
}

void RateAppPlaceFromWarehouseTutorial::End() {
  // Emptying the field first makes sure that a second End does not call back again.
  if (auto call = std::exchange(onEnd, nullptr)) {
    auto isFree = Windows().NoWindowsInQueueOrOpenRxProperty().Where([](bool free) { return free; });
    // The controller is the subscriber and the callback is copied, because this script may be gone
    // before the screen is free.
    isFree.First().On(&*TutorialController::Instance(), [call](bool) { call(); });
  }
  BaseTutorial::End();
}

// A building that stands here is tapped, and one that stands elsewhere is shown in a window.
// Otherwise the way goes through the warehouse, with other words for an unfinished building than
// for a stored or missing one.
ShowNewSkinTutorial::ShowNewSkinTutorial(int entityId) {
  auto* building = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(entityId, false));
  bool isUnfinished = building && !building->IsBuildingFinished();
  bool stands = building && !building->Stored() && !isUnfinished;
  auto& here = *MapController::Instance()->Map->CurrentLocation;
  if (stands && building->Location == here.id) {
    Step(Pieces::Tap(*building));
  } else if (stands) {
    // The building is held by a Ref and tested when the step runs, as it may have disappeared
    // since the planning.
    Step(Pieces::Do([building = Ref(building)] {
      LocationBuildingData data{building, LocationBuildingMode::NewSkin};
      if (building) Windows().AddWindowToQueue(LocationBuildingData::TEMPLATE_PATH, data);
    }));
  }
  // In an expedition there are no warehouse steps, so a building that does not stand anywhere
  // leaves the script empty.
  if (stands || here.isExpedition) return;
  Step(HudTutorialStep::Create(HudBehaviour::WAREHOUSE_BUTTON_WAY, true),
       SkippableWords("#SKIN_TUTOR_GUIDE_1_MOBILE", HoleType::Arrow, "alice"));
  Step(Pieces::InWindow(WarehouseWindow::TEMPLATE_PATH, entityId, TutorialStepInfo::alternative),
       SkippableWords(isUnfinished ? "#SKIN_TUTOR_GUIDE_3_MOBILE" : "#SKIN_TUTOR_GUIDE_2_MOBILE", HoleType::Hand, "alice"));
}
