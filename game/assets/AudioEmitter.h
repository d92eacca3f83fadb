#pragma once
#include "engine/audio/AudioSource.h"
#include "game/assets/AudioClipType.h"

// Sounds that belong to a place in the city.
class AudioEmitter : public Component {
 public:
  static AudioEmitter& CreateAndAttach(SceneObject& parent);

  AudioSource* Play(AudioClipType type, bool loop = false);  // null if all its sources are busy
  AudioSource* Loop(AudioClipType type) { return Play(type, true); }
  void LoopWithInterval(AudioClipType type, float seconds, float delta);  // again and again, give or take `delta`
  void Stop();

  void OnUpdate() override;

 private:
  void SetTimer();

  bool loopActive = false;
  float loopTimer = 0;
  float loopSeconds = 0;
  float loopRandomDelta = 0;
  AudioClipType loopType = AudioClipType::None;
};
