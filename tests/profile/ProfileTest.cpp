/*
 * Plays a city against the practice server and checks the player's profile: names, loading,
 * energy, levels, items and payments. The tests change the profile through its managers, let time
 * pass with Run or Clock::Move, and then compare balances, events heard and the calls noted in
 * lines. Leave and Enter begin a new session, which shows whether the server has kept the same
 * state. The economy's questions go to a set of windows that answers as the test has decided.
 */
#include <gmock/gmock.h>

#include "game/features/rewards/ChestsManager.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/DebugTimerLogger.h"
#include "game/profile/Player.h"
#include "game/profile/Systems.h"
#include "game/ui/Analytics.h"
#include "platform/Attribution.h"
#include "platform/SimulatedService.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsEmpty;

class ProfileTest : public Town {
 protected:
  using Town::Town;

  // Answers the questions of the economy as the test wants, and notes them.
  struct Windows : EconomyWindows {
    // Takes the place of the current windows, so the economy's questions come here as soon as the
    // fixture exists.
    Windows() { current = this; }
    RequestResult<PayResult> ConfirmPayment(const Resource& price, const PayData&) override {
      asked.push_back(price.count);
      return confirmed;
    }
    void QueueLevelUp(int from, int to) override { levelUps.emplace_back(from, to); }
    void OpenEnergyWindow(Energy&, int needed) override { asked.push_back(needed); }
    void LockInput(bool to) override { isLocked = to; }

    // Success answers at once. A test that wants to answer later puts an empty result here and
    // calls OnResult on it; ConfirmPayment hands out a copy, so this counts on copies sharing
    // their answer.
    RequestResult<PayResult> confirmed = PayResult::Success;
    std::vector<int> asked;
    std::vector<std::pair<int, int>> levelUps;
    bool isLocked = false;
  } windows;

  // Rounds, because a few frames have usually passed since the clock was moved and the time left
  // is no longer whole.
  int SecondsToNext(Energy& energy) { return int(std::chrono::round<std::chrono::seconds>(energy.Timer()->TimeLeft()).count()); }
  int Cash() { return profile->currencyManager->GetCurrencyCount(AwardType::cash); }
  PayResult Pay(const std::vector<Resource>& price, PayConfirmType how) {
    PayData data;
    data.payConfirmType = how;
    auto result = profile->currencyManager->TryToUseResources(price, data);
    // Fits only payments that are settled within the call. One that waits for a window has to be
    // followed through its own result, as the test of late answers does.
    EXPECT_TRUE(result.Done());
    return result.Result();
  }
};

class NewcomerTest : public ProfileTest {
 protected:
  NewcomerTest() : ProfileTest("tests/profile/newcomer.json") {}
};

// What was made up for a newcomer must be sent to the server once and come back in the next
// session. TakeCalls empties the notes before leaving, so a second SetCityName could only come
// from the new session.
TEST_F(NewcomerTest, GetsANameAGreetingAndAFaceThatStay) {
  std::string name = profile->CityName(), face = profile->AvatarName();
  EXPECT_THAT(name, testing::HasSubstr("MOBILE_CITY_NAME_"));
  EXPECT_TRUE(face.starts_with("profile_avatar_0"));
  TellAll();
  for (auto call : {"SetUserAvatar", "SetCityName", "SetGreetingMessage"}) EXPECT_THAT(lines, testing::Contains(testing::StartsWith(call)));
  TakeCalls();
  Leave();
  Enter();
  EXPECT_EQ(profile->CityName(), name);
  EXPECT_EQ(profile->AvatarName(), face);
  auto picture = profile->Avatar();
  // The same name gives the same picture again; another name has to give another picture.
  EXPECT_EQ(profile->Avatar(), picture);
  profile->SetAvatarName("profile_avatar_07");
  EXPECT_NE(profile->Avatar(), picture);
  Run(2);
  EXPECT_THAT(TakeCalls(), testing::Not(testing::Contains("SetCityName")));
}

