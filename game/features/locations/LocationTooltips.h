#pragma once
#include "engine/ui/Slider.h"
#include "game/config/LocalizationComponent.h"
#include "game/profile/PayData.h"
#include "game/profile/PriceTag.h"
#include "game/ui/TooltipPanel.h"

// What has to be done before a location opens by itself, or what it costs to set out now.
class UnlockTooltip : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/MapWindow/UnlockTooltip";

  using TooltipPanel::Init;
  void Init(Button& openButton, const std::string& locationId);

  template <class Fields>
  void Describe(Fields& f) {
    f("locationName", locationName, Required);
    f("requiredLevel", requiredLevel, Required);
    f("cost", cost, Required);
    f("button", button, Required);
  }

 private:
  void OnClick();
  void OnAnswer(PayResult result);

  std::string locationId;
  PayConfirmType payConfirmType = PayConfirmType::Default;
  Ref<LocalizationComponent> locationName, requiredLevel;
  Ref<PriceTag> cost;
  Ref<Button> button;
};

// How far the player has come with the quests that open a location.
class QuestTooltip : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/MapWindow/QuestTooltip";

  using TooltipPanel::Init;
  void Init(Button& openButton, const std::string& locationId);

  template <class Fields>
  void Describe(Fields& f) {
    f("locationName", locationName, Required);
    f("progressBar", progressBar, Required);
    f("progressField", progressField, Required);
    f("button", button, Required);
  }

 private:
  Ref<LocalizationComponent> locationName;
  Ref<Slider> progressBar;
  Ref<Label> progressField;
  Ref<Button> button;
};
