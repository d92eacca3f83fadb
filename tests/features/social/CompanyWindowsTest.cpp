/*
 * Tests windows and panels around accounts, friends and leaderboards. The two tests that ask for a
 * decision collect each PlayerDecision in answers, so a window that answers twice or not at all is
 * caught. The contact test draws one panel again for each status. The others check plain
 * calculations and a button whose prefab is missing.
 */
#include <gmock/gmock.h>

#include "game/features/social/AccountWindows.h"
#include "game/features/social/LeaderboardWindow.h"
#include "game/features/social/RecommendedFriendPanel.h"
#include "game/ui/MessageWindow.h"
#include "tests/ui/support/WindowStage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Returns the object by value, since the parsed Json it is read from is gone when the statement
// ends. The text must hold a JSON object.
Json::Object Parse(const char* text) { return *Json::Parse(text).As<Json::Object>(); }

// An account that leads to another city.
struct Account : ISocial {
  ::Socials Social() const override { return Socials::Facebook; }
  RoutineOf<bool> LogIn(bool) override { co_return true; }
  RoutineOf<std::optional<FriendList>> GetFriends() override { co_return std::nullopt; }
};

class CompanyWindowsTest : public WindowStage {
 protected:
  ChooseProfileWindow& AskForCity() {
    auto other = Parse(R"({"player_id": 7, "city_name": "Tom&#39;s", "name": "#OK", "level": 9, "money": 1200})");
    answers.clear();
    return Open<ChooseProfileWindow>({std::make_shared<SocialConflict>(7, other, std::make_shared<Account>()), Note()});
  }
  // The question has to be open already, so a Select call comes first. The second that follows
  // lets the windows react before the next step.
  void Confirm(bool isSure) {
    auto& question = Opened<MessageWindow>();
    if (isSure) question.OnOkClick();
    else question.OnCancelClick();
    Run(1);
  }
  std::function<void(PlayerDecision)> Note() {
    return [this](PlayerDecision decision) { answers.push_back(decision); };
  }

  std::vector<PlayerDecision> answers;
};

TEST_F(CompanyWindowsTest, TwoCitiesAreAnsweredOnceHoweverTheyAreClosed) {
  struct Case {
    const char* how;
    std::function<void(ChooseProfileWindow&)> close;
    PlayerDecision answer;
  };
  const Case cases[] = {
      {"the one here",
       [this](auto& window) {
         window.SelectLeft();
         Confirm(true);
       },
       PlayerDecision::Left},
      {"the other one",
       [this](auto& window) {
         window.SelectRight();
         Confirm(true);
       },
       PlayerDecision::Right},
      {"second thoughts",
       [this](auto& window) {
         window.SelectRight();
         // A refused question must give no answer and leave the window usable: only the later Left
         // may be in the list.
         Confirm(false);
         window.SelectLeft();
         Confirm(true);
       },
       PlayerDecision::Left},
      {"the cross", [](auto& window) { window.DoNothing(); }, PlayerDecision::Nothing},
      {"the back key", [](auto& window) { window.TryClose(); }, PlayerDecision::Nothing},
  };
  for (auto& [how, close, answer] : cases) {
    SCOPED_TRACE(how);
    auto& window = AskForCity();
    EXPECT_THAT(answers, IsEmpty());
    close(window);
    Run(1);
    EXPECT_THAT(answers, ElementsAre(answer));
  }
}

TEST_F(CompanyWindowsTest, WhoClosesTheFacesKeepsHisOwn) {
  Open<ChooseAvatarWindow>({std::make_shared<Account>(), Note()}).Close();
  Run(1);
  EXPECT_THAT(answers, ElementsAre(PlayerDecision::Left));
}

TEST_F(CompanyWindowsTest, LastSeenNamesTwoPartsAtMost) {
  using namespace std::chrono;
  auto text = [](Duration since) { return ChooseProfileWindow::TimeAgo(since); };
  // Two parts are named at most, so 9 days and 5 hours lose their hours. Parts that are zero are
  // skipped, as the next line shows with a week and 3 minutes. A negative span counts as 0
  // seconds.
  EXPECT_EQ(text(days(9) + hours(5)), "1 week 2 days ago");
  EXPECT_EQ(text(days(7) + minutes(3)), "1 week 3 minutes ago");
  EXPECT_EQ(text(hours(3) + minutes(20) + seconds(8)), "3 hours 20 minutes ago");
  EXPECT_EQ(text(seconds(45)), "45 seconds ago");
  EXPECT_EQ(text(seconds(0)), "0 seconds ago");
  EXPECT_EQ(text(seconds(-5)), "0 seconds ago");
}

TEST_F(CompanyWindowsTest, AContactCanBeAskedAcceptedOrDeclined) {
  struct Case {
    FriendStatus status;
    bool canAccept, canDecline, isWaiting, isAnswered;
  };
  using enum FriendStatus;
  const Case cases[] = {
      {Recommended, true, false, false, false},
      {Other, true, false, false, false},
      {RequestedFrom, true, true, false, false},
      {AcceptPending, true, true, true, false},
      {SendRequestPending, true, false, true, false},
      {RequestedTo, false, false, false, true},
      {DeclinedTo, false, false, false, true},
      {DeclinedFrom, false, false, false, true},
      {OutgoingRequestCancelled, false, false, false, true},
      {IncomingRequestCancelled, false, false, false, true},
      {Removed, false, false, false, false},
  };
  auto& interface = UIController::Instance()->UI().Object();
  auto hud = ResourcesManager::Instance()->InstantiateTemplate<RectTransform>("Prefabs/UI/HUD/FriendHUD/FriendHUD", &interface);
  auto& panel = *hud->Object().FindInChildren<RecommendedFriendPanel>(true);
  SceneObject& buttons = *panel.Object().Child("Background/BottomLayout/ButtonsLayout");
  for (auto& [status, canAccept, canDecline, isWaiting, isAnswered] : cases) {
    SCOPED_TRACE(NameOf(status));
    ::Friend contact(Parse(R"({"player_id": 2004, "name": "<b>#OK"})"), status);
    panel.Init(contact);
    // The same panel serves each status, so UpdateView must also hide what the last one showed.
    panel.UpdateView();
    EXPECT_EQ(buttons.Child("FriendButton")->IsActive(), canAccept);
    EXPECT_EQ(buttons.Child("DeclineButton")->IsActive(), canDecline);
    // Waiting means that the button is there but can't be pressed. A hidden button doesn't count.
    EXPECT_EQ(canAccept && !buttons.Child("FriendButton")->Find<Button>()->Interactable(), isWaiting);
    EXPECT_EQ(panel.Object().Child("Background/BottomLayout/DownField")->IsActive(), isAnswered);
  }
  hud->Object().DestroyNow();
}

TEST_F(CompanyWindowsTest, ThePlayersRowStandsInTheMiddle) {
  // After the count come row height 100, gap 10, 20 above, 30 below and a view of 400. Row 10
  // starts at 1120 and gives up half of the spare 300, which makes 970. Row 0 would get -130 and
  // is held at 0. Row 19 would get 1960 and is held at 2240 - 400 = 1840. Three rows need only
  // 370, so nothing scrolls.
  auto offset = [](int index, int count) { return LeaderboardPanel::OffsetOf(index, count, 100, 10, 20, 30, 400); };
  EXPECT_EQ(offset(2, 3), 0) << "all of them can be seen";
  EXPECT_EQ(offset(0, 20), 0);
  EXPECT_EQ(offset(10, 20), 110 * 10 + 20 - 150);
  EXPECT_EQ(offset(19, 20), 20 * 110 - 10 + 50 - 400);
}

TEST_F(CompanyWindowsTest, ARaceWhoseButtonIsMissingKeepsNobodyOut) {
  GroupLeaderboard race(Parse(R"({"buttonPrefabPath": "Prefabs/UI/HUD/Nowhere"})"));
  // The path leads to no prefab, and the result is null instead of an exception, so whoever
  // creates the button has to check for it.
  EXPECT_EQ(race.CreateButton(UIController::Instance()->UI().Object()), nullptr);
}

}  // namespace
