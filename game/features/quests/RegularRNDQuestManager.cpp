/*
 * Keeps the journal supplied with quests that the server makes up. The constructor reads the saved
 * section into running quests, pauses and counters. StartTracking then subscribes to events, turns
 * the pauses into timers and sets the quests going. Events, ended pauses and handed-out awards
 * lead to CheckForNewRegularRNDQuest, which works out the free places and lets Ask send a request
 * for each. The answer becomes a quest through AddActiveQuest and StartNewQuest. Until then a
 * counter holds its place, so that a further check doesn't ask for the same place twice.
 */
#include "game/features/quests/RegularRNDQuestManager.h"

#include "game/assets/AudioController.h"
#include "game/base/KnownRecords.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/city/hud/AwardController.h"
#include "game/config/DataBaseController.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestCompleteWindow.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/RegularRequests.h"
#include "game/net/Call.h"
#include "game/profile/AwardsToCome.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/PlayersDay.h"
#include "game/rules/records/DbRegularRndQuest.h"

namespace {

const DbRegularRndQuest& Table() { return DataBaseController::Instance().regularRNDQuestsDB->db; }
// Looked up anew for the player's current level. The result can be null, so callers test it before
// use.
const QuestLimit* Limit() { return Table().GetLimitByLevel(Player::Level().Value()); }

struct SavedState {
  struct State {
    std::string name;
    int64_t time = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name);
      f("time", time);
    }
  };

  int uniqueId = 0;
  State state;
  std::optional<int64_t> expires;

  // The state isn't a required field. A quest saved without one has an empty name, so it isn't
  // over and is loaded as running.
  bool IsOver() const { return state.name == "Completed" || state.name == "Finished" || state.name == "Skipped" || state.name == "Failed"; }

  template <class Fields>
  void Describe(Fields& f) {
    f("unique_id", uniqueId, Required);
    f("state", state);
    f("expires", expires);
  }
};

}  // namespace

RegularRNDQuestManager::RegularRNDQuestManager(const Json::Object* saved) {
  if (!saved) return;
  Path path{nullptr, "regularQuests"};
  if (auto* daily = ObjectIn(*saved, "daily")) JsonReader(*daily, path)("expires_quests", expiresQuests);
  const Json* quests = saved->Find("quests");
  if (!quests || !quests->As<Json::Array>()) return;
  for (auto& quest : *quests->As<Json::Array>()) {
    auto* object = quest.As<Json::Object>();
    // Entries that aren't objects are skipped without being counted. An object that can't be read
    // is counted like an unanswered request, as a timed one if it has "expires", and so takes up a
    // place.
    if (!object || ReadOrLeaveOut("citizens' wishes", [&] { Load(*object); })) continue;
    ++(object->Find("expires") ? timedQuestInProgress : simpleQuestInProgress);  // the server gives no other one in its place
  }
  UpdateNeeds();
}

void RegularRNDQuestManager::Load(const Json::Object& quest) {
  SavedState saved;
  Path path{nullptr, "regular quest"};
  JsonReader fields(quest, path);
  saved.Describe(fields);
  if (!saved.IsOver()) {
    messages.Remember(AddActiveQuest(quest).Description(), saved.expires.has_value());
  } else if (saved.expires && Limit()) {
    // The pause runs from the moment the quest ended, not from loading. With a pause of two hours,
    // a quest that ended at 10:00 blocks its place until 12:00 if loaded at 11:00, and leaves
    // nothing behind if loaded at 13:00.
    Moment end = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(saved.state.time) + Limit()->TimedQCooldown();
    if (end >= Clock::Now()) coolDowns[saved.uniqueId] = end;
  }
}

RegularRNDQuest& RegularRNDQuestManager::AddActiveQuest(const Json::Object& object) {
  auto made = std::make_unique<RegularRNDQuestDescription>(RegularRNDQuest::CreateDescription(object));
  int id = made->id;
  // The map owns the description and keeps it when the quest is removed. Both objects are held by
  // pointer, so growing containers don't move them, and the handlers below can capture the quest
  // by reference.
  auto& description = *(questDescriptions[id] = std::move(made));
  auto& quest = *activeQuests.emplace_back(std::make_unique<RegularRNDQuest>(description, object));
  int uniqueId = quest.UniqueId();
  quest.OnChanged.On(this, [this, &quest](QuestState state) { QuestChanged(quest, state); });
  quest.OnExerciseFinishedByRemove.On(this, [&quest, uniqueId](int index, const Resource& given) {
    // The server gets both the step and the sum: if 3 were given before and the count is now 5, it
    // hears 2 and 5.
    int before = quest.Exercises()[index]->PrevActualCount();
    Send<RegularRequests::CollectExercise>(uniqueId, index, given.count - before, given.count);
  });
  quest.OnExerciseBought.On(this, [this, uniqueId, &quest](int index, const Exercise::OnSkipEventArgs& skip) {
    TrackSkip(quest, index, skip);
    Send<RegularRequests::SkipExercise>(uniqueId, index, skip.skipCost, skip.boosterId);
  });
  quest.OnFailed.On(this, [this, &quest] { QuestFailed(quest); });
  for (int i = 0; i < int(quest.Exercises().size()); ++i) {
    auto& exercise = *quest.Exercises()[i];
    exercise.OnCanRemove.On(this, [this](bool) { UpdateNeeds(); });
    exercise.OnItemPriceChanged.On(this, [uniqueId, i](float price) { Send<RegularRequests::UnitCostExercise>(uniqueId, i, price); });
  }
  return quest;
}

