#pragma once
#include "engine/scene/Component.h"

// A bubble that stays until the player has seen to it, and is hidden while any button of the HUD speaks.
class PatientBubble : public Component {
 public:
  void OnUpdate() override;
};
