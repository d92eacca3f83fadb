#pragma once
#include "engine/base/Event.h"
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

  // What the cameras see, and the interface over it. On the screen itself if there is no texture.
  static void Draw(Texture* into = nullptr);
  // The same as a still picture, blurred over `radius` pixels.
  static std::shared_ptr<Texture> Still(float blurRadius = 0);
  static Bitmap Picture();

 private:
  friend class Window;
  static void SetSize(int width, int height);

  static inline int width = 1600, height = 900;
};
