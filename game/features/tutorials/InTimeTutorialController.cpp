/*
 * Starts short lessons the first time something new happens to the player, and remembers in his
 * saved variables which ones he has had. Init listens to buildings, quests, items, skins and input
 * modes; the handlers pass a key and a function that makes the lesson to TryStartOneShotTutorial.
 * That either begins at once or waits in a routine for a quiet moment, and Begin makes the lesson
 * only then. The set of keys underway keeps a lesson from being queued twice.
 */
#include "game/features/tutorials/InTimeTutorialController.h"

#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SkinsController.h"
#include "game/city/hud/AwardController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scenes/CutSceneManager.h"
#include "game/features/tutorials/scripts/FriendTownTutorials.h"
#include "game/features/tutorials/scripts/HandlingTutorials.h"
#include "game/features/tutorials/scripts/ProductionTutorials.h"
#include "game/features/tutorials/scripts/StickerbookTutorials.h"
#include "game/features/tutorials/scripts/WarehouseTutorials.h"
#include "game/features/warehouse/WarehouseWindow.h"
#include "game/profile/ClientVars.h"
#include "game/profile/EventManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr int farm = 45, firstCrop = 1, wheat = 106, questFirstHarvest = 3007, questStartProductionTutor = 1051,
              questBuildFortuneWheel = 10135;

constexpr double joy = 2;                 // seconds in which the player may be glad of what he has got
constexpr std::chrono::seconds rest{30};  // from lessons

TutorialController& Runner() { return *TutorialController::Instance(); }

bool IsSomethingBurning() {
  return std::ranges::any_of(MapController::Instance()->Map->Entities(),
                             [](auto& one) { return one && one->HasState(EntityStateType::Disastering); });
}

// The player is in his own city, and nothing else wants him.
bool IsQuiet() {
  bool isBusy = Windows().IsAnyWindowInQueueOrOpen() || Runner().IsAnyTutorOpenOrInQueue() || CutSceneManager::Current()->IsPlaying() ||
                AwardController::IsShowing() || GreatMoment::IsOn();
  auto& maps = *MapController::Instance();
  bool isAway = maps.Map->IsFriend || maps.Map->CurrentLocation->id != maps.GetHomeLocation(false) ||
                MainController::Instance()->LoaderManager().IsLoading();
  bool isArranging = maps.EntityActionManager->EntityAction != MoveEntityAction::None ||
                     MainController::Instance()->InputManager->InputMode() != InputMode::Standard;
  return !isBusy && !isAway && !isArranging && !IsSomethingBurning();
}

}  // namespace

std::string InTimeTutorialController::MakePath(const std::string& key) {
  // Reading and writing both build their name here. Changing it for a key would make players who
  // have had that lesson see it again.
  bool isBare = key == KEY_BINGO_COLLECT_TUTOR || key == KEY_PRODUCTION_TUTOR || key == KEY_BINGO_SHOW_TUTOR;
  return isBare ? key : "ONESHOT." + key;
}

// A variable that was never saved reads as 0, so the lesson counts as not yet had.
bool InTimeTutorialController::IsCompleted(const std::string& key) { return Player::Vars().GetVar(MakePath(key), 0) == 1; }
void InTimeTutorialController::SetCompleted(const std::string& key) { Player::Vars().SaveVar(MakePath(key), Json(1)); }

void InTimeTutorialController::TryStartOneShotTutorial(const std::string& key, const Creator& tutorialCreator, bool waitWindowClose) {
  auto self = Current();
  if (!self || !Runner().IsStartTutorFinished() || TutorialController::AreLessonsOff() || IsCompleted(key) || self->underway.contains(key))
    return;
  // Marked before any waiting starts, because the same event can come again while the routine
  // waits. Begin or the lesson's end takes the mark away.
  self->underway.insert(key);
  if (waitWindowClose) self->routines.Start(self->AwaitQuiet(key, tutorialCreator));
  else self->Begin(key, tutorialCreator);
}

void InTimeTutorialController::Begin(const std::string& key, const Creator& tutorialCreator) {
  auto lesson = IsCompleted(key) ? nullptr : tutorialCreator();  // he may have found out by himself
  // Nothing to teach at this moment doesn't complete the lesson. The key is merely released, so a
  // later event may try again.
  if (!lesson || lesson->IsEmpty()) {
    underway.erase(key);
    return;
  }
  // Subscribed before the lesson is handed over, so that its end can't be missed. The end also
  // starts the rest before the next waiting lesson.
  lesson->OnEnd.On(this, [this, key] {
    underway.erase(key);
    lastEnd = Clock::Now();
    SetCompleted(key);
  });
  Runner().StartTutorial(std::move(lesson), true);
}

