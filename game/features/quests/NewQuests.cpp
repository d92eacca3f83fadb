/*
 * Decides which quests may begin and wires each one that does to the server and to the manager's
 * own events. Candidates come from a pass over the whole table, from a QuestEvent or from
 * SpecialEvent; all of them pass CanBeAdded and end in Begin. Begin only marks a holder as ready
 * to be activated, while any other quest goes through StartNewQuest and AddActiveQuest. A quest
 * must be in activeQuests before its Init and its tracking run, because either may finish it at
 * once.
 */
#include "game/base/Report.h"
#include "game/city/entities/EntityController.h"
#include "game/config/DataBaseController.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/QuestManager.h"
#include "game/net/Call.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

namespace {

using Player::City;
const QuestsDB& Table() { return *DataBaseController::Instance().questsDB; }

}  // namespace

bool QuestManager::CanBeAdded(int questId) const {
  // A holder that waits to be activated counts as begun too; otherwise each check would offer it
  // again.
  return !IsQuestActive(questId) && !IsQuestFinished(questId) && !IsQuestFailed(questId) && !CanActivateQuestHolder(questId);
}

bool QuestManager::IsQuestHolder(int questId) const {
  auto* quest = Table().GetQuestDescription(questId);
  return quest && quest->isQuestHolder;
}

// A quest that begins may be finished at once and let others begin, before the next one is looked at.
void QuestManager::CheckNewQuests() {
  for (auto& quest : Table().AllQuests()) {
    if (CanBeAdded(quest.id) && MayStart(quest)) Begin(quest);
  }
}

// The event itself is the condition here, so MayStart isn't asked.
void QuestManager::CheckNewQuests(const QuestEvent& event) {
  for (auto* quest : Table().GetQuestsByEvent(event)) {
    if (CanBeAdded(quest->id)) Begin(*quest);
  }
}

bool QuestManager::MayStart(const QuestDescription& quest) const {
  // Put in a lambda so that parents and level are looked at only in the cases that need them.
  auto isInOrder = [&] { return CheckParents(quest) && CheckRequirements(quest); };
  switch (quest.eventType) {
    case QuestEventType::None:
    case QuestEventType::OpenLocation: return isInOrder();
    // A promotion quest needs its id in promotionEnabledQuests unless it ignores its event.
    case QuestEventType::Promotion: return (quest.ignoreEvent || std::ranges::count(promotionEnabledQuests, quest.id)) && isInOrder();
    default: break;
  }
  // Without its event the quest depends on parents and level alone, like one of type None.
  if (quest.ignoreEvent) return isInOrder();
  // A missing eventId is looked up as 0. The cases that need an entity answer false if none is
  // found.
  auto entity = DataBaseController::Instance().GetEntityData(quest.eventId.value_or(0));
  switch (quest.eventType) {
    case QuestEventType::BuildingUnlock: return entity && City().IsEntityUnlocked(*entity);
    case QuestEventType::Built: return entity && City().HaveEntity(entity->id, true, false, 1);
    case QuestEventType::TutorialEnd: return isFirstTutorialOver;
    case QuestEventType::HaveEntity: return entity && City().HaveEntityIncludingItems(entity->id, false);
    case QuestEventType::SocialWindowFirstOpen: return Player::Vars().GetVar("SOCIAL_WINDOW_FIRST_OPEN", false);
    // Special quests end up here unless they ignore their event; SpecialEvent begins them instead.
    default: return false;
  }
}

bool QuestManager::CheckParents(const QuestDescription& quest) const {
  // No parents means yes, as all_of is true for an empty list. A Special quest may also begin
  // while a parent that is a holder is still running; for other types each parent must be
  // finished.
  return std::ranges::all_of(quest.parents, [&](int parent) {
    bool isOnTheWay = quest.eventType == QuestEventType::Special && IsQuestHolder(parent) && IsQuestActive(parent);
    return IsQuestFinished(parent) || isOnTheWay;
  });
}

bool QuestManager::CheckRequirements(const QuestDescription& quest) const { return Player::Level().Value() >= quest.level; }

void QuestManager::SpecialEvent(int questId) {
  auto* quest = Table().GetQuestDescription(questId);
  if (!quest) return Report::Error(fmt::format("QuestManager: SpecialEvent: there is no quest {}", questId));
  if (CanBeAdded(questId)) Begin(*quest);
}

