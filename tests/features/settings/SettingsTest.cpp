/*
 * Opens the settings tab over saved values. Showing them must send nothing, while flipping one
 * switch sends the whole set in a single line. The last test looks for the snow switch before and
 * after winter comes.
 */
#include <gmock/gmock.h>

#include "game/features/settings/SettingsTab.h"
#include "tests/ui/support/WindowStage.h"

using testing::HasSubstr;
using testing::IsEmpty;

class SettingsTest : public WindowStage {
 protected:
  using ToggleType = BasicSettings::ToggleType;

  SettingsTab& OpenTab() { return dynamic_cast<SettingsTab&>(*Open<SettingsWindow>().GetTab(SettingsWindowTabType::Settings)); }
  // What the server is told of them with the next batch.
  std::vector<std::string> Sent() {
    // Older lines are dropped and 7 seconds are given for the batch to go out. A bare call before
    // a check thus clears away the saves of the setup.
    lines.clear();
    Run(7);
    std::erase_if(lines, [](auto& line) { return !line.starts_with("SaveSettings"); });
    return lines;
  }
};

TEST_F(SettingsTest, OpeningChangesNothingAndEachSwitchSavesAll) {
  auto& saved = *profile->clientSettings;
  saved.SetMusic(true);
  saved.SetSound(false);
  saved.SetBrimbucksConfirmation(true);
  Sent();
  auto& tab = OpenTab();
  EXPECT_THAT(Sent(), IsEmpty());
  EXPECT_TRUE(tab.GetToggle(ToggleType::Music)->IsToggledOn());
  EXPECT_FALSE(tab.GetToggle(ToggleType::Sounds)->IsToggledOn());

  tab.GetToggle(ToggleType::Music)->SetToggledOn(false);
  EXPECT_FALSE(saved.Music());
  auto sent = Sent();
  ASSERT_EQ(sent.size(), 1u);
  for (auto* value : {"\"music\":false", "\"sound\":false", "\"payConfirm\":true", "\"quality\""}) EXPECT_THAT(sent[0], HasSubstr(value));
}

TEST_F(SettingsTest, SnowIsOnlyAskedForInWinter) {
  auto isAsked = [this] { return OpenTab().GetToggle(ToggleType::Season)->Object().Parent()->IsActive(); };
  EXPECT_FALSE(isAsked());
  Leave();
  // The clock moves between Leave and Enter, so the profile is entered anew on a winter date.
  Clock::Move(std::chrono::days(210));
  Enter();
  EXPECT_TRUE(profile->IsWinter());
  EXPECT_TRUE(isAsked());
}
