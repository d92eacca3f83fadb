/*
 * Declares the tile that lets the player hand in, skip, remove or speed up a bingo quest. Create
 * builds it from a template and fills it, and the tile then refills itself for its slot. The
 * overrides supply what is special to bingo, while the shared look and state stay in the base
 * class.
 */
#pragma once
#include "engine/base/Callback.h"
#include "game/features/bingo/BingoCard.h"
#include "game/features/bingo/BingoController.h"
#include "game/features/bingo/BingoPanels.h"
#include "game/features/rndquests/RandomQuestObject.h"
#include "game/ui/ExtButton.h"

// The tile of one quest beside the card.
class BingoQuestObject : public RandomQuestObject<BingoQuest> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Bingo/BingoQuestObject";

  static BingoQuestObject& Create(SceneObject& layout, BingoController::Slot& slot, BingoWindow& window);
  void OnCompleteClick() override;
  void OnClickRemoveQuest();
  Button& Show() const { return *ShowButton; }
  Button& HandOver() const { return *RewardButton; }
  // Runs onEnd at once if the tile has no ball left.
  void CreatAndPlayBall(int number, SceneObject& parent, Vector2 target, Callback<> onEnd, Vector2 middle);

  template <class Fields>
  void Describe(Fields& f) {
    QuestTile::Describe(f);
    f("ball", Ball, Required);
    f("handingIn", waitingSpinner, Required);
    f("remove", removeQuestButton, Required);
    f("removeTooltip", removeQuestTooltipTemplate, Required);
  }

 protected:
  void Skip(std::optional<int> boosterId) override;
  void InitSkipButton(ExerciseSkipButton& button) override;
  void CheckIsCompleted() override;
  void OnSpeedUpClick() override;
  void ClearSubscriptions() override;

 private:
  // May be called repeatedly on the same tile, with whatever its slot holds by then.
  void Init(BingoController::Slot& shown, BingoWindow& owner);
  void ShowQuest();
  void ShowPrice();
  void Wait();
  void OnQuestEnded(const BingoController::QuestPtr& ended);
  // Only locks the buttons; ShowQuest is where they are unlocked.
  void CheckSameLetterQuests();

  // Empty after CreatAndPlayBall has given it away, so each use checks it first.
  Ref<FlyingBall> Ball;
  Ref<WaitingSpinner> waitingSpinner;
  Ref<Button> removeQuestButton;
  std::string removeQuestTooltipTemplate;
  Ref<BingoWindow> window;
  // Tied to the quest shown and ended in ClearSubscriptions, together with those of the base
  // class.
  std::vector<Subscription> subscriptions;
};
