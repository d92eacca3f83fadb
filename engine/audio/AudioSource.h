#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/scene/Component.h"

// A place where sound comes from. It plays one clip of its own, and any number of others once over it. Time is that of the
// frames, so that a game without speakers, or one that is played by a script, runs the same.
class AudioSource : public Component {
 public:
  float volume = 1;
  bool loop = false;
  bool mute = false;      // goes on silently
  float minDistance = 1;  // heard in full up to here
  float maxDistance = 0;  // and not at all from here on; 0: heard in full everywhere
  std::string group;      // of the mixer
  std::shared_ptr<const AudioClip> clip;

  template <class Fields>
  void Describe(Fields& f) {
    f("volume", volume);
    f("loop", loop);
    f("mute", mute);
    f("minDistance", minDistance);
    f("maxDistance", maxDistance);
    f("group", group);
  }

  void Play();  // its clip, from the start
  void PlayOneShot(std::shared_ptr<const AudioClip> once, float volumeScale = 1);
  void Stop();
  bool IsPlaying() const;

  void OnDisable() override { Stop(); }

  float Loudness() const;  // after its volume, its distance and the mixer
};
