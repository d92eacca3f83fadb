#include "engine/audio/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fcntl.h>
#include <unistd.h>

#include <mutex>

#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"

namespace {

constexpr int channelCount = 48;
constexpr int stream = channelCount;  // beside the channels the device has one stream, for music
const Mix_Music* streamed = nullptr;

struct Voice {
  Ref<AudioSource> source;
  std::shared_ptr<const AudioClip> clip;
  float volume;
  bool isOwnClip;
  int channel;  // of the device, or its stream; -1 if all were taken
  double endsAt;
  bool loops;
  bool isOver = false;  // for the game; the device may still have the last moment to play
};

class Speakers : public Living {
 public:
  Speakers() { Frame::At(Frame::Phase::AfterCamera).On(this, &Speakers::Update); }

  void Start(AudioSource& source, std::shared_ptr<const AudioClip> clip, float volume, bool isOwnClip) {
    int channel = Play(*clip, -1, source.loop);
    double endsAt = FrameTime::Unscaled() + clip->Seconds();
    voices.push_back({&source, std::move(clip), volume, isOwnClip, channel, endsAt, source.loop});
    SetVolume(voices.back());
  }

  void Update() {
    for (auto& voice : voices) {
      if (!voice.source) Silence(voice);
      if (!voice.isOver && FrameTime::Unscaled() >= voice.endsAt) ReachEnd(voice);
      SetVolume(voice);
    }
    std::erase_if(voices, [](const Voice& voice) { return voice.isOver && !IsHeard(voice); });
  }

  static void Silence(Voice& voice) {
    if (IsHeard(voice)) voice.channel == stream ? Mix_HaltMusic() : Mix_HaltChannel(voice.channel);
    voice.channel = -1;
    voice.isOver = true;
  }

  std::vector<Voice> voices;

 private:
  static int Play(const AudioClip& clip, int channel, bool loops) {
    int repeats = loops ? -1 : 0;
    if (!clip.Music()) return Mix_PlayChannel(channel, clip.Chunk(), repeats);
    Mix_VolumeMusic(0);                                      // until the volume of this one is set
    bool plays = Mix_PlayMusic(clip.Music(), repeats) == 0;  // in place of whatever was streamed
    streamed = plays ? clip.Music() : nullptr;
    return plays ? stream : -1;
  }

  static bool IsHeard(const Voice& voice) {
    if (voice.channel == stream) return streamed == voice.clip->Music() && Mix_PlayingMusic();
    return voice.channel >= 0 && Mix_GetChunk(voice.channel) == voice.clip->Chunk() && Mix_Playing(voice.channel);
  }

  // Whether a sound starts over is decided at its end: the source may have changed its mind.
  static void ReachEnd(Voice& voice) {
    bool shouldLoop = voice.source && voice.source->loop;
    if (!shouldLoop) {
      if (voice.loops) Silence(voice);
      voice.isOver = true;
      return;
    }
    if (!voice.loops) voice.channel = Play(*voice.clip, voice.channel, true);
    voice.loops = true;
    voice.endsAt += std::max(voice.clip->Seconds(), 0.01);
  }

  static void SetVolume(const Voice& voice) {
    if (!voice.source || !IsHeard(voice)) return;
    float loudness = std::clamp(voice.source->Loudness() * voice.volume, 0.f, 1.f);
    int volume = int(std::lround(loudness * MIX_MAX_VOLUME));
    voice.channel == stream ? Mix_VolumeMusic(volume) : Mix_Volume(voice.channel, volume);
  }
};

Speakers& TheSpeakers() {
  static auto& speakers = *new Speakers;
  return speakers;
}

std::mutex opening;
bool isOpen = false;

// The system's library for sound tells the terminal at length what it misses. Audio::Open says it in a sentence.
class Hush {
 public:
  Hush() : terminal(dup(STDERR_FILENO)) {
    int nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDERR_FILENO);
    close(nowhere);
  }
  ~Hush() {
    dup2(terminal, STDERR_FILENO);
    close(terminal);
  }

 private:
  int terminal;
};

bool OpenDevice(const char* driver) {
  Hush hush;
  SDL_SetHint(SDL_HINT_AUDIODRIVER, driver);  // null: whatever the system has
  return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
}

}  // namespace

void Audio::Open(bool silent) {
  std::lock_guard guard(opening);
  if (isOpen) return;
  Mix_Init(MIX_INIT_OGG);  // or the first sounds would, several at a time, and write past the end of the library's list
  if (silent || !OpenDevice(nullptr)) {
    if (!silent) Log::Info("There is no device for sound; the game stays silent");
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    if (!OpenDevice("dummy")) Log::Error("Sounds can't be prepared: {}", SDL_GetError());
  }
  Mix_AllocateChannels(channelCount);
  isOpen = true;
}

void Audio::Close() {
  std::lock_guard guard(opening);
  if (!isOpen) return;
  TheSpeakers().voices.clear();
  Mix_CloseAudio();
  isOpen = false;
}

void Audio::SetPaused(bool paused) {
  paused ? Mix_Pause(-1) : Mix_Resume(-1);
  paused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

void Audio::Start(AudioSource& source, std::shared_ptr<const AudioClip> clip, float volume, bool isOwnClip) {
  TheSpeakers().Start(source, std::move(clip), volume, isOwnClip);
}

void Audio::Stop(const AudioSource& source, bool onlyOwnClip) {
  for (auto& voice : TheSpeakers().voices) {
    if (voice.source == &source && (voice.isOwnClip || !onlyOwnClip)) Speakers::Silence(voice);
  }
}

bool Audio::IsPlaying(const AudioSource& source) {
  return std::ranges::any_of(TheSpeakers().voices, [&](auto& voice) { return !voice.isOver && voice.source == &source; });
}
