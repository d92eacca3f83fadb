/*
 * Plays the game's effects, music and ambience. LoadResources must have run before effects are
 * heard: it reads the sound description into one AudioList per type, then loads the clips by name.
 * PlaySound checks the settings, draws a name from the list and passes it to Play, which looks up
 * the clip and finds a source. Music runs beside this: OnUpdate starts a track when PlayNextTrack
 * or OnMusicChange has set canPlayNextTrack. Window and loading events choose the mixer snapshot.
 */
#include "game/assets/AudioController.h"

#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Waits.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "game/assets/AudioEmitter.h"
#include "game/assets/Consts.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Logger.h"
#include "game/base/Report.h"
#include "game/rules/Ids.h"

namespace {

constexpr float musicFadePerSecond = 0.33f;

// The sign of the amount tells gain from loss: money 50 gives LootMoney, money -50 SpendMoney. For
// items param is an id, not an amount.
AudioClipType SoundOf(AwardType awardType, int param) {
  using enum AudioClipType;
  switch (awardType) {
    case AwardType::money: return param < 0 ? SpendMoney : LootMoney;
    case AwardType::material: return param < 0 ? BuildingLoad : GenericResourceLoot;
    case AwardType::experience: return LootXP;
    case AwardType::cash: return SpendBrimbucks;
    case AwardType::energy:
    case AwardType::expedition_energy: return param < 1 ? None : LootEnergy;
    case AwardType::item:
      if (param == ItemID::STAR_ITEM) return LootPopularity;
      return param == ItemID::HEART_ITEM ? LootLoveHeart : LootItem;
    case AwardType::needItem:
    case AwardType::collection_score: return GenericResourceLoot;
    default: return None;
  }
}

}  // namespace

void AudioController::OnCreate() {
  SingletonBehaviour::OnCreate();
  Audio::mixer = masterMixer;
  sfxAudioSources = &Object().AddChild("SFXAudioSources");
}

Routine AudioController::LoadResources() {
  auto& resources = *ResourcesManager::Instance();
  auto request = resources.LoadAssetAsync<Json>(Consts::AUDIO_SOUND_DATA);
  auto description = co_await request;
  if (!description || !description->As<Json::Object>()) {
    Logger::LogError(LogType::Assets, "AudioController: LoadResources: description is not found");
    co_return;
  }
  // The lists must be filled before the loop below, which asks them for the clips to load.
  ReadDescription(*description->As<Json::Object>());

  AssetLoadRequestsBarrier clips;
  for (auto& [type, list] : sounds) {
    for (auto& name : list.SoundNames()) LoadClip(name, clips);
  }
  co_await clips;
  if (!ambientSoundMapTemplate.empty()) ambientSoundMap = &Templates::Instantiate(ambientSoundMapTemplate, &Object());
  isInitialized = true;
}

void AudioController::LoadClip(const std::string& name, AssetLoadRequestsBarrier& clips) {
  // The empty entry marks the clip as asked for, so a name shared by several types is loaded once.
  // If loading fails it stays null and Play skips it.
  if (!audioClips.try_emplace(name).second) return;
  auto keep = [this, name](const Asset<AudioClip>& clip) {
    if (clip) audioClips[name] = clip;
    else Logger::LogError("AudioController: LoadResources: failed to load audio clip: " + name);
  };
  clips.Add(ResourcesManager::Instance()->LoadAssetAsync<AudioClip>(std::string(Consts::AUDIO_RESOURCES) + name, {this, keep}));
}

void AudioController::ReadDescription(const Json::Object& description) {
  sounds.clear();
  for (auto& [name, json] : description) {
    auto type = TryValueNamed<AudioClipType>(name);
    auto* values = json.As<Json::Object>();
    if (!type || !values) {
      Report::Error("AudioController: the sound description names no sound: " + name);
      continue;
    }
    int enabled = 1;
    if (const Json* member = values->Find("enabled")) member->Get(enabled);
    SetSoundListEnabled(*type, enabled >= 1);
    const Json* data = values->Find("data");
    // A disabled or empty type gets no list, so it asks for no clips and even PlaySoundForced
    // stays silent for it.
    if (enabled < 1 || !data || !data->As<Json::Object>() || data->As<Json::Object>()->size() == 0) continue;

    AudioList list;
    double distance = 0;
    if (const Json* member = values->Find("distance")) member->Get(distance);
    // Drops the fraction: 12.7 becomes 12, and 0.5 becomes 0, which leaves the source's own range.
    list.distance = int(distance);
    for (auto& [clip, volume] : *data->As<Json::Object>()) {
      int percent = 0;
      if (volume.Get(percent) && percent >= 1) list.AddSound(clip, percent);
    }
    // Random picks come from a copy of the names, so this must follow the last AddSound.
    list.UpdateEnabledList();
    sounds[*type] = std::move(list);
  }
}

void AudioController::PlaySound(AudioClipType type, AudioSource* externalSource) {
  if (isSoundOn && IsSoundListEnabled(type)) PlaySoundForced(type, externalSource);
}

void AudioController::TryPlaySound(AudioClipType type) {
  if (auto audio = Instance()) audio->PlaySound(type);
}

void AudioController::PlaySoundForced(AudioClipType type, AudioSource* externalSource) {
  if (auto* list = GetAudioList(type)) Play(type, list->GetRandomSoundName(), externalSource);
}

void AudioController::PlayExactSound(AudioClipType type, const std::string& soundName) { Play(type, soundName, nullptr); }

void AudioController::PlayToggleSound(bool on) { PlaySound(on ? AudioClipType::SettingsCheck : AudioClipType::SettingsUncheck); }

