/*
 * Checks that preferences outlast a reopening, that a broken file gives way to the copy before,
 * and which source of a setting wins. Reopen lets go of the file by opening an empty path and then
 * opens it anew, so values have to pass through the disk. Preferences, folders and settings are
 * shared by the whole process, so what a test changes has to be put back.
 */
#include "engine/files/Preferences.h"

#include <gtest/gtest.h>

#include "engine/base/Workers.h"
#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/scene/Frame.h"

namespace {

class PreferencesFile : public testing::Test {
 protected:
  PreferencesFile() { Preferences::Open(file); }
  ~PreferencesFile() override {
    // The file is let go before its folder is removed, or a later save could write there again.
    Preferences::Open({});
    std::filesystem::remove_all(folder);
  }
  void Reopen() {
    Preferences::Open({});
    Preferences::Open(file);
  }

  std::filesystem::path folder = std::filesystem::temp_directory_path() / ("brimstead_preferences_" + std::to_string(getpid()));
  std::filesystem::path file = folder / "preferences.json";
};

TEST_F(PreferencesFile, RemembersAndForgets) {
  Preferences::Set("language", "Русский");
  Preferences::Set("gone", "x");
  Preferences::Delete("gone");
  // Set doesn't write at once. The save comes with the passing frames and may still be with the
  // workers, hence the loop below.
  EXPECT_FALSE(std::filesystem::exists(file));
  Frame::Step(0.1);
  Frame::Step(2);
  while (Workers::IsBusy()) Frame::Step(0.01);
  EXPECT_TRUE(std::filesystem::exists(file));
  EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms(0600));
  Reopen();
  EXPECT_EQ(Preferences::Get("language"), "Русский");
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_EQ(Preferences::Get("gone"), "");
}

TEST_F(PreferencesFile, AFileThatBreaksOffGivesWayToTheOneBefore) {
  Preferences::Set("level", "6");
  Preferences::Save();
  // `before` holds level 6 and `whole` level 7. Each cut of `whole`, from no bytes to all but the
  // last, must be refused, so that 6 comes from the copy.
  auto before = Files::Read(file);
  Preferences::Set("level", "7");
  Preferences::Save();
  auto whole = *Files::Read(file);
  for (size_t size = 0; size < whole.size(); ++size) {
    Preferences::Open({});
    Files::Write(file, whole.substr(0, size));
    Files::Write(file.string() + ".before", *before);
    Preferences::Open(file);
    EXPECT_EQ(Preferences::Get("level"), "6") << size;
  }
  // The next save stands on good ground again.
  Preferences::Set("level", "8");
  // There was no Save, so the change survives only if reopening writes what is pending.
  Reopen();
  EXPECT_EQ(Preferences::Get("level"), "8");
  Preferences::Delete("level");
  Reopen();
  EXPECT_FALSE(Preferences::Has("level"));  // nothing at all is a state, too
}

TEST_F(PreferencesFile, SettingsComeFromTheEnvironmentThenTheFileThenTheCode) {
  AppFolders::Use(folder);
  Files::Write(AppFolders::Settings() / "settings.json", R"({"gameHost": "https://file/", "linkHost": "https://link/"})");
  Settings::Reload();
  // Set after the reload and still seen, so the environment isn't just read at the reload. The
  // name gameHost turns into GAME_HOST behind the prefix.
  setenv("BRIMSTEAD_GAME_HOST", "https://environment/", 1);
  EXPECT_EQ(Settings::Get("gameHost", "https://code/"), "https://environment/");
  EXPECT_EQ(Settings::Get("linkHost", "https://code/"), "https://link/");
  EXPECT_EQ(Settings::Get("otherHost", "https://code/"), "https://code/");
  unsetenv("BRIMSTEAD_GAME_HOST");
  AppFolders::Use({});
  Settings::Reload();
}

}  // namespace
