#pragma once
#include <memory>
#include <string>
#include <string_view>

struct Mix_Chunk;

// A sound, ready to play. Whoever plays it keeps it alive.
class AudioClip {
 public:
  // From the bytes of an Ogg Vorbis or WAV file. Throws std::runtime_error with the name. Any thread may do this.
  static std::shared_ptr<const AudioClip> Decode(std::string name, std::string_view bytes);
  ~AudioClip();

  const std::string& Name() const { return name; }
  double Seconds() const { return seconds; }
  Mix_Chunk* Chunk() const { return chunk; }

 private:
  AudioClip() = default;

  std::string name;
  double seconds = 0;
  Mix_Chunk* chunk = nullptr;
};
