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
  void Return();                             // the wait for the next order begins to show
  bool ShowSpent(const Resource& resource);  // rises from its own card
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
    f("spent", spentTemplate);
  }

 protected:
  virtual void UpdateView();
  virtual std::vector<Resource> AwardsOf(const RandomPromotionQuest& quest) const { return quest.Award(); }  // in the order of the row
  virtual void Depart();  // the ship is sent, and this order stays in sight until it is back
  virtual void GiveAward(const RandomPromotionQuest& quest);
  virtual void TrackBought(int price) const;

  Ref<OrderSlot> slot;

 private:
  void ShowQuest();
  void UpdatePrice();
  std::vector<Resource> GetMissingResources() const;
  void OnBought(int price);

  Ref<RandomQuestManager> orders;
  const CooldownDataProvider* cooldowns = nullptr;
  std::vector<Subscription> subscriptions;
  std::optional<SimpleList<NeedResourceWidget>> needResourceViews;
  std::optional<SimpleList<ResourceElement>> awardViews;
  std::vector<Resource> shownAwards;
  std::vector<Ref<SceneObject>> spentNumbers;  // they rise from the cards
  bool isAtSea = false;
  std::string spentTemplate;
  Ref<SceneObject> activeState, cooldownState, awardsLayout, exercisesLayout, getQuestLoader;
  Ref<Button> useButton, dropButton, speedUpButton;
  Ref<PriceTag> speedUpCost;
  Ref<TimerBehaviour> timer;
  Ref<BuyWithCashButton> buyButton;
};
