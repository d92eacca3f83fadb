/*
 * Plays sounds through the audio sources at and under a scene object, leaving settings and the
 * choice of clip to AudioController. Play takes the first idle source. LoopWithInterval arms a
 * timer that OnUpdate counts down before it calls Play again, until Stop disarms it.
 */
#include "game/assets/AudioEmitter.h"

#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "game/assets/AudioController.h"

AudioEmitter& AudioEmitter::CreateAndAttach(SceneObject& parent) {
  return Templates::Instantiate<AudioEmitter>("Prefabs/Audio/AttachedSoundEmitter", &parent);
}

AudioSource* AudioEmitter::Play(AudioClipType type, bool loop) {
  for (auto* source : Object().FindAllInChildren<AudioSource>()) {
    if (source->IsPlaying()) continue;
    source->loop = loop;
    if (auto audio = AudioController::Instance()) audio->PlaySound(type, source);
    return source;
  }
  return nullptr;
}

void AudioEmitter::LoopWithInterval(AudioClipType type, float seconds, float delta) {
  loopType = type;
  loopSeconds = seconds;
  loopRandomDelta = delta;
  loopActive = true;
  SetTimer();
}

// With 10 seconds and a delta of 2 the wait is between 8 and 12.
void AudioEmitter::SetTimer() { loopTimer = loopSeconds + Chance::Between(-loopRandomDelta, loopRandomDelta); }

void AudioEmitter::OnUpdate() {
  if (!loopActive) return;
  if (loopTimer > 0) {
    loopTimer -= FrameTime::Delta();
    return;
  }
  // If all sources are busy this round is silent, and the next wait starts all the same.
  Play(loopType);
  SetTimer();
}

void AudioEmitter::Stop() {
  loopActive = false;
  loopTimer = 0;
}
