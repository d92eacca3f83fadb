/*
 * Keeps one ordered list of quests in step with the two managers that run them, Stories() and
 * Citizens(). Init gathers what they hold, Load brings it into the saved order, and Subscribe then
 * turns their events into calls of AddQuest, News and RemoveQuest. Between calls currentQuest is
 * either empty or the id of a listed quest; SaveCurrent relies on this when it dereferences the
 * result of Find. Event handlers run in the middle of these methods and may change the list, so an
 * iterator must not be used across a Raise.
 */
#include "game/features/quests/GlobalQuestManager.h"

#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/ClientVars.h"
#include "game/profile/EventManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

ProfileController& Profile() { return *ProfileController::Instance(); }
QuestManager& Stories() { return *QuestManager::Current(); }
RegularRNDQuestManager& Citizens() { return *RegularRNDQuestManager::Current(); }

bool IsJournalOpen() {
  auto ui = UIController::Instance();
  return ui && ui->WindowManager().IsWindowOpen(QuestsWindow::TEMPLATE_PATH);
}

// The building of a finished quest that can't go on yet.
bool WaitsInCooldown(const QuestDescription& quest) {
  // The cast gives null for an entity that isn't a building, and then nothing is waited for.
  if (quest.eventType != QuestEventType::Special || !quest.eventId) return false;
  auto* building = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(*quest.eventId, false));
  return building && building->HasState(EntityStateType::Building) && building->IsCurrentBuildStepCooldownEnabled();
}

// The id is that of the quest whose removal emptied the list. Without a network controller or a
// player id nothing is sent.
void TrackNoQuestsLeft(int questId) {
  auto net = NetworkController::Instance();
  if (!net || !Profile().PlayerId()) return;
  net->SendRequest(std::make_unique<ClientEventRequest>(*Profile().PlayerId(), Player::Level().Value(), ClientEvent::no_active_quests,
                                                        std::to_string(questId)),
                   true, false);
}

}  // namespace

void GlobalQuestManager::Init() {
  auto& stories = Stories();
  auto add = [this](const QuestDescription& quest) {
    if (!quest.isQuestWindowHidden) quests.push_back({quest.id});
  };
  for (auto& quest : stories.ActiveQuests()) {
    // A holder that runs already isn't listed; OnStarted takes it out for the same reason.
    if (quest->Description().isQuestHolder || quest->Description().isQuestWindowHidden) continue;
    add(quest->Description());
    SubscribeTo(*quest);
  }
  for (auto& quest : Citizens().ActiveQuests()) {
    add(quest->Description());
    SubscribeTo(*quest);
  }
  for (auto& [id, quest] : stories.FailedQuests()) add(quest->Description());
  for (int id : stories.QuestHolders()) add(*GetQuestDescription(id));
  // Only a first choice, which Load may replace with the saved one.
  if (!quests.empty()) currentQuest = quests.front().id;
  Load();
  // An empty list is written only over an order saved earlier, so that the old entries don't come
  // back.
  if (!quests.empty() || Player::Vars().ContainsVar(QUESTS_KEY)) SaveOrder();
  SaveCurrent();
  Subscribe();
}

void GlobalQuestManager::Subscribe() {
  auto& stories = Stories();
  stories.OnQuestFailed.On(this, &GlobalQuestManager::News);
  stories.OnQuestDroped.On(this, &GlobalQuestManager::RemoveQuest);
  stories.OnQuestStarted.On(this, &GlobalQuestManager::OnStarted);
  // A restart creates a new Quest while the entry stays listed, so only the new exercises have to
  // be subscribed to.
  stories.OnQuestRestarted.On(this, [this](int id) { SubscribeTo(*GetQuestFromManager(id)); });
  stories.OnQuestFinished.On(this, &GlobalQuestManager::OnFinished);
  stories.OnNewQuestHolder.On(this, &GlobalQuestManager::AddQuest);
  auto& citizens = Citizens();
  // News has to come before RemoveQuest, as it ignores a quest that isn't listed. A failed story
  // only gets the news and stays listed until it is dropped, restarted or bought.
  citizens.OnQuestFailed.On(this, [this](int id) {
    News(id);
    RemoveQuest(id);
    OnRegularRndQuestFailed.Raise(id);
  });
  citizens.OnQuestStarted.On(this, &GlobalQuestManager::OnStarted);
  citizens.OnQuestFinished.On(this, &GlobalQuestManager::OnFinished);
  Player::Events().OnStartBuildNextStep.On(this, &GlobalQuestManager::OnStartBuildNextStep);
  auto maps = MapController::Instance();
  if (maps && maps->Map) maps->Map->OnLocationLoaded.On(this, &GlobalQuestManager::OnLocationLoaded);
}

