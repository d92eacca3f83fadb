/*
 * Reads quests from the server's JSON and follows them until they are finished or dropped.
 * StartTracking() listens to the exercises; each change goes through CheckOnComplete(), which
 * moves the state between Started and Completed. A promotion's quest also reports to the server by
 * slot and exercise index, and TryFinish() ends it once all its exercises are finished. Completed
 * means that everything could be handed in, Finished that it has been done.
 */
#include "game/features/rndquests/RandomQuest.h"

#include "engine/base/JsonMembers.h"
#include "game/base/MainController.h"
#include "game/features/quests/exercises/ExerciseFactory.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"

namespace {

const Json::Object& StateOf(const Json::Object& quest) {
  if (auto* state = ObjectIn(quest, "state")) return *state;
  throw DataError("state", "is missing");
}

bool IsReady(const std::unique_ptr<Exercise>& exercise) { return exercise->IsFinished() || exercise->CanRemove(); }

}  // namespace

RandomQuestData::RandomQuestData(const Json::Object& quest)
    : id(NeededMember<int>(quest, "id")),
      state(NeededMember<RandomQuestsState>(StateOf(quest), "name")),
      exercises(ExerciseFactory::ParseExercises(quest, true)) {}

RandomPromotionQuestData::RandomPromotionQuestData(const Json::Object& quest)
    : RandomQuestData(quest),
      slotId(NeededMember<int>(quest, "slot_id")),
      canRemove(Member(quest, "canRemove", true)),
      cooldowns(NeededMember<QuestCooldowns>(quest, "timeouts")) {
  if (!quest.Find("awards")) throw DataError("awards", "is missing");
  award = Resource::DeserializeFromJsonArray(*quest.Find("awards"));
  // The time is optional; without it the quest falls back to an empty Moment. Server time is
  // turned into client time, so that it can be compared with the local clock.
  if (!StateOf(quest).Find("time")) return;
  auto& clock = *MainController::Instance()->TimeManager();
  cooldownStartedTime = clock.ServerTimestampToClientTime(NeededMember<int64_t>(StateOf(quest), "time"));
}

RandomPromotionQuestData RandomPromotionQuestData::PromoParse(const Json::Object& answer) {
  if (auto* quest = ObjectIn(answer, "quest")) return RandomPromotionQuestData(*quest);
  throw DataError("quest", "is missing");
}

RandomQuest::RandomQuest(RandomQuestData data) : id(data.id), state(data.state), exercises(std::move(data.exercises)) {}

// Finished and ready to hand in count alike. A quest without exercises can be completed at once.
bool RandomQuest::CanComplete() const { return std::ranges::all_of(exercises, IsReady); }

void RandomQuest::Init() {
  if (state == RandomQuestsState::Skipped) return;
  for (auto& exercise : exercises) exercise->Init();
}

void RandomQuest::StartTracking() {
  for (auto& exercise : exercises) {
    // Listening comes before the exercises start, so that nothing they raise while starting is
    // missed. The check after the loop catches what was already done and raises no event.
    exercise->OnCanRemove.On(this, [this](bool) {
      OnCanRemoveChanged.Raise(CanComplete());
      CheckOnComplete();
    });
    exercise->OnChanged.On(this, [this, changed = exercise.get()](bool finished) {
      ExerciseChanged(*changed, finished);
      CheckOnComplete();  // what is earned needn't be handed in
    });
  }
  if (state != RandomQuestsState::Skipped) {
    for (auto& exercise : exercises) {
      if (!exercise->IsFinished()) exercise->StartTracking();
    }
    CheckOnComplete();
  }
  OnStartedTracking();
}

void RandomQuest::StopTracking() {
  for (auto& exercise : exercises) exercise->StopTracking();
}

void RandomQuest::CheckOnComplete() {
  if (IsOver()) return;
  auto now = CanComplete() ? RandomQuestsState::Completed : RandomQuestsState::Started;
  // Raised only on a change: true when the last exercise becomes ready, false if one stops being
  // ready, for instance when its items are spent elsewhere.
  if (std::exchange(state, now) != now) OnCompleted.Raise(now == RandomQuestsState::Completed);
}

