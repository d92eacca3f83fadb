/*
 * Manages the player's quests: loads them from the profile, starts them as things happen in the
 * city, and closes them with awards and follow-ups. The constructor only restores the lists;
 * StartTracking then subscribes to the game's events and sets the quests running. A finished quest
 * passes through QuestChanged, QuestFinished and the complete window, and when that closes, the
 * awards are given and CheckNewQuests looks for what comes next. Progress and completion go to the
 * server along the way.
 */
#include "game/features/quests/QuestManager.h"

#include "engine/base/DescribeJson.h"
#include "game/assets/AudioController.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/hud/AwardController.h"
#include "game/city/loading/LocationBuildingData.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/QuestUpgradesDB.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/QuestCompleteWindow.h"
#include "game/features/stickerbook/StickerbookController.h"
#include "game/net/Call.h"
#include "game/profile/AwardsToCome.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbStickers.h"
#include "game/ui/ITutorials.h"
#include "game/ui/WindowManager.h"

namespace {

using Player::City;
const QuestsDB& Table() { return *DataBaseController::Instance().questsDB; }

// A section that is missing or isn't an array leads to no calls, and quests unknown to the table
// are passed over. A profile may thus mention quests that the current tables lack.
template <class Call>
void ForEachQuest(const Json::Object& profile, std::string_view section, Call call) {
  const Json* json = profile.Find(section);
  auto* quests = json ? json->As<Json::Array>() : nullptr;
  if (!quests) return;
  for (auto& item : *quests) {
    auto* quest = item.As<Json::Object>();
    int id = 0;
    if (quest) JsonReader(*quest, Path{nullptr, section})("id", id);
    if (auto* description = Table().GetQuestDescription(id)) call(*description, *quest);
  }
}

}  // namespace

QuestManager::QuestManager(const Json::Object& profile) {
  // The order of the three sections matters: finished quests are read first so that an active
  // entry for one of them can be ignored, and the failed ones are last, when CanBeAdded can take
  // the others into account.
  const Json* complete = profile.Find("complete");
  if (complete && complete->As<Json::Array>()) {
    std::vector<int> ids;
    ReadJson(*complete, ids, Path{nullptr, "quests.complete"});
    finishedQuests.insert(ids.begin(), ids.end());
  }
  ForEachQuest(profile, "active", [this](auto& quest, auto& info) {
    if (!finishedQuests.contains(quest.id)) LoadActive(info, quest);
  });
  ForEachQuest(profile, "failed", [this](auto& quest, auto& info) {
    // Only a quest with a time limit can fail, so entries without one are dropped.
    if (quest.time && CanBeAdded(quest.id)) AddFailedQuest(quest.id, std::make_unique<FailedQuest>(quest, info));
  });
  UpdateNeeds();
}

void QuestManager::LoadActive(const Json::Object& questInfo, const QuestDescription& quest) {
  const Json* state = questInfo.Find("state");
  // An entry without a readable state counts as in progress.
  int number = int(QuestState::InProgress);
  if (state) state->Get(number);
  if (number == int(QuestState::NotStarted)) {
    // A holder that hasn't started becomes an offer and not a running quest. Any other quest in
    // that state is started right here: the server is told and it is loaded below.
    if (quest.isQuestHolder) {
      if (!CanActivateQuestHolder(quest.id)) questHoldersCanActivate.push_back(quest.id);
      return;
    }
    Send<QuestRequests::SetQuestState>(quest.id, QuestState::InProgress);
  }
  // If the profile lists a quest twice, the first entry wins.
  if (!IsQuestActive(quest.id)) AddActiveQuest(std::make_unique<Quest>(quest, &questInfo));
}

void QuestManager::StartTracking() {
  // Comes before the loop, so quests that begin here for waiting buildings are set up along with
  // the loaded ones.
  StartWaitingBuildings();
  Subscribe();
  // A quest may finish as soon as it is tracked and leave activeQuests, so the loop goes by ids
  // and looks each quest up again.
  std::vector<int> ids;
  for (auto& quest : activeQuests) ids.push_back(quest->Id());
  for (int id : ids) {
    auto* quest = FindActiveQuest(id);
    if (!quest) continue;
    quest->Init();
    // For a quest begun before this point the start is announced only now, after Init has given it
    // its timer, and before tracking, which might finish it at once.
    if (std::ranges::count(startedBeforeTracking, id)) {
      UpdateNeeds();
      OnQuestStarted.Raise(id);
    }
    quest->StartTracking();
  }
  startedBeforeTracking.clear();
  OfferUpgradeHoldersAgain();
  StartHoldersOfStandingBuildings();
  // Until this is set, the end of the tutorial is only noted. The check right after it takes in
  // whatever came up in the meantime.
  isTracking = true;
  CheckNewQuests();
}

