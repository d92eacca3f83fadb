/*
 * Runs the whole game from its start scene and ends its sessions in every way the tests can think
 * of. RunUntil steps frames until a condition holds; loading is followed by its tags, and the end
 * of a session by the main scene going away and an error, update or maintenance screen taking its
 * place. Tests usually wait for the game to be loaded, disturb it, wait for the unload, and then
 * show that it can be loaded once more.
 */
#include <gmock/gmock.h>

#include "game/base/DeviceUtils.h"
#include "game/city/loading/LoaderManager.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"
#include "game/start/ErrorScreen.h"
#include "game/start/HideApplicationController.h"
#include "game/start/PingCanvas.h"
#include "game/start/Session.h"
#include "game/start/StartController.h"
#include "game/start/TechWorkScreen.h"
#include "game/start/WindowForceUpdate.h"
#include "game/ui/UIController.h"
#include "tests/start/support/PlayedGame.h"

using namespace std::chrono_literals;

namespace {

// From the start scene to every end that a session can take.
class GameLoadingTest : public PlayedGame {
 protected:
  static bool IsUnloaded() { return !Scene::IsLoaded(StartController::MAIN_SCENE); }

  template <class Screen>
  static Screen& Find() {
    // There must be exactly one. The check alone would let the test go on, so at() throws if none
    // was found instead of reading past the end.
    auto found = World::FindAll<Screen>(true);
    EXPECT_EQ(found.size(), 1);
    return *found.at(0);
  }
  template <class Screen>
  static void EndSession(NetStatus status, const std::string& message) {
    // A failed ASSERT leaves only this helper, not the test that called it. The last Find checks
    // that the expected screen is there.
    ASSERT_TRUE(RunUntil(IsLoaded));
    Session::Instance()->End(status, message);
    ASSERT_TRUE(RunUntil(IsUnloaded));
    Find<Screen>();
  }
};

// Gives an empty string for a missing object, a missing label and a hidden one alike, so an empty
// result means that the player sees no text there.
std::string TextIn(SceneObject& object, const char* path) {
  SceneObject* found = object.Child(path);
  Label* label = found ? found->FindInChildren<Label>() : nullptr;
  return label && label->Object().IsActiveInTree() ? label->GetText() : "";
}

TEST_F(GameLoadingTest, LeadsThroughItsStepsInOrder) {
  std::vector<std::string> tags;
  int fullyLoaded = 0;
  EXPECT_TRUE(RunUntil([&] {
    std::string tag = MainController::CurrentLoadingTag();
    // Looks after each frame and notes a tag only when it changes, so a step that lasts many
    // frames appears once.
    if (!tag.empty() && (tags.empty() || tag != tags.back())) tags.push_back(tag);
    for (Label* label : World::FindAll<Label>()) {
      EXPECT_EQ(label->GetText().find(DeviceUtils::UDID()), std::string::npos) << "who reads it can play in this city";
    }
    return IsLoaded();
  }));
  MainController::Instance()->GameFullyLoadedObservable().On(this, [&] { ++fullyLoaded; });
  std::erase_if(tags, [](auto& one) { return one.starts_with("mp") || one.starts_with("sgd"); });  // the map's own, and the gifts'
  EXPECT_THAT(
      tags, testing::ElementsAre("m1", "m1.1", "m1.2", "m1.3", "m2", "m3", "m10", "m10.1", "m10.2", "m10.3", "m10.7", "m11", "m11.1", "m12",
                                 "m12.05", "m12.1", "m12.2", "m13", "m14", "m14.1", "m15", "m16", "m17", "m19", "m20"));
  EXPECT_FALSE(MainController::Instance()->IsLoading());
  EXPECT_TRUE(StartController::Instance()->IsLoaded);
  Step();
  Step();
  EXPECT_EQ(fullyLoaded, 1) << "a frame after the last step";
  EXPECT_FALSE(MainController::Instance()->LoaderManager().IsLoading());
}

TEST_F(GameLoadingTest, EveryEndOfASessionHasItsScreen) {
  struct {
    NetStatus status;
    const char *title, *picture, *text;
    bool hasContact = false;
    const char* reload = "Reload";
  } cases[] = {
      {NetStatus::ErrorSession, "Two mayors?", "Session", "another device"},
      {NetStatus::Banned, "The gates are closed", "Banned", "until 5 May\nYour number: ", true},
      {NetStatus::Disconnect, "No connection", "Disconnect", "can't be reached"},
      {NetStatus::InitFail, "The line is dead", "Disconnect", "does not answer"},
      {NetStatus::DownloadError, "The delivery is late", "Download", "could not be downloaded"},
      {NetStatus::ConfigsLoadError, "The delivery is late", "System", "could not be downloaded"},
      {NetStatus::UnknownError, "Oops!", "System", "Something strange", true, "Try again"},
      {NetStatus::OtherServerError, "Technical difficulties", "System", "tripped"},
      {NetStatus::ProxyResponse, "The Wi-Fi wants a word", "System", "sign in"},
      {NetStatus::ClientException, "Oops!", "System", "Something has gone wrong"},
  };
  ASSERT_TRUE(RunUntil(IsLoaded));
  // Shows the screens directly, without ending the session, so the game stays loaded through all
  // the cases. The message "5 May" has to appear in the text of the ban.
  for (auto& [status, title, picture, text, hasContact, reload] : cases) {
    SceneObject& screen = PingCanvas::ShowError(status, "5 May").Object();
    EXPECT_EQ(TextIn(screen, "Window/Header/Title"), title);
    EXPECT_NE(TextIn(screen, "Window/Description").find(text), std::string::npos) << TextIn(screen, "Window/Description");
    // Just the picture named in the case may be active; the others beside it have to be hidden.
    for (auto& one : screen.Child("Window/Picture")->Children()) EXPECT_EQ(one->IsActive(), one->name == picture) << one->name;
    EXPECT_EQ(TextIn(screen, "Window/Buttons/Contact"), hasContact ? "Contact us" : "");
    EXPECT_EQ(TextIn(screen, "Window/Buttons/Reload"), reload);
    // The text of a ban already ends with the player's number, so the separate line with it is
    // left out there.
    bool isInText = status == NetStatus::Banned;
    EXPECT_EQ(TextIn(screen, "PlayerId").starts_with("ID: "), !isInText);
    EXPECT_EQ(TextIn(screen, "Tag"), "") << "only while the game loads";
    screen.DestroyNow();
  }
}

TEST_F(GameLoadingTest, ReloadPressedDuringTheUnloadIsRemembered) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  Session::Instance()->End(NetStatus::ClientException);
  // No frame has run since End, so the main scene still stands when the reload is asked for, twice
  // even. The request has to wait for the unload and then bring the game back.
  Find<ErrorScreen>().Reload();
  StartController::Instance()->LoadMainScene();
  EXPECT_TRUE(RunUntil(IsUnloaded));
  EXPECT_TRUE(RunUntil(IsLoaded));
}

