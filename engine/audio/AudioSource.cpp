/*
 * Starts and stops sounds through Audio, naming itself as their source, and works out how loud it
 * is heard from the listener's place.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/scene/SceneObject.h"

void AudioSource::Play() {
  if (!clip || !IsOn()) return;
  // Ends only the source's own clip, so one-shots play on.
  Audio::Stop(*this, true);
  Audio::Start(*this, clip, 1, true);
}

void AudioSource::PlayOneShot(std::shared_ptr<const AudioClip> once, float volumeScale) {
  if (once && IsOn()) Audio::Start(*this, std::move(once), volumeScale, false);
}

void AudioSource::Stop() { Audio::Stop(*this, false); }
bool AudioSource::IsPlaying() const { return Audio::IsPlaying(*this); }

float AudioSource::Loudness() const {
  if (mute) return 0;
  float near = 1;
  if (maxDistance > 0) {
    float distance = glm::length(Vector2(Place().Position()) - Vector2(Audio::listener));
    // With distances 2 and 10, a listener 4 away gets 6 / 8 = 0.75. The lower bound keeps the
    // divisor positive when both distances are equal.
    near = std::clamp((maxDistance - distance) / std::max(maxDistance - minDistance, 0.001f), 0.f, 1.f);
  }
  return volume * near * Audio::mixer.Gain(group);
}
