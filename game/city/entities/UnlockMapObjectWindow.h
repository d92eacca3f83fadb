#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/profile/PriceTag.h"
#include "game/ui/BaseWindow.h"

// A place that can't be built on yet: what it waits for, and what it costs not to wait.
class UnlockMapObjectWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/UnlockMapObjectWindow";

  void Init(Ref<BuildingEntity> locked) override;
  void Unlock();
  void Show();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("logo", logo, Required);
    f("title", title, Required);
    f("topText", topText, Required);
    f("bottomText", bottomText, Required);
    f("unlockCost", unlockCost, Required);
    f("unlockButton", unlockButton, Required);
    f("showButton", showButton, Required);
  }

 private:
  Ref<BuildingEntity> entity;
  std::optional<int> story;  // to go on with, if that is all that is missing
  Ref<Image> logo;
  Ref<Label> title, topText, bottomText;
  Ref<PriceTag> unlockCost;
  Ref<Button> unlockButton, showButton;
};
