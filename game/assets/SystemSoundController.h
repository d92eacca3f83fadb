#pragma once
#include <charconv>

#include "game/base/Singleton.h"

// The device's own volume. The system tells each new one as a decimal number.
class SystemSoundController : public SingletonBehaviour<SystemSoundController> {
 public:
  Event<float> OnSystemVolumeChanged;

  void VolumeChanged(const std::string& text) {
    float volume = 0;
    auto end = text.data() + text.size();
    if (std::from_chars(text.data(), end, volume).ptr == end) OnSystemVolumeChanged.Raise(volume);
  }
};
