#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/ui/TooltipPanel.h"

// Names a location that can be visited now, with the button that leads there. A heart tells of friends' help that waits there.
class OpenedTooltip : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Tooltips/OpenedTooltip";

  using TooltipPanel::Init;
  void Init(Button& openButton, const std::string& locationId, bool isFriends, bool hasHelp = false);
  void ShowName(const std::string& name);  // that the player has given it

  template <class Fields>
  void Describe(Fields& f) {
    f("locationName", locationName, Required);
    f("button", button, Required);
    f("help", helpMark, Required);
  }

 private:
  void OnClick();

  Ref<LocalizationComponent> locationName;
  Ref<Button> button;
  Ref<SceneObject> helpMark;
  std::string location;
  bool isFriend = false;
};
