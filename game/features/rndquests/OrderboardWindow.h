#pragma once
#include "game/features/rndquests/CraftChainPromotion.h"
#include "game/features/rndquests/OrderCounters.h"
#include "game/features/rndquests/PromotionScenes.h"
#include "game/features/rndquests/SeaOrderItem.h"

// What an order brings. What recipes take has a sign of its own.
class OrderAward : public ResourceElement {
 public:
  void SetData(const Resource& award) override;

  template <class Fields>
  void Describe(Fields& f) {
    ResourceElement::Describe(f);
    f("ingredient", ingredientSign, Required);
  }

 private:
  Ref<SceneObject> ingredientSign;
};

// An order with the face of whoever has sent it. What its awards are and where they go is the promotion's business.
class OrderItem : public SeaOrderItem {
 public:
  void Init(std::shared_ptr<CraftChainPromotion> of, OrderSlot& shown);
  int SlotId() const { return slot->Id(); }
  void Drop() override;

  template <class Fields>
  void Describe(Fields& f) {
    SeaOrderItem::Describe(f);
    f("character", characterPlaceholder, Required);
    f("back", backImage);
    f("backComplete", backCompleteColor);
  }

 protected:
  void UpdateView() override;
  std::vector<Resource> AwardsOf(const RandomPromotionQuest& quest) const override;  // what recipes take comes first
  void Depart() override {}
  void GiveAward(const RandomPromotionQuest&) override {}
  void TrackBought(int) const override {}  // each thing is told of by itself

 private:
  std::shared_ptr<CraftChainPromotion> promotion;
  Ref<SceneObject> characterPlaceholder;
  Ref<Graphic> backImage;
  Color backCompleteColor;  // when all is there
};

// The board of a craft chain: all its orders side by side.
class OrderboardWindow : public DataWindow<PromotionPtr> {
 public:
  static std::string GetTemplatePath(const std::string& prefix) {
    return "Prefabs/UI/Windows/Promotions/CraftChain/" + prefix + "/Orderboard/OrderboardWindow";
  }
  static void Open(CraftChainPromotion& promotion);  // who hasn't heard of the promotion yet is told first

  using DataWindow::Init;
  void Init(PromotionPtr shown) override;
  void SetTutorial(IWindowStep& step, int itemId, TutorialStepInfo info) override;  // to the order that brings it
  void GiveAward(const RandomPromotionQuest& quest);                                // it flies from its order

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("item", orderItemTemplate, Required);
    f("orders", ordersLayout, Required);
    f("counters", countersLayout, Required);
    f("timer", timer, Required);
  }

 private:
  std::optional<Vector2> GetQuestAwardDestination(const Resource& part) const { return counters.PlaceOf(part.Kind()); }

  std::vector<Ref<OrderItem>> orderItems;
  std::shared_ptr<CraftChainPromotion> promotion;
  OrderCounters counters;
  std::string orderItemTemplate;
  Ref<SceneObject> ordersLayout, countersLayout;
  Ref<BaseTimer> timer;
};

// First the rules, then the story. Who begins in its middle knows the rules.
class CraftCutSceneWindow : public CutSceneWindow {
 public:
  void OnClickCloseRules();

  template <class Fields>
  void Describe(Fields& f) {
    CutSceneWindow::Describe(f);
    f("rules", rulesContainer, Required);
    f("story", framesContainer, Required);
  }

 protected:
  void Begin() override;
  void OnCloseLastFrame() override;

 private:
  Ref<SceneObject> rulesContainer, framesContainer;
};
