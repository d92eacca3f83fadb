/*
 * Runs promotions through their whole life in a simulated town: waiting for a trigger, shown,
 * started, ready to be claimed, then finished or failed. The offers are written as JSON and handed
 * to the town, and the tests drive them by playing, by letting time pass or by leaving and coming
 * back. What the server was told is read from the recorded lines, so everything queued must be
 * answered first. The last tests take single parts by themselves: triggers, the choice among
 * waiting offers and the calculation of the end.
 */
#include <gmock/gmock.h>

#include "engine/files/AppFolders.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/config/CraftData.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/promotions/SimpleKinds.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/social/SocialController.h"
#include "game/net/TrackCode.h"
#include "tests/features/promotions/support/OfferedTown.h"

using testing::ElementsAre;
using testing::IsEmpty;
using enum PromotionStatus;

namespace {

// A record with what they all need; `more` comes last and may say something else.
std::string Offer(int id, const std::string& type, const std::string& more) {
  // Doubled braces are literal ones for fmt. The addition comes in as it is, so it must be one or
  // more complete JSON members without a comma at either end.
  return fmt::format(R"({{"id": {}, "type": "{}", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, {}}})", id, type, more);
}

// Each test picks its offers by id. 9005, 9011, 9012 and 9013 are broken on purpose and lie
// between the good ones, so every test also shows that they don't get in the way.
const std::string offers =
    "[" + Offer(9001, "simple_gift", R"("awards": [9001], "parameters": {"no_assets_validation": true})") + "," +
    Offer(9002, "come_back", R"("awards": [9002], "parameters": {"no_assets_validation": true, "latency": 60})") + "," +
    Offer(9003, "come_back", R"("awards": [9001, 9002, 9003], "quests_stages": [{"stage": 0}, {"stage": 1}, {"stage": 2}],
                                       "parameters": {"no_assets_validation": true, "latency": 0})") +
    "," +
    Offer(9004, "build_entity", R"("awards": [9004], "parameters": {"no_assets_validation": true, "entityId": 4, "time_pressing": 100})") +
    "," + Offer(9005, "simple_gift", R"("parameters": {})") + "," + Offer(9011, "dance_contest", R"("awards": [], "parameters": {})") +
    "," + Offer(9012, "build_entity", R"("awards": [9004], "parameters": {"no_assets_validation": true, "entityId": 99999})") + "," +
    Offer(9013, "simple_gift", R"("awards": [9002, 99999], "quests_stages": [{"stage": 0}, {"stage": 1}],
                                       "parameters": {"no_assets_validation": true})") +
    "," + Offer(9006, "come_back", R"("awards": [9005], "parameters": {"no_assets_validation": true, "latency": 9, "time_pressing": 60},
                                       "triggers": [{"type": "LevelUp", "event": {"levels": [2]}}, {"type": "LevelUp", "event": {"levels": [2, 3]}}])") +
    "," + Offer(9007, "simple_gift", R"("awards": [9002, 9003], "parameters": {"no_assets_validation": true})") + "," +
    Offer(9008, "simple_gift", R"("awards": [9002, 9003], "quests_stages": [{"stage": 0}, {"stage": 1}],
                                       "parameters": {"no_assets_validation": true})") +
    "," + Offer(9009, "connect_fb", R"("awards": [9002], "parameters": {"no_assets_validation": true})") + "," +
    Offer(9010, "expansionSale", R"("awards": [], "parameters": {"no_assets_validation": true, "discount": 0.25, "time_pressing": 50})") +
    "]";

std::string Waiting(int id, int priority, int restarted, int award) {
  // "sort", "restarted" and "backlog" appear twice in the result. It relies on the later ones
  // winning over the defaults that Offer writes.
  return Offer(id, "come_back",
               fmt::format(R"("awards": [{}], "parameters": {{"no_assets_validation": true, "latency": 9}}, "backlog": true,
                                            "sort": {}, "restarted": {})",
                           award, priority, restarted));
}

double SecondsOf(Duration time) { return std::chrono::duration<double>(time).count(); }

}  // namespace

