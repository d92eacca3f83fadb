/*
 * Loads a picture if needed and swaps the loader for the image when it is there; Init and OnEnable
 * both start this.
 */
#include "game/ui/CachedImage.h"

void CachedImage::Init(std::shared_ptr<LoadableSprite> picture) {
  cachedSprite = std::move(picture);
  StopRoutines();
  if (IsOn()) Start(Show());
}

Routine CachedImage::Show() {
  auto picture = cachedSprite;
  if (!picture) co_return;
  if (!picture->IsLoaded()) {
    ShowLoader(true);
    picture->Load();
    Routine loaded = picture->Loaded();
    co_await std::move(loaded);
  }
  // Also clears a loader left by a routine that Init stopped.
  ShowLoader(false);
  image->SetSprite(picture->Sprite());
}

void CachedImage::ShowLoader(bool isLoading) {
  if (loaderContainer) loaderContainer->SetActive(isLoading);
  image->SetEnabled(!isLoading);
}
