/*
 * Puts a player's picture on the image, loading it first if needed. SetAvatar and OnEnable start
 * the same routine, so a picture set while the component is off appears once it is enabled.
 */
#include "game/ui/AvatarBehaviour.h"

#include "game/assets/ResourcesManager.h"
#include "game/ui/IconsManager.h"

void AvatarBehaviour::SetAvatar(std::shared_ptr<LoadableSprite> to) {
  if (!to) return;
  avatar = std::move(to);
  StopRoutines();
  if (IsOn()) Start(LoadAvatarRoutine());
}

void AvatarBehaviour::OnEnable() { Start(LoadAvatarRoutine()); }

Routine AvatarBehaviour::LoadAvatarRoutine() {
  auto shown = avatar;
  if (!shown) co_return;
  Image& image = *Object().Find<Image>();
  if (!shown->IsLoaded()) {
    IconsManager::AddWaitSpinner(image);
    shown->Load();
    Routine loaded = shown->Loaded();
    co_await std::move(loaded);
  }
  // Runs for loaded pictures too, because SetAvatar may have stopped an earlier routine while its
  // spinner was showing.
  IconsManager::DelWaitSpinner(image);
  SpriteHandle face = shown->Sprite();
  if (!face) face = ResourcesManager::Instance()->TryLoadAsset<Sprite>("Sprite/Avatars/default", true);  // only newer versions know it
  image.SetSprite(face);
}
