/*
 * Follows the quests that citizens ask for by reading the calls the game sends to the server. A
 * test skips an exercise, lets time pass or leaves the town and comes back, and Told then delivers
 * the calls made since it was last asked, in their order. Client and server each keep their own
 * count of coins, and several tests let the two drift apart on purpose. The last two tests report
 * achievements to a fake platform instead.
 */
#include <gmock/gmock.h>

#include "game/features/quests/AchievementController.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

// A player of level 3, whom citizens may ask for two things at a time, and one of them in a hurry.
class CitizensTest : public Town {
 protected:
  CitizensTest() : Town("tests/features/quests/city.json") {}

  RegularRNDQuestManager& Citizens() { return *RegularRNDQuestManager::Current(); }
  GlobalQuestManager& List() { return *GlobalQuestManager::Current(); }
  // Needs an active quest without a timer: the search result is dereferenced unchecked.
  RegularRNDQuest& Simple() {
    return **std::ranges::find_if(Citizens().ActiveQuests(), [](auto& quest) { return !quest->Timer(); });
  }

  std::vector<std::string> Told() {
    // An answer can set off further calls, so it sends and waits until the net is idle.
    do {
      net->SendCurrentBatch();
      Run(0.2);
    } while (!net->IsIdle());
    std::vector<std::string> told;
    // Takes the lines away, so the next call starts from nothing. A refused call fails whichever
    // test made it.
    for (auto& line : std::exchange(lines, {})) {
      EXPECT_FALSE(line.starts_with("refused")) << line;
      // Cuts off the part up to the backslash: "Regular\GiveQuest {...}" becomes "GiveQuest
      // {...}".
      if (line.starts_with("Regular\\") && !line.starts_with("Regular\\Unit")) told.push_back(line.substr(line.find('\\') + 1));
    }
    return told;
  }
  // Sends everything before leaving, so that the server knows it, and drops the calls made on
  // return. A following Told shows just what happens later.
  void ComeBack() {
    Told();
    Leave();
    Enter();
    Told();
  }
  // Tells both sides. A test that calls DoCheat alone leaves the client behind the server. A
  // negative amount takes coins away.
  void Earn(int coins) {
    net->Request().DoCheat(CheatType::money, coins);
    profile->currencyManager->AddValue(AwardType::money, coins);
  }
  void Pass(double seconds) {
    Run(seconds);
    profile->OnUpdate();
  }
};

TEST_F(CitizensTest, TheyAskAsLongAsThereIsRoom) {
  Citizens().CheckForNewRegularRNDQuest();  // the places are taken before the server has answered
  EXPECT_THAT(Told(), ElementsAre(R"(GiveQuest {"get_timed":true,"character":"grandpa","phrases_id":0})", HasSubstr(R"("get_timed":false)"),
                                  HasSubstr(R"("get_timed":false)")));
  EXPECT_EQ(List().QuestsCount(), 3);
  EXPECT_THAT(Simple().Description().awards,
              ElementsAre(Resource(AwardType::money, 2 * 70), Resource(AwardType::experience, 6)));  // a house brings 70
  // With three quests all places are taken, so asking again sends nothing.
  Citizens().CheckForNewRegularRNDQuest();
  EXPECT_THAT(Told(), IsEmpty());
  ComeBack();
  EXPECT_EQ(List().QuestsCount(), 3);
}