void QuestManager::Subscribe() {
  auto& events = Player::Events();
  ITutorials::Current().StartTutorFinishedObservable().On(this, [this] {
    isFirstTutorialOver = true;
    if (isTracking) CheckNewQuests({QuestEventType::TutorialEnd});
  });
  events.OnBuildingFinished.On(this, [this](const Ref<BuildingEntity>& building) {
    CheckNewQuests({QuestEventType::Built, building->Data->id});
    UpdateNeeds();
  });
  // What has just been finished or set down isn't done with that yet.
  auto checkUpgradesSoon = [this](const Ref<Entity>& entity) {
    // Buildings without upgrade data don't need the timer. The others are checked from a timer of
    // zero length, after the present event has run its course.
    if (!DataBaseController::Instance().questUpgradesDB->upgradesData.contains(entity->Data->id)) return;
    Player::Timers().MakeTimer(Duration::zero(), Callback<>(this, &QuestManager::CheckPotentialUpgrades));
  };
  events.OnBuildingFinished.On(this, [checkUpgradesSoon](const Ref<BuildingEntity>& building) { checkUpgradesSoon(building.Get()); });
  if (auto maps = MapController::Instance()) maps->Map->Grid.EntityAddedObservable.On(this, checkUpgradesSoon);
  Player::Level().OnLevelChanged.On(this, [this](int, int) { CheckNewQuests(); });
  events.OnBuildingStepStarted.On(this, [this](const Ref<BuildingEntity>& building, int) {
    if (!building) return;
    // The holder goes first. The second call is still needed, because StartEntityQuestHolder
    // returns early when there is no holder or it has already begun.
    StartEntityQuestHolder(building->Data->id);
    CheckBuildingState(*building);
  });
  City().OnEntityUnlocked.On(this, [this](int entityId) { CheckNewQuests({QuestEventType::BuildingUnlock, entityId}); });
  City().OnEntityAdd.On(this, [this](const Ref<Entity>& entity) { CheckNewQuests({QuestEventType::HaveEntity, entity->Data->id}); });
  Player::Held().OnItemCountChanged.On(this, [this](int itemId, int count, int) {
    auto item = DataBaseController::Instance().GetItemData(itemId);
    // Having an item in the inventory counts as having its entity. A change that leaves none, such
    // as from 1 to 0, starts nothing.
    if (count > 0 && item && item->entityId) CheckNewQuests({QuestEventType::HaveEntity, item->entityId});
  });
  events.OnSocialWindowFirstOpen.On(this, [this] { CheckNewQuests({QuestEventType::SocialWindowFirstOpen}); });
}

// What has come since the last time. What is handed in tells the server by itself.
void QuestManager::UpdateActiveQuest(const Quest& quest) {
  for (int i = 0; i < int(quest.Exercises().size()); ++i) {
    auto& exercise = *quest.Exercises()[i];
    if (exercise.Description().remove) continue;
    // Reading the progress also resets it, so each piece is sent once. After 3 more items this
    // sends 3 with the strict count, and nothing the next time unless more has come.
    int progress = exercise.GetAndResetPrevCount();
    if (progress != 0) Send<QuestRequests::CollectExercise>(quest.Id(), i, progress, exercise.GetStrictCount());
  }
}

void QuestManager::QuestChanged(Quest& quest, QuestState state) {
  // The last progress has to go out before the request that completes the quest.
  UpdateActiveQuest(quest);
  if (state == QuestState::Finished) {
    int id = quest.Id();
    RemoveActiveQuest(id);
    NetworkController::Instance()->SendRequest(std::make_unique<QuestRequests::CompleteQuest>(id, std::nullopt), true, true);
    QuestFinished(quest.Description());
  }
  UpdateNeeds();
}

void QuestManager::QuestFinished(const QuestDescription& quest) {
  // Marked before the window and the events, since handlers and ContinueBuilding decide by
  // IsQuestFinished whether things can go on.
  finishedQuests.insert(quest.id);
  ShowQuestCompleteWindow(quest);
  OnQuestFinished.Raise(quest.id);
  UpdateNeeds();
  CheckUpgradeByQuest(quest.id);
  if (auto audio = AudioController::Instance()) audio->PlaySound(AudioClipType::QuestComplete);
}

