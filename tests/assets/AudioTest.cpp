/*
 * Plays generated silence and moves the clock by hand with Frame::Step, so that lengths, fades and
 * pauses are checked without waiting for them. Sounds looks at single sources, at distance and at
 * the mixer; Music builds a controller from a template, gives it three tracks in a ready bundle
 * and follows them. Tracks are read by workers in real time, so Music lets the clock go on only
 * while those are idle.
 */
#include "engine/audio/Audio.h"

#include <SDL_mixer.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "app/parts/RegisterAll.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Workers.h"
#include "engine/files/Bundle.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "game/assets/AudioController.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesManager.h"

namespace {

// Writes a WAV by hand: one channel, one byte a sample, 8000 samples a second, so half a second
// takes 4000 bytes. Samples of eight bits are unsigned, so silence is the middle value 0x80 and
// not zero.
std::string Silence(double seconds) {
  uint32_t rate = 8000, size = uint32_t(seconds * rate);
  // Takes the first bytes in memory, which are the low ones on a little-endian machine, the order
  // that WAV asks for.
  auto number = [](uint32_t value, int bytes) { return std::string(reinterpret_cast<char*>(&value), size_t(bytes)); };
  return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(rate, 4) + number(rate, 4) +
         number(1, 2) + number(8, 2) + "data" + number(size, 4) + std::string(size, '\x80');
}

std::shared_ptr<const AudioClip> ASound(double seconds) { return AudioClip::Decode("beep", Silence(seconds)); }

class Sounds : public testing::Test {
 protected:
  Sounds() {
    Audio::Open(true);
    Audio::mixer = {};
    // Each group is followed by its parent, so whatever turns down Ambient is also heard in Near,
    // which lies inside it.
    Audio::mixer.groups = {{"Master"}, {"Effects", "Master"}, {"Ambient", "Effects"}, {"Near", "Ambient"}};
    Audio::mixer.exposed = {{"ambientNear", "Near"}};
    // Game changes nothing, so going back to it lifts what the other two did to Ambient.
    Audio::mixer.snapshots = {{"Game"}, {"Window", {{"Ambient", -20}}}, {"Silence", {{"Ambient", AudioMixer::Silence}}}};
  }
  ~Sounds() override {
    source.Object().DestroyNow();
    Frame::Step(0);
    Audio::mixer = {};
  }

