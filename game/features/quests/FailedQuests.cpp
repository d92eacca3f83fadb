/*
 * Covers what happens to a quest after it has failed: it is kept in failedQuests until it is
 * dropped, restarted or bought. Every one of these ways out goes through RemoveFailedQuest, and
 * the quest leaves the map before anyone is told.
 */
#include "game/features/quests/QuestManager.h"
#include "game/net/Call.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"

void QuestManager::QuestFailed(const Quest& quest) {
  int id = quest.Id();
  // Id and FailedQuest are both taken from the quest before RemoveActiveQuest; the reference isn't
  // used after that call.
  auto failed = std::make_unique<FailedQuest>(quest);
  RemoveActiveQuest(id);
  Send<QuestRequests::FailQuest>(id);
  AddFailedQuest(id, std::move(failed));
  OnQuestFailed.Raise(id);
}

void QuestManager::AddFailedQuest(int questId, std::unique_ptr<FailedQuest> quest) {
  quest->OnDropped.On(this, [this, questId] {
    RemoveFailedQuest(questId);
    OnQuestDroped.Raise(questId);
  });
  failedQuests[questId] = std::move(quest);
}

FailedQuest* QuestManager::FindFailedQuest(int questId) const {
  auto found = failedQuests.find(questId);
  return found == failedQuests.end() ? nullptr : found->second.get();
}

void QuestManager::RemoveFailedQuest(int questId) {
  auto found = failedQuests.find(questId);
  if (found == failedQuests.end()) return;
  // This can run inside the quest's own OnDropped, so the quest is moved out of the map and handed
  // to Retire instead of being destroyed by erase.
  auto quest = std::move(found->second);
  failedQuests.erase(found);
  Retire(std::move(quest));
}

void QuestManager::RestartFailedQuest(int questId) {
  auto* failed = FindFailedQuest(questId);
  if (!failed) return;
  auto& description = failed->Description();
  SendNetworkBeginQuest(questId);
  RemoveFailedQuest(questId);
  Ref<Quest> quest = &AddActiveQuest(std::make_unique<Quest>(description));
  UpdateNeeds();
  quest->Init();
  OnQuestRestarted.Raise(questId);
  // Handlers of OnQuestRestarted may have ended the quest, hence the Ref and this test.
  if (quest) quest->StartTracking();
}

void QuestManager::BuyFailedQuest(int questId, int cash) {
  if (!IsQuestFailed(questId)) return;
  PayData payment;
  // Turns false once the quest has been dropped or restarted, or the manager is gone.
  payment.isWanted = [self = Ref(this), questId] { return self && self->IsQuestFailed(questId); };
  auto onPaid = [this, questId, cash](PayResult result) {
    if (result == PayResult::Success) BuyQuest(questId, cash);
  };
  Player::Currencies().TryToUseResources({Resource(AwardType::cash, cash)}, Callback<PayResult>(this, onPaid), payment);
}

// Expects questId to be in failedQuests. A cost of 50 sends GiveQuest and then CompleteQuest; a
// cost of 0 sends CompleteQuest alone.
void QuestManager::BuyQuest(int questId, int cost) {
  auto& quest = FindFailedQuest(questId)->Description();
  if (cost > 0) Send<QuestRequests::GiveQuest>(questId, false);
  NetworkController::Instance()->SendRequest(std::make_unique<QuestRequests::CompleteQuest>(questId, cost), true, true);
  RemoveFailedQuest(questId);
  QuestFinished(quest);
}
