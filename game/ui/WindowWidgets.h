#pragma once
#include "engine/ui/Button.h"

// Lets the back key press the close button of the window on top, if a finger could.
class CloseButtonBehaviour : public Component {
 public:
  void TryClose();

  void OnEnable() override;
  void OnDisable() override { backKey.End(); }

 private:
  Ref<Button> button;
  Subscription backKey;
};