  AudioSource& source = World::Add(std::make_unique<SceneObject>("radio")).Add<AudioSource>();
};

TEST_F(Sounds, EndWithTheClockUnlessTheyLoop) {
  auto clip = ASound(0.5);
  EXPECT_NEAR(clip->Seconds(), 0.5, 0.01);
  source.PlayOneShot(clip);
  source.PlayOneShot(ASound(1));  // over the first
  // After 0.6 seconds the short clip is over and the long one still sounds; after 1.2 both are
  // done.
  Frame::Step(0.6);
  EXPECT_TRUE(source.IsPlaying());
  Frame::Step(0.6);
  EXPECT_FALSE(source.IsPlaying());

  source.clip = clip;
  source.loop = true;
  source.Play();
  // That is 1.5 seconds, three rounds of the clip. Once loop is off, the 0.9 seconds that follow
  // are more than the round underway can last.
  for (int i = 0; i < 5; ++i) Frame::Step(0.3);
  EXPECT_TRUE(source.IsPlaying());
  source.loop = false;
  for (int i = 0; i < 3; ++i) Frame::Step(0.3);
  EXPECT_FALSE(source.IsPlaying());

  source.Play();
  source.Object().SetActive(false);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_THROW(AudioClip::Decode("noise", "not a sound"), std::runtime_error);
}

TEST_F(Sounds, OfAnyLengthPlayAlike) {
  auto music = ASound(25), next = ASound(30);
  // A clip this long is held as music and not as a chunk.
  ASSERT_TRUE(music->Music());
  EXPECT_FALSE(music->Chunk());
  EXPECT_NEAR(music->Seconds(), 25, 0.01);
  source.clip = music;
  source.loop = true;
  source.Play();
  source.PlayOneShot(ASound(1));  // over the music
  Frame::Step(26);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_TRUE(Mix_PlayingMusic());

  auto& other = World::Add(std::make_unique<SceneObject>("another radio")).Add<AudioSource>();
  other.PlayOneShot(next);
  // SDL_mixer plays one piece of music at a time, and the other radio has taken it over by now.
  // Stopping the first source must not silence what is no longer its own.
  source.Stop();
  Frame::Step(1);
  EXPECT_TRUE(Mix_PlayingMusic()) << "what came later goes on";
  other.Object().DestroyNow();
  Frame::Step(0.1);
  EXPECT_FALSE(Mix_PlayingMusic());
}

TEST_F(Sounds, GrowFaintWithDistance) {
  source.minDistance = 10;
  source.maxDistance = 110;
  struct Case {
    float x, loudness;
  };
  // Full up to minDistance, then falling evenly to nothing at maxDistance: at 60 it is (110 - 60)
  // / (110 - 10) = 0.5.
  for (auto [x, loudness] : {Case{5, 1}, {60, 0.5}, {110, 0}, {500, 0}}) {
    source.Place().SetPosition(Vector2(x, 0));
    EXPECT_FLOAT_EQ(source.Loudness(), loudness) << x;
  }
  // Without a maxDistance the distance does not count, though the source still stands at 500.
  source.maxDistance = 0;
  EXPECT_FLOAT_EQ(source.Loudness(), 1);
  source.mute = true;
  EXPECT_EQ(source.Loudness(), 0);
}

TEST_F(Sounds, PassThroughTheMixer) {
  source.group = "Near";
  // This many decibels halve the loudness: 10 to the power of -6.0206 / 20 is 0.5.
  Audio::mixer.SetVolume("ambientNear", -6.0206f);
  EXPECT_NEAR(source.Loudness(), 0.5, 1e-4);
  Audio::mixer.TransitionTo("Window", 1);
  Frame::Step(0.5);
  // The transition runs evenly in decibels, so half the time gives half of -20.
  EXPECT_NEAR(Audio::mixer.Decibels("Ambient"), -10, 1e-3);
  Frame::Step(0.5);
  // The -20 decibels of Ambient are a tenth, on top of the half set for Near.
  EXPECT_NEAR(source.Loudness(), 0.05, 1e-4);
  Audio::mixer.TransitionTo("Silence", 0.1);
  Frame::Step(0.2);
  EXPECT_EQ(source.Loudness(), 0);
  Audio::mixer.TransitionTo("Game", 0);
  EXPECT_NEAR(source.Loudness(), 0.5, 1e-4);
  EXPECT_THROW(Audio::mixer.TransitionTo("Party", 1), DataError);
}

class Music : public testing::Test {
 protected:
  Music() {
    // Registers the parts once for the whole process, however many tests use the fixture.
    static bool isReady = (RegisterAll(), true);
    (void)isReady;
    Audio::Open(true);
    BundleDescr bundle;
    bundle.name = "music.ubndl";
    std::vector<Bundle::Asset> assets;
    for (std::string name : {"one", "two", "three"}) {
      assets.push_back({"assets/resources/audio/data/" + name + ".wav", Silence(10)});
      bundle.addressNames.push_back(assets.back().name);
    }
    BundleManager::Instance().Register({{bundle}});
    BundleManager::Instance().FindBundleItem(bundle.name)->Bundle =
        std::make_shared<AssetBundle>(std::make_shared<Bundle>(Bundle::Write(assets)));
    root.Add<ResourcesManager>();
    auto made = TemplateLoader::Load("Audio", [](const std::string&) {
      return Json::Parse(R"({"components": {"AudioSource": {}, "AudioController": {"musicPlayer": "",
          "backgroundMusicThemes": ["Audio/Data/one", "Audio/Data/two", "Audio/Data/three"]}}})");
    });
    SceneObject& object = made->CloneInto(&root);
    player = object.Find<AudioSource>();
    audio = object.Find<AudioController>();
    Running loading = audio->Start(audio->LoadResources());
    for (int i = 0; i < 5000 && !loading.IsOver(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      // The clock stands still while the tracks load, so each test starts from zero.
      Frame::Step(0);
    }
  }
  ~Music() override {
    root.DestroyNow();
    Frame::Step(0);
    BundleManager::Instance().Dispose();
  }

  // Time stands still while a track is being read.
  static void Pass(double seconds) {
    for (int i = 0; i < int(std::lround(seconds * 10)); ++i) {
      while (Workers::CountUnderway() > 0) std::this_thread::sleep_for(std::chrono::microseconds(100));
      Frame::Step(0.1);
    }
  }
  std::string Heard() const { return player->IsPlaying() ? player->clip->Name() : "nothing"; }

  SceneObject& root = World::Add("Music");
  AudioSource* player = nullptr;
  AudioController* audio = nullptr;
};

TEST_F(Music, TracksFollowEachOtherAfterAPause) {
  audio->OnMusicChange(true);
  for (std::string track : {"one", "two", "three", "one"}) {
    for (int i = 0; i < 5 && !player->IsPlaying(); ++i) Pass(0.1);  // it is being read
    EXPECT_THAT(Heard(), testing::HasSubstr(track));
    EXPECT_LT(player->volume, 0.1f);
    Pass(2);
    // Two seconds into a rise of about three; the tolerance covers the tenths spent on reading.
    EXPECT_NEAR(player->volume, 0.66f, 0.07f);
    Pass(7);
    EXPECT_EQ(player->volume, 1);
    Pass(2);
    EXPECT_EQ(Heard(), "nothing");
    // The track lasts ten seconds and eleven have passed, so one second of the pause is already
    // over.
    Pass(AudioController::TIME_BETWEEN_TRACKS - 1);
  }
}

TEST_F(Music, SwitchedOnInAPauseItPlaysOneTrackToItsEnd) {
  audio->OnMusicChange(true);
  Pass(5);
  // Switching off only mutes: the track runs on unheard, ends after ten seconds, and the switch
  // back on at twelve falls into the pause.
  audio->OnMusicChange(false);
  EXPECT_THAT(Heard(), testing::HasSubstr("one"));
  EXPECT_TRUE(player->mute);
  Pass(7);
  audio->OnMusicChange(true);
  EXPECT_FALSE(player->mute);
  Pass(9);
  EXPECT_THAT(Heard(), testing::HasSubstr("two"));
}

}  // namespace
