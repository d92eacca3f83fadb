#pragma once
#include "engine/animate/Tween.h"
#include "engine/input/PointerHandlers.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

// What lies behind the windows: it dims the city and takes the taps that miss them.
class WindowBack : public Component, public ClickHandler {
 public:
  void Show(bool isDimming);
  void Hide();
  void SetPicture(const SpriteHandle& custom);  // the plain one, if it is empty
  void Interactable(bool value) { isInteractable = value; }
  bool Showed() const { return showed; }
  bool IsDimming() const { return showed && isDimming; }

  void OnCreate() override;
  void OnPointerClick(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("custom", picture);
  }

 private:
  void FadeTo(float alpha);

  Ref<CanvasGroup> canvasGroup;
  Ref<Image> picture;
  Tween fading;
  bool showed = false, isDimming = false;
  bool isInteractable = false;
};
