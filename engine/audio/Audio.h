#pragma once
#include <memory>

#include "engine/audio/AudioMixer.h"
#include "engine/base/Vectors.h"

class AudioClip;
class AudioSource;

// The speakers. Without a device everything goes on, only silently.
class Audio {
 public:
  static void Open(bool silent = false);  // the first sound does it otherwise
  static void Close();
  static void SetPaused(bool paused);    // while the game is in the background
  static inline bool isUnheard = false;  // a script plays: sounds take their time, but there is nothing to hear

  static inline AudioMixer mixer;
  static inline Vector3 listener;  // where the player hears from

 private:
  friend AudioSource;
  static void Start(AudioSource& source, std::shared_ptr<const AudioClip> clip, float volume, bool isOwnClip);
  static void Stop(const AudioSource& source, bool onlyOwnClip);
  static bool IsPlaying(const AudioSource& source);
};
