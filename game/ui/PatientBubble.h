#pragma once
#include "engine/scene/Component.h"

// A bubble that stays until the player has seen to it. It is hidden while a button of the HUD tells its news, or a later one waits.
class PatientBubble : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
};
