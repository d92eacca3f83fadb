#pragma once
#include <map>
#include <set>

#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "game/assets/AudioClipType.h"
#include "game/assets/AudioList.h"
#include "game/base/Singleton.h"
#include "game/rules/AwardType.h"

class AssetLoadRequestsBarrier;

// All that can be heard: effects by their type, music, and the ambience that follows the camera.
//
//   AudioController::Instance()->PlaySound(AudioClipType::WindowOpen);
class AudioController : public SingletonBehaviour<AudioController> {
 public:
  static constexpr double TIME_BETWEEN_TRACKS = 50;  // birds and waves are heard in between

  Routine LoadResources();  // the music, the sound description and its clips
  bool IsInitialized() const { return isInitialized; }

  // One of the clips of that type, if the player wants to hear effects. Without a source of its own it comes from the camera.
  void PlaySound(AudioClipType type, AudioSource* externalSource = nullptr);
  static void TryPlaySound(AudioClipType type);                                     // also where no scene is loaded to hear it
  void PlaySoundForced(AudioClipType type, AudioSource* externalSource = nullptr);  // whatever the player wants
  void PlayExactSound(AudioClipType type, const std::string& soundName);
  void PlayToggleSound(bool on);
  void CollectItem(AwardType awardType, int param);  // the amount, below zero if it was spent; for items the item id

  void FadeAmbient();     // before a friend's city loads
  void RestoreAmbient();  // and after it

  void SetSoundListEnabled(AudioClipType type, bool on);
  bool IsSoundListEnabled(AudioClipType type) const { return !disabledTypes.contains(type); }
  AudioList* GetAudioList(AudioClipType type);
  void DestroySoundMap();

  // What it is told of the camera, the windows and the player's settings.
  void OnZoomChanged(float zoom);
  void OnWindowOpened();
  void OnLastWindowClosed();
  void OnMusicChange(bool on);
  void OnSoundChange(bool on);

  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("ambientSoundMapTemplate", ambientSoundMapTemplate);
    f("backgroundMusicThemes", backgroundMusicThemes);
    f("masterMixer", masterMixer);
    f("sfxGroup", sfxGroup);
    f("silenceSnapshot", silenceSnapshot);
    f("gameSnapshot", gameSnapshot);
    f("windowSnapshot", windowSnapshot);
    f("musicPlayer", musicPlayer);
  }

 private:
  void LoadClip(const std::string& name, AssetLoadRequestsBarrier& clips);
  void ReadDescription(const Json::Object& description);
  void Play(AudioClipType type, const std::string& soundName, AudioSource* externalSource);
  AudioSource& FreeSource();
  Routine PlayNextTrack();
  void ChangeSnapshot(double seconds);

  std::string ambientSoundMapTemplate;
  std::vector<std::string> backgroundMusicThemes;
  AudioMixer masterMixer;
  std::string sfxGroup, silenceSnapshot, gameSnapshot, windowSnapshot;
  Ref<AudioSource> musicPlayer;

  std::map<AudioClipType, AudioList> sounds;
  std::set<AudioClipType> disabledTypes;
  std::map<AudioClipType, double> collected;  // when it was heard last
  std::map<std::string, std::optional<double>> startedAt;
  std::map<std::string, std::shared_ptr<const AudioClip>> audioClips;
  Ref<SceneObject> sfxAudioSources;
  Ref<SceneObject> ambientSoundMap;
  Running music;
  size_t currentTrackIndex = SIZE_MAX;
  bool isSoundOn = false;
  bool canPlayNextTrack = false;
  bool fadeInActive = false;
  bool isLocationLoading = false;
  bool isWindowOpened = false;
  bool isInitialized = false;
};
