#pragma once
#include <functional>
#include <memory>

#include "engine/draw/Bitmap.h"

// A picture on the graphics card. It is counted: whoever draws with it holds a std::shared_ptr.
class Texture {
 public:
  enum class Wrap { Clamp, Repeat };
  using Source = std::function<Bitmap()>;

  // `again` gives the pixels back if the graphics context was lost. Without it they stay in memory.
  static std::shared_ptr<Texture> Make(Bitmap bitmap, Source again = nullptr, Wrap wrap = Wrap::Clamp);
  // To draw into, and empty at first.
  static std::shared_ptr<Texture> MakeTarget(int width, int height);
  static const std::shared_ptr<Texture>& White();

  ~Texture();
  Texture(const Texture&) = delete;

  int Width() const { return width; }
  int Height() const { return height; }
  Vector2 Size() const { return {width, height}; }

  void Update(int x, int y, const Bitmap& part);  // from the upper left corner
  Bitmap Read() const;

 private:
  friend class Canvas2D;
  friend class Graphics;
  Texture() = default;

  void Upload();

  int width = 0, height = 0;
  unsigned name = 0;         // OpenGL's
  unsigned frameBuffer = 0;  // of a target
  Wrap wrap = Wrap::Clamp;
  Bitmap kept;
  Source again;
};