void AudioController::CollectItem(AwardType awardType, int param) {
  AudioClipType sound = SoundOf(awardType, param);
  double& last = collected[sound];
  // Skipped calls leave the time as it was: after a sound at 5.00, one at 5.06 is dropped and one
  // at 5.12 plays.
  if (last > 0 && FrameTime::Now() - last < 0.1) return;  // coins that land together are heard as one
  last = FrameTime::Now();
  PlaySound(sound);
}

// A name that has not been played yet has an empty optional in startedAt, which equals no time, so
// its first play is not taken for a repeat.
void AudioController::Play(AudioClipType type, const std::string& soundName, AudioSource* externalSource) {
  auto* list = GetAudioList(type);
  auto clip = audioClips.find(soundName);
  // Covers types without a list and clips that are still loading or have failed, whose entries are
  // null.
  if (!list || clip == audioClips.end() || !clip->second) return;
  if (externalSource && !externalSource->IsOn()) return;
  // Two windows that close together are heard once.
  if (!externalSource && std::exchange(startedAt[soundName], FrameTime::Now()) == FrameTime::Now()) return;
  sfxAudioSources->transform.SetPosition(Audio::listener);
  AudioSource& source = externalSource ? *externalSource : FreeSource();
  if (list->distance > 0) source.maxDistance = float(list->distance);
  // OnSoundChange(false) mutes all sources but the music, and forced sounds must still be heard.
  source.mute = false;
  source.PlayOneShot(clip->second, list->GetVolume(soundName));
}

// The pool grows only when each source is busy or off; finished ones are used again.
AudioSource& AudioController::FreeSource() {
  for (auto* source : sfxAudioSources->FindAll<AudioSource>()) {
    if (source->IsOn() && !source->IsPlaying()) return *source;
  }
  auto& source = sfxAudioSources->Add<AudioSource>();
  source.group = sfxGroup;
  return source;
}

void AudioController::OnUpdate() {
  if (canPlayNextTrack) {
    music.Stop();  // it may still wait for the next track
    music = Start(PlayNextTrack());
  } else if (fadeInActive) {
    // From 0 to 1 at 0.33 per second takes about three seconds.
    musicPlayer->volume = std::min(1.f, musicPlayer->volume + FrameTime::Delta() * musicFadePerSecond);
    fadeInActive = musicPlayer->volume < 1;
  }
}

// A track is large, so each is loaded when its turn comes.
Routine AudioController::PlayNextTrack() {
  canPlayNextTrack = false;
  if (backgroundMusicThemes.empty()) co_return;
  // The index starts at SIZE_MAX, so the first call is set to 0 here as well; with two tracks the
  // order is 0, 1, 0.
  if (currentTrackIndex >= backgroundMusicThemes.size()) currentTrackIndex = 0;
  size_t index = currentTrackIndex++;
  auto request = ResourcesManager::Instance()->LoadAssetAsync<AudioClip>(backgroundMusicThemes[index]);
  auto track = co_await request;
  musicPlayer->volume = 0;
  fadeInActive = true;
  if (!track) {
    Logger::LogError(fmt::format("AudioController: failed: track: {}", index));
    co_return;
  }
  musicPlayer->clip = track;
  musicPlayer->Play();
  // After a track of 120 seconds the next one is due 170 seconds from its start.
  co_await Seconds(track->Seconds() + TIME_BETWEEN_TRACKS);
  canPlayNextTrack = true;
}

void AudioController::OnMusicChange(bool on) {
  if (!musicPlayer) return;
  // Asks OnUpdate for a track, which also cuts short a pause between two. Turning music off only
  // mutes the player, so tracks go on unheard.
  if (on && !musicPlayer->IsPlaying()) canPlayNextTrack = true;
  musicPlayer->mute = !on;
}

void AudioController::OnSoundChange(bool on) {
  isSoundOn = on;
  if (ambientSoundMap) ambientSoundMap->SetActive(on);
  for (auto* source : World::FindAll<AudioSource>()) {
    if (musicPlayer != source) source->mute = !on;
  }
}

void AudioController::DestroySoundMap() {
  if (ambientSoundMap) ambientSoundMap->Destroy();
}

// Near sounds fade and far ones come up while the camera rises.
void AudioController::OnZoomChanged(float zoom) {
  float t = std::clamp((zoom - 1) * 0.5f, 0.f, 1.f);
  // Eases in and out between zoom 1 and 3. Zoom 2 gives t 0.5 and share 0.5, so near is at -7.5
  // and far at -15; at zoom 3 they are at -15 and 0.
  float share = 3 * t * t - 2 * t * t * t;
  Audio::mixer.SetVolume("ambientNear", -15 * share);
  Audio::mixer.SetVolume("ambientFar", (share - 1) * 30);
}

void AudioController::OnWindowOpened() {
  isWindowOpened = true;
  // While a location loads, only the flag is kept; RestoreAmbient picks the snapshot from it
  // afterwards.
  if (!isLocationLoading) ChangeSnapshot(0.1);
}

void AudioController::OnLastWindowClosed() {
  isWindowOpened = false;
  if (!isLocationLoading) ChangeSnapshot(0.1);
}

void AudioController::FadeAmbient() {
  isLocationLoading = true;
  Audio::mixer.TransitionTo(silenceSnapshot, 1);
}

void AudioController::RestoreAmbient() {
  isLocationLoading = false;
  ChangeSnapshot(1);
}

void AudioController::ChangeSnapshot(double seconds) { Audio::mixer.TransitionTo(isWindowOpened ? windowSnapshot : gameSnapshot, seconds); }

void AudioController::SetSoundListEnabled(AudioClipType type, bool on) {
  if (on) disabledTypes.erase(type);
  else disabledTypes.insert(type);
}

AudioList* AudioController::GetAudioList(AudioClipType type) {
  auto found = sounds.find(type);
  return found == sounds.end() ? nullptr : &found->second;
}
