#pragma once
#include "engine/ui/RectTransform.h"

class BaseWindow;

// The layer around one window. On a screen that is taller than usual it is drawn larger, until the window fills the width.
class WindowPlace : public Component {
 public:
  static SceneObject& AddTo(RectTransform& layer);
  static WindowPlace& Of(const BaseWindow& window);

  // Where something can stand above all that is around an element, as large as that: in its window's place, or over the HUD.
  static SceneObject& Above(const SceneObject& element);

  // Some windows and some of their parts stand otherwise on an upright screen. If that turns, a window stays as it is.
  std::string TemplateFor(const std::string& path) const;
  void Hold(BaseWindow& window);
  BaseWindow* Window() const;

  static bool IsUpright();
  // How much larger a window is drawn that has this size.
  static float ScaleFor(Vector2 size);
  // How much larger panels over the city and words of a lesson are drawn on this screen.
  static float ScaleOfPanels() { return IsUpright() ? 1.5f : 1; }

  // Draws an element larger that covers its parent. It still does, with less room inside.
  static void Enlarge(RectTransform& element, float scale);

 private:
  void Fit();

  Ref<RectTransform> frame;  // of the window
  bool isUpright = IsUpright();
};