void RandomQuest::Drop(bool manually) {
  // Tracking ends first, so the exercises stop following the game before the quest goes. Listeners
  // come last and find the state already changed.
  StopTracking();
  HandleOnDropped(manually);
  OnDropped.Raise(manually);
}

RandomPromotionQuest::RandomPromotionQuest(RandomPromotionQuestData data, std::shared_ptr<IQuestApi> api)
    : RandomQuest(std::move(data)),
      slotId(data.slotId),
      award(std::move(data.award)),
      canRemove(data.canRemove),
      cooldownTime(data.cooldownStartedTime.value_or(Moment{})),
      cooldowns(data.cooldowns),
      api(std::move(api)) {
  for (int i = 0; i < int(Exercises().size()); ++i) TellOf(i);
}

void RandomPromotionQuest::TellOf(int index) {
  auto& exercise = *Exercises()[index];
  // The index is the exercise's place in the quest and tells the server which one is meant. These
  // subscriptions are made in the constructor, so they work before tracking starts.
  exercise.OnSkip.On(this, [this, index, skipped = &exercise](const Exercise::OnSkipEventArgs& skip) {
    api->SkipExercise(slotId, index, skip.skipCost, skip.boosterId);
    OnExerciseSkipped.Raise({Id(), index, skipped, skip.skipCost, skip.boosterId});
  });
  exercise.OnFinishedByRemove.On(this, [this, index, target = exercise.Description().Target()](const Resource&) {
    api->CollectExercise(slotId, index, target, target);
  });
  exercise.OnItemPriceChanged.On(this, [this, index](float price) { api->UnitCostExercise(slotId, index, price); });
}

// What was done before the game ended, but for the last word.
void RandomPromotionQuest::OnStartedTracking() { TryFinish(); }

void RandomPromotionQuest::ExerciseChanged(Exercise& exercise, bool finished) {
  // Runs before CheckOnComplete() in the same event, so a quest that ends here is already Finished
  // when that check comes.
  RandomQuest::ExerciseChanged(exercise, finished);
  TryFinish();
}

void RandomPromotionQuest::TryFinish() {
  // Being ready isn't enough here: with one exercise finished and one waiting to be handed in, the
  // quest is Completed but not yet Finished. IsOver() keeps the server from being told twice.
  if (IsOver() || !std::ranges::all_of(Exercises(), &Exercise::IsFinished, [](auto& exercise) -> Exercise& { return *exercise; })) return;
  api->CompleteQuest(slotId);
  SetState(RandomQuestsState::Finished);
  OnFinished.Raise();
}

// Everything is looked at before the first thing is taken. Two tasks may ask for the same one.
void RandomPromotionQuest::FinishQuest() {
  std::vector<Resource> wanted;
  for (auto& exercise : Exercises()) {
    if (!IsReady(exercise)) {
      throw std::logic_error(
          fmt::format("RandomPromotionQuest: FinishQuest ({}:{}): exercise can't be removed: {}", slotId, Id(), exercise->ToString()));
    }
    if (auto item = exercise->TryGetNeededItem()) wanted.push_back(*item);
  }
  // Merged, because each task alone might be covered: with 5 of an item, tasks for 3 and 4 pass
  // one by one but together want 7. A throw here leaves everything untouched.
  if (!Player::Currencies().HaveResources(Resource::MergeResources(wanted))) {
    throw std::logic_error(fmt::format("RandomPromotionQuest: FinishQuest ({}:{}): its tasks want more than there is", slotId, Id()));
  }
  // The state isn't set here; that is left to TryFinish(), which hears of the exercises' changes.
  for (auto& exercise : Exercises()) exercise->Remove();
}

void RandomPromotionQuest::HandleOnDropped(bool) {
  // The server is told whether or not the player dropped it, unlike when a row of slots is merely
  // cleared.
  api->RemoveQuest(slotId);
  SetState(RandomQuestsState::Deleted);
}
