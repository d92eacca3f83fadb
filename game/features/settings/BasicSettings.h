#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/config/LocalizationComponent.h"

// The switches, each of which takes effect and is saved at once, the way to help, and what the support asks for.
class BasicSettings : public Component {
 public:
  enum class ToggleType { Music, Sounds, Brimbucks, Season };

  void Init();  // changes nothing
  Toggle* GetToggle(ToggleType type) const;

  template <class Fields>
  void Describe(Fields& f) {
    f("music", musicToggle, Required);
    f("sounds", soundsToggle, Required);
    f("brimbucks", brimbucksToggle, Required);
    f("season", seasonToggle, Required);
    f("seasonRow", seasonRow, Required);
    f("animations", hideAnimation, Required);
    f("help", helpCenterButton, Required);
    f("unreadMessages", supportNotifier, Required);
    f("userId", userIdTextField, Required);
    f("version", versionTextField, Required);
  }

 private:
  void SetValues();
  void Listen(Toggle& toggle, ToggleType type);
  void OnChanged(ToggleType type, bool isOn);
  void OnAnimationsChanged(bool isOn);

  Ref<Toggle> musicToggle, soundsToggle, brimbucksToggle, seasonToggle, hideAnimation;
  Ref<SceneObject> seasonRow, supportNotifier;
  Ref<Button> helpCenterButton;
  Ref<LocalizationComponent> userIdTextField, versionTextField;
};
