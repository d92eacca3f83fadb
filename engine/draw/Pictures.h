#pragma once
#include "engine/draw/Sprite.h"

// Finds sprites by their asset path.
class Pictures {
 public:
  using Provider = std::function<std::shared_ptr<const Sprite>(const std::string& path)>;

  // Who knows the assets says so here. It answers null for a path that it doesn't know.
  static void SetProvider(Provider provider);

  // A missing picture is reported once, and a neutral placeholder stands in for it.
  static std::shared_ptr<const Sprite> Find(const std::string& path);
  static const std::shared_ptr<const Sprite>& Placeholder();

  // Puts a picture on a page that it shares with others, so that they are drawn together. Big ones get a page of their own.
  // `again` gives the pixels back if the graphics context was lost.
  static std::shared_ptr<Sprite> Pack(const Bitmap& bitmap, std::string name = {});
};
