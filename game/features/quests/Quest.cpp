/*
 * Runs one quest from its saved state to its end, and rebuilds the exercises of one that has
 * failed. The constructor makes the exercises and wires their events, Init sets up the timer and
 * the exercises, and StartTracking then lets them count. A change in an exercise comes back
 * through OnExerciseChanged, which either finishes the quest or reports progress. Finish,
 * FailQuest and Drop share one pattern: tracking stops, the state is set, and then listeners are
 * told.
 */
#include "game/features/quests/Quest.h"

#include "engine/base/DescribeJson.h"
#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/quests/exercises/ExerciseFactory.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"

namespace {

// After each tree another one comes into the hand by itself. It ends with the last one that was asked for.
void LetGoOfNext(const ExerciseDescription& done) {
  auto maps = MapController::Instance();
  auto* hand = maps ? maps->EntityActionManager.get() : nullptr;
  if (!hand || !hand->SelectedEntity || hand->EntityAction != MoveEntityAction::Placing) return;
  // Cancels only a placement of the very item the exercise asked for, so something else the player
  // is holding stays in the hand.
  if (done.AsksForDecor() && hand->SelectedEntity->Entity->Data->id == done.itemId) hand->CancelCurrentAction();
}

}  // namespace

std::optional<Moment> Quest::ExpiryOf(const Json::Object* questInfo) {
  const Json* json = questInfo ? questInfo->Find("expires") : nullptr;
  int64_t timestamp = 0;
  // An unreadable or missing expiry gives an empty result, and InitTimer then counts the full
  // duration from the start.
  if (!json || !json->Get(timestamp)) return {};
  return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(timestamp);
}

Quest::Quest(const QuestDescription& description, const Json::Object* questInfo)
    : description(&description), exercises(MakeExercises(description, questInfo)), endTime(ExpiryOf(questInfo)) {
  // Wiring stores the index in the handlers, and the server and listeners know an exercise by that
  // index, so the order of the list must not change afterwards.
  for (size_t i = 0; i < exercises.size(); ++i) Wire(int(i));
  // Taken here directly, so a quest that loads with everything ready raises no OnPreFinished.
  // Listeners have to ask for the first value themselves.
  isPreFinished = IsPreFinished();
}

Exercises Quest::MakeExercises(const QuestDescription& description, const Json::Object* questInfo) {
  const Json* json = questInfo ? questInfo->Find("exercises") : nullptr;
  auto* saved = json ? json->As<Json::Array>() : nullptr;
  std::string name = "quest " + std::to_string(description.id);
  Path quest{nullptr, name}, list{&quest, "exercises"};
  ::Exercises exercises;
  for (size_t i = 0; i < description.exercises.size(); ++i) {
    // Saved progress is matched by position. With three exercises described and two saved, the
    // third gets null and starts without saved progress.
    auto* progress = saved && i < saved->size() ? (*saved)[i].As<Json::Object>() : nullptr;
    exercises.push_back(ExerciseFactory::MakeExercise(description.exercises[i], progress, Path{&list, "", i}));
  }
  return exercises;
}

void Quest::Wire(int index) {
  auto& exercise = *exercises[index];
  exercise.OnChanged.On(this, [this, &exercise](bool isFinished) {
    if (isFinished) LetGoOfNext(exercise.Description());
    OnExerciseChanged(isFinished);
  });
  // Handing in matters only to exercises that take the items away; for the others CanRemove has no
  // handler here.
  if (exercise.Description().remove) {
    exercise.OnCanRemove.On(this, [this](bool) { UpdatePreFinished(); });
    exercise.OnFinishedByRemove.On(this, [this, index](const Resource& given) { OnExerciseFinishedByRemove.Raise(index, given); });
  }
  exercise.OnSkip.On(this, [this, index](const Exercise::OnSkipEventArgs& skip) { OnExerciseBought.Raise(index, skip); });
}

void Quest::OnExerciseChanged(bool isFinished) {
  // The pre-finished flag is brought up to date before the quest may finish, so OnPreFinished
  // comes ahead of the final OnChanged.
  if (isFinished) UpdatePreFinished();
  if (IsDone()) Finish();
  else OnChanged.Raise(state);
}

void Quest::UpdatePreFinished() {
  // Raises the event only when the answer flips, however often an exercise reports a change.
  if (isPreFinished == IsPreFinished()) return;
  isPreFinished = !isPreFinished;
  OnPreFinished.Raise(isPreFinished);
}

bool Quest::IsDone() const {
  // True for a quest without exercises as well, so such a quest finishes as soon as StartTracking
  // is called.
  return std::ranges::all_of(exercises, [](auto& exercise) { return exercise->IsFinished(); });
}

bool Quest::IsPreFinished() const {
  return std::ranges::all_of(exercises, [](auto& exercise) { return exercise->IsFinished() || exercise->CanRemove(); });
}

void Quest::Init() {
  InitTimer(endTime);
  promotionId = IQuestPromotions::Current().GetPromotionIdWithQuest(Id());
  for (auto& exercise : exercises) exercise->Init();
}

void Quest::InitTimer(std::optional<Moment> endTime) {
  // A quest without a time limit gets no timer, even if an expiry was saved with it.
  if (!description->time) return;
  auto& timers = Player::Timers();
  SetTimer(endTime ? timers.MakeTimer(*endTime) : timers.MakeTimer(Duration(*description->time)));
}

void Quest::SetTimer(TimerPtr to) {
  timer = std::move(to);
  timer->OnTimer.On(this, &Quest::FailQuest);
}

void Quest::StartTracking() {
  // Progress loaded from the server may already be complete, and then no exercise would report a
  // change that could finish the quest.
  if (IsDone()) return Finish();
  // Goes through a copy of the list, whose shared pointers keep the exercises alive for the loop
  // even if one of them finishes the quest as it starts.
  for (auto& exercise : ::Exercises(exercises)) {
    if (!exercise->IsFinished()) exercise->StartTracking();
  }
  for (auto& task : description->exercises) {
    if (task->type == ExerciseType::FindTickets) Player::Events().FindTicketStarts(task->itemId);
  }
}

void Quest::StopTrack() {
  for (auto& exercise : exercises) exercise->StopTracking();
  // When the timer itself has brought about the failure it may be inactive by now, hence the
  // check.
  if (timer && timer->IsActive()) timer->Stop(false);
}

void Quest::Finish() {
  StopTrack();
  state = QuestState::Finished;
  OnChanged.Raise(state);
}

void Quest::FailQuest() {
  StopTrack();
  state = QuestState::Failed;
  OnFailed.Raise();
}

void Quest::Drop() {
  StopTrack();
  state = QuestState::Dropped;
  OnDrop.Raise();
}

FailedQuest::FailedQuest(const QuestDescription& description, const Json::Object& questInfo)
    : description(&description), exercises(Quest::MakeExercises(description, &questInfo)) {
  for (auto& exercise : exercises) exercise->Init();
}

bool FailedQuest::CanSkip() const {
  return std::ranges::all_of(exercises, [](auto& exercise) { return exercise->IsFinished() || exercise->CanSkip(); });
}

int FailedQuest::GetCost() const {
  // Exercises without a price count as 0, and the sum is at least 1. Two open exercises at 3 and
  // no price cost 3; if nothing open has a price, the quest costs 1.
  int cost = 0;
  for (auto& exercise : exercises) {
    if (!exercise->IsFinished()) cost += exercise->SkipCost().value_or(0);
  }
  return std::max(cost, 1);
}
