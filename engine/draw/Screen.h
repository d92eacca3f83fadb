#pragma once
#include "engine/base/Event.h"
#include "engine/draw/Bitmap.h"
#include "engine/draw/Texture.h"

// What the player looks at, in pixels.
class Screen {
 public:
  static int Width() { return width; }
  static int Height() { return height; }
  static Vector2 Size() { return {width, height}; }
  static Rect Area() { return {0, 0, float(width), float(height)}; }

  static inline float density = 264;  // dots per inch; a setting, since desktops rarely know theirs

  static Event<>& OnResized();

  // The frame that was drawn last.
  static Bitmap Picture();
  // The same as a texture, blurred over `radius` pixels: what stands behind a window.
  static std::shared_ptr<Texture> Still(float blurRadius = 0);

 private:
  friend class Window;
  static inline int width = 0, height = 0;
};