// In the saved order: what is new to the player, then what the order doesn't know, then what he has seen.
void GlobalQuestManager::Load() {
  auto& vars = Player::Vars();
  if (!vars.ContainsVar(QUESTS_KEY)) return;
  // Counts the unviewed entries placed so far. With 1, 2, 3, 4 gathered and 3 viewed, 2 new, 1 new
  // saved, 3 goes to the end, 2 to place 0 and 1 to place 1; the result is 2, 1, 4, 3.
  size_t top = 0;
  for (auto& saved : vars.GetVar<std::vector<QuestInfo>>(QUESTS_KEY)) {
    auto listed = Find(saved.id);
    bool isListed = listed != quests.end();
    // A saved quest that no manager brought in is kept only if it was pending, is finished and
    // still has a description. Everything else unlisted is dropped from the order.
    if (!isListed && !(saved.isPending && Stories().IsQuestFinished(saved.id) && GetQuestDescription(saved.id))) continue;
    if (isListed) quests.erase(listed);
    QuestInfo entry{saved.id, saved.viewed, !isListed};
    if (saved.viewed) quests.push_back(entry);
    else quests.insert(quests.begin() + top++, entry);
  }
  if (quests.empty()) return;
  if (vars.ContainsVar(CURRENT_QUESTS_KEY)) currentQuest = vars.GetVar<QuestInfo>(CURRENT_QUESTS_KEY).id;
  // The saved choice gives way to the top entry if it is no longer listed or if anything is
  // unviewed.
  if (!currentQuest || Find(*currentQuest) == quests.end() || UnviewedQuestCount() > 0) currentQuest = quests.front().id;
}

void GlobalQuestManager::SaveOrder() { Player::Vars().SaveVar(QUESTS_KEY, quests); }

void GlobalQuestManager::SaveCurrent() {
  // With no current quest the saved value stays; Load checks it against the list before using it.
  if (currentQuest) Player::Vars().SaveVar(CURRENT_QUESTS_KEY, *Find(*currentQuest));
}

void GlobalQuestManager::SubscribeTo(Quest& quest) {
  for (auto& exercise : quest.Exercises()) {
    auto tell = [this, id = quest.Id()] {
      News(id);
      Progress(id);
    };
    exercise->OnChanged.On(this, [this, tell, id = quest.Id(), quest = Ref(&quest)](bool isFinished) {
      // An exercise that finishes the whole quest is no news here, since OnFinished deals with
      // that. The Ref is tested because the quest may be gone by then.
      if (isFinished && quest && quest->State() != QuestState::Finished) tell();
      if (isFinished) OnCanHandOverChanged.Raise(id);
    });
    // Both directions change whether the quest can be handed over, but only becoming ready is
    // worth news.
    exercise->OnCanRemove.On(this, [this, tell, id = quest.Id()](bool canRemove) {
      if (canRemove) tell();
      OnCanHandOverChanged.Raise(id);
    });
  }
}

bool GlobalQuestManager::CanHandOver(int id) const {
  auto* quest = GetQuestFromManager(id);
  return quest && std::ranges::any_of(quest->Exercises(), [](auto& exercise) { return exercise->CanRemove(); });
}

bool GlobalQuestManager::CanHandOverAny() const {
  return std::ranges::any_of(
      quests, [this](auto& quest) { return CanHandOver(quest.id) && !IsInExpeditionLocationAndNonExpeditionQuest(quest.id); });
}

bool GlobalQuestManager::IsQuestPending(int id) const {
  // Searches for itself because Find isn't const.
  auto entry = std::ranges::find(quests, id, &QuestInfo::id);
  return entry != quests.end() && entry->isPending;
}

bool GlobalQuestManager::IsWithTimer(int id) const {
  auto* quest = GetQuestDescription(id);
  return quest && quest->time;
}

// Quests of the citizens are asked for first, so theirs wins if an id is known to both. The result
// is null if neither knows it.
const QuestDescription* GlobalQuestManager::GetQuestDescription(int id) const {
  if (auto* quest = Citizens().GetQuestDescription(id)) return quest;
  return DataBaseController::Instance().questsDB->GetQuestDescription(id);
}

Quest* GlobalQuestManager::GetQuestFromManager(int id) const {
  if (auto* quest = Stories().FindActiveQuest(id)) return quest;
  return Citizens().FindActiveQuest(id);
}

