#pragma once
#include "engine/base/Clock.h"
#include "game/features/quests/exercises/Exercise.h"

enum class RandomQuestsState {
  Started,
  Completed,  // every task can be handed in
  Finished,
  Skipped,  // only the server says so
  Deleted   // by the player
};
constexpr auto NamesOf(RandomQuestsState) {
  using enum RandomQuestsState;
  return Names<RandomQuestsState>({{"Started", Started},
                                   {"Completed", Completed},
                                   {"Finished", Finished},
                                   {"Skipped", Skipped},
                                   {"Deleted", Deleted},
                                   {"Created", Started}});
}

// A quest as the server hands it out.
struct RandomQuestData {
  int id = 0;
  RandomQuestsState state = RandomQuestsState::Started;
  std::vector<std::unique_ptr<Exercise>> exercises;

  explicit RandomQuestData(const Json::Object& quest);
};

// A short quest that the server hands out on demand into one of a few numbered slots.
class RandomQuest : public Living {
 public:
  Event<bool> OnCompleted;                   // all can be handed in now, or no longer
  Event<Exercise*, bool> OnExerciseChanged;  // with whether it is finished
  Event<bool> OnDropped;                     // whether the player did it
  Event<bool> OnCanRemoveChanged;            // a task got ready or lost that; whether all are ready

  explicit RandomQuest(RandomQuestData data);
  virtual ~RandomQuest() = default;

  int Id() const { return id; }
  RandomQuestsState State() const { return state; }
  const std::vector<std::unique_ptr<Exercise>>& Exercises() const { return exercises; }
  bool IsOver() const { return state != RandomQuestsState::Started && state != RandomQuestsState::Completed; }
  bool CanComplete() const;  // nothing is left but to hand in

  void Init();
  virtual void StartTracking();
  void StopTracking();
  virtual void FinishQuest() = 0;  // the player hands it in
  void Drop(bool manually);

 protected:
  virtual void ExerciseChanged(Exercise& exercise, bool finished) { OnExerciseChanged.Raise(&exercise, finished); }
  virtual void OnStartedTracking() {}
  virtual void HandleOnDropped(bool /*manually*/) {}
  void SetState(RandomQuestsState to) { state = to; }

 private:
  void CheckOnComplete();

  int id;
  RandomQuestsState state;
  std::vector<std::unique_ptr<Exercise>> exercises;
};

// How long a slot rests after its quest, and what it costs not to wait.
struct CooldownData {
  int seconds = 0, skipCost = 0;

  std::chrono::seconds Duration() const { return std::chrono::seconds(seconds); }

  template <class Fields>
  void Describe(Fields& f) {
    f("timeout", seconds, Required);
    f("skip_cost", skipCost, Required);
  }
};
struct QuestCooldowns {
  CooldownData common;
  std::optional<CooldownData> onRemove;

  const CooldownData& GetCooldown(RandomQuestsState state) const {
    return state == RandomQuestsState::Deleted && onRemove ? *onRemove : common;
  }

  template <class Fields>
  void Describe(Fields& f) {
    f("common", common, Required);
    f("remove", onRemove);
  }
};

// The same for promotions and order boards.
struct RandomPromotionQuestData : RandomQuestData {
  int slotId = 0;
  std::optional<Moment> cooldownStartedTime;
  std::vector<Resource> award;
  bool canRemove = true;
  QuestCooldowns cooldowns;

  static RandomPromotionQuestData PromoParse(const Json::Object& answer);
  static RandomPromotionQuestData OrderBoardParse(const Json::Object& quest) { return RandomPromotionQuestData(quest); }

  explicit RandomPromotionQuestData(const Json::Object& quest);
};

// What the server hears of one quest. Tasks are counted from 0.
class IQuestApi {
 public:
  virtual ~IQuestApi() = default;
  virtual void UnitCostExercise(int slotId, int exerciseId, float itemPrice) = 0;
  virtual void RemoveQuest(int slotId) = 0;
  virtual void CollectExercise(int slotId, int exerciseIndex, int collected, int total) = 0;
  virtual void CompleteQuest(int slotId) = 0;
  virtual void SkipExercise(int slotId, int exerciseInd, int skipCost, std::optional<int> boosterId) = 0;
};

struct ExerciseSkippedEvent {
  int questId = 0, exerciseInd = 0;
  Ref<Exercise> exercise;
  int skipCost = 0;
  std::optional<int> boosterId;
};

// A quest that pays by itself, and whose slot rests afterwards. Each step is told to the server.
class RandomPromotionQuest : public RandomQuest {
 public:
  Event<> OnFinished;
  Event<ExerciseSkippedEvent> OnExerciseSkipped;

  RandomPromotionQuest(RandomPromotionQuestData data, std::shared_ptr<IQuestApi> api);

  int SlotId() const { return slotId; }
  const std::vector<Resource>& Award() const { return award; }
  bool CanRemove() const { return canRemove; }
  Moment CooldownTime() const { return cooldownTime; }  // when its slot began to rest; long ago if nobody says
  const QuestCooldowns& Cooldowns() const { return cooldowns; }

  void FinishQuest() override;

 protected:
  void OnStartedTracking() override;
  void ExerciseChanged(Exercise& exercise, bool finished) override;
  void HandleOnDropped(bool manually) override;

 private:
  void TellOf(int index);
  void TryFinish();

  int slotId;
  std::vector<Resource> award;
  bool canRemove;
  Moment cooldownTime;
  QuestCooldowns cooldowns;
  std::shared_ptr<IQuestApi> api;
};