const RegularRNDQuestDescription* RegularRNDQuestManager::GetQuestDescription(int id) const {
  auto found = questDescriptions.find(id);
  return found == questDescriptions.end() ? nullptr : found->second.get();
}

void RegularRNDQuestManager::StartTracking() {
  if (Table().characters.empty()) Logger::LogError("RegularRNDQuestsDB: failed to init Characters");
  PlayersDay::Current()->OnNext.On(this, [this] { expiresQuests = 0; });
  Subscribe();
  for (auto& [id, end] : std::exchange(coolDowns, {})) CreateCoolDownTimer(end, id);  // first: what is over already makes room for others
  // A quest may end during Init or StartTracking and drop out of activeQuests. The loop therefore
  // walks its own list of references and tests each one again between the two calls.
  std::vector<Ref<RegularRNDQuest>> running;
  for (auto& quest : activeQuests) running.push_back(quest.get());
  for (auto& quest : running) {
    if (quest) quest->Init();
    if (quest) quest->StartTracking();
  }
  CheckForNewRegularRNDQuest();
}

void RegularRNDQuestManager::Subscribe() {
  auto& stories = *QuestManager::Current();
  auto check = [this](int) { CheckForNewRegularRNDQuest(); };
  stories.OnQuestFailed.On(this, check);
  // This class's own OnQuestFinished isn't subscribed here, because QuestFinished looks for a new
  // quest itself, after the awards.
  OnQuestFailed.On(this, check);
  Player::Level().OnLevelChanged.On(this, [this](int, int) { CheckForNewRegularRNDQuest(); });
  stories.OnQuestFinished.On(this, &RegularRNDQuestManager::CheckBuilding);
}

// A building that waits for no more quests leaves room in the journal.
void RegularRNDQuestManager::CheckBuilding(int questId) {
  auto& table = *DataBaseController::Instance().questsDB;
  auto* quest = table.GetQuestDescription(questId);
  if (!quest || quest->eventType != QuestEventType::Special || !quest->eventId) return;
  auto isFinished = [](int id) { return QuestManager::Current()->IsQuestFinished(id); };
  // One unfinished quest of the same building is enough to hold back the check.
  if (std::ranges::all_of(table.GetQuestsByEntityId(*quest->eventId), isFinished)) CheckForNewRegularRNDQuest();
}

// uniqueIdReplace is the server's id of a timed quest whose pause has ended. It goes with the
// first timed request and is dropped if no timed quest can be asked for.
void RegularRNDQuestManager::CheckForNewRegularRNDQuest(std::optional<int> uniqueIdReplace) {
  auto* limit = Limit();
  int listed = GlobalQuestManager::Current()->QuestsCount();
  if (!limit || listed >= limit->maxRegularQuests) return;
  int runningTimed = int(std::ranges::count_if(activeQuests, [](auto& quest) { return quest->IsTimed(); }));
  int runningSimple = int(activeQuests.size()) - runningTimed;
  // Unanswered requests count as taken places. With maxRegularQuests 10, 7 quests listed and one
  // simple request under way, free is 10 - 7 - 0 - 1 = 2.
  int free = limit->maxRegularQuests - listed - timedQuestInProgress - simpleQuestInProgress;

  // A running pause occupies a timed place just as a running quest does, which holds back the next
  // timed quest until the timer ends.
  int freeTimed = limit->maxRndQTimed - runningTimed - int(cooldownTimers.size()) - timedQuestInProgress;
  // To go on with these numbers: if maxRndQTimed is 1 with none running, and 1 of 3 for the day is
  // used, timed is min(2, 1, 2) = 1. The floor of 0 matters because timed is subtracted from free
  // below, and a negative value would let in too many simple quests.
  int timed = std::max(0, std::min({free, freeTimed, limit->maxTimedQPerDay - expiresQuests}));
  if (timed > 0) ++expiresQuests;
  for (int i = 0; i < timed; ++i) Ask(true, i == 0 ? uniqueIdReplace : std::nullopt);

  // That leaves 2 - 1 = 1 place, and with maxRndQSimple 4, 2 running and 1 asked for, one simple
  // quest is requested. A negative result needs no floor, as the loop then doesn't run.
  int simple = std::min(free - timed, limit->maxRndQSimple - runningSimple - simpleQuestInProgress);
  for (int i = 0; i < simple; ++i) Ask(false, {});
}