TEST_F(ProfileTest, NamesTravelEncoded) {
  EXPECT_EQ(profile->Name(), "Ada & Ben");
  // Nothing but blanks, the wide ideographic one included, is no name: the city keeps the old one.
  profile->RenameCity(" \u3000 ");
  EXPECT_EQ(profile->CityName(), "Tom's");
  profile->RenameCity("Salt & Pepper");
  profile->SetGreeting("Salt & Pepper");
  Run(2);
  // The city's name travels with its ampersand escaped, the greeting as it was typed. After the
  // next Enter the name has to be readable again, not escaped twice.
  EXPECT_THAT(lines,
              testing::IsSupersetOf({R"(SetCityName {"name":"Salt &amp; Pepper"})", R"(SetGreetingMessage {"message":"Salt & Pepper"})"}));
  Leave();
  Enter();
  EXPECT_EQ(profile->CityName(), "Salt & Pepper");
}

// A command may come while the game still loads.
TEST_F(ProfileTest, ThrowsForWhoeverComesTooEarly) {
  Leave();
  // beforeInit runs when the answer has come but the profile isn't filled yet, so its parts can't
  // be reached.
  beforeInit = [](const Answer&) { EXPECT_THROW(Player::Energy(), EmptyRef); };
  Enter();
}

// Takes its arguments by value, since a coroutine may outlive the caller's variables. An exception
// from the awaited load comes out at co_await and ends up in the shared string.
Routine Try(Answer answer, std::shared_ptr<std::string> error) {
  try {
    Routine init = LoadProfile(answer);
    co_await std::move(init);
  } catch (std::exception& refusal) {
    *error = refusal.what();
  }
}

TEST_F(ProfileTest, SaysWhichSectionTheServerHasForgotten) {
  Leave();
  beforeInit = [&](const Answer& answer) {
    for (std::string section : {"player", "testGroups", "showAd", "settings", "promotions", "dailyRollAuto"}) {
      // A fresh copy for each turn, so just one section is missing at a time and the real answer
      // stays whole for the load that follows.
      auto less = std::make_shared<Json::Object>(*answer);
      less->Remove(section);
      auto error = std::make_shared<std::string>();
      profile->Start(Try(less, error));
      // Read right after Start, without a frame between: a missing section has to be noticed
      // before the load first waits for anything.
      EXPECT_EQ(*error, section + ": is missing");
    }
  };
  Enter();
}

// For some servers an object without members is a list or a mere word, and a city called 7 a number. A newer one may pack its chests with
// what we don't know.
TEST_F(ProfileTest, NobodyIsKeptOutByWhatTheServerMeansWell) {
  Leave();
  beforeInit = [](Answer& answer) {
    Json::Object told = *answer;
    // Spoils sections in several ways: false or a list in place of an object, true for a location,
    // a number for a name. The load must still go through.
    for (auto section : {"settings", "dailyRollAuto"}) told[section] = false;
    told["locations"] = Json::Parse(R"({"valley": true})");
    (*told["promotions"].As<Json::Object>())["states"] = Json::Array();
    (*told["player"].As<Json::Object>())["city_name"] = 7;
    told["chests"] = Json::Parse(R"({"settings": [{"id": 1, "price": [{"type": "moonstone", "count": 1}]}, {"id": 2}]})");
    answer = std::make_shared<Json::Object>(std::move(told));
  };
  Enter();
  EXPECT_EQ(profile->CityName(), "7");
  // The first chest has a price of an unknown type. That must not take the second one with it.
  EXPECT_TRUE(ChestsManager::Current()->GetChestData(2));
}

// Whoever is registered as IStart waits until the observables registered beside it have completed.
// The board's state stays open at first, so the gifts must not start although the game has been
// entered.
TEST_F(ProfileTest, ManagersStartWhenTheStatesOfOthersAreThere) {
  struct Board : ISetDataObservable {
    Stream<Unit> SetDataObservable() override { return state; }
    Subject<Unit> state;
  } board;
  struct Gifts : IStart {
    void StartExecuting() override { ++starts; }
    int starts = 0;
  } gifts;
  Leave();
  beforeInit = [&](const Answer&) {
    profile->Register(board);
    // Registered twice on purpose: it still has to start only once.
    for (int i = 0; i < 2; ++i) profile->Register(gifts);
  };
  Enter();
  Run(0.1);
  EXPECT_EQ(gifts.starts, 0);
  // Completes without ever sending a value; the completion alone lets the managers start.
  board.state.Complete();
  Run(0.1);
  EXPECT_EQ(gifts.starts, 1);
}

