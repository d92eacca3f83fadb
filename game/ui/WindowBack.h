#pragma once
#include "engine/animate/Tween.h"
#include "engine/input/PointerHandlers.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

// What lies behind the windows: it dims the city and takes the taps that miss them.
class WindowBack : public Component, public ClickHandler {
 public:
  void Show(bool isDimming);
  void Hide();
  void Interactable(bool value) { isInteractable = value; }
  bool Showed() const { return showed; }
  bool IsDimming() const { return showed && isDimming; }

  void OnCreate() override;
  void OnPointerClick(const PointerEvent& event) override;

 private:
  void FadeTo(float alpha);

  Ref<CanvasGroup> canvasGroup;
  Tween fading;
  bool showed = false, isDimming = false;
  bool isInteractable = false;
};