void RegularRNDQuestManager::Ask(bool timed, std::optional<int> uniqueIdReplace) {
  auto message = messages.GetMessage(timed);
  // Without a message there is no request, and no place is taken.
  if (!message) return;
  int& inProgress = timed ? timedQuestInProgress : simpleQuestInProgress;
  ++inProgress;
  // inProgress refers to a member, not to a local value, so the later answer lowers the same
  // counter that was raised here.
  Callback<NetResponse> onAnswer(this, [this, &inProgress](const NetResponse& answer) {
    const Json* quest = answer.response ? answer.response->Find("quest") : nullptr;
    // An answer without a quest leaves the counter raised, so the place isn't asked for again
    // while this manager lives.
    if (!quest || !quest->As<Json::Object>()) return;
    Ref<RegularRNDQuest> added;
    bool isKnown = ReadOrLeaveOut("citizens' wishes", [&] { added = &AddActiveQuest(*quest->As<Json::Object>()); });
    if (!isKnown) return;  // it keeps its place here, too
    // The quest now counts among activeQuests. If its request went on counting too, it would take
    // up two places.
    --inProgress;
    StartNewQuest(added);
  });
  Send<RegularRequests::GiveQuest>(timed, message->character, message->id, uniqueIdReplace, onAnswer);
}

void RegularRNDQuestManager::StartNewQuest(Ref<RegularRNDQuest> quest) {
  quest->Init();
  UpdateNeeds();
  // Listeners hear of the quest before it is tracked, because tasks such as HaveBuilding check
  // themselves as soon as tracking starts and can report a change at once.
  OnQuestStarted.Raise(quest->Id());
  if (quest) quest->StartTracking();
}

void RegularRNDQuestManager::QuestChanged(RegularRNDQuest& quest, QuestState state) {
  if (state == QuestState::Finished) {
    auto& description = quest.Description();
    // The pause and the messages need the quest itself, and its id is copied for the request, all
    // before RemoveActiveQuest drops it. The description stays in questDescriptions, so
    // QuestFinished can still read it.
    TryCreateCoolDownTimer(quest);
    messages.ClearMessages(quest);
    int uniqueId = quest.UniqueId();
    RemoveActiveQuest(quest.Id());
    NetworkController::Instance()->SendRequest(
        std::make_unique<RegularRequests::OfQuest>(NetworkRequestRegularQuest::CompleteQuest, uniqueId), true, true);
    QuestFinished(description);
  }
  UpdateNeeds();
}

// The server has booked the thanks, and counts for the next wish only what comes after it. So nobody asks before they have landed.
void RegularRNDQuestManager::QuestFinished(const RegularRNDQuestDescription& quest) {
  // onClose runs after this method has returned, so it holds the awards itself, through a shared
  // pointer that copies of the lambda have in common.
  auto onClose = [this, awards = std::make_shared<AwardsToCome>(quest.awards)] {
    AwardController::GiveAwards(awards->Take(), Callback<>(this, [this] { CheckForNewRegularRNDQuest(); }));
  };
  QuestCompleteWindow::AddWindowToQueue({quest.id, {this, onClose}});
  OnQuestFinished.Raise(quest.id);
  UpdateNeeds();
  if (auto audio = AudioController::Instance()) audio->PlaySound(AudioClipType::QuestComplete);
}

void RegularRNDQuestManager::QuestFailed(RegularRNDQuest& quest) {
  int id = quest.Id();
  // The pause must be in place before OnQuestFailed is raised, because the check subscribed to
  // that event counts cooldownTimers among the taken places.
  TryCreateCoolDownTimer(quest);
  messages.ClearMessages(quest);
  Send<RegularRequests::OfQuest>(NetworkRequestRegularQuest::FailQuest, quest.UniqueId());
  OnQuestFailed.Raise(id);
  RemoveActiveQuest(id);
}

void RegularRNDQuestManager::TryCreateCoolDownTimer(const RegularRNDQuest& quest) {
  // Only a quest with a timer is followed by a pause. Its length comes from the limit for the
  // player's level at this moment.
  if (quest.Timer() && Limit()) CreateCoolDownTimer(Clock::Now() + Limit()->TimedQCooldown(), quest.UniqueId());
}

void RegularRNDQuestManager::CreateCoolDownTimer(Moment end, int uniqueId) {
  cooldownTimers[uniqueId] = Player::Timers().MakeTimer(end, {this, [this, uniqueId] {
                                                                // The entry has to go before the check, or the pause
                                                                // that has just ended would still take up a timed
                                                                // place.
                                                                cooldownTimers.erase(uniqueId);
                                                                CheckForNewRegularRNDQuest(uniqueId);
                                                              }});
}