TEST_F(ProfileTest, EnergyComesBackInItsOwnRhythm) {
  auto& energy = *profile->energy;  // 20 of 20, one in 300 seconds
  struct Case {
    int spent, seconds, value, next;  // no next one if it is full
  };
  // The cases follow one another on the same energy. 20 - 15 leaves 5, with 10 of 300 seconds to
  // go after 290. 15 seconds more give 6 and 295 to go. After 1295 seconds one step ends at 295
  // and three more at 900, which makes 10, with 100 seconds of the next step gone and 200 left.
  const Case cases[] = {
      {15, 290, 5, 10},         {0, 15, 6, 295},    {0, 295 + 1000, 10, 200},  // away for long: every step that was missed
      {2, 100, 8, 100},                                                        // to spend doesn't begin the step anew
      {0, 100 + 3000, 19, 300}, {0, 10'050, 20, 0}, {1, 100, 19, 200},         // what is full begins anew
      {0, 201, 20, 0},
  };
  for (auto& [spent, seconds, value, next] : cases) {
    if (spent > 0) {
      EXPECT_TRUE(energy.TryToUse(1, spent));
    }
    Clock::Move(std::chrono::seconds(seconds));
    Run(0.05);
    EXPECT_EQ(energy.Value(), value) << seconds;
    // Recovery is on exactly as long as there is a next step to wait for; full energy has none.
    EXPECT_EQ(energy.EnergyIsRecovering().Value(), next > 0) << seconds;
    if (next > 0) {
      EXPECT_NEAR(SecondsToNext(energy), next, 1) << seconds;
    }
  }
  // More than there can be: nothing is taken, and the window is told the whole amount needed, not
  // the difference.
  EXPECT_FALSE(energy.TryToUse(1, 21));
  EXPECT_THAT(windows.asked, ElementsAre(21));
  EXPECT_EQ(energy.Value(), 20);
}

TEST_F(ProfileTest, EnergyFillsUpAsIfWhatIsOnItsWayWereThere) {
  auto& energy = *profile->energy;
  energy.TryToUse(1, 15);
  // Announces 5 energy that is still on its way; the money beside it plays no part. Until it
  // lands, both the refill of a new level and the steady recovery stop 5 short of the maximum.
  EnergyToCome present({Resource(AwardType::money, 9), Resource(AwardType::energy, 5)});
  profile->level->AddExperience(100);
  EXPECT_EQ(energy.Value(), energy.MaxEnergy() - 5);
  Run(301);
  EXPECT_EQ(energy.Value(), energy.MaxEnergy() - 5);
  // Landing ends the announcement but adds nothing itself. The energy is added separately, right
  // after it.
  present.Land();
  profile->AddResource(Resource(AwardType::energy, 5));
  EXPECT_EQ(energy.Value(), energy.MaxEnergy());

  energy.TryToUse(1, 1);
  {
    // This one never lands. Its place is kept free only while the object lives; after the block
    // the recovery may fill the last point.
    EnergyToCome lost({Resource(AwardType::energy, 1)});
    Run(301);
    EXPECT_EQ(energy.Value(), energy.MaxEnergy() - 1);
  }
  Run(301);
  EXPECT_EQ(energy.Value(), energy.MaxEnergy());
}

TEST_F(ProfileTest, WhoFollowsABalanceHearsTheLastWord) {
  int shown = 0;
  auto& currencies = *profile->currencyManager;
  currencies.OnCurrencyCountChanged.On(this, [&](AwardType, int, int diff) {
    // A change made while another is being told: 5 come, and a listener takes 3 away at once. The
    // condition keeps it from answering its own -3. Those who follow the balance must end on the
    // later amount, not on the one from the outer call.
    if (diff == 5) currencies.AddValue(AwardType::money, -3);
  });
  auto& counter = town->AddChild("Counter").Add<CurrencyCounter>();
  counter.Init(AwardType::money);
  currencies.ObserveResourceCount(ResourceType(AwardType::money)).On(this, [&](int count) { shown = count; });
  currencies.AddValue(AwardType::money, 5);
  EXPECT_EQ(shown, Money());
  Run(3);
  EXPECT_EQ(counter.Shown(), Money());

  int rest = 0, all = Money();
  currencies.ObserveResourceCount(ResourceType(AwardType::money)).On(this, [&](int count) {
    // Noted before the nested payment, which calls this listener again with the lower count. Set
    // afterwards, it would overwrite the newer count with the old one.
    rest = count;
    // True only for the count told on subscribing, so 7 are taken just once.
    if (count == all) currencies.AddValue(AwardType::money, -7);  // as soon as it hears what there is
  });
  EXPECT_EQ(rest, all - 7);
}

TEST_F(ProfileTest, SeveralLevelsAtOnceAreToldOneByOne) {
  std::vector<std::pair<int, int>> heard;
  profile->level->OnLevelChanged.On(this, [&](int now, int before) { heard.emplace_back(before, now); });
  // Spends nearly everything first, so that the refill that comes with a level can be seen.
  profile->energy->TryToUse(1, 18);
  // 100 lead to level 2 and 200 to level 3, which leaves 50. Listeners hear of both steps, but the
  // window is asked for once, from 1 to 3.
  profile->AddResource({AwardType::experience, 100 + 200 + 50});
  EXPECT_EQ(profile->level->Value(), 3);
  EXPECT_EQ(profile->level->Experience(), 50);
  EXPECT_THAT(heard, ElementsAre(std::pair(1, 2), std::pair(2, 3)));
  EXPECT_THAT(windows.levelUps, ElementsAre(std::pair(1, 3)));
  EXPECT_EQ(profile->energy->Value(), 30);
  EXPECT_EQ(profile->expeditionEnergy->Value(), 7);
  profile->AddResource({AwardType::experience, 10'000});
  EXPECT_EQ(profile->level->Value(), 4);  // nothing lies beyond the last one
  // A level beyond the table gets the data of the last one there is.
  EXPECT_EQ(Level(9, 0).CurrentLevelData().level, 4);
}

TEST_F(ProfileTest, TheAttributionServiceHearsOfMilestones) {
  // The comma first calls Attribution::Instance(), and only then is the service looked up by its
  // name, so the wrapper is there before the search.
  auto& service = *SimulatedService::Find((Attribution::Instance(), "Attribution"));
  struct Case {
    int level;
    std::optional<Moment> playerSince;
    std::string last;
  };
  // Level 12 has an event of its own only for a new player: 47 hours after the start it comes,
  // after 49 it doesn't. Level 5 has one even if the start isn't known. Only the last record is
  // compared.
  const Case cases[] = {
      {3, Clock::Now(), "af_level_achieved"},
      {5, std::nullopt, "custom_fifth_level_achieved"},
      {12, Clock::Now() - std::chrono::hours(47), "custom_12_level_achieved"},
      {12, Clock::Now() - std::chrono::hours(49), "af_level_achieved"},
      {13, std::nullopt, "af_level_achieved"},
  };
  for (auto& [level, playerSince, last] : cases) {
    Analytics::TrackLevel(level, playerSince);
    EXPECT_THAT(service.Record().back(), testing::StartsWith(last + ":")) << level;
  }
}

TEST_F(ProfileTest, AFlowThatGetsStuckIsSentWithItsSteps) {
  auto& flows = DebugTimerLogger::Instance();
  auto billing = DebugTimerLogger::Tags::billing;
  // No timer runs for this tag yet, so the line is dropped; the message below begins with "asked".
  flows.AddLog(billing, "too early");
  flows.StartTimer(billing, Clock::Now() + std::chrono::seconds(10));
  flows.AddLog(billing, "asked, ");
  flows.AddLog(billing, "paid");
  // One second past the deadline. The steps are then sent as one message, joined as they are
  // behind the name of the tag.
  Clock::Move(std::chrono::seconds(11));
  Run(2);
  EXPECT_THAT(lines, testing::Contains(R"(Log {"message":"billing asked, paid"})"));
  lines.clear();
  flows.StartTimer(billing, Clock::Now() + std::chrono::seconds(10));
  // Aborted before its deadline, the flow must not be sent, even after the time has passed.
  flows.AbortTimer(billing, false);
  Clock::Move(std::chrono::seconds(11));
  Run(2);
  EXPECT_THAT(lines, testing::Not(testing::Contains(testing::StartsWith("Log "))));
}

TEST_F(ProfileTest, ItemsStopAtTheirLimitsButSayWhatWasAsked) {
  auto& inventory = *profile->inventory;
  std::vector<std::string> heard;
  inventory.OnLimitReached.On(this, [&](int id) { heard.push_back(fmt::format("{} full", id)); });
  inventory.OnItemCountChanged.On(this, [&](int id, int count, int diff) { heard.push_back(fmt::format("{}: {} {:+}", id, count, diff)); });
  // Starts from 8 with a limit of 10. The count told is what there really is, the difference is
  // what was asked: 8 + 5 stops at 10 but is told as +5, and -13 stops at 0. Adding 0 tells
  // nothing, and the limit is announced only when it is reached, not by the next +1.
  for (int diff : {5, 1, -13, -1, 0}) inventory.AddItem(7, diff);
  EXPECT_THAT(heard, ElementsAre("7 full", "7: 10 +5", "7: 10 +1", "7: 0 -13", "7: 0 -1"));
  EXPECT_THAT(inventory.Items(), IsEmpty());

  inventory.AddItem(10, 5);  // without a limit
  // Even without a limit the sum has to fit into an int: 5 and INT_MAX together don't. Adding them
  // all the same stops at INT_MAX instead of turning negative.
  EXPECT_FALSE(inventory.CanHaveMore(10, INT_MAX));
  inventory.AddItem(10, INT_MAX);
  EXPECT_EQ(inventory.GetItemCount(10), INT_MAX);

  EXPECT_TRUE(inventory.CanHaveMore(8, 5));  // one more mill for five blueprints
  EXPECT_FALSE(inventory.CanHaveMore(8, 6));

  inventory.AddItem(9, 1);
  EXPECT_EQ(profile->GetLastWarehouseEntityIdOrder(103), 1);
}

TEST_F(ProfileTest, PaymentsAskOnlyWhereTheyShall) {
  using enum PayConfirmType;
  const Resource brimbucks(AwardType::cash, 5);
  profile->clientSettings->SetBrimbucksConfirmation(true);
  // Money and items are never asked about, even in window mode with the confirmation switched on.
  EXPECT_EQ(Pay({{AwardType::money, 100}, ItemResource(7, 3)}, WindowMode), PayResult::Success);
  EXPECT_EQ(Money(), 900);
  EXPECT_EQ(profile->inventory->GetItemCount(7), 5);
  // Without a window the caller learns that a question is needed, and nothing is paid.
  EXPECT_EQ(Pay({brimbucks}, Default), PayResult::NeedConfirm);
  EXPECT_EQ(Cash(), 20);
  EXPECT_EQ(Pay({brimbucks}, IgnoreConfirm), PayResult::Success);
  EXPECT_THAT(windows.asked, IsEmpty());
  // Each cash price in the list is asked about by itself, 5 and then 2, and 7 are paid together.
  EXPECT_EQ(Pay({brimbucks, {AwardType::cash, 2}}, WindowMode), PayResult::Success);
  EXPECT_THAT(windows.asked, ElementsAre(5, 2));
  EXPECT_EQ(Cash(), 20 - 5 - 7);
  // Either half could be paid from 900, but the two together can't. Prices of one kind have to be
  // added up before they are compared with the balance, and then nothing is taken.
  EXPECT_EQ(Pay({{AwardType::money, 500}, {AwardType::money, 500}}, Default), PayResult::NotEnough);
  EXPECT_EQ(Pay({ChestResource(1, 1)}, Default), PayResult::Cancelled);  // nobody can pay with that
  EXPECT_EQ(Money(), 900);
}

TEST_F(ProfileTest, PurchasesGiveInFullWhatWasPaidAndTheServerBooksTheSame) {
  std::vector<BuyResult> results;
  Callback<BuyResult> note(profile, [&](BuyResult result) { results.push_back(result); });
  auto& currencies = *profile->currencyManager;
  // One unit of cash is worth 100 money here. 250 need 2.5, so 3 are paid, and the player gets the
  // full 300 for them.
  currencies.TryToBuyResource({AwardType::money, 250}, note);
  EXPECT_EQ(Cash(), 17);
  EXPECT_EQ(Money(), 1300);
  currencies.TryToBuyItem(ItemResource(7, 2), true, note);
  // There are 10 after the purchase above, which is the limit, so this one is refused before
  // anything is paid.
  currencies.TryToBuyItem(ItemResource(7, 9), false, note);
  currencies.TryToBuyItem(ItemResource(10, 1), false, note);
  EXPECT_THAT(results, ElementsAre(BuyResult::Success, BuyResult::Success, BuyResult::LimitReached, BuyResult::NotForSale));
  int bought = 0;
  // Each part is rounded up by itself: 1 cash for 100 and 2 for 150, which brings 100 and 200. The
  // callback comes once for the whole purchase.
  currencies.TryToBuyResourcesByCash({{AwardType::money, 100}, {AwardType::money, 150}}, false, {profile, [&] { ++bought; }});
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(Cash(), 17 - 1 - 2);
  int money = Money(), items = profile->inventory->GetItemCount(7);
  EXPECT_EQ(money, 1300 - 22 + 100 + 200);
  // Time for the calls to reach the server. After entering again the balances come from its books,
  // so a different rounding there would show.
  Run(3);
  Leave();
  Enter();
  EXPECT_EQ(Money(), money);
  EXPECT_EQ(Cash(), 14);
  EXPECT_EQ(profile->inventory->GetItemCount(7), items);
}

TEST_F(ProfileTest, WhatWasSpentMeanwhileOrIsNoLongerWantedIsNotPaid) {
  profile->clientSettings->SetBrimbucksConfirmation(true);
  auto pay = [&](PayData data) {
    // A new, open result for each payment, so the answer to one question can't settle another.
    windows.confirmed = {};
    return profile->currencyManager->TryToUseResources({AwardType::cash, 15}, data);
  };
  auto late = pay({});
  // Leaves 10 while the window still asks about 15. The balance has to be looked at again after
  // the answer, or it would fall below zero.
  profile->currencyManager->AddValue(AwardType::cash, -10);
  windows.confirmed.OnResult(PayResult::Success);
  Run(0.1);
  EXPECT_EQ(late.Result(), PayResult::NotEnough);

  profile->currencyManager->AddValue(AwardType::cash, 10);
  Subject<Unit> off;
  PayData data;
  data.cancelObservable = off;
  auto cancelled = pay(data);
  // The cancellation comes before the player's yes, and the late yes must not pay any more.
  off.Next({});
  windows.confirmed.OnResult(PayResult::Success);
  Run(0.1);
  EXPECT_EQ(cancelled.Result(), PayResult::Cancelled);

  bool isWanted = true;
  std::optional<PayResult> observed;
  windows.confirmed = {};
  // isWanted captures by reference and is asked when the answer comes, not when the payment
  // begins: it turns false between the two, and the payment is cancelled.
  profile->currencyManager->ObserveTryToUseResources({AwardType::cash, 15}, {.isWanted = [&] { return isWanted; }})
      .On(&*profile, [&](PayResult result) { observed = result; });
  isWanted = false;
  windows.confirmed.OnResult(PayResult::Success);
  Run(0.1);
  EXPECT_EQ(observed, PayResult::Cancelled);
  EXPECT_EQ(Cash(), 20);
}

TEST_F(ProfileTest, AFilmBringsEnergyAndNeverLeavesTheScreenLocked) {
  auto& energy = *profile->energy;
  auto& films = *SimulatedService::Find("RewardedVideo");
  energy.TryToUse(1, 15);
  energy.ShowAd();
  EXPECT_TRUE(windows.isLocked);
  Run(2);
  EXPECT_FALSE(windows.isLocked);
  EXPECT_EQ(energy.Value(), 5 + 5);
  EXPECT_EQ(std::chrono::round<std::chrono::minutes>(energy.NextAdTimer()->TimeLeft()).count(), 60);

  // Closing the film unlocks the input at once and brings nothing. The next film never answers but
  // still brings its 5, so 10 become 15 over both.
  films.answer = ServiceAnswer::Refusal;  // the player closes it
  energy.ShowAd();
  EXPECT_FALSE(windows.isLocked);
  films.answer = ServiceAnswer::Never;  // there is none: the energy comes all the same
  energy.ShowAd();
  Run(2);
  films.answer = ServiceAnswer::Success;
  EXPECT_FALSE(windows.isLocked);
  EXPECT_EQ(energy.Value(), 15);
}
