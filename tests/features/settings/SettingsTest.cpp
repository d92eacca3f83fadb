#include <gmock/gmock.h>

#include "game/city/map/SnowfallController.h"
#include "game/features/settings/SettingsTab.h"
#include "game/profile/ClientVars.h"
#include "game/profile/ProfileController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/start/support/PlayedGame.h"


using testing::HasSubstr;
using testing::IsEmpty;

class SettingsTest : public PlayedGame {
 protected:
  using ToggleType = BasicSettings::ToggleType;

  void SetUp() override { ASSERT_TRUE(RunUntil(IsLoaded)); }
  void TearDown() override {
    if (auto* window = Windows().CurrentWindow()) window->Close();
    RunUntil([] { return !Windows().IsAnyWindowOpen(); });
  }

  static WindowManager& Windows() { return UIController::Instance()->WindowManager(); }
  static ClientSettings& Saved() { return *ProfileController::Instance()->clientSettings; }
  static SettingsTab& Open() {
    Windows().Open<SettingsWindow>();
    auto* window = dynamic_cast<SettingsWindow*>(Windows().CurrentWindow());
    RunUntil([window] { return window->State() == WindowState::Opened; });
    return dynamic_cast<SettingsTab&>(*window->GetTab(SettingsWindowTabType::Settings));
  }
  // What the server has been told of them, once the next batch has gone out.
  static std::vector<std::string> Sent() {
    for (int frame = 0; frame < 7 * 60; ++frame) Step();
    auto requests = game->TakeRequests();
    std::erase_if(requests, [](auto& line) { return line.find("SaveSettings") == line.npos; });
    return requests;
  }
};

TEST_F(SettingsTest, OpeningChangesNothingAndEachSwitchSavesAll) {
  Saved().SetMusic(true);
  Saved().SetSound(false);
  Saved().SetBrimbucksConfirmation(true);
  Sent();
  auto& tab = Open();
  EXPECT_THAT(Sent(), IsEmpty());
  EXPECT_TRUE(tab.GetToggle(ToggleType::Music)->IsToggledOn());
  EXPECT_FALSE(tab.GetToggle(ToggleType::Sounds)->IsToggledOn());

  tab.GetToggle(ToggleType::Music)->SetToggledOn(false);
  EXPECT_FALSE(Saved().Music());
  auto sent = Sent();
  ASSERT_EQ(sent.size(), 1u);
  for (auto* value : {"\"music\":false", "\"sound\":false", "\"payConfirm\":true", "\"quality\""}) EXPECT_THAT(sent[0], HasSubstr(value));
}

TEST_F(SettingsTest, SnowIsOnlyAskedForInWinter) {
  auto& tab = Open();
  auto* season = tab.GetToggle(ToggleType::Season);
  EXPECT_EQ(season->Object().Parent()->IsActive(), ProfileController::Instance()->IsWinter());
  bool wasOn = SnowfallController::IsSnowOn();
  season->SetToggledOn(!season->IsToggledOn());
  EXPECT_NE(SnowfallController::IsSnowOn(), wasOn);
}
