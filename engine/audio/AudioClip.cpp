/*
 * Turns the bytes of a sound file into something SDL_mixer can play. Decode opens them as music
 * first, which gives the length, then keeps either that form or a fully decoded chunk, never both.
 * While Audio::isUnheard is set it keeps neither, only the name and the length.
 */
#include "engine/audio/AudioClip.h"

#include <SDL_mixer.h>

#include <mutex>
#include <stdexcept>

#include "engine/audio/Audio.h"

static constexpr double longestChunk = 20;  // seconds

static SDL_RWops* FileOf(std::string_view bytes) { return SDL_RWFromConstMem(bytes.data(), int(bytes.size())); }

std::shared_ptr<const AudioClip> AudioClip::Decode(std::string name, std::string_view bytes) {
  Audio::Open();  // sounds are decoded into the form that the device wants
  std::shared_ptr<AudioClip> clip(new AudioClip);
  {
    static std::mutex lock;  // only decoding may happen on many threads
    std::lock_guard guard(lock);
    Mix_Music* music = Mix_LoadMUS_RW(FileOf(bytes), 1);
    if (!music) throw std::runtime_error(name + ": no sound that can be played");
    clip->seconds = Mix_MusicDuration(music);
    Mix_FreeMusic(music);
    if (clip->seconds > longestChunk && !Audio::isUnheard) {
      // Music goes on reading its bytes while it plays, so it is opened on the clip's own copy and
      // not on the caller's view.
      clip->file = bytes;
      clip->music = Mix_LoadMUS_RW(FileOf(clip->file), 1);
    }
  }
  if (!clip->music && !Audio::isUnheard) {
    clip->chunk = Mix_LoadWAV_RW(FileOf(bytes), 1);
    if (!clip->chunk) throw std::runtime_error(name + ": no sound that can be played");
  }
  clip->name = std::move(name);
  return clip;
}

// The members are destroyed after this body, so the bytes in file still exist while the music is
// being freed.
AudioClip::~AudioClip() {
  if (chunk) Mix_FreeChunk(chunk);
  if (music) Mix_FreeMusic(music);
}
