#pragma once
#include "engine/draw/Material.h"

// A picture as the game knows it: a rectangle of a texture page.
struct Sprite {
  std::string name;
  std::shared_ptr<Texture> texture;
  std::shared_ptr<Texture> alpha;  // its red channel is the transparency, for pages without one of their own
  Rect area;                       // in pixels from the upper left corner of the page
  Vector2 size{0};                 // native size, in units of the world or the canvas
  Vector2 pivot{0.5f, 0.5f};       // of the size, from the lower left corner
  Vector4 border{0};               // left, bottom, right, top: what slicing doesn't stretch, in units

  static std::shared_ptr<const Sprite> Whole(std::shared_ptr<Texture> texture, std::string name = {});

  Look GetLook(const Material* material, Color& color) const;
  // Left, bottom, right, top on the page, for the shaders.
  Vector4 TextureCorners() const {
    Vector2 page = texture->Size();
    return {area.x / page.x, (area.y + area.height) / page.y, (area.x + area.width) / page.x, area.y / page.y};
  }
};

// A sprite, or the path of one. Templates name their pictures so; the path is looked up when the picture is first needed.
class SpriteHandle {
 public:
  SpriteHandle() = default;
  SpriteHandle(std::shared_ptr<const Sprite> sprite) : sprite(std::move(sprite)) {}
  explicit SpriteHandle(std::string path) : path(std::move(path)) {}

  const Sprite* Get() const;
  const std::shared_ptr<const Sprite>& Shared() const { return Get(), sprite; }
  const Sprite* operator->() const { return Get(); }
  const Sprite& operator*() const { return *Get(); }
  explicit operator bool() const { return sprite || !path.empty(); }
  bool operator==(const SpriteHandle& other) const { return path == other.path && sprite == other.sprite; }

 private:
  std::string path;
  mutable std::shared_ptr<const Sprite> sprite;
};

void ReadOwnJson(const Json& json, SpriteHandle& sprite, const Path& path);
