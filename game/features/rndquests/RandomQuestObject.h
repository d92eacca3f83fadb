#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/features/quests/ExerciseWidgets.h"
#include "game/features/rndquests/QuestSlots.h"
#include "game/ui/BaseTimer.h"

// The task in a tile: its picture, and how far it has come.
class BingoExerciseObject : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Bingo/BingoExerciseObject";
  using CountChange = std::function<void()>;

  static BingoExerciseObject& Create(SceneObject& layout, Exercise& exercise, CountChange exerciseCountChange);
  void Init(Exercise& shown, CountChange whenCountChanges);
  void ClearSubscriptions();

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", Icon, Required);
    f("count", CountField, Required);
  }

 private:
  void OnCountVusialChanged();
  void UpdateCount();

  Ref<Exercise> exercise;
  CountChange exerciseCountChange;
  std::vector<Subscription> subscriptions;
  Ref<Image> Icon;
  Ref<Label> CountField;
};

// What a tile shows, whatever the kind of quest: the quest, the wait for the next one, or a spinner while that one is on its way.
class QuestTile : public Component {
 public:
  ::CanvasGroup& CanvasGroup() const { return Object().GetOrAdd<::CanvasGroup>(); }
  ::Exercise* Exercise() const { return exercise.Get(); }
  int SlotId() const { return slotId; }

  void UpdateSkip();

  // For the buttons of the template.
  void OnClickHint();
  void OnHelpClick();
  void OnGetQuestClick();
  virtual void OnCompleteClick() = 0;

  void OnCreate() override;
  void OnDestroy() override { ClearSubscriptions(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("progress", MainProgressContainer, Required);
    f("exercise", ExerciseElement, Required);
    f("description", DescriptionField, Required);
    f("complete", CompleteContainer, Required);
    f("process", ProcessContainer, Required);
    f("waiting", WaitingContainer, Required);
    f("timer", Timer, Required);
    f("waitingInfo", WatingInfo, Required);
    f("price", PriceCost, Required);
    f("spinner", WaitCircle, Required);
    f("show", ShowButton, Required);
    f("reward", RewardButton, Required);
    f("hint", HintButton);
    f("skip", skipButton, Required);
    f("checkMark", checkMark);
  }

 protected:
  virtual void Skip(std::optional<int> boosterId) = 0;
  virtual void InitSkipButton(ExerciseSkipButton& button) { button.Init(&skipper); }
  virtual void CheckIsCompleted() = 0;
  virtual void OnSpeedUpClick() = 0;
  virtual void ClearSubscriptions();
  void Show(const QuestSlot& slot, bool hasQuest);

  Ref<::Exercise> exercise;  // set by the derived tile
  Ref<SceneObject> MainProgressContainer, CompleteContainer, ProcessContainer, WaitingContainer, WatingInfo, WaitCircle, checkMark;
  Ref<BingoExerciseObject> ExerciseElement;
  Ref<LocalizationComponent> DescriptionField;
  Ref<PriceTag> PriceCost;
  Ref<TimerBehaviour> Timer;
  Ref<Button> ShowButton, RewardButton, HintButton;
  Ref<ExerciseSkipButton> skipButton;

  struct Skipper : IExerciseSkip {
    QuestTile* tile = nullptr;
    void Skip(std::optional<int> boosterId) override { tile->Skip(boosterId); }
  };
  Skipper skipper;

 private:
  void OnTimer();

  int slotId = 0;
  TimerPtr timer;
  Subscription timeout;
};

// The tile of one slot. What it means that a quest is done, and how one pays for it, says the derived class.
template <class T>
class RandomQuestObject : public QuestTile {
 public:
  const std::shared_ptr<T>& Quest() const { return quest; }

  void Reuse(RandomQuestSlot<T>& shown, int index) {
    ClearSubscriptions();
    slot = &shown;
    exerciseInd = index;
    quest = shown.Quest();
    Show(shown, quest != nullptr);
  }

 protected:
  Ref<RandomQuestSlot<T>> slot;
  std::shared_ptr<T> quest;
  int exerciseInd = 0;
};