class PromotionsTest : public Town {
 protected:
  explicit PromotionsTest(const std::string& promotions = offers, const std::string& profile = "tests/city/profile.json")
      : Town(WithPromotions(promotions, profile)) {}

  // Null when the controller doesn't have it, or no longer does. The pointer isn't an owner, so
  // whoever needs the promotion after its end takes a shared one.
  Promotion* Find(int id) { return PromotionsController::Current()->GetPromotionById(id); }
  void Answered() {
    // An answer can cause new requests, so sending and waiting go on until nothing is left. The
    // batch is sent at least once.
    do {
      net->SendCurrentBatch();
      Run(0.2);
    } while (!net->IsIdle());
  }
  // Takes the place of the town's own method in these tests: here everything is answered before
  // the player leaves.
  void ComeBack() {
    Answered();
    Leave();
    Enter();
  }
  std::vector<std::string> StatesTold(int id) {
    Answered();
    std::vector<std::string> told;
    for (auto& line : lines) {
      if (line.starts_with("Promotion\\PromotionState") && line.find(std::to_string(id)) != std::string::npos)
        told.push_back(line.substr(line.rfind(':') + 1));
    }
    return told;
  }
};

TEST_F(PromotionsTest, AGiftWaitsUntilItIsTakenAndIsGoneThen) {
  ASSERT_TRUE(Find(9001));
  EXPECT_EQ(Find(9001)->Status(), canTakeAward);
  ComeBack();
  EXPECT_EQ(Find(9001)->Status(), canTakeAward);
  int money = Money();
  // The controller drops the gift once it is taken, and this keeps it alive for the questions
  // after that.
  auto gift = Find(9001)->shared_from_this();
  auto& itsRecipe = *DataBaseController::Instance().GetCraftData(3);
  EXPECT_TRUE(itsRecipe.IsAvailable());
  gift->GetAward();
  // The first claim hasn't been answered yet, and a second one must not pay twice.
  EXPECT_THROW(gift->GetAward(), std::logic_error);
  Answered();
  // This recipe is there only until the gift has been taken.
  EXPECT_FALSE(itsRecipe.IsAvailable());
  EXPECT_EQ(Money(), money + 100);
  EXPECT_EQ(gift->Status(), finished);
  // Starting something finished is quietly ignored, unlike claiming it twice.
  gift->Start();
  EXPECT_EQ(gift->Status(), finished);
  EXPECT_FALSE(Find(9001));
  EXPECT_TRUE(ActionsEventsController::Current()->IsActionComplete(9001));
  ComeBack();
  EXPECT_FALSE(Find(9001));
  EXPECT_TRUE(PromotionsController::Current()->IsPromotionFinished(9001));
}

TEST_F(PromotionsTest, TheWaitForAGiftGoesOnWhileThePlayerIsAway) {
  EXPECT_EQ(Find(9002)->Status(), showed);
  Find(9002)->Start();
  EXPECT_EQ(Find(9002)->Status(), started);
  Run(40);
  ComeBack();
  EXPECT_EQ(Find(9002)->Status(), started);
  // The wait is 60 seconds, and 40 of them are over. Loading may cost a moment, hence the
  // tolerance of one second.
  EXPECT_NEAR(SecondsOf(Find(9002)->Timer()->TimeLeft()), 20, 1);
  // 40 and 21 make 61, just past the wait.
  Run(21);
  ComeBack();
  EXPECT_EQ(Find(9002)->Status(), canTakeAward);
  // The end of the wait isn't told to the server, and coming back doesn't repeat the states it has
  // already heard.
  EXPECT_THAT(StatesTold(9002), ElementsAre("\"showed\"}", "\"started\"}"));
}

