#pragma once
#include "engine/scene/Component.h"

// On a panel that the player reads or taps over the city. The bubbles of the HUD wait until it has gone: they would cover its buttons.
class OpenPanel : public Component {
 public:
  static bool IsThere() { return open > 0; }

  void OnEnable() override;
  void OnDisable() override;

 private:
  inline static int open = 0;
};
