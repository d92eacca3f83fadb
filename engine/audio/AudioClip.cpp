#include "engine/audio/AudioClip.h"

#include <SDL_mixer.h>

#include <stdexcept>

#include "engine/audio/Audio.h"

std::shared_ptr<const AudioClip> AudioClip::Decode(std::string name, std::string_view bytes) {
  Audio::Open();  // sounds are decoded into the form that the device wants
  SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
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
