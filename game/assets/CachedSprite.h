#pragma once
#include "game/assets/LoadableSprite.h"
#include "game/assets/SpriteCache.h"

// A picture on the web, which the device keeps for a while. If it can't be had a built-in one stands in, or a white one; the next load
// tries again.
class CachedSprite : public LoadableSprite {
 public:
  static constexpr uint64_t greatestSize = 4 << 20;  // of a download, in bytes

  // The id names the picture among its kind. It may come from outside.
  CachedSprite(SpriteCacheType cacheType, std::string cacheId, std::string url, std::string spriteName = {},
               std::string missingSpritePath = {});

  std::string Name() const override { return sprite ? sprite->name : spriteName; }
  bool IsLoaded() const override { return sprite && !isMissingSpriteLoaded; }
  std::filesystem::path GetCachePath() const;

 protected:
  void LoadSprite(Handler callback) override;  // goes on when nobody waits any more
  virtual bool IsExpired(const std::filesystem::path& path) const { return SpriteCache::IsExpiredByTime(path); }

 private:
  static Routine FindOrFetch(std::shared_ptr<CachedSprite> picture, Handler callback);
  SpritePtr StandIn() const;

  SpriteCacheType cacheType;
  std::string cacheId, url, spriteName, missingSpritePath;
  bool isMissingSpriteLoaded = false;
};
