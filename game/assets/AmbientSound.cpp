/*
 * Requests its clip whenever it is enabled, and plays it looped once loaded.
 */
#include "game/assets/AmbientSound.h"

#include "game/assets/ResourcesManager.h"

void AmbientSound::OnEnable() {
  auto play = [this](const Asset<AudioClip>& loaded) {
    clip = loaded;
    loop = true;
    Play();
  };
  ResourcesManager::Instance()->LoadAssetAsync<AudioClip>(clipPath, {this, play});
}