// The awards come when the player has seen the window, and only then the next quests begin.
void QuestManager::ShowQuestCompleteWindow(const QuestDescription& quest) {
  if (quest.completeWindowType == QuestCompleteWindowType::FullScreenAward) {
    // Gives the first award only, so a quest of this type needs at least one. This way bypasses
    // OnQuestCompleteWindowClose, and the reference to self covers a manager that is gone by the
    // time the player is done.
    return AwardController::GiveFullScreen({quest.awards.at(0), false, [self = Ref(this)](bool) {
                                              if (self) self->CheckNewQuests();
                                            }});
  }
  // Copies of the callback share one AwardsToCome. The quest is captured by reference, so its
  // description must outlive the window.
  auto onClose = [this, &quest, awards = std::make_shared<AwardsToCome>(quest.awards)] {
    OnQuestCompleteWindowClose(quest, awards->Take());
  };
  QuestCompleteWindow::AddWindowToQueue({quest.id, {this, onClose}});
}

void QuestManager::OnQuestCompleteWindowClose(const QuestDescription& quest, const std::vector<Resource>& awards) {
  // The building goes on before the awards are given, and new quests are looked for only after
  // both.
  if (quest.eventType == QuestEventType::Special && quest.eventId) ContinueBuilding(*quest.eventId);
  AwardController::GiveAwards(awards);
  auto album = StickerbookController::Current();
  // Asks the album now and not when the window opened, so the sticker reported to the server is
  // the one that is new at this moment.
  if (auto* sticker = album ? album->NewStickerOf(quest.id) : nullptr) {
    AwardController::ShowStickers({sticker->Id});
    Send<QuestRequests::AchieveSticker>(sticker->Id);
  }
  CheckNewQuests();
}

void QuestManager::ContinueBuilding(int entityId) {
  auto* building = dynamic_cast<BuildingEntity*>(City().GetEntityByEntityId(entityId, false));
  if (!building || building->IsBuildingFinished()) return;
  auto& step = building->BuildStep();
  if (step.type != BuildingStepType::Quest || !IsQuestFinished(step.questId.value_or(0))) return;  // he has gone on by himself
  auto maps = MapController::Instance();
  // Building goes on in view only on the player's own map at the building's location. Anywhere
  // else, a window about that location is queued instead.
  bool isHere = maps && !maps->Map->IsFriend && maps->Map->CurrentLocation && maps->Map->CurrentLocation->id == building->Location;
  if (!isHere) return Windows().AddWindowToQueue(LocationBuildingData::TEMPLATE_PATH, LocationBuildingData{building});
  if (maps->CameraBehaviour) maps->CameraBehaviour->ConstSpeedScrollCameraTo(building->IsometricData->Position());
  building->TryBuild();
}

void QuestManager::CheckUpgradeByQuest(int questId) {
  auto& upgrades = DataBaseController::Instance().questUpgradesDB->upgradesDataByQuest;
  auto upgrade = upgrades.find(questId);
  // Only upgrades that the end of a quest brings about are handled here; other types are left
  // alone.
  if (upgrade == upgrades.end() || upgrade->second.upgradeType != UpgradeType::end) return;
  auto* old = dynamic_cast<BuildingEntity*>(City().GetEntityByEntityId(upgrade->second.fromEntityId, false));
  // If the old building is unfinished or stored, nothing happens yet. CheckPotentialUpgrades tries
  // again once it has been finished or set down.
  if (old && old->IsBuildingFinished() && !old->Stored()) City().UpgradeEntity(old->SceneId);
}

void QuestManager::CheckPotentialUpgrades() {
  // Goes through all finished quests, since any of them may have left an upgrade undone; those
  // without one return after a single lookup.
  for (int id : finishedQuests) CheckUpgradeByQuest(id);
}

void QuestManager::RestartAllTimersCheat() {
  // Stopping a timer can fail its quest and change activeQuests, so the timers are gathered first
  // and the shared list isn't walked meanwhile.
  std::vector<TimerPtr> timers;
  for (auto& quest : activeQuests) {
    if (quest->Timer()) timers.push_back(quest->Timer());
  }
  for (auto& timer : timers) timer->Stop(true);
}

std::optional<int> QuestManager::CheckOnTicketExercise(const Productions& productions) const {
  // The needs are fetched once for the whole search. An item is awaited only if a quest needs it
  // and a consumer is waiting for it as well.
  auto isAwaited = [needs = GetNeededItemResources()](int itemId) {
    return std::ranges::count(needs, itemId, &Resource::id) && ConsumersManager::Current()->IsWaitingForItem(itemId);
  };
  for (auto& [id, production] : productions) {
    for (auto& loot : production.Outcoming()) {
      auto item = DataBaseController::Instance().GetItemData(loot.resource);
      // Returns the first match in the order of the productions. If two of them yield awaited
      // tickets, the later one isn't looked at.
      if (item && item->source == ItemSource::Ticket && isAwaited(item->id)) return item->id;
    }
  }
  return {};
}
