#pragma once
#include "game/city/hud/EconomyDialogs.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/rndquests/OrderCounters.h"
#include "game/features/rndquests/SeaOrderBoardController.h"
#include "game/ui/BaseWindow.h"

class SeaBoat;
class SeaOrderItem;
class SeaOrderMapMark;

// The captain and her sea: a mark for each order, and the chosen one beside it.
class SeaOrderBoardWindow : public DataWindow<Ref<SeaOrderBoardController>>, public IShowsSpent {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/SeaOrderBoard/SeaOrderboardWindow";

  static void Create();  // who has no place on the board yet is told when that comes
  using DataWindow::Init;
  void Init(Ref<SeaOrderBoardController> controller) override;
  void OnUpdate() override;

  void Depart();                                  // to the chosen place
  void Sail(const std::vector<Resource>& gifts);  // who brings them home, when what they cost is paid
  bool ShowSpent(const Resource& resource) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("order", orderItem, Required);
    f("marks", mapMarksLayout, Required);
    f("counters", countersLayout, Required);
    f("speech", captainSpeech, Required);
    f("boat", boat, Required);
  }

 private:
  void Unload(const std::vector<Resource>& gifts);
  void UpdateSpeech();
  void UpdateCounters();
  void ShowMarks();
  OrderSlot* SlotToShow() const;
  void ShowWhatIsReady();
  void Select(SeaOrderMapMark& mark);
  Routine Idle();

  Ref<SeaOrderBoardController> logic;
  std::vector<Ref<SeaOrderMapMark>> mapMarks;
  OrderCounters counters;
  Ref<SeaOrderMapMark> selectedMapMark;
  bool isTouched = false;  // since it has opened
  Running idling;
  Ref<SeaOrderItem> orderItem;
  Ref<SeaBoat> boat;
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
