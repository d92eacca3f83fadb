#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/ui/TooltipPanel.h"

// Names a location that can be visited now, with the button that leads there.
class OpenedTooltip : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Tooltips/OpenedTooltip";

  using TooltipPanel::Init;
  void Init(Button& openButton, const std::string& locationId, bool isFriends);

  template <class Fields>
  void Describe(Fields& f) {
    f("locationName", locationName, Required);
    f("button", button, Required);
  }

 private:
  void OnClick();

  Ref<LocalizationComponent> locationName;
  Ref<Button> button;
  std::string location;
  bool isFriend = false;
};
