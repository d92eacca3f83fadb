#pragma once
#include <charconv>

#include "game/assets/CachedSprite.h"
#include "game/features/settings/INews.h"

// The banner of a news item. It is kept as long as its item is there.
class NewsCachedSprite : public CachedSprite {
 public:
  NewsCachedSprite(std::string cacheId, std::string url) : CachedSprite(SpriteCacheType::News, std::move(cacheId), std::move(url)) {}

 protected:
  bool IsExpired(const std::filesystem::path& path) const override {
    std::string name = path.stem();
    int id = 0;
    auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), id);
    return error != std::errc() || end != name.data() + name.size() || !INews::Current().HasNews(id);
  }
};
