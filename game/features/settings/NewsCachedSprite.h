#pragma once
#include <charconv>

#include "game/assets/CachedSprite.h"
#include "game/features/settings/NewsController.h"

// The banner of a news item. It is kept as long as its item is there.
class NewsCachedSprite : public CachedSprite {
 public:
  NewsCachedSprite(std::string cacheId, std::string url) : CachedSprite(SpriteCacheType::News, std::move(cacheId), std::move(url)) {}

  static bool IsOfNoNews(const std::filesystem::path& path) {
    std::string name = path.stem();
    int id = 0;
    auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), id);
    auto news = NewsController::Current();
    return error != std::errc() || end != name.data() + name.size() || !news || !news->HasNews(id);
  }

 protected:
  bool IsExpired(const std::filesystem::path& path) const override { return IsOfNoNews(path); }
};
