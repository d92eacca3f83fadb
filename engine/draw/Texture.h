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
  // To draw into, and empty at first and after a lost context.
  static std::shared_ptr<Texture> MakeTarget(int width, int height);
  // White where it is covered: letters. The owner of the pixels hands them over whenever they have changed.
  static std::shared_ptr<Texture> MakeCoverage(int width, int height, const uint8_t* pixels);
  static const std::shared_ptr<Texture>& White();

  ~Texture();
  Texture(const Texture&) = delete;

  int Width() const { return width; }
  int Height() const { return height; }
  Vector2 Size() const { return {width, height}; }
  unsigned Name() const { return name; }  // OpenGL's

  void Update(int x, int y, const Bitmap& part);  // from the upper left corner
  void UpdateCoverage(int firstRow, int rowCount);
  Bitmap Read() const;  // what a target shows

 private:
  friend class Graphics;
  enum class Kind { Picture, Target, Coverage };

  Texture(Kind kind, int width, int height);
  void Upload();

  Kind kind;
  int width, height;
  Wrap wrap = Wrap::Clamp;
  unsigned name = 0;
  unsigned frameBuffer = 0;   // of a target
  bool needsSmaller = false;  // the smaller versions that are shown when it is zoomed out
  Bitmap kept;
  const uint8_t* coverage = nullptr;
  Source again;
  std::shared_ptr<Texture> blurred;
  float blurRadius = 0;
};
