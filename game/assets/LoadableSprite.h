#pragma once
#include <functional>

#include "engine/draw/Sprite.h"

// A picture that may not be at hand yet: an avatar, the banner of a news item. Whoever shows it loads it, waits as long as it is loading
// and then takes what is there. All who wait share one load.
//
//   picture->Load();
//   Routine loaded = picture->Loaded();
//   co_await std::move(loaded);
//   image->SetSprite(picture->Sprite());
class LoadableSprite : public Living, public std::enable_shared_from_this<LoadableSprite> {
 public:
  using SpritePtr = std::shared_ptr<const ::Sprite>;

  virtual ~LoadableSprite() = default;

  const SpritePtr& Sprite() const { return sprite; }
  virtual std::string Name() const { return sprite ? sprite->name : ""; }
  virtual bool IsLoaded() const { return sprite != nullptr; }
  bool IsLoading() const { return isLoading; }

  void Load();
  Routine Loaded();  // over at once if nothing is being loaded

 protected:
  using Handler = std::function<void(SpritePtr)>;
  virtual void LoadSprite(Handler callback) = 0;  // calls back once, perhaps at once
  static SpritePtr LoadSpriteAsset(const std::string& path);

  SpritePtr sprite;

 private:
  bool isLoading = false;
};

// One of the game's own pictures.
class AssetSprite : public LoadableSprite {
 public:
  explicit AssetSprite(std::string path) : path(std::move(path)) {}
  explicit AssetSprite(SpritePtr loaded) { sprite = std::move(loaded); }

 protected:
  void LoadSprite(Handler callback) override { callback(LoadSpriteAsset(path)); }

 private:
  std::string path;
};
