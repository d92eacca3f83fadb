#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

// Fills over an entity while the player holds it, and goes as soon as it no longer grows.
class ProgressBar : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/EntityUI/MoveProgressBar";

  void Init();
  void SetProgress(float to) { image->SetFillAmount(to); }
  void Dispose();
  bool IsGoing() const { return destroyTween.IsActive(); }

  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("group", group, Required);
  }

 private:
  Ref<Image> image;
  Ref<CanvasGroup> group;
  Tween progressBarScaleTween, progressBarAlphaTween, destroyTween;
  float lastFrame = 0;
};
