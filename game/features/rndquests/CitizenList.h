#pragma once
#include "game/features/rndquests/RandomQuestPromotion.h"
#include "game/profile/PriceTag.h"
#include "game/ui/BaseTimer.h"

class CitizenQuestPromotionWindow;

// The place of one citizen: he has a quest, the next one is on the way, or nobody has spoken to him yet.
class CitizenLayoutManager : public Component {
 public:
  void Init(CitizenQuestPromotionWindow& of, RandomQuestPromotion& shownPromotion, OrderSlot& shown);
  Image& OutcomeImage() const { return *outcomeImage; }

  // For the buttons of the template.
  void OnShow();
  void OnShowUnknown();
  void OnSpeedUp();

  template <class Fields>
  void Describe(Fields& f) {
    f("active", activeStateLayout, Required);
    f("cooldown", cooldownLayout, Required);
    f("unknown", unknownLayout, Required);
    f("avatar", avatarIcon, Required);
    f("outcome", outcomeImage, Required);
    f("outcomeText", outcomeText, Required);
    f("progressMark", progressMark, Required);
    f("timer", cooldownTimer, Required);
    f("skipCost", skipCost, Required);
    f("unknownAvatar", unknownAvatar);
  }

 private:
  void UpdateState();
  void ShowQuest(const RandomPromotionQuest& quest);

  Ref<CitizenQuestPromotionWindow> window;
  Ref<RandomQuestPromotion> promotion;
  Ref<OrderSlot> slot;
  Ref<SceneObject> activeStateLayout, cooldownLayout, unknownLayout, progressMark;
  Ref<Image> avatarIcon, outcomeImage, unknownAvatar;
  Ref<Label> outcomeText;
  Ref<PriceTag> skipCost;
  Ref<TimerBehaviour> cooldownTimer;
};

// All citizens of a promotion side by side. The window has such a list, and its rules have another as long as they are open.
class CitizenListController {
 public:
  void Init(CitizenQuestPromotionWindow& window, RandomQuestPromotion& promotion, const std::string& listItemTemplate);
  void SetActive(bool value) { listContent->SetActive(value); }
  void Clear();

  template <class Fields>
  void Describe(Fields& f) {
    f("content", listContent, Required);
  }

 private:
  Ref<SceneObject> listContent;
};