TEST_F(GameLoadingTest, FailureWhileLoadingTellsHowFarItCame) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  StartController::Instance()->LoadMainScene();
  ASSERT_TRUE(RunUntil([] { return MainController::CurrentLoadingTag() == "m2"; }));
  try {
    // Thrown and caught so that there is a current exception to log. Logging it ends the session,
    // as the unload below shows.
    throw std::runtime_error("a step fell");
  } catch (...) {
    Log::Exception(std::current_exception());
  }
  ASSERT_TRUE(RunUntil(IsUnloaded));
  SceneObject& screen = Find<ErrorScreen>().Object();
  // The screen keeps the tag of the step at which the load broke off, although the main scene is
  // gone by now.
  EXPECT_EQ(TextIn(screen, "Tag"), "m2");
  screen.Find<ErrorScreen>()->Reload();
  EXPECT_TRUE(RunUntil(IsLoaded));
}

TEST_F(GameLoadingTest, ALongLoadMakesNoTimerLate) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  StartController::Instance()->LoadMainScene();
  ASSERT_TRUE(RunUntil([] { return MainController::CurrentLoadingTag() == "m2"; }));
  // An hour passes between two steps of the load. It must not be taken for a difference between
  // the server's clock and ours.
  Clock::Move(1h);
  ASSERT_TRUE(RunUntil(IsLoaded));
  EXPECT_LE(MainController::Instance()->TimeManager()->ServerDiff(), 1s) << "the server tells whole seconds";
}

