#pragma once
#include "engine/ui/Slider.h"
#include "game/city/entities/GhostEntity.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/PayData.h"
#include "game/profile/PriceTag.h"
#include "game/ui/BaseWindow.h"

struct PhotoShootData {
  Ref<GhostEntity> ghost;
  Callback<> onShot;  // after each photograph
};

// A ghost in the view finder. Each photograph costs something, and the drum tells what it is worth.
class PhotoShootWindow : public DataWindow<PhotoShootData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Promotions/QuestChain/GhostHuntWindow";

  // The camera goes there first. Until the window has gone the map hears no taps.
  static void ZoomAndOpen(GhostEntity& ghost, Callback<> onShot);

  void Init(PhotoShootData given) override;
  void OnClose() override;
  void OnApplicationPause(bool paused) override;
  void Roll();

  // The segments in a row on which the drum may stop: the first that show the damage, or what comes next to it.
  static std::pair<int, int> SegmentsFor(const std::vector<int>& segments, int damage);

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("rollButton", rollButton, Required);
    f("rollPrice", rollPrice, Required);
    f("drum", drum, Required);
    f("segments", segmentsLabels, Required);
    f("hintButton", hintButton, Required);
    f("hint", hintTemplate, Required);
    f("health", healthSlider, Required);
    f("healthText", healthLabel, Required);
    f("damage", damageLabel, Required);
    f("view", view, Required);
    f("finder", finder, Required);
    f("print", print, Required);
    f("flash", flash, Required);
  }

 private:
  static constexpr int SEGMENT_ANGLE_SIZE = 72, SEGMENT_PARTS_COUNT = 6, SEGMENT_PART_ANGLE_SIZE = 12;

  Routine AimAnew();
  void OnPaid(PayResult result);
  void StartDamageGhost();
  void OnShootAnimationComplete();
  Routine ShowPrint();
  void TellShot();
  int Dealt() const { return fullHealth - data.ghost->Health; }

  PhotoShootData data;
  Ref<Button> rollButton, hintButton;
  Ref<Label> damageLabel;
  Ref<PriceTag> rollPrice;
  Ref<CanvasGroup> damageGroup;
  std::vector<Ref<Label>> segmentsLabels;
  Ref<SceneObject> drum, view, finder, print;
  Ref<Graphic> flash;
  Ref<Slider> healthSlider;
  Ref<ChangingCounter> healthLabel;
  std::string hintTemplate;
  int fullHealth = 0;
  float lastTurnPivot = 0;                // where the drum rests
  bool isPaying = false, isPaid = false;  // a photograph that nobody has heard of yet
};
