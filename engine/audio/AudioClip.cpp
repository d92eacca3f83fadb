#include "engine/audio/AudioClip.h"

#include <SDL_mixer.h>

#include <mutex>
#include <stdexcept>

#include "engine/audio/Audio.h"

// Negative if it is no sound.
static double SecondsOf(SDL_RWops* stream) {
  static std::mutex lock;  // only decoding may happen on many threads
  std::lock_guard guard(lock);
  Mix_Music* music = stream ? Mix_LoadMUS_RW(stream, 1) : nullptr;
  double seconds = music ? Mix_MusicDuration(music) : -1;
  if (music) Mix_FreeMusic(music);
  return seconds;
}

std::shared_ptr<const AudioClip> AudioClip::Decode(std::string name, std::string_view bytes) {
  Audio::Open();  // sounds are decoded into the form that the device wants
  SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
  if (Audio::isUnheard) {
    std::shared_ptr<AudioClip> clip(new AudioClip);
    clip->seconds = SecondsOf(stream);
    if (clip->seconds < 0) throw std::runtime_error(name + ": no sound that can be played");
    clip->name = std::move(name);
    return clip;
  }
  Mix_Chunk* chunk = stream ? Mix_LoadWAV_RW(stream, 1) : nullptr;
  int rate = 0, channels = 0;
  Uint16 format = 0;
  if (!chunk || !Mix_QuerySpec(&rate, &format, &channels)) throw std::runtime_error(name + ": no sound that can be played");

  std::shared_ptr<AudioClip> clip(new AudioClip);
  clip->name = std::move(name);
  clip->chunk = chunk;
  clip->seconds = double(chunk->alen) / (SDL_AUDIO_BITSIZE(format) / 8) / channels / rate;
  return clip;
}

AudioClip::~AudioClip() {
  if (chunk) Mix_FreeChunk(chunk);
}