TEST_F(GameLoadingTest, SessionThatEndsDuringAReloadIsUnloadedToo) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  StartController::Instance()->LoadMainScene();
  // Waits for the old scene to go first; the tag m1 then surely belongs to the new load and not to
  // a state left from the last one.
  ASSERT_TRUE(RunUntil(IsUnloaded));
  ASSERT_TRUE(RunUntil([] { return MainController::CurrentLoadingTag() == "m1"; }));
  Session::Instance()->End(NetStatus::Disconnect);
  EXPECT_TRUE(RunUntil(IsUnloaded));
  Find<ErrorScreen>().Reload();
  EXPECT_TRUE(RunUntil(IsLoaded));
}

TEST_F(GameLoadingTest, ASessionCanEndAtAnyMomentOfALoad) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  bool wasLoading = true;
  // Ends the session after 1, 20, 39 and more frames of a fresh load. The loop stops by itself:
  // the first round in which the load had already finished is the last, so an end in a loaded game
  // is covered too.
  for (int moment = 1; wasLoading; moment += 19) {
    StartController::Instance()->LoadMainScene();
    ASSERT_TRUE(RunUntil(IsUnloaded) && RunUntil([] { return !IsUnloaded(); }));
    for (int frame = 0; frame < moment; ++frame) Step();
    // Has to be noted before End, which takes the loaded state away.
    wasLoading = !IsLoaded();
    Session::Instance()->End(NetStatus::ClientException);
    ASSERT_TRUE(RunUntil(IsUnloaded)) << "after " << moment << " frames";
    Find<ErrorScreen>().Reload();
    ASSERT_TRUE(RunUntil(IsLoaded)) << "after " << moment << " frames";
  }
}

TEST_F(GameLoadingTest, AnErrorLeavesTheGameStandingForThoseAtWork) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  StartController::Instance()->LoadMainScene();
  ASSERT_TRUE(RunUntil(IsUnloaded) && RunUntil([] { return ProfileController::Instance() != nullptr; }));
  bool stands = false;
  ProfileController::Instance()->OnInit.On(this, [&] {
    // The error is logged in the middle of the controller's own event. Whoever is still at work on
    // the stack needs the controllers, so they must exist right after the call, and the unload has
    // to come later.
    Log::Exception(std::make_exception_ptr(std::runtime_error("a listener fell")));
    stands = MainController::Instance() && NetworkController::Instance() && ProfileController::Instance();
  });
  EXPECT_TRUE(RunUntil(IsUnloaded));
  EXPECT_TRUE(stands);
  Find<ErrorScreen>().Reload();
  EXPECT_TRUE(RunUntil(IsLoaded));
}

TEST_F(GameLoadingTest, WhoFailsAtThePartingKeepsNobodyBack) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  bool isAsked = false;
  // This listener throws while the session is saying goodbye. The unload must go on all the same,
  // and isAsked proves that the listener was really called.
  NetworkController::Instance()->OnLeaving.On(this, [&] {
    isAsked = true;
    throw std::runtime_error("a listener fell");
  });
  Session::Instance()->End(NetStatus::ClientException);
  EXPECT_TRUE(RunUntil(IsUnloaded));
  EXPECT_TRUE(isAsked);
  Find<ErrorScreen>().Reload();
  EXPECT_TRUE(RunUntil(IsLoaded));
}

TEST_F(GameLoadingTest, WhatFailsInALoadedGameLeavesTheOtherStepsTheirTurn) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  StartController::Instance()->LoadMainScene();
  // Waits for the last step, so the listeners are added after the reload has built the new
  // controllers but before the game reports itself loaded.
  ASSERT_TRUE(RunUntil([] { return MainController::CurrentLoadingTag() == "m20"; }));
  bool isFullyLoaded = false;
  MainController::Instance()->OnGameLoaded.On(this, [] { throw std::runtime_error("a listener fell"); });
  MainController::Instance()->GameFullyLoadedObservable().On(this, [&] { isFullyLoaded = true; });
  EXPECT_TRUE(RunUntil([&] { return isFullyLoaded; }));
}

