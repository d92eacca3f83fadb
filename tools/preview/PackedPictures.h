#pragma once
#include "engine/draw/Sprite.h"
#include "engine/files/Bundle.h"

// The pictures of the packed content, by their paths. Without content there are none.
class PackedPictures {
 public:
  explicit PackedPictures(const std::string& folder);

  std::shared_ptr<const Sprite> Find(const std::string& path);

 private:
  std::string_view BytesOf(const std::string& address) const;
  std::shared_ptr<Texture> Page(const std::string& address);

  std::vector<std::unique_ptr<Bundle>> bundles;
  std::map<std::string, std::shared_ptr<Texture>> pages;
};
