/*
 * Declares the two panels that the journal fills for a chosen quest: one for its words, tasks and
 * awards, one for a building that has to cool down. Reuse gives either of them a quest and may be
 * called again with another. Describe ties the fields to the names in the prefab.
 */
#pragma once
#include "game/city/entities/SpeedUp.h"
#include "game/features/quests/ExerciseWidgets.h"
#include "game/ui/BaseTimer.h"

class BaseWindow;
class Quest;

// What the journal says of the chosen quest: somebody speaks, then the tasks, then what the player gets.
class QuestPanel : public Component {
 public:
  // Throws if the quest is neither running, offered nor failed.
  void Reuse(int questId);
  void Reset();  // lets go of everything
  // Needs at least one row in the prefab, whether or not the quest uses it.
  QuestExerciseElement& FirstTask() const { return *ExerciseElements.front(); }
  SceneObject& Said() const { return *said; }  // who speaks, and what he asks for first
  void Restart();
  void BuyFailed();

  template <class Fields>
  void Describe(Fields& f) {
    f("rows", ExerciseElements, Required);
    f("said", said, Required);
    f("description", Description, Required);
    f("personage", Personage, Required);
    f("timer", Timer, Required);
    f("timerChip", timerChip, Required);
    f("failedPanel", FailedPanel, Required);
    f("restart", RestartButton, Required);
    f("buy", skipQuestButton, Required);
    f("cost", skipQuestCost, Required);
    f("timedAward", regularRndTimedAward, Required);
    f("timedAwardChip", timedAwardChip, Required);
    // This is the part that is shown or hidden as a whole. The next one, which differs by a
    // capital letter, holds the award elements and is emptied at each Reuse.
    f("awardPanel", awardPanel, Required);
    f("awards", AwardPanel, Required);
  }

 private:
  void ShowRunning(const QuestDescription& quest, const Quest* live);
  void ShowTimedAward();
  void ShowFailed(const QuestDescription& quest);
  void FillRows(const QuestDescription& quest, Quest* live);

  int id = 0;
  // Filled by the first Reuse and kept by later ones, as long as it isn't empty.
  std::vector<Subscription> subscriptions;
  std::vector<Ref<QuestExerciseElement>> ExerciseElements;
  Ref<LocalizationComponent> Description;
  Ref<PriceTag> skipQuestCost;
  Ref<Image> Personage;
  Ref<TimerBehaviour> Timer;
  Ref<Label> regularRndTimedAward;
  Ref<SceneObject> said, timerChip, timedAwardChip, FailedPanel, awardPanel, AwardPanel;
  Ref<Button> RestartButton, skipQuestButton;
};

// A finished quest whose building can't go on yet.
class QuestCooldownPanel : public Component {
 public:
  // Throws if the quest's eventId leads to no building. The window is kept, as building on closes
  // it first.
  void Reuse(int questId, BaseWindow& window);
  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", iconImage, Required);
    f("text", descrTextField, Required);
    f("timerPanel", timerPanel, Required);
    f("timer", timerTextField, Required);
    f("loader", loader, Required);
    f("cost", speedUpCost, Required);
    f("free", freeText, Required);
    f("show", showButton, Required);
    f("build", buildButton, Required);
    f("speedUp", speedUpButton, Required);
  }

 private:
  // Preparing shows the loader, Active the timer and the speed-up, Complete the build button.
  enum class State { Preparing, Active, Complete };
  State CurrentState() const;
  void Apply(State state);
  void BuildAfterClosing();

  // Null until the first Reuse; OnUpdate does nothing until then.
  Ref<BuildingEntity> questEntity;
  // Made for one building, so each Reuse replaces it.
  std::unique_ptr<CooldownSpeedUpHelper> helper;
  Ref<BaseWindow> parentWindow;
  // What the panel shows now, which may lag behind CurrentState until the next update.
  State currentState = State::Complete;
  Ref<Image> iconImage;
  Ref<LocalizationComponent> descrTextField;
  Ref<Label> timerTextField;
  Ref<PriceTag> speedUpCost;
  Ref<SceneObject> timerPanel, loader, freeText;
  Ref<Button> showButton, buildButton, speedUpButton;
};