TEST_F(GameLoadingTest, TechnicalWorksCountDownAfterTheSceneIsGone) {
  // The difference is 90 seconds, so the countdown starts near 0:01:30. Only the part up to the
  // minutes is compared, since the seconds are already running.
  EndSession<TechWorkScreen>(NetStatus::TechWork, R"({"date": 1700000090, "serverTime": 1700000000})");
  // Until the countdown has been filled the label shows zeros, so the test waits for them to
  // change.
  RunUntil([] { return TextIn(Find<TechWorkScreen>().Object(), "Window/Countdown/Time") != "00:00:00"; });
  EXPECT_EQ(TextIn(Find<TechWorkScreen>().Object(), "Window/Countdown/Time").substr(0, 5), "0:01:");
  // One second more than the 90, and the game loads again without anybody pressing a button.
  Clock::Move(91s);
  EXPECT_TRUE(RunUntil(IsLoaded));

  // A date that can't be read leaves the countdown at zero, but the player isn't stuck: five
  // minutes later the game still tries again.
  EndSession<TechWorkScreen>(NetStatus::TechWork, R"({"date": "soon", "serverTime": 1})");
  EXPECT_EQ(TextIn(Find<TechWorkScreen>().Object(), "Window/Countdown/Time"), "00:00:00");
  Clock::Move(5min);
  EXPECT_TRUE(RunUntil(IsLoaded));
}

TEST_F(GameLoadingTest, OldVersionOffersTheUpdateAlone) {
  EndSession<WindowForceUpdate>(NetStatus::WrongVersion, "");
  EXPECT_TRUE(World::FindAll<ErrorScreen>(true).empty());
  // The test takes the window away itself before it loads the game again.
  Find<WindowForceUpdate>().Object().Destroy();
  StartController::Instance()->LoadMainScene();
  EXPECT_TRUE(RunUntil(IsLoaded));
}

TEST_F(GameLoadingTest, ReloadingLeavesNothingBehind) {
  auto count = [] {
    size_t objects = 0;
    for (Scene* scene : Scene::All()) objects += scene->AllObjects().size();
    return objects;
  };
  auto reload = [] {
    StartController::Instance()->LoadMainScene();
    EXPECT_TRUE(RunUntil(IsUnloaded));
    EXPECT_TRUE(RunUntil(IsLoaded));
    // A few more frames, so that what is made or destroyed just after loading doesn't disturb the
    // count.
    for (int i = 0; i < 10; ++i) Step();
  };
  // The first reload isn't counted, so that the start and a reload aren't compared with each
  // other. From there on each reload has to end with the same number of objects in all scenes.
  reload();
  size_t before = count();
  for (int i = 0; i < 3; ++i) reload();
  EXPECT_EQ(count(), before);
}

// A look at another window doesn't throw the player out of what he is doing.
TEST_F(GameLoadingTest, OnlyWhatHasStoodStillGrowsStale) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  // Noon of a coming day: the two hours below can't cross midnight, and rounding up keeps the
  // clock from going back.
  Clock::Hold(std::chrono::ceil<std::chrono::days>(Clock::Now()) + 12h);
  StartController::Instance()->LoadMainScene();
  ASSERT_TRUE(RunUntil(IsUnloaded) && RunUntil(IsLoaded));
  Clock::Move(2h);
  // Getting the focus back isn't a return from the background, so the city stays although two
  // hours have passed. Only the end of a pause, told below, makes the game look at the time and
  // unload.
  World::Tell(&Component::OnApplicationFocus, true);
  for (int i = 0; i < 60; ++i) Step();
  EXPECT_TRUE(IsLoaded());
  World::Tell(&Component::OnApplicationPause, false);
  EXPECT_TRUE(RunUntil(IsUnloaded));
}

Moment At(int month, int day, int hour, int minute) {
  return Moment(std::chrono::sys_days(std::chrono::year(2024) / month / day) + std::chrono::hours(hour) + std::chrono::minutes(minute));
}

TEST(HideApplicationTest, LongTripsMakeTheCityStale) {
  // Within one day 89 minutes are fine and 90 are too many, but 70 minutes across midnight are too
  // many as well. A clock that went back an hour makes nothing stale. The same day and hour a
  // month later does, so comparing the day of the month alone isn't enough.
  auto isStale = &HideApplicationController::IsStale;
  EXPECT_FALSE(isStale(At(3, 5, 10, 30), At(3, 5, 11, 59)));
  EXPECT_TRUE(isStale(At(3, 5, 10, 30), At(3, 5, 12, 0)));
  EXPECT_TRUE(isStale(At(3, 5, 23, 10), At(3, 6, 0, 20)));
  EXPECT_FALSE(isStale(At(3, 5, 1, 0), At(3, 5, 0, 0)));
  EXPECT_TRUE(isStale(At(3, 5, 10, 0), At(4, 5, 10, 0)));
}

}  // namespace