// Key and creator are taken by value: the routine goes on after its caller has returned, and
// references would then dangle.
Routine InTimeTutorialController::AwaitQuiet(std::string key, Creator tutorialCreator) {
  double quiet = 0;
  while (quiet < joy) {
    co_await NextFrame();
    // The quiet has to be unbroken. If a window opens after 1.9 seconds, counting starts again at
    // 0. After a lesson that ended at second 100, the next waiting one begins at about second 132
    // at the earliest. A tutorial that is running or queued also resets the count.
    quiet = IsQuiet() && Clock::Now() > lastEnd + rest ? quiet + FrameTime::Delta() : 0;
  }
  Begin(key, tutorialCreator);
}

void InTimeTutorialController::Init() {
  ArmLessonsOfVisits(*this);
  ArmLessonsOfStickerbook(*this);
  mapWindowTutorialsController.emplace();
  auto& stories = *QuestManager::Current();
  // The listener is needed only while neither the quest nor the lesson is done. The other
  // listeners below are added in any case and rely on the check for completed keys.
  if (!stories.IsQuestFinished(questStartProductionTutor) && !IsCompleted(KEY_PRODUCTION_TUTOR)) {
    auto teach = [] {
      TryStartOneShotTutorial(
          KEY_PRODUCTION_TUTOR, [] { return std::make_shared<ProductionWithHelpTutorial>(farm, firstCrop); }, true);
    };
    Player::Events().OnBuildingFinished.On(this, [teach](const Ref<BuildingEntity>& building) {
      if (building && building->Data->id == farm) teach();
    });
    // The game may have ended before its quiet moment came.
    if (stories.IsQuestActive(questFirstHarvest) && !Player::Held().HaveItems(wheat, 1)) teach();
  }
  stories.OnQuestFinished.On(this, [](int questId) {
    if (questId != questBuildFortuneWheel) return;
    TryStartOneShotTutorial(
        SHOW_FORTUNE_WHEEL, [] { return std::make_shared<ShowFortuneWheelTutorial>(); }, true);
  });
  Player::Held().OnItemCountChanged.On(this, [this](int itemId, int, int gain) {
    // Items that are spent also raise this event; just a gain can have brought something to place.
    if (gain > 0) PlaceFromWarehouse(itemId);
  });
  SkinsController::Current()->OnNewSkin.On(this, [](int entityId) {
    auto make = [entityId] {
      // Asked when the lesson is about to begin, not when the skin arrives: by then the player may
      // have looked at it. The key holds no entity, so the first such lesson that ends settles it
      // for all entities.
      bool isStillNew = SkinsController::Current()->HaveNewSkins(entityId);
      return isStillNew ? std::make_shared<ShowNewSkinTutorial>(entityId) : nullptr;
    };
    TryStartOneShotTutorial(SHOW_NEW_SKIN, make, true);
  });
  MainController::Instance()->InputManager->OnInputModeChanged.On(this, [](InputMode mode) {
    if (mode != InputMode::Building) return;
    TryStartOneShotTutorial(ACTIVATE_HIDE_WALLS_MODE, [] { return std::make_shared<ActivateHideWallsModeTutorial>(); });
  });
}

// What an award has brought for the city lies in the warehouse, where nobody looks for it the first time. If there is no room for its people
// yet, the lesson waits for another one.
void InTimeTutorialController::PlaceFromWarehouse(int itemId) {
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  // Items that don't stand for an entity have nothing to place, and on an expedition the lesson
  // isn't even queued.
  if (!item || !item->entityId || MapController::Instance()->Map->CurrentLocation->isExpedition) return;
  auto make = [id = *item->entityId] {
    auto obstacle = WarehouseEntry{DataBaseController::Instance().GetEntityData(id)}.WhyNotHere();
    // Checked after the wait, since the entity may have been placed meanwhile. An obstacle with
    // goThere set doesn't prevent the lesson; with another one the creator returns null, and Begin
    // releases the key for the next award.
    bool canBeShown = Player::City().CountEntitiesAtWarehouse(id) > 0 && (!obstacle || obstacle->goThere);
    return canBeShown ? std::make_shared<PlaceFromWarehouseTutorial>(id) : nullptr;
  };
  TryStartOneShotTutorial(PLACE_FROM_WAREHOUSE, make, true);
}
