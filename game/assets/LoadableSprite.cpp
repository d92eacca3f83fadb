/*
 * Runs at most one load at a time for a picture and lets those who wait poll a flag once a frame.
 */
#include "game/assets/LoadableSprite.h"

#include "game/assets/ResourcesManager.h"

void LoadableSprite::Load() {
  if (IsLoaded() || isLoading) return;
  sprite = nullptr;
  // Set before the call, since LoadSprite may call back at once and clear it.
  isLoading = true;
  LoadSprite([self = shared_from_this()](SpritePtr loaded) {
    self->sprite = std::move(loaded);
    self->isLoading = false;
  });
}

Routine LoadableSprite::Loaded() {
  while (isLoading) co_await NextFrame();
}

LoadableSprite::SpritePtr LoadableSprite::LoadSpriteAsset(const std::string& path) {
  return path.empty() ? nullptr : ResourcesManager::Instance()->TryLoadAsset<::Sprite>(path);
}