TEST_F(PromotionsTest, EachStageHasItsAwardAndTheLastOneEndsIt) {
  auto chain = Find(9003)->shared_from_this();
  // Without latency each stage can be claimed as soon as it begins, so one start is enough for all
  // three.
  chain->Start();
  for (int stage = 0; stage < 3; ++stage) {
    EXPECT_EQ(chain->Status(), canTakeAward);
    EXPECT_EQ(chain->Stage, stage);
    if (stage == 1) {
      ComeBack();
      // After a return there are new objects. The old one belongs to the town that was left, so it
      // has to be fetched again.
      chain = Find(9003)->shared_from_this();
      EXPECT_EQ(chain->Stage, 1);
    }
    chain->GetAward();
    Answered();
  }
  EXPECT_EQ(chain->Status(), finished);
}

TEST_F(PromotionsTest, WhatIsNotDoneInTimeFails) {
  auto bet = Find(9004)->shared_from_this();
  bet->Start();
  EXPECT_EQ(bet->Status(), started);
  // One second past the 100 it has. The short run after it gives the promotion another step to
  // fail in.
  Run(101);
  Run(0.2);
  EXPECT_EQ(bet->Status(), failed);
  // The building that was asked for comes too late, and a failed promotion must not come back to
  // life.
  Place(4, {30, 30});
  profile->eventManager->BuildingFinished(&dynamic_cast<BuildingEntity&>(*Registry().GetEntityByEntityId(4, false)));
  EXPECT_EQ(bet->Status(), failed);
  EXPECT_THAT(StatesTold(9004), ElementsAre("\"showed\"}", "\"started\"}", "\"failed\"}"));
}

// Its window opens as soon as it is offered, and takes it up.
TEST_F(PromotionsTest, AnAwardThatWaitsOutlastsItsOffer) {
  auto tea = Find(9006)->shared_from_this();
  // Start is called from inside the notification about the very change to showed, so the promotion
  // has to bear being moved on while it still tells its listeners.
  tea->OnStatusChanged.On(this, [&] {
    if (tea->Status() == showed) tea->Start();
  });
  profile->level->AddExperience(100);
  EXPECT_EQ(tea->Status(), started);
  // Ten seconds are enough for the latency of 9. The 60 that follow go beyond the time of the
  // offer itself, which no longer counts once the award is ready.
  Run(10);
  EXPECT_EQ(tea->Status(), canTakeAward);
  Run(60);
  EXPECT_EQ(tea->Status(), canTakeAward);
}

TEST_F(PromotionsTest, OneThatIsBrokenOrNotYetDueDisturbsNobody) {
  // In turn: awards missing, an unknown kind, a building that doesn't exist and an award that
  // doesn't exist. The last has a good first stage, but one bad award rejects the whole offer.
  for (int broken : {9005, 9011, 9012, 9013}) EXPECT_FALSE(Find(broken)) << broken;
  ASSERT_TRUE(Find(9006));
  EXPECT_EQ(Find(9006)->Status(), waitToStart);
  EXPECT_FALSE(Find(9006)->IsActive());
  profile->level->AddExperience(100);
  // Both of its triggers name level 2, yet it is shown, and told, only once.
  EXPECT_THAT(StatesTold(9006), ElementsAre("\"showed\"}"));
}

TEST_F(PromotionsTest, AwardsWithoutStagesAreOneThoseWithStagesComeInTurn) {
  // The two have the same awards and differ only in their stages: without them one claim takes
  // everything, with two of them it takes two.
  for (auto [id, claims] : {std::pair(9007, 1), {9008, 2}}) {
    auto gift = Find(id)->shared_from_this();
    for (int claim = 0; claim < claims; ++claim) {
      EXPECT_EQ(gift->Status(), canTakeAward) << id << ", " << claim;
      gift->GetAward();
      Answered();
    }
    EXPECT_EQ(gift->Status(), finished) << id;
  }
}

TEST_F(PromotionsTest, WhoConnectsAnAccountIsThanked) {
  // Signing in uses a device folder of the test's own, and the last line goes back to the usual
  // one.
  AppFolders::Use(TownTables::Pack() / "device");
  // This kind has started without being asked to, as nobody called Start.
  EXPECT_EQ(Find(9009)->Status(), started);
  SocialController::Current()->LogInAndResolve(Socials::Facebook);
  Answered();
  EXPECT_EQ(Find(9009)->Status(), canTakeAward);
  AppFolders::Use({});
}