TEST_F(CitizensTest, AWishThatTheGameDoesNotUnderstandKeepsItsPlace) {
  Told();
  Leave();
  // Swaps the award of every wish in the server's first answer for a type the game doesn't know.
  beforeInit = [](Answer& answer) {
    Json::Object told = *answer;
    auto& wishes = *(*told["regularQuests"].As<Json::Object>())["quests"].As<Json::Array>();
    for (auto& wish : wishes) (*wish.As<Json::Object>())["awards"] = Json::Parse(R"([{"type": "moonstone", "count": 1}])");
    answer = std::make_shared<Json::Object>(std::move(told));
  };
  Enter();
  // If such a wish didn't hold its place, the game would send GiveQuest here to fill it.
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(CitizensTest, WhoHasHelpedOneIsAskedByAnother) {
  Told();
  auto& quest = Simple();
  // Copied before the skip, so that nothing below reads the quest once it has been completed and
  // replaced.
  std::string character = quest.Description().personage;
  int id = quest.Id();
  quest.Exercises()[0]->Skip({});
  auto told = Told();
  ASSERT_EQ(told.size(), 3u);
  EXPECT_THAT(told[0], HasSubstr("SkipExercise"));
  // The game counts these quests below zero and the server above: a quest with id -2 is sent as 2.
  EXPECT_EQ(told[1], fmt::format(R"(CompleteQuest {{"unique_id":{}}})", -id));
  EXPECT_THAT(told[2], Not(HasSubstr(character)));
  EXPECT_EQ(List().QuestsCount(), 3);
  EXPECT_TRUE(List().GetQuestDescription(id));  // it still has a name
}

// The server counts coins at once. Those that are still on their way when the player pays for the rest don't end his session.
TEST_F(CitizensTest, WhoPaysForWhatIsJustDoneHasPaid) {
  Told();
  net->Request().DoCheat(CheatType::money, 900);
  Simple().Exercises()[0]->Skip({});
  auto told = Told();
  ASSERT_EQ(told.size(), 3u);
  EXPECT_THAT(told[0], StartsWith("SkipExercise"));
  EXPECT_THAT(told[1], StartsWith("CompleteQuest"));
}

TEST_F(CitizensTest, AFullJournalKeepsThemWaiting) {
  Told();
  // Three citizens and three stories make six. The skipped one leaves five and the failed one
  // four, which is still full, so neither is replaced.
  for (int story : {9007, 9008, 9010}) QuestManager::Current()->SpecialEvent(story);  // six quests, where four have room
  Simple().Exercises()[0]->Skip({});
  EXPECT_THAT(Told(), ElementsAre(StartsWith("SkipExercise"), StartsWith("CompleteQuest")));
  Pass(2 * 3600 + 1);
  EXPECT_THAT(Told(), ElementsAre(StartsWith("FailQuest")));
  for (auto& task : Exercises(QuestManager::Current()->FindActiveQuest(9010)->Exercises())) task->CheatFinish();
  // Three are left and one place is free, but it is kept for the citizen who is pausing.
  EXPECT_THAT(Told(), IsEmpty());
  Pass(601);  // he who was in a hurry comes back, and has taken the only place
  EXPECT_THAT(Told(), ElementsAre(R"(GiveQuest {"get_timed":true,"character":"grandpa","phrases_id":1,"unique_id_replace":1})"));
  EXPECT_EQ(List().QuestsCount(), 4);
}

TEST_F(CitizensTest, HeWhoIsInAHurryPausesAfterwards) {
  Told();
  Pass(2 * 3600 + 1);
  EXPECT_THAT(Told(), ElementsAre(R"(FailQuest {"unique_id":1})"));
  // The pause lasts through a restart: 300 seconds before it and 301 after it add up to just over
  // ten minutes.
  Pass(300);
  ComeBack();
  EXPECT_EQ(List().QuestsCount(), 2);
  Pass(301);
  EXPECT_THAT(Told(), ElementsAre(R"(GiveQuest {"get_timed":true,"character":"grandpa","phrases_id":0,"unique_id_replace":1})"));
}

// The server has counted the last coins, but the player left before they reached him: those quests are over as soon as he is back.
TEST_F(CitizensTest, WhatIsOverAtTheStartBringsNobodyTooEarly) {
  auto hurries = [this] { return std::ranges::count_if(Citizens().ActiveQuests(), [](auto& quest) { return quest->IsTimed(); }); };
  Told();
  Pass(2 * 3600 + 1);
  // The server alone learns of the 900, so the quests turn out to be done when the player returns.
  net->Request().DoCheat(CheatType::money, 900);  // each of them asks for 840
  ComeBack();
  EXPECT_EQ(hurries(), 0);  // he pauses
  Earn(500);
  Told();
  Leave();
  Clock::Move(std::chrono::hours(24));
  Enter();
  Told();
  ASSERT_EQ(hurries(), 1);
  // The 500 known to both and these 400 make 900, which is again more than 840.
  net->Request().DoCheat(CheatType::money, 400);
  ComeBack();
  EXPECT_EQ(hurries(), 1);  // and has asked already
  EXPECT_EQ(List().QuestsCount(), 3);
}

TEST_F(CitizensTest, HeWhoIsInAHurryComesTwiceADay) {
  auto asksNow = [this] {
    return std::ranges::count_if(Told(), [](auto& call) { return call.starts_with(R"(GiveQuest {"get_timed":true)"); });
  };
  EXPECT_EQ(asksNow(), 1);
  // After the first failure he comes once more, after the second he doesn't. Entering again on the
  // same day changes nothing, but a day later he is back.
  for (int left : {1, 0}) {
    Pass(2 * 3600 + 1);  // he gives up
    Told();
    Pass(601);
    EXPECT_EQ(asksNow(), left);
  }
  Leave();
  Enter();
  EXPECT_EQ(asksNow(), 0);
  Leave();
  Clock::Move(std::chrono::hours(24));
  Enter();
  EXPECT_EQ(asksNow(), 1);
}

// A platform that answers at once, because each Result is filled before it is returned. It
// remembers what is reported, so setting it again shows whether the controller compares with the
// platform's own figures.
struct Games : IAchievementPlatform {
  Result<bool> ReportProgress(const std::string& id, int percent) override {
    reports.push_back(id + " " + std::to_string(percent));
    // Keeps one entry for each id: the new figure replaces the old one.
    std::erase_if(progress, [&](auto& known) { return known.id == id; });
    progress.push_back({id, double(percent), percent == 100});
    Result<bool> accepted;
    accepted.Give(true);
    return accepted;
  }
  Result<std::vector<Progress>> Achievements() override { return Given(progress); }
  Result<std::vector<std::string>> AchievementsDescriptions() override { return Given(std::vector<std::string>{"houses", "coins"}); }

  template <class T>
  static Result<T> Given(T value) {
    Result<T> result;
    result.Give(std::move(value));
    return result;
  }
  std::vector<Progress> progress{{"houses", 20.9, false}};
  std::vector<std::string> reports;
};

TEST_F(CitizensTest, AchievementsCountWhatIsThereAndOnlyTellWhatIsNew) {
  Games platform;
  auto& achievements = *AchievementController::Current();
  achievements.SetPlatform(&platform);
  EXPECT_THAT(platform.reports, ElementsAre("houses 50"));  // two of four
  Earn(-500);
  // These 25 million make 50 percent, so 50 million make it full. The next 30 million, earned
  // without a platform, bring it past that and are told as 100 once the platform is back.
  Earn(25'000'000);
  achievements.SetPlatform(nullptr);
  Earn(30'000'000);
  achievements.SetPlatform(&platform);
  EXPECT_THAT(platform.reports, ElementsAre("houses 50", "coins 50", "coins 100"));
  achievements.SetPlatform(&platform);
  EXPECT_EQ(platform.reports.size(), 3u);  // nothing is said twice
  // The platform is a local, so the controller must let go of it before the test ends.
  achievements.SetPlatform(nullptr);
}

TEST_F(CitizensTest, AchievementsKeepSilentWhereTheServiceIsAhead) {
  Games platform;
  platform.progress = {{"houses", 100, true}, {"coins", 60.9, false}};
  AchievementController::Current()->SetPlatform(&platform);
  // 30 million are 60 percent, which is behind the 60.9 of the service. Another 500,000 make 61,
  // and that is reported.
  Earn(30'000'000);
  EXPECT_THAT(platform.reports, IsEmpty());
  Earn(500'000);
  EXPECT_THAT(platform.reports, ElementsAre("coins 61"));
  AchievementController::Current()->SetPlatform(nullptr);
}