void QuestManager::Begin(const QuestDescription& quest) {
  if (quest.isQuestHolder) SetCanActivateQuestHolder(quest.id);
  else StartNewQuest(quest, true);
}

void QuestManager::StartNewQuest(const QuestDescription& description, bool startTracking) {
  Ref<Quest> quest = &AddActiveQuest(std::make_unique<Quest>(description));
  SendNetworkBeginQuest(description.id);
  // The quest is already active and known to the server, but Init, OnQuestStarted and tracking are
  // left out; its id is kept in startedBeforeTracking.
  if (!startTracking) return startedBeforeTracking.push_back(description.id);
  quest->Init();
  UpdateNeeds();
  OnQuestStarted.Raise(description.id);
  // Init or a handler of OnQuestStarted may have ended the quest, so the Ref is tested first.
  if (quest) quest->StartTracking();
}

void QuestManager::SendNetworkBeginQuest(int questId) const {
  if (IsQuestHolder(questId)) Send<QuestRequests::SetQuestState>(questId, QuestState::InProgress);
  else Send<QuestRequests::GiveQuest>(questId, true);
}

Quest& QuestManager::AddActiveQuest(std::unique_ptr<Quest> added) {
  int id = added->Id();
  // Thrown before anything is changed, so the running quest with this id is untouched.
  if (IsQuestActive(id)) throw std::logic_error(fmt::format("quest {} is running already", id));
  // Refers to the quest itself and not to its slot in activeQuests, so the handlers below can keep
  // it while the container grows.
  Quest& quest = *activeQuests.emplace_back(std::move(added));
  quest.OnChanged.On(this, [this, &quest](QuestState state) { QuestChanged(quest, state); });
  quest.OnExerciseFinishedByRemove.On(this, [id, &quest](int index, const Resource& given) {
    // The server gets both the amount just added and the new total: with 3 before and 10 given, it
    // is sent 7 and 10.
    int before = quest.Exercises()[index]->PrevActualCount();
    Send<QuestRequests::CollectExercise>(id, index, given.count - before, given.count);
  });
  quest.OnExerciseBought.On(this, [this, id, &quest](int index, const Exercise::OnSkipEventArgs& skip) {
    TrackSkip(quest, index, skip);
    Send<QuestRequests::SkipExercise>(id, index, skip.skipCost, skip.boosterId);
  });
  quest.OnFailed.On(this, [this, &quest] { QuestFailed(quest); });
  // The id is captured by value because it is still needed after RemoveActiveQuest has taken the
  // quest away.
  quest.OnDrop.On(this, [this, &quest, id] {
    UpdateActiveQuest(quest);
    RemoveActiveQuest(id);
    UpdateNeeds();
    OnQuestDroped.Raise(id);
  });
  quest.OnPreFinished.On(this, [this, id](bool isPreFinished) { OnQuestPreFinished.Raise(id, isPreFinished); });
  quest.OnChanged.On(this, [this, id](QuestState) { OnQuestChanged.Raise(id); });
  // The index is copied into the price handler, since the server knows an exercise by its quest
  // and its position.
  for (int i = 0; i < int(quest.Exercises().size()); ++i) {
    auto& exercise = *quest.Exercises()[i];
    exercise.OnCanRemove.On(this, [this](bool) { UpdateNeeds(); });
    exercise.OnItemPriceChanged.On(this, [id, i](float price) { Send<QuestRequests::UnitCostExercise>(id, i, price); });
  }
  OnQuestChanged.Raise(id);
  return quest;
}

void QuestManager::EnablePromotionQuests(const std::vector<int>& questIds) {
  // An id may get in twice this way; std::erase in DisablePromotionQuests takes out every copy.
  promotionEnabledQuests.insert(promotionEnabledQuests.end(), questIds.begin(), questIds.end());
  CheckNewQuests();
}

void QuestManager::DisablePromotionQuests(const std::vector<int>& questIds) {
  for (int id : questIds) {
    // Disabled before the drop, so that handlers of the drop no longer find it among the enabled
    // quests. A quest is either active or failed, and one that is neither needs nothing more.
    std::erase(promotionEnabledQuests, id);
    if (auto* quest = FindActiveQuest(id)) quest->Drop();
    else if (auto* failed = FindFailedQuest(id)) failed->Drop();
  }
}