TEST_F(PromotionsTest, LandIsCheaperAsLongAsItsSaleRuns) {
  auto price = [] { return ExpansionsManager::Current()->PriceOf(3, AwardType::cash); };
  ExpansionsManager::Current()->TryToBuyExpansion(2, {AwardType::money, 100}, PayConfirmType::IgnoreConfirm);  // the next piece costs more
  EXPECT_EQ(price(), 5);
  Find(9010)->Start();
  // A quarter off 5 is 3.75, which comes out as the whole price 4.
  EXPECT_EQ(price(), 4);
  ExpansionsManager::Current()->TryToBuyExpansion(3, {AwardType::cash, price()}, PayConfirmType::IgnoreConfirm);
  int cash = profile->currencyManager->GetCurrencyCount(AwardType::cash);
  ComeBack();
  // Loading again gives the same number of gems, so the server has charged the reduced price as
  // well.
  EXPECT_EQ(profile->currencyManager->GetCurrencyCount(AwardType::cash), cash);
  EXPECT_TRUE(IExpansionSale::current);
  int cheap = price();
  // The sale lasts 50 seconds. The price noted just before is now out of date, and offering it
  // buys nothing.
  Run(51);
  EXPECT_FALSE(IExpansionSale::current);
  auto late = ExpansionsManager::Current()->TryToBuyExpansion(4, {AwardType::cash, cheap}, PayConfirmType::IgnoreConfirm);
  EXPECT_EQ(late.Result(), PayResult::Cancelled) << "the player sees today's price first";
}

TEST_F(PromotionsTest, TriggersWatchOnlyWhileTheyAreTracked) {
  // The inner lambda refers to the manager's own event, not to something local here, so it can be
  // called long after this one has returned.
  auto quests = [](Event<int>& event) { return [&event] { event.Raise(9000); }; };
  // The order matters: the first case lifts the player to level 2, and the three Initialize cases
  // count on exactly that. So ">=" 2 holds, ">" 2 doesn't, and in the fourth the unknown sign "?"
  // is no obstacle, leaving "<=" 2 to decide. An unknown quest status such as "lost" never fires.
  struct {
    const char* description;
    std::function<void()> happen;
    int whenArmed, after;  // how often it has fired
  } cases[] = {
      {R"({"type": "LevelUp", "event": {"levels": [2, 5]}})", [&] { profile->level->AddExperience(100); }, 0, 1},
      {R"({"type": "Initialize", "event": {"level": {"from": {"value": 2, "compare": ">="}}}})", [] {}, 1, 1},
      {R"({"type": "Initialize", "event": {"level": {"from": {"value": 2, "compare": ">"}}}})", [] {}, 0, 0},
      {R"({"type": "Initialize", "event": {"level": {"from": {"value": 9, "compare": "?"}, "to": {"value": 2, "compare": "<="}}}})", [] {},
       1, 1},
      {R"({"type": "TutorStepEnd", "event": {"tutorStep": 999}})", [&] { profile->eventManager->OnTutorStepEnd.Raise(TrackCode(999)); }, 0,
       1},
      {R"({"type": "EntityUnlocked", "event": {"entityId": 4}})", [&] { Registry().OnEntityUnlocked.Raise(4); }, 0, 1},
      {R"({"type": "QuestStatus", "event": {"quests": [9000], "status": "completed"}})", quests(QuestManager::Current()->OnQuestFinished),
       0, 1},
      {R"({"type": "QuestStatus", "event": {"quests": [9000], "status": "lost"}})", quests(QuestManager::Current()->OnQuestFailed), 0, 0},
  };
  for (auto& [description, happen, whenArmed, after] : cases) {
    auto trigger = MakeTrigger(Json::Parse(description));
    int fired = 0;
    // Listening comes before tracking, since a condition that already holds fires within
    // StartTracking.
    trigger->OnTriggered.On(this, [&] { ++fired; });
    trigger->StartTracking();
    EXPECT_EQ(fired, whenArmed) << description;
    happen();
    EXPECT_EQ(fired, after) << description;
    trigger->StopTracking();
    // The same thing happens again after tracking has stopped, and the count must stay as it is.
    happen();
    EXPECT_EQ(fired, after) << description;
  }
  // An unknown type gives no trigger at all rather than an exception.
  EXPECT_FALSE(MakeTrigger(Json::Parse(R"({"type": "Rain", "event": {}})")));
}

