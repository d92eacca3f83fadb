#pragma once
#include "tools/pack/Sources.h"

// Plays a sound's recipe into a file.
//
//   {"length": 0.4, "volume": 0.8, "notes": [
//     {"at": 0, "pitch": "C5", "length": 0.2, "voice": "bell", "volume": 0.6},
//     {"at": 0.08, "pitch": "G5", "to": "C6", "length": 0.25, "voice": "soft"}]}
struct SoundFile {
  std::string bytes;
  std::string ending;
};
SoundFile RenderSound(const fs::path& file, Mistakes& mistakes);