// The open journal keeps its order and its quest. Otherwise news comes to the top.
void GlobalQuestManager::News(int id) {
  auto entry = Find(id);
  bool isOpen = IsJournalOpen();
  // The quest being read in the open journal isn't marked as unviewed again.
  if (entry == quests.end() || (isOpen && currentQuest == id)) return;
  entry->viewed = false;
  if (isOpen) SaveOrder();
  OnQuestEvent.Raise(id);
  OnUnviewedCountChanged.Raise(UnviewedQuestCount());
  // The handlers above may have added or removed entries, which makes the old iterator invalid.
  entry = Find(id);
  if (isOpen || entry == quests.end()) return;
  // Moves this one entry to the front and the ones before it down by one: news of 3 turns 1, 2, 3
  // into 3, 1, 2.
  std::rotate(quests.begin(), entry, entry + 1);
  SaveOrder();
  if (currentQuest != id) UpdateCurrent(id);
}

void GlobalQuestManager::Progress(int id) {
  if (!IsJournalOpen()) OnQuestProgress.Raise(id);
}

void GlobalQuestManager::AddQuest(int id) {
  auto* quest = GetQuestDescription(id);
  if (!quest || quest->isQuestWindowHidden || Find(id) != quests.end()) return;
  // Inserted at the top here because News leaves the order alone while the journal is open, and
  // finds only what is listed.
  quests.insert(quests.begin(), QuestInfo{id});
  OnNewQuest.Raise(id);
  News(id);
}

// It sinks below those that are still new to the player. A story that waits to be handed in stays where it is.
void GlobalQuestManager::QuestViewed(int id) {
  auto* running = Stories().FindActiveQuest(id);
  auto entry = Find(id);
  if ((running && running->IsPreFinished()) || entry == quests.end()) return;
  entry->viewed = true;
  if (UnviewedQuestCount() > 0) {
    // Looks for the first viewed entry further down and puts this one right before it. With A and
    // B new and C viewed, viewing A gives B, A, C. Once nothing is unviewed the order stays.
    auto seen = std::find_if(entry + 1, quests.end(), [](auto& other) { return other.viewed; });
    std::rotate(entry, entry + 1, seen);
  }
  SaveOrder();
  OnQuestViewed.Raise(id);
  OnUnviewedCountChanged.Raise(UnviewedQuestCount());
}

void GlobalQuestManager::UpdateCurrent(std::optional<int> id) {
  bool isListed = id && Find(*id) != quests.end();
  if (id) Report::ErrorIf(!isListed, fmt::format("GlobalQuestManager: UpdateCurrent: quest {} not exist", *id));
  // An id that isn't listed is reported and clears the choice, so currentQuest never points
  // outside the list.
  currentQuest = isListed ? id : std::nullopt;
  OnCurrentQuestChanged.Raise();
  SaveCurrent();
}

void GlobalQuestManager::RemoveQuest(int id) {
  auto entry = Find(id);
  if (entry == quests.end()) return;
  bool wasViewed = entry->viewed;
  size_t place = entry - quests.begin();
  quests.erase(entry);
  SaveOrder();
  // After the erase the next quest has moved into this place. If 7 is removed from 5, 7, 9, the
  // choice falls on 9; if 9 is removed, place 2 is cut to 1 and it falls on 7.
  if (currentQuest == id) UpdateCurrent(quests.empty() ? std::nullopt : std::optional(quests[std::min(place, quests.size() - 1)].id));
  if (!wasViewed) OnUnviewedCountChanged.Raise(UnviewedQuestCount());
  OnRemoveQuest.Raise(id);
  if (quests.empty()) TrackNoQuestsLeft(id);
}

void GlobalQuestManager::OnStarted(int id) {
  auto* quest = GetQuestFromManager(id);
  if (!quest || quest->Description().isQuestWindowHidden) return;
  // A holder is listed only until it is started.
  if (quest->Description().isQuestHolder) return RemoveQuest(id);
  AddQuest(id);
  SubscribeTo(*quest);
}

void GlobalQuestManager::OnFinished(int id) {
  auto* quest = GetQuestDescription(id);
  if (!quest || quest->isQuestWindowHidden) return;
  auto entry = Find(id);
  if (entry != quests.end() && WaitsInCooldown(*quest)) {
    // The entry stays so that the player still sees the quest; OnStartBuildNextStep removes it
    // when the building goes on.
    entry->isPending = true;
    SaveOrder();
    return OnQuestFinishedEvent.Raise(id);  // the thanks wait for the journal to close
  }
  // A holder left the list when it started, so there is nothing to remove.
  if (quest->isQuestHolder) return;
  RemoveQuest(id);
  OnQuestFinishedEvent.Raise(id);
}

void GlobalQuestManager::OnStartBuildNextStep(const Ref<BuildingEntity>& building, int prevStepId) {
  if (!building || !building->IsBuildStepCooldownEnabled(prevStepId)) return;
  auto& step = building->BuildingSteps()[prevStepId];
  // The quest is named by the step just left, not by the one that begins. Only a pending entry is
  // removed here.
  if (step.type == BuildingStepType::Quest && step.questId && IsQuestPending(*step.questId)) RemoveQuest(*step.questId);
}
