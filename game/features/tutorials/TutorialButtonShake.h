#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/Button.h"

// Lets the button wobble that the player shall tap, until he does.
class TutorialButtonShake : public Living {
 public:
  ~TutorialButtonShake() { ResetButton(); }

  void Set(Button& to);
  void ResetButton();

 private:
  Ref<Button> button;
  Subscription click;
  Tween shake;
  float baseAngle = 0;
  Vector2 pivot{0};
};
