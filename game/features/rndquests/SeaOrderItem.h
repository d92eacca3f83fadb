#pragma once
#include "engine/ui/ListAdapter.h"
#include "game/features/rndquests/RandomQuestManager.h"
#include "game/profile/BuyWithCashButton.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/BaseTimer.h"

// The order of the chosen place, or the wait for the next one.
class SeaOrderItem : public Component {
 public:
  void SetData(RandomQuestManager& manager, const CooldownDataProvider& cooldownData, OrderSlot& shown);
  void Animate();
  bool Brings(int itemId) const;
  Button* UseButton() const { return slot->CanComplete() ? useButton.Get() : nullptr; }  // null while something is missing

  // For the buttons of the template.
  void Use();
  virtual void Drop();
  void SpeedUp();

  template <class Fields>
  void Describe(Fields& f) {
    f("active", activeState, Required);
    f("cooldown", cooldownState, Required);
    f("awards", awardsLayout, Required);
    f("exercises", exercisesLayout, Required);
    f("use", useButton, Required);
    f("drop", dropButton, Required);
    f("speedUp", speedUpButton, Required);
    f("speedUpCost", speedUpCost, Required);
    f("timer", timer, Required);
    f("loader", getQuestLoader, Required);
    f("buy", buyButton, Required);
  }

 protected:
  virtual void UpdateView();
  virtual std::vector<Resource> AwardsOf(const RandomPromotionQuest& quest) const { return quest.Award(); }  // in the order of the row
  virtual void GiveAward(const RandomPromotionQuest& quest);
  virtual void TrackBought(int price) const;

  Ref<OrderSlot> slot;

 private:
  void ShowQuest();
  std::vector<Resource> GetMissingResources() const;
  void OnBought(int price);
  SceneObject* GetQuestAwardTemplate(const Resource& part) const;

  Ref<RandomQuestManager> orders;
  const CooldownDataProvider* cooldowns = nullptr;
  std::vector<Subscription> subscriptions;
  std::optional<SimpleList<NeedResourceWidget>> needResourceViews;
  std::optional<SimpleList<ResourceElement>> awardViews;
  std::vector<Resource> shownAwards;
  Ref<SceneObject> activeState, cooldownState, awardsLayout, exercisesLayout, getQuestLoader;
  Ref<Button> useButton, dropButton, speedUpButton;
  Ref<Label> speedUpCost;
  Ref<TimerBehaviour> timer;
  Ref<BuyWithCashButton> buyButton;
};
