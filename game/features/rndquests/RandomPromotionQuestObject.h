#pragma once
#include "engine/animate/Tween.h"
#include "engine/base/Callback.h"
#include "game/features/rndquests/RandomQuestObject.h"
#include "game/features/rndquests/RandomQuestPromotion.h"

// One task of a promotion's quest, with what the quest brings.
class RandomPromotionQuestObject : public RandomQuestObject<RandomPromotionQuest> {
 public:
  static RandomPromotionQuestObject& Create(SceneObject& layout, OrderSlot& slot, RandomQuestPromotion& promotion, const std::string& path,
                                            int exerciseInd, bool reuseOnQuestFinish);
  void Reuse(RandomQuestPromotion& shown, OrderSlot& slot, int exerciseInd, bool reuseOnQuestFinish);
  // A copy of the award's picture goes there. What it stands for counts when it lands, or when the tile goes before that.
  void MakeIconFly(Vector2 destination, Callback<> callback, ProgressAwardPtr award, SceneObject& windowParent);

  void OnCompleteClick() override;

  template <class Fields>
  void Describe(Fields& f) {
    QuestTile::Describe(f);
    f("item", itemIcon);
    f("itemCount", itemCount);
    f("showText", showText);
  }

 protected:
  void Skip(std::optional<int> boosterId) override;
  void CheckIsCompleted() override;
  void ClearSubscriptions() override;
  void OnSpeedUpClick() override;

 private:
  Tween FlyInLoops(SceneObject& icon, Vector2 destination) const;
  static Tween FlyInBow(SceneObject& icon, Vector2 destination);
  void ShowExercise();
  void OnQuestFinished();

  Ref<RandomQuestPromotion> promotion;
  bool reuseOnQuestFinish = false;
  std::vector<Subscription> subscriptions;
  Ref<Image> itemIcon;
  Ref<Label> itemCount;
  Ref<LocalizationComponent> showText;
};
