#pragma once
#include <memory>
#include <string>
#include <string_view>

struct Mix_Chunk;
typedef struct _Mix_Music Mix_Music;

// A sound, ready to play. Whoever plays it keeps it alive.
class AudioClip {
 public:
  // From the bytes of an Ogg Vorbis or WAV file. Throws std::runtime_error with the name. Any thread may do this.
  static std::shared_ptr<const AudioClip> Decode(std::string name, std::string_view bytes);
  ~AudioClip();

  const std::string& Name() const { return name; }
  double Seconds() const { return seconds; }
  Mix_Chunk* Chunk() const { return chunk; }
  Mix_Music* Music() const { return music; }  // instead of a chunk: a minute would take 10 MB, so it is decoded while it plays

 private:
  AudioClip() = default;

  std::string name;
  double seconds = 0;
  Mix_Chunk* chunk = nullptr;
  Mix_Music* music = nullptr;
  std::string file;  // of the music
};
