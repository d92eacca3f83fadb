#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/ui/Image.h"
#include "game/features/rndquests/RandomQuestManager.h"

// One place on the sea map.
class SeaOrderMapMark : public Component {
 public:
  Event<> OnChosen;

  void SetData(OrderSlot& shown, RandomQuestManager& manager);
  OrderSlot& Slot() const { return *slot; }
  void SetSelected(bool to, bool jump);
  void SetAwaitingBoat(bool to);  // until it is home, the order looks as before
  Routine Jump();                 // says "look here"

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("onTimer", showOnTimer, Required);
    f("onActive", showOnActive, Required);
    f("onComplete", showOnComplete, Required);
    f("onSelected", showOnSelected, Required);
    f("icon", icon, Required);
    f("clock", clock, Required);
    f("news", progressIndicator, Required);
  }

 private:
  using Objects = std::vector<Ref<SceneObject>>;
  void UpdateView();
  void UpdateOrder();
  static void Show(const Objects& objects, bool shown);

  Ref<OrderSlot> slot;
  Ref<RandomQuestManager> orderManager;
  bool selected = false, isAwaitingBoat = false;
  std::vector<Subscription> subscriptions;
  Ref<AnimationStates> anim;
  Objects showOnTimer, showOnActive, showOnComplete, showOnSelected;
  const Objects* ofOrder = nullptr;  // the one of the first three that it is on
  Ref<Image> icon;
  Ref<SceneObject> clock, progressIndicator;
};