// Only three may be offered at once. The most important comes first, then the one that has been restarted less often.
class BacklogTest : public PromotionsTest {
 protected:
  // The numbers are id, priority, restarts and award. 9014 would come first with 9, but its award
  // doesn't exist. 9013 and 9012 share 7, so fewer restarts decide, then 9011 follows with 5. That
  // makes three, and 9015 has to wait.
  BacklogTest()
      : PromotionsTest("[" + Waiting(9011, 5, 0, 9001) + "," + Waiting(9012, 7, 2, 9002) + "," + Waiting(9013, 7, 1, 9003) + "," +
                           Waiting(9014, 9, 0, 9099) + "," + Waiting(9015, 1, 0, 9004) + "]",
                       Experienced()) {}

  // Static because it is called for an argument of the base class, before there is an object to
  // call it on. The high level is what lets the waiting offers out.
  static std::string Experienced() {
    auto file = TownTables::Pack() / "experienced.json";
    Files::Write(file, R"({"player": {"level": 30}})");
    return file;
  }
};

TEST_F(BacklogTest, WhoeverIsExperiencedIsOfferedWhatHasWaited) {
  Answered();
  std::vector<int> offered;
  for (auto& line : lines) {
    if (auto id = line.find("\"promotion_id\":"); line.starts_with("Promotion\\PromotionState"))
      offered.push_back(std::stoi(line.substr(id + 15)));
  }
  EXPECT_THAT(offered, ElementsAre(9013, 9012, 9011));
  EXPECT_EQ(Find(9014)->Status(), waitToStart);  // its award can't be had
  BundleSet bundles("");
  // Its award is missing, so collecting the bundles has to cope with an offer that can't be given
  // out.
  EXPECT_NO_THROW(Find(9014)->FillBundles(bundles));
}

TEST_F(PromotionsTest, TheEndIsTheStartAndItsTimeButNeverLaterThanTheLimit) {
  // The limit is a moment on the server's clock, while the time to play is a number of seconds.
  // Both are compared from the same now.
  int64_t now = main->TimeManager()->ClientTimeToServerTimestampSec(Clock::Now());
  struct {
    std::optional<int> pressing, limit;
    std::optional<int> lasts;
  } cases[] = {{3600, {}, 3600}, {3600, 1800, 1800}, {{}, 1800, {}}, {{}, {}, {}}, {60, 1800, 60}};
  for (auto& [pressing, limit, lasts] : cases) {
    Json::Object record, parameters;
    record["id"] = 9001;
    if (pressing) parameters["time_pressing"] = *pressing;
    if (limit) record["actual"] = now + *limit;
    record["parameters"] = parameters;
    EndTimeCalculator calculator(record, nullptr, showed);
    EXPECT_NO_THROW(calculator.Validate());
    calculator.SetEndTime();
    ASSERT_EQ(calculator.EndTime.has_value(), lasts.has_value());
    EXPECT_NEAR(lasts ? SecondsOf(*calculator.EndTime - Clock::Now()) : 0, lasts.value_or(0), 1);
  }
  Json::Object over, vars;
  over["id"] = 9001;
  over["parameters"] = Json::Object();
  vars["endTime"] = now - 3600;
  // An end that was stored an hour ago makes a started promotion invalid, but not one whose award
  // is waiting.
  EXPECT_THROW(EndTimeCalculator(over, &vars, started).Validate(), std::runtime_error);
  EXPECT_NO_THROW(EndTimeCalculator(over, &vars, canTakeAward).Validate());
}
