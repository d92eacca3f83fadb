#pragma once
#include "engine/ui/ListAdapter.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/rndquests/SeaOrderBoardController.h"
#include "game/profile/BuyWithCashButton.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/BaseWindow.h"

// One place on the sea map.
class SeaOrderMapMark : public Component {
 public:
  Event<> OnChosen;

  void SetData(OrderSlot& shown, RandomQuestManager& manager);
  OrderSlot& Slot() const { return *slot; }
  void SetSelected(bool to, bool jump);
  Routine Jump();  // says "look here"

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
  static void Show(const Objects& objects, bool shown);

  Ref<OrderSlot> slot;
  Ref<RandomQuestManager> orderManager;
  bool selected = false;
  std::vector<Subscription> subscriptions;
  Ref<AnimationStates> anim;
  Objects showOnTimer, showOnActive, showOnComplete, showOnSelected;
  Ref<Image> icon;
  Ref<SceneObject> clock, progressIndicator;
};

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

// The captain and her sea: a mark for each order, and the chosen one beside it.
class SeaOrderBoardWindow : public DataWindow<Ref<SeaOrderBoardController>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/SeaOrderBoard/SeaOrderboardWindow";

  static void Create();  // who has no place on the board yet is told when that comes
  using DataWindow::Init;
  void Init(Ref<SeaOrderBoardController> controller) override;
  void OnUpdate() override;

  std::optional<Vector2> GetQuestAwardDestination(const Resource& part) const;  // its counter, on the canvas

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("order", orderItem, Required);
    f("marks", mapMarksLayout, Required);
    f("counters", countersLayout, Required);
    f("speech", captainSpeech, Required);
  }

 private:
  void UpdateSpeech();
  void UpdateCounters();
  OrderSlot* SlotToShow() const;
  void Select(SeaOrderMapMark& mark);
  Routine Idle();

  Ref<SeaOrderBoardController> logic;
  std::vector<Ref<SeaOrderMapMark>> mapMarks;
  std::optional<SimpleList<ResourceCounter>> countersList;
  Ref<SeaOrderMapMark> selectedMapMark;
  Running idling;
  Ref<SeaOrderItem> orderItem;
  Ref<SceneObject> mapMarksLayout, countersLayout;
  Ref<LocalizationComponent> captainSpeech;
};

// Does the player mean it? The next order takes its time.
class SeaOrderSkipWindow : public DataWindow<Ref<OrderSlot>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/SeaOrderBoard/SeaOrderSkipWindow";

  using DataWindow::Init;
  void Init(Ref<OrderSlot> shown) override;
  void SkipQuest();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("time", time, Required);
  }

 private:
  std::shared_ptr<RandomPromotionQuest> quest;
  Ref<Label> time;
};
