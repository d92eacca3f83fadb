#pragma once
#include "game/base/TimerManager.h"
#include "game/features/quests/QuestRequests.h"
#include "game/features/quests/exercises/Exercise.h"

using Exercises = std::vector<std::shared_ptr<Exercise>>;  // in the order of the quest's description

// A quest that the player is working on.
class Quest : public Living {
 public:
  Event<QuestState> OnChanged;  // a task has changed, or all are done
  Event<> OnFailed;             // its time has run out
  Event<> OnDrop;
  Event<bool> OnPreFinished;  // nothing is left but to hand in, or no longer
  Event<int, Exercise::OnSkipEventArgs> OnExerciseBought;
  Event<int, Resource> OnExerciseFinishedByRemove;

  // `questInfo` is what the server has saved of it, if anything.
  explicit Quest(const QuestDescription& description, const Json::Object* questInfo = nullptr);
  virtual ~Quest() = default;

  int Id() const { return description->id; }
  const QuestDescription& Description() const { return *description; }
  const ::Exercises& Exercises() const { return exercises; }
  const TimerPtr& Timer() const { return timer; }  // null if it may take as long as it likes
  QuestState State() const { return state; }
  int PromotionId() const { return promotionId; }
  bool IsPreFinished() const;

  virtual void Init();
  void StartTracking();
  void Finish();
  void FailQuest();
  void Drop();

  static ::Exercises MakeExercises(const QuestDescription& description, const Json::Object* questInfo);

 protected:
  virtual void InitTimer(std::optional<Moment> endTime);
  void SetTimer(TimerPtr timer);
  static std::optional<Moment> ExpiryOf(const Json::Object* questInfo);

 private:
  void Wire(int index);
  void OnExerciseChanged(bool isFinished);
  void UpdatePreFinished();
  void StopTrack();
  bool IsDone() const;

  const QuestDescription* description;
  ::Exercises exercises;
  std::optional<Moment> endTime;
  TimerPtr timer;
  QuestState state = QuestState::InProgress;
  int promotionId = 0;
  bool isPreFinished = false;
};

// What is left of a quest whose time has run out. The player can begin it again, or buy it.
class FailedQuest : public Living {
 public:
  Event<> OnDropped;

  FailedQuest(const QuestDescription& description, const Json::Object& questInfo);
  explicit FailedQuest(const Quest& quest) : description(&quest.Description()), exercises(quest.Exercises()) {}

  const QuestDescription& Description() const { return *description; }
  const Exercise* GetExercise(int index) const { return index < int(exercises.size()) ? exercises[index].get() : nullptr; }
  bool CanSkip() const;
  int GetCost() const;
  void Drop() { OnDropped.Raise(); }

 private:
  const QuestDescription* description;
  Exercises exercises;
};
