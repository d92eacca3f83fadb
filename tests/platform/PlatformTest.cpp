/*
 * Checks the device's id, the simulated platform services and the browser, by what they answer and
 * what SimulatedService has recorded. The fixture points AppFolders at a folder named after the
 * process, and removes it afterwards.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "engine/scene/Frame.h"
#include "platform/Browser.h"
#include "platform/Device.h"
#include "platform/PlatformServices.h"
#include "platform/SimulatedService.h"

namespace {

class Platform : public testing::Test {
 protected:
  Platform() { AppFolders::Use(folder); }
  ~Platform() override {
    AppFolders::Use({});
    std::filesystem::remove_all(folder);
  }
  std::filesystem::path folder = std::filesystem::temp_directory_path() / ("brimstead_platform_" + std::to_string(getpid()));
};

TEST_F(Platform, TheDeviceKeepsItsIdToItself) {
  std::string id = Device::Id();
  EXPECT_EQ(id.size(), 32u);
  auto file = folder / "data" / "device";
  EXPECT_EQ(Files::Read(file), id);
  EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms(0600));

  CrashReports::Instance().SetCustomKey("Device Id", id);
  EXPECT_EQ(SimulatedService::Find("crashreports")->Record().back(), "Device Id = " + id.substr(0, 6) + "...");

  // The other folder holds no id yet, so a different one appears there; the first folder still
  // gives its own.
  AppFolders::Use(folder / "other");
  EXPECT_NE(Device::Id(), id);
  AppFolders::Use(folder);
  EXPECT_EQ(Device::Id(), id);
  std::filesystem::remove_all(folder / "data");
  // The file went with the folder, so KeepId has to write the known id again.
  Device::KeepId();
  EXPECT_EQ(Files::Read(file), id);
}

TEST_F(Platform, AnswersAreAsChosen) {
  // The comma runs Instance() first, for its effect alone, and then hands the name to Find.
  auto& service = *SimulatedService::Find((PlatformServices::Instance(), "PlatformServices"));
  auto ask = [&](ServiceAnswer answer) {
    service.answer = answer;
    return PlatformServices::Instance().CheckAndFixDependencies();
  };
  EXPECT_TRUE(ask(ServiceAnswer::Success).await_resume());
  EXPECT_FALSE(ask(ServiceAnswer::Refusal).await_resume());
  auto late = ask(ServiceAnswer::Late), never = ask(ServiceAnswer::Never);
  EXPECT_FALSE(late.IsOver());
  // One long frame, a second more than a late answer takes, ends late but must leave never open.
  Frame::Step(SimulatedService::LateSeconds + 1);
  EXPECT_TRUE(late.IsOver());
  EXPECT_FALSE(never.IsOver());
  service.answer = ServiceAnswer::Success;
}

TEST_F(Platform, OnlyWebPagesAreOpened) {
  Browser::Simulate();
  for (auto page : {"https://example.com/?a=b&c=$(d)", "http://example.com"}) EXPECT_TRUE(Browser::Instance().Open(page)) << page;
  for (auto other : {"file:///etc/passwd", "javascript:x", "--help", "", "https://example.com/ a", "HTTPS"}) {
    EXPECT_FALSE(Browser::Instance().Open(other)) << other;
  }
  // Two pages were opened; the six refused ones leave no record.
  EXPECT_EQ(SimulatedService::Find("Browser")->Record().size(), 2u);
}

}  // namespace
