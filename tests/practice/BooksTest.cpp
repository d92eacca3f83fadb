#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/base/Digest.h"
#include "engine/base/JsonMembers.h"
#include "engine/files/Files.h"
#include "game/rules/DecorBonus.h"
#include "game/rules/LandIds.h"
#include "game/rules/Prices.h"
#include "practice/Books.h"
#include "practice/Neighbours.h"
#include "practice/Players.h"
#include "practice/actions/Clubs.h"
#include "practice/actions/Tasks.h"

using namespace practice;

struct Balls {
  static constexpr const char* section = "balls";
  int thrown = 1;

  template <class Fields>
  void Describe(Fields& f) {
    f("thrown", thrown);
  }
};

// A player's day with the server's books.
class BooksTest : public testing::Test {
 protected:
  BooksTest() {
    Clock::Hold(Moment(std::chrono::hours(1'000'000)));
    player.info.money = 1000;
    player.info.cash = 20;
    player.info.material = 100;
  }
  ~BooksTest() override { Clock::Release(); }

  Json::Object Ask(const std::string& method, const std::string& data) {
    Books books(player, tables);
    return methods.Call(method, *Json::Parse(data).As<Json::Object>(), books);
  }
  // The reason, or nothing if the server agreed.
  std::string Refused(const std::string& method, const std::string& data) {
    Player before = player;
    try {
      Ask(method, data);
      return "";
    } catch (const Refusal& refusal) {
      player = before;
      return refusal.what();
    } catch (const DataError& error) {
      return error.what();
    }
  }
  void Wait(int seconds) { Clock::Move(std::chrono::seconds(seconds)); }
  static std::string NoFilmBefore(int64_t time) {
    return fmt::format(R"({{"energy": {{"settings": {{"count": 3, "timeout": 3600}}, "current_ads": {{"count": 0, "timer": {}}}}}}})",
                       time);
  }

  static constexpr const char* cottage =
      R"({"entityId": 1, "sceneId": 7, "x": 50, "y": 94, "dir": "se", "stored": false, "enable": true, "location": "def"})";

  static constexpr const char* watchFilm = R"({"provider": 1, "transaction_id": "", "placement": 2})";

  Tables tables{"build/content"};
  Methods methods;
  Player player;
};

TEST_F(BooksTest, AHouseIsBoughtBuiltAndPaysRent) {
  int price = tables.Entity(1).priceResources.front().count, steps = tables.Entity(1).buildingSteps;
  Ask("Entity\\BuyEntity", cottage);
  EXPECT_EQ(player.info.money, 1000 - price);
  EXPECT_NE(Refused("Building\\FinishBuilding", R"({"sceneId": 7})"), "");

  int energy = player.info.energies.basic.energy;
  for (int step = 0; step < steps; ++step) Ask("Building\\BuildBuilding", R"({"sceneId": 7, "isCooldownCompletion": false})");
  Ask("Building\\FinishBuilding", R"({"sceneId": 7})");
  EXPECT_EQ(player.info.energies.basic.energy, energy - steps);

  EXPECT_NE(Refused("Building\\ClickBuilding", R"({"sceneId": 7, "bonus": 0})"), "");
  Wait(tables.Entity(1).productionTime);
  int money = player.info.money, rent = tables.Entity(1).productionItems.front().count;
  constexpr int fountain = 1040;
  player.entities.push_back({.sceneId = 8, .entityId = fountain, .x = 54, .y = 94});
  int bonus = tables.Entity(fountain).surroundBonus->percent;
  EXPECT_NE(Refused("Building\\ClickBuilding", fmt::format(R"({{"sceneId": 7, "bonus": {}}})", bonus + 1)), "");
  auto answer = Ask("Building\\ClickBuilding", fmt::format(R"({{"sceneId": 7, "bonus": {}}})", bonus));
  EXPECT_EQ(player.info.money, money + DecorBonus::Raise(rent, bonus));
  EXPECT_EQ(answer.Find("awards")->As<Json::Array>()->size(), tables.Entity(1).productionItems.size());
}

TEST_F(BooksTest, AFeatureKeepsARecordOfItsOwn) {
  player.sections.Read("balls", Json::Parse(R"({"thrown": 4})"));
  Player before = player;
  ++player.sections.Of<Balls>().thrown;
  EXPECT_EQ(before.sections.Of<Balls>().thrown, 4) << "a refused call has changed nothing";
  EXPECT_EQ(Books(player, tables).Profile().Find("balls")->Write(), R"({"thrown":5})");
  EXPECT_EQ(Player().sections.Of<Balls>().thrown, 1);
}

// As the server wrote it before its features kept records of their own.
TEST_F(BooksTest, WhatAnOldFileSaysStillHolds) {
  auto folder = std::filesystem::temp_directory_path() / fmt::format("brimstead-books-{}", getpid());
  std::string sections = fmt::format(R"("showAd": {}, "events": {{"1": {{"timeleft": {}, "friends": [2001]}}}},
                                        "skins": [{{"id": 3, "count": 1, "used": [], "isNew": true}}])",
                                     NoFilmBefore(UnixTime() + 600), UnixTime() + 600);
  std::string name = Digest::Hex(Digest::Sha1("somebody")) + ".json";
  Files::Write(folder / name, R"({"player": {"player_id": 7, "cash": 20}, )" + sections + "}");
  player = Players(folder, "").Of("somebody");
  std::filesystem::remove_all(folder);
  EXPECT_NE(Refused("ShowAd", watchFilm), "") << "he has seen them all";
  EXPECT_EQ(Refused("HireBot", R"({"eventId": 1, "type": "event"})"), "");
  EXPECT_EQ(Refused("Skins\\RemoveFlagNew", R"({"skin_id": 3})"), "");

  Json written = WritePlayer(player);
  EXPECT_EQ(ObjectIn(*written.As<Json::Object>(), "events")->Find("1")->As<Json::Object>()->Find("friends")->As<Json::Array>()->size(), 2u);
  EXPECT_EQ(written.As<Json::Object>()->Find("skins")->Write(), R"([{"id":3,"count":1,"used":[],"isNew":false}])");
}

TEST_F(BooksTest, EveryDayBringsAPresentAndTheFifthAChoice) {
  constexpr int day = 24 * 3600;
  auto today = [this] {
    Books books(player, tables);
    books.CatchUp();
    return Member<int>(*books.Profile().Find("dailyRollAuto")->As<Json::Object>(), "day");
  };
  player.info.creationTime = UnixTime();
  player.timezone = 7 * 60 + 30;  // half an hour before midnight
  EXPECT_EQ(today(), 0) << "the first day has enough of its own";
  for (int i = 1; i <= 4; ++i) {
    Wait(i % 2 ? day - 2 * 3600 : day + 3600);  // he comes at about the same time
    if (i == 3) player.timezone += 60;          // summer time begins
    EXPECT_EQ(today(), i);
    EXPECT_NE(Refused("ChoiceDailyBonus", R"({"type": "cash"})"), "");
    Ask("ChoiceDailyBonus", "{}");
    EXPECT_NE(Refused("ChoiceDailyBonus", "{}"), "");
    EXPECT_EQ(today(), 0);
  }
  Wait(day);
  EXPECT_EQ(today(), 5);
  EXPECT_NE(Refused("ChoiceDailyBonus", "{}"), "");
  Wait(day);  // the session goes on over midnight
  Ask("ChoiceDailyBonus", R"({"type": "item"})");
  EXPECT_EQ(player.inventory.at(10179), 1);
  EXPECT_EQ(today(), 1);
  Wait(day);
  EXPECT_EQ(today(), 1) << "a day was missed";
  Ask("ChoiceDailyBonus", "{}");
  player.timezone -= 23 * 60;
  EXPECT_EQ(today(), 0) << "who travels west has the same day again";
}

TEST_F(BooksTest, TheWheelTakesATicketOrGemsAndBringsATicketADay) {
  player.info.creationTime = UnixTime();
  EXPECT_NE(Refused("LuckyWheel\\SpinWheel", R"({"spin_method": "cash"})"), "") << "without a wheel";
  player.entities = {{.sceneId = 1, .entityId = 376}};
  player.readyBuildings[1] = {.sceneId = 1, .timeleft = UnixTime()};
  auto comeBack = [this] {
    Books(player, tables).CatchUp();
    return player.inventory[10686];
  };
  EXPECT_EQ(comeBack(), 0) << "the first one came with the wheel";
  EXPECT_NE(Refused("LuckyWheel\\SpinWheel", R"({"spin_method": "item"})"), "");
  Wait(24 * 3600);
  EXPECT_EQ(comeBack(), 1);
  EXPECT_EQ(comeBack(), 1);
  auto answer = Ask("LuckyWheel\\SpinWheel", R"({"spin_method": "item"})");
  EXPECT_EQ(player.inventory[10686], 0);
  int sector = Member<int>(answer, "sector_id");
  EXPECT_TRUE(sector >= 1 && sector <= 6);
  EXPECT_TRUE(answer.Find("awards") && answer.Find("wheel"));
  Wait(24 * 3600);
  auto found = [this] { return Ask("LuckyWheel\\GetWheel", "{}").Find("awards") != nullptr; };
  EXPECT_TRUE(found()) << "who plays into the next day finds his ticket";
  EXPECT_FALSE(found());
  EXPECT_EQ(player.inventory[10686], 1);
  player.inventory[10686] = 5;
  Wait(24 * 3600);
  EXPECT_FALSE(found()) << "he has no room for another one";
  Ask("LuckyWheel\\SpinWheel", R"({"spin_method": "item"})");
  EXPECT_TRUE(found());
}

TEST_F(BooksTest, ANewStartDoesntBringTheSameLuckAgain) {
  player.entities = {{.sceneId = 1, .entityId = 376}};
  player.readyBuildings[1] = {.sceneId = 1};
  auto turns = [this] {
    std::vector<int> sectors;
    for (int i = 0; i < 5; ++i) sectors.push_back(Member<int>(Ask("LuckyWheel\\SpinWheel", R"({"spin_method": "cash"})"), "sector_id"));
    return sectors;
  };
  Player before = player;
  auto first = turns();
  Player after = std::exchange(player, before);
  EXPECT_EQ(turns(), first) << "it lies in the books alone";
  player = after;
  player.info.cash = 20;
  EXPECT_NE(turns(), first);
}

TEST_F(BooksTest, TheWheelOffersWhatThePlayerLooksFor) {
  player.entities = {{.sceneId = 1, .entityId = 376}};
  player.readyBuildings[1] = {.sceneId = 1, .timeleft = UnixTime()};
  auto wanted = [this] {
    auto answer = Ask("LuckyWheel\\GetWheel", "{}");
    std::vector<std::pair<int, int>> things;
    for (auto& sector : *ObjectIn(answer, "wheel")->Find("sectors")->As<Json::Array>()) {
      for (auto& award : *sector.As<Json::Object>()->Find("awards")->As<Json::Array>()) {
        auto& one = *award.As<Json::Object>();
        if (Member<bool>(one, "needItem")) things.emplace_back(Member<int>(one, "itemId"), Member<int>(one, "count"));
      }
    }
    return things;
  };
  EXPECT_TRUE(wanted().empty());
  constexpr int bread = 105;
  Ask("SaveNeedItems", R"({"category": "quest", "items": {"105": 3}})");
  EXPECT_EQ(wanted(), (std::vector<std::pair<int, int>>{{bread, 3}}));
  player.inventory[bread] = 2;
  EXPECT_EQ(wanted(), (std::vector<std::pair<int, int>>{{bread, 1}}));
  player.inventory[bread] = 3;
  EXPECT_TRUE(wanted().empty());
}

TEST_F(BooksTest, EnergyComesBackAStepAtATime) {
  int most = tables.Level(1).maxEnergy;
  Ask("Ping", "{}");
  player.info.energies.basic.energy = most - 3;
  int step = player.info.energies.basic.recoveryTime;
  Wait(step * 5 / 2);
  Ask("Ping", "{}");
  EXPECT_EQ(player.info.energies.basic.energy, most - 1);
  EXPECT_EQ(player.info.energies.basic.deltaTime, step / 2);
  Wait(100 * step);
  Ask("Ping", "{}");
  EXPECT_EQ(player.info.energies.basic.energy, most);
}

// The player's clock, by which all of this is counted, may be wrong for a while.
TEST_F(BooksTest, AClockSetBackTakesNothing) {
  Ask("Ping", "{}");
  int energy = player.info.energies.basic.energy -= 3;
  player.sections.Read("showAd", Json::Parse(NoFilmBefore(UnixTime() + 60)));
  Wait(-24 * 3600);
  Ask("Ping", "{}");
  EXPECT_EQ(player.info.energies.basic.energy, energy);
  Wait(2 * 3600);
  Ask("Ping", "{}");
  EXPECT_GT(player.info.energies.basic.energy, energy);
  EXPECT_EQ(Refused("ShowAd", watchFilm), "");
}

// He was an hour ahead when he collected the rent.
TEST_F(BooksTest, WhatIsDoneByAWrongClockTakesNoLongerByTheRightOne) {
  player.entities = {{.sceneId = 7, .entityId = 1}};
  player.readyBuildings[7] = {.sceneId = 7};
  const char* collect = R"({"sceneId": 7, "bonus": 0})";
  Wait(3600);
  Ask("Building\\ClickBuilding", collect);
  Wait(-3600);
  Ask("Ping", "{}");
  EXPECT_NE(Refused("Building\\ClickBuilding", collect), "");
  Wait(tables.Entity(1).productionTime);
  EXPECT_EQ(Refused("Building\\ClickBuilding", collect), "");
}

TEST_F(BooksTest, ANewLevelBringsItsAwardsAndAllEnergy) {
  Books books(player, tables);
  int cash = player.info.cash;
  player.info.level = 2;
  player.info.energies.basic.energy = 0;
  books.Give({AwardType::experience, tables.Level(2).totalExpToNextLevel + 3});
  EXPECT_EQ(player.info.level, 3);
  EXPECT_EQ(player.info.experienceOnLevel, 3);
  EXPECT_EQ(player.info.energies.basic.energy, tables.Level(3).maxEnergy);
  EXPECT_GT(player.info.cash, cash);
}

TEST_F(BooksTest, ANewLocationBringsItsThingsOnce) {
  player.entities = {{.sceneId = 50, .entityId = 1}};
  player.info.level = 1;
  EXPECT_FALSE(*Ask("OpenLocation", R"({"location": "valley"})").Find("success")->AsBool()) << "too early";
  EXPECT_EQ(player.entities.size(), 1);
  player.info.level = 12;
  player.quests.active.push_back({.id = 3080, .state = 0});  // its story has been offered
  auto answer = Ask("OpenLocation", R"({"location": "valley"})");
  auto* entities = answer.Find("entities")->As<Json::Object>();
  EXPECT_EQ(player.entities.size(), 1 + entities->size());
  EXPECT_GT(player.entities[1].sceneId, 50 + 100) << "the next numbers belong to what the player is placing right now";
  EXPECT_FALSE(*Ask("OpenLocation", R"({"location": "valley"})").Find("success")->AsBool());
  EXPECT_EQ(Refused("GoToLocation", R"({"location": "valley"})"), "");
  EXPECT_NE(Refused("GoToLocation", R"({"location": "dunes"})"), "");
}

TEST_F(BooksTest, WhatLiesInAnObstacleComesBitByBit) {
  player.info.level = 18;
  player.info.energies.expedition.energy = 8;
  player.quests.complete = {3049, 3106};
  Ask("OpenLocation", R"({"location": "UFO01"})");
  auto clear = [heap = player.entities[0].sceneId](int energy) {
    return fmt::format(R"({{"sceneId": {}, "energyCount": {}, "locationName": "UFO01"}})", heap, energy);
  };
  EXPECT_FALSE(*Ask("OpenLocation", R"({"location": "UFO02"})").Find("success")->AsBool()) << "its turn hasn't come";
  auto& luggage = *player.entities[0].adInfo;
  int health = *luggage.health, money = player.info.money, inIt = luggage.destroyBonus[0].count;
  EXPECT_NE(Refused("Entity\\DamageEntity", clear(health + 1)), "");
  Ask("Entity\\DamageEntity", clear(1));
  EXPECT_EQ(player.info.money, money + inIt / health);
  Ask("Entity\\DamageEntity", clear(health - 1));
  EXPECT_EQ(player.info.money, money + inIt);
  EXPECT_EQ(player.info.energies.expedition.energy, 8 - health);
  EXPECT_NE(Refused("Entity\\DamageEntity", clear(1)), "");

  Ask("CloseLocation", R"({"locationName": "UFO01"})");
  EXPECT_EQ(Refused("GoToLocation", R"({"location": "UFO01"})"), "");
  Wait(25 * 3600);
  EXPECT_NE(Refused("GoToLocation", R"({"location": "UFO01"})"), "");
}

TEST_F(BooksTest, AFriendIsVisitedAndHelpedFiveTimes) {
  auto friends = Ask("Friend\\GetFriends", "{}");
  int id = 0;
  friends.Find("friends")->As<Json::Array>()->front().As<Json::Object>()->Find("player_id")->Get(id);
  auto help = [id](int sceneId) {
    return fmt::format(R"({{"sceneId": {}, "awardId": 1, "game_friend_id": {}, "entity_id": 1}})", sceneId, id);
  };
  EXPECT_TRUE(Ask("Friend\\GetFriendInfo", fmt::format(R"({{"game_friend_id": {}}})", id)).Find("entities"));
  for (int building = 1; building <= 5; ++building) Ask("Assistance\\AssistFriend", help(building));
  EXPECT_NE(Refused("Assistance\\AssistFriend", help(6)), "");
  auto& friendship = With(player, id);
  friendship.relation = Relation::Asks;  // the two have parted, and make friends again
  auto answer = Ask("Friend\\SendFriendRequest", fmt::format(R"({{"game_friend_id": {}, "by_link": false}})", id));
  EXPECT_EQ(Member<int>(*ObjectIn(answer, "assistance"), "left", 5), 0);

  Wait(24 * 3600);
  friendship.relation = Relation::Stranger, friendship.partedOn = UnixTime() - 25;  // the player's call had to wait for another
  EXPECT_TRUE(Ask("Assistance\\AssistFriend", help(1)).Find("awards")->As<Json::Array>()->empty());
}

TEST_F(BooksTest, AWishForWhatNobodyKnowsAnyMoreIsForgotten) {
  auto wish = [](int id, const char* what) {
    return fmt::format(R"({{"unique_id": {}, "exercises": [{{"type": "CollectItems", "parameters": {}}}]}})", id, what);
  };
  std::string wishes = wish(1, R"({"item_id": 99999})") + "," + wish(2, R"({"item_id": 105})") + "," + wish(3, R"({"entity_id": 99999})");
  player.sections.Read("regularQuests", Json::Parse(R"({"last_id": 3, "quests": [)" + wishes + "]}"));
  Books(player, tables).CatchUp();
  auto profile = Books(player, tables).Profile();
  auto& kept = *ObjectIn(profile, "regularQuests")->Find("quests")->As<Json::Array>();
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(Member<int>(*kept.front().As<Json::Object>(), "unique_id"), 2);
}

TEST_F(BooksTest, APrizeThatNobodyKnowsAnyMoreGivesWayToAnother) {
  player.sections.Read("scratchCardBooks", Json::Parse(R"({"lotteries": {"1": {"cards": 1, "drawn": [99999, 844],
      "held": [{"id": 1, "slots": [{"award": 99999, "isScratched": true}, {"isScratched": true}, {"award": 844, "isScratched": true}]}]}}})"));
  Books(player, tables).CatchUp();
  EXPECT_EQ(Refused("ScratchCards\\GetCardAwards", R"({"scratchCardId": 1})"), "");
  EXPECT_EQ(player.inventory[116], 1);
  EXPECT_EQ(player.inventory[10686], 2);
}

TEST_F(BooksTest, ThingsStandOnlyOnOpenGround) {
  auto buy = [](int x, int y, const char* dir = "se", const char* location = "def") {
    return fmt::format(
        R"({{"entityId": 1, "sceneId": 8, "x": {}, "y": {}, "dir": "{}", "stored": false, "enable": true, "location": "{}"}})", x, y, dir,
        location);
  };
  Ask("Entity\\BuyEntity", cottage);
  EXPECT_EQ(Refused("Entity\\BuyEntity", buy(53, 94)), "");
  for (auto& data : {buy(52, 94), buy(5000, 94), buy(0, 0), buy(53, 94, "up"), buy(53, 94, "se", "moon")}) {
    EXPECT_NE(Refused("Entity\\BuyEntity", data), "") << data;
  }
  std::string beyondTheRopes = buy(54, 102);
  EXPECT_NE(Refused("Entity\\BuyEntity", beyondTheRopes), "");
  player.entities.clear();
  player.expansions.push_back(LandIds::IdAt(54, 102, "def"));
  EXPECT_EQ(Refused("Entity\\BuyEntity", beyondTheRopes), "");
}

TEST_F(BooksTest, RefusesWhatCantBe) {
  Ask("Entity\\BuyEntity", cottage);
  player.info.cash = 0;
  struct Case {
    const char *method, *data;
  };
  const Case cases[] = {
      {"Entity\\BuyEntity", cottage},  // that scene id is taken
      {"Entity\\SellEntity", R"({"sceneId": 7})"},
      {"Entity\\SellEntity", R"({"sceneId": 8})"},
      {"Building\\ClickBuilding", R"({"sceneId": 7, "bonus": null})"},
      {"Building\\StartProduction", R"({"productionId": 1, "entityId": 57, "buildingSceneId": 7})"},
      {"Bank\\BuyResource", R"({"resource": "money", "quantity": 500})"},
      {"SetCityName", R"({"name": ""})"},
      {"SetCityName", R"({"name": 3})"},
      {"SetCityName", R"({"name": "Ada", "color": "red"})"},
      {"SetCityName", "{}"},
      {"SaveNeedItems", R"({"category": "quest", "items": {"x": 1}})"},
      {"Building\\Steal", "{}"},
  };
  for (auto& [method, data] : cases) EXPECT_NE(Refused(method, data), "") << method << ' ' << data;
}

// The post office makes room for people while it stands in the city, finished.
TEST_F(BooksTest, ServicesMakeRoomForPeople) {
  constexpr int postOffice = 15;
  player.info.level = 20;
  player.info.money = 100'000;
  int before = player.info.maxPopulation, room = tables.Entity(postOffice).maxPopulationInc.value();
  auto save = [&](bool stored) {
    Ask("Entity\\SaveEntity",
        fmt::format(R"({{"entityId": {}, "sceneId": 7, "x": 50, "y": 94, "dir": "se", "stored": {}, "location": "def"}})", postOffice,
                    stored));
  };
  player.entities.push_back({.sceneId = 7, .entityId = postOffice, .x = 50, .y = 94});
  player.notReadyBuildings[7] = {.sceneId = 7, .currentBuildStep = tables.Entity(postOffice).buildingSteps};
  EXPECT_EQ(player.info.maxPopulation, before);
  Ask("Building\\FinishBuilding", R"({"sceneId": 7})");
  EXPECT_EQ(player.info.maxPopulation, before + room);
  save(true);
  EXPECT_EQ(player.info.maxPopulation, before);
  save(false);
  EXPECT_EQ(player.info.maxPopulation, before + room);
  player.entities.push_back({.sceneId = 8, .entityId = 1, .x = 55, .y = 94});
  EXPECT_NE(Refused("Entity\\BuyEntity",
                    R"({"entityId": 1, "sceneId": 9, "x": 56, "y": 95, "dir": "se", "stored": false, "enable": true, "location": "def"})"),
            "")
      << "a house stands there";
}

// Of two offers only the one whose goal was reached in time outlives it.
TEST_F(BooksTest, OffersEndAlsoWhileThePlayerIsAway) {
  constexpr int landSale = 804, bet = 803;
  int64_t now = Clock::Now().time_since_epoch() / std::chrono::seconds(1);
  Json::Object vars;
  vars["endTime"] = Json(now + 60);
  player.promotions.all[landSale] = {.state = "started", .vars = vars};
  vars["canTakeAward"] = Json(true);
  player.promotions.all[bet] = {.state = "started", .vars = vars};
  auto comeBack = [this] {
    Books books(player, tables);
    books.CatchUp();
    return LandPriceShare(books);
  };
  EXPECT_LT(comeBack(), 1);
  Wait(120);
  EXPECT_EQ(comeBack(), 1);
  EXPECT_EQ(player.promotions.all[landSale].state, "failed");
  EXPECT_EQ(player.promotions.all[bet].state, "started");
}

TEST_F(BooksTest, AnOfferWithAnUnreadableEndGoesOnAndGetsAnother) {
  auto& bet = player.promotions.all[803] = {.state = "started"};
  bet.vars["endTime"] = Json("soon");
  bet.vars["stage"] = Json(1);
  Books books(player, tables);
  books.CatchUp();
  EXPECT_EQ(bet.state, "started");
  EXPECT_FALSE(bet.vars.Find("endTime"));
  EXPECT_TRUE(bet.vars.Find("stage"));
}

// A friend's help finds the goods ready by the player's clock, a moment before they are so by the server's.
TEST_F(BooksTest, AWorkThatAFriendEndsIsPaidBeforeTheNextOneBegins) {
  constexpr int flowerShop = 57, bouquet = 104;
  player.entities.push_back({.sceneId = 7, .entityId = flowerShop, .x = 50, .y = 94});
  player.readyBuildings[7] = {};
  std::string start = fmt::format(R"({{"productionId": 1, "entityId": {}, "buildingSceneId": 7}})", flowerShop);
  Ask("Building\\StartProduction", start);
  EXPECT_NE(Refused("Building\\StartProduction", start), "");
  Wait(59);
  With(player, 2001).offered = {{"a key", 7}};
  std::string help = fmt::format(R"({{"sceneId": 7, "entity_id": {}, "type": "production", "assistKey": "a key"}})", flowerShop);
  Ask("Assistance\\UseAssistance", help);
  EXPECT_NE(Refused("Assistance\\UseAssistance", help), "") << "it counts once";
  Ask("Building\\StartProduction", start);
  EXPECT_EQ(player.inventory[bouquet], 1);
}

// The books know an end for every finished building, but only a house has earned something by then.
TEST_F(BooksTest, AFriendsHelpCollectsWhatIsReadyAndElseNothing) {
  constexpr int house = 1, flowerShop = 57;
  struct {
    int building, secondsOver;
    bool isAtWork, brings;
  } cases[] = {{house, 100, false, true},
               {house, 5, false, false},
               {house, -100, false, false},
               {flowerShop, 100, false, false},
               {flowerShop, 100, true, true}};
  for (auto& [building, secondsOver, isAtWork, brings] : cases) {
    int64_t end = UnixTime() - secondsOver;
    player.entities = {{.sceneId = 7, .entityId = building}};
    player.readyBuildings[7] = {.sceneId = 7, .timeleft = end};
    player.productions.clear();
    if (isAtWork) player.productions[7] = {1, end};
    With(player, 2001).offered = {{"a key", 7}};
    std::string type = building == house ? "building" : "production";
    auto answer = Ask("Assistance\\UseAssistance",
                      fmt::format(R"({{"sceneId": 7, "entity_id": {}, "type": "{}", "assistKey": "a key"}})", building, type));
    EXPECT_EQ(answer.Find("awards") != nullptr, brings) << building << " " << secondsOver;
  }
}

// The player's own clock is a moment behind, and he may think the price over.
TEST_F(BooksTest, AWorkshopIsPaidForAlsoIfItHasJustBecomeReady) {
  Ask("Entity\\BuyEntity", cottage);
  auto skip = [](int cash) { return fmt::format(R"({{"type": "craft", "sceneId": 7, "cash": {}, "free_tutor": false}})", cash); };
  int64_t now = Clock::Now().time_since_epoch() / std::chrono::seconds(1);
  int later = tables.SpeedUpCost(SpeedUpCostType::craft, 3600);
  player.craft[7] = {{.endTime = now - 2}, {.endTime = now + 3600}};
  Ask("FlushTimer", skip(1));
  EXPECT_EQ(player.craft[7][1].endTime, now + 3600);
  Ask("FlushTimer", skip(later));
  EXPECT_EQ(player.craft[7][1].endTime, now);
  EXPECT_EQ(player.info.cash, 20 - 1 - later);
  Wait(60);
  EXPECT_NE(Refused("FlushTimer", skip(1)), "");
}

// He has paid in the last second. Whoever is still choosing whom to invite then has lost nothing but time.
TEST_F(BooksTest, AGuestMayComeLateButNotToAPartyThatIsLongOver) {
  const char *hire = R"({"eventId": 1, "type": "event"})", *invite = R"({"type": "event", "recipients": [2001], "adinfo": {"eventId": 1}})";
  auto& party = player.sections.Of<Parties>()[1];
  party.timeleft = UnixTime() - 5;
  Ask("HireBot", hire);
  EXPECT_EQ(party.friends.size(), 1u);
  Wait(60);
  EXPECT_NE(Refused("HireBot", hire), "");
  EXPECT_EQ(Refused("Request\\SendRequest", invite), "");
}

TEST_F(BooksTest, SomeRecipesHaveTheirTime) {
  constexpr int lemonade = 8, plankInAHurry = 12, bet = 803;
  player.info.level = 20;
  player.inventory[104] = 2;
  player.entities = {{.sceneId = 7, .entityId = 30}, {.sceneId = 8, .entityId = 31}};
  auto make = [](int recipe, int sceneId) { return fmt::format(R"({{"id": {}, "sceneId": {}}})", recipe, sceneId); };
  auto& summer = const_cast<DbCraftData&>(tables.Craft(lemonade));  // no recipe in the tables has a season today
  summer.dateStartString = "2027-05-01 00:00:00Z";
  summer.dateFinishString = "2027-08-31 23:59:59Z";
  EXPECT_NE(Refused("Craft\\CraftItem", make(lemonade, 8)), "");
  Clock::Hold(*ParseConfigDate("2027-06-15 12:00:00Z"));
  EXPECT_EQ(Refused("Craft\\CraftItem", make(lemonade, 8)), "");
  EXPECT_NE(Refused("Craft\\CraftItem", make(plankInAHurry, 7)), "");
  player.promotions.all[bet].state = "started";
  EXPECT_EQ(Refused("Craft\\CraftItem", make(plankInAHurry, 7)), "");
}

// What the store writes on a receipt, as the game hands it on.
static std::string Paid(const std::string& product, int order, std::optional<int> awardId = {}) {
  Json::Object receipt, call;
  receipt["productId"] = product;
  receipt["orderId"] = std::to_string(order);
  receipt["state"] = "paid";
  call["product_id"] = product;
  call["receipt"] = Json(receipt).Write();
  call["price"] = 1;
  call["currency"] = "USD";
  call["platform"] = "test";
  if (awardId) call["award_id"] = *awardId;
  return Json(call).Write();
}

TEST_F(BooksTest, ADailyOfferPaysEveryDayAndThenCanBeBoughtAnew) {
  constexpr int day = 24 * 3600, offer = 1;
  auto letters = [this] { return Ask("Encouragement\\GetEncouragements", "{}").Find("encouragements")->As<Json::Array>()->size(); };
  for (int round = 0; round < 2; ++round) {
    int cash = player.info.cash;
    Ask("Payment\\ProcessPayment", Paid("brimstead.daily.1", round));
    EXPECT_EQ(player.info.cash, cash + 20);
    for (int left = 6; left >= 0; --left) {
      Wait(day);
      Ask("PeriodAwards\\UpdateBoughtOffer", fmt::format(R"({{"offer_id": {}}})", offer));
      EXPECT_EQ(player.periodOffers.at(0).DaysLeft, left);
      EXPECT_EQ(letters(), size_t(7 * round + 7 - left));
      if (round == 1 && left == 3) break;
    }
    if (round == 1) {  // he stays away for the rest
      Wait(3 * day);
      Books(player, tables).CatchUp();
      EXPECT_EQ(letters(), 15u) << "with the town's parcel";
    }
    Ask("PeriodAwards\\GetState", "{}");
    EXPECT_TRUE(player.periodOffers.empty());
  }
}

TEST_F(BooksTest, ADailyOfferThatIsPaidForTwiceRunsTwiceAsLong) {
  Ask("Payment\\ProcessPayment", Paid("brimstead.daily.1", 1));
  auto next = player.periodOffers.at(0).NextAwardTimestamp;
  Wait(3600);
  Ask("Payment\\ProcessPayment", Paid("brimstead.daily.1", 2));
  ASSERT_EQ(player.periodOffers.size(), 1u);
  EXPECT_EQ(player.periodOffers[0].DaysLeft, 14);
  EXPECT_EQ(player.periodOffers[0].NextAwardTimestamp, next);
}

TEST_F(BooksTest, TheAlbumPaysForEveryStickerPageAndStageOnce) {
  auto ask = [](const char* name, int id) { return fmt::format(R"({{"{}": {}}})", name, id); };
  auto paste = [&](int sticker) { return Refused("Stickerbook\\PasteSticker", ask("stickerId", sticker)); };
  auto finishPage = [&] { return Refused("Stickerbook\\FinishCollection", ask("collectionId", 1)); };
  auto finishStage = [&](int stage) { return Refused("Stickerbook\\FinishStage", ask("stageId", stage)); };
  for (int landmark : {13, 3006, 99, 24}) player.entities.push_back({.sceneId = landmark, .entityId = landmark, .x = 50, .y = 94});
  Books(player, tables).CatchUp();
  for (int sticker : {1, 2, 3, 4}) EXPECT_EQ(paste(sticker), "");
  EXPECT_NE(paste(1), "") << "a second time";
  EXPECT_NE(paste(5), "") << "its building is missing";
  EXPECT_NE(finishPage(), "") << "a gap";
  EXPECT_NE(finishStage(1), "") << "40 points of 50";
  EXPECT_NE(Refused("Stickerbook\\AchieveSticker", ask("stickerId", 16)), "") << "its quest isn't complete";

  Books books(player, tables);
  EXPECT_EQ(StickersForBuilding(books, 25), std::vector{5});
  EXPECT_TRUE(StickersForBuilding(books, 25).empty());
  EXPECT_EQ(paste(5), "");
  int cash = player.info.cash;
  EXPECT_EQ(finishStage(1), "");
  EXPECT_EQ(player.info.cash, cash + 3);
  EXPECT_NE(finishStage(1), "");
  EXPECT_NE(finishStage(2), "") << "the points are spent";
  EXPECT_EQ(finishPage(), "");
  EXPECT_NE(finishPage(), "");

  player.quests.active.push_back({.id = 3044});
  EXPECT_EQ(Refused("Quest\\CompleteQuest", ask("quest_id", 3044)), "");
  EXPECT_EQ(paste(16), "") << "also if the player leaves before he is shown it";
}

TEST_F(BooksTest, WhatTheStoreSellsIsCreditedOnceAndCounted) {
  constexpr int chain = 811, gems = 820, house = 822, hamper = 806, battery = 10801;
  int cash = player.info.cash;
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.2", 1, gems));
  EXPECT_EQ(player.info.cash, cash + 90);
  EXPECT_EQ(player.promotions.awardsEver.at(gems), 1);
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.2", 1, gems));
  EXPECT_EQ(player.info.cash, cash + 90);
  EXPECT_NE(Refused("Payment\\ProcessPayment", Paid("brimstead.offer.2", 2, 829)), "") << "another award than was paid for";

  // A promotion that the store pays for ends with the payment.
  auto set = [&](int id, const char* state) {
    return Refused("Promotion\\PromotionState", fmt::format(R"({{"promotion_id": {}, "state": "{}"}})", id, state));
  };
  EXPECT_EQ(set(hamper, "started"), "");
  EXPECT_NE(set(hamper, "finished"), "");
  player.inventory[battery] = 20;
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.1", 3));
  EXPECT_EQ(player.inventory[battery], 22) << "what is paid for has room";
  EXPECT_EQ(set(hamper, "finished"), "");

  // An offer of a chain costs its price, and the chain goes on.
  std::string ask = fmt::format(R"({{"award_id": {}, "promotion_id": {}}})", house, chain);
  EXPECT_NE(Refused("GetAward", ask), "") << "the chain hasn't begun";
  EXPECT_EQ(set(chain, "started"), "");
  cash = player.info.cash;
  Ask("GetAward", ask);
  EXPECT_EQ(player.info.cash, cash - 45);
  EXPECT_EQ(player.inventory[10904], 1);
  EXPECT_EQ(player.promotions.all[chain].state, "started");
  EXPECT_NE(Refused("GetAward", ask), "") << "only once";
  EXPECT_NE(Refused("GetAward", R"({"award_id": 823})"), "") << "an award without limits is the server's own";
}

TEST_F(BooksTest, AFriendsHelpComesToNothingWhereNothingIsMade) {
  constexpr int sawmill = 600;
  auto& marlow = Neighbour::All().front();
  player.entities = {{.sceneId = 7, .entityId = sawmill}};
  player.readyBuildings[7] = {.sceneId = 7, .timeleft = 0};  // finished long ago
  With(player, marlow.id).offered = {{"a", 7}};
  EXPECT_EQ(Refused("Assistance\\UseAssistance", R"({"sceneId": 7, "entity_id": 600, "type": "production", "assistKey": "a"})"), "");
  EXPECT_TRUE(With(player, marlow.id).offered.empty());
}

TEST_F(BooksTest, EachEighthOrderOfTheCaptainBringsTheNextRareThing) {
  constexpr int pearl = 121, rareThings[] = {122, 123, 124};
  player.info.level = 10;
  for (int order = 1; order <= 40; ++order) {
    Ask("SeaJourneys\\GiveQuest", R"({"slot_id": 0, "stage_id": 0, "quest_id": 0})");
    player.inventory[pearl] = 10;
    bool isTaken = order % 8 == 0 && order > 8;  // the first one is sent back
    Ask(isTaken ? "SeaJourneys\\CompleteQuest" : "SeaJourneys\\RemoveQuest", R"({"slot_id": 0})");
    Wait(1200);
  }
  for (int thing : rareThings) EXPECT_EQ(player.inventory[thing], thing == rareThings[0] ? 2 : 1) << thing;
}

TEST_F(BooksTest, CitizensPayWellForSixFavoursADay) {
  player.info.level = 16;
  auto coins = [this] {
    auto answer = Ask("Regular\\GiveQuest", R"({"get_timed": false, "character": "builder", "phrases_id": 0})");
    auto& quest = *ObjectIn(answer, "quest");
    for (auto* task : Books(player, tables).RunningTasks()) task->Collect(task->need);
    Ask("Regular\\CompleteQuest", fmt::format(R"({{"unique_id": {}}})", Member<int>(quest, "unique_id")));
    return Member<int>(*quest.Find("awards")->As<Json::Array>()->front().As<Json::Object>(), "count");
  };
  int much = coins();
  for (int favour = 2; favour <= 6; ++favour) EXPECT_EQ(coins(), much);
  EXPECT_LT(coins(), much / 4);
  Wait(86400);
  EXPECT_EQ(coins(), much);
}

TEST_F(BooksTest, GemDaysSellMoreThanEveryOtherDay) {
  constexpr int gemDays = 817;
  std::map<int, int> onOtherDays;
  for (auto& group : tables.Of<DbBankAndroid>().cash.rates.groups) {
    for (auto& rate : group.rates) onOtherDays[rate.id] = Prices::BankPack(rate.basePack, rate.discount);
  }
  auto* offers = ObjectIn(tables.Promotions().at(gemDays), "parameters")->Find("offers")->As<Json::Array>();
  for (auto& json : *offers) {
    auto& offer = *json.As<Json::Object>();
    int usual = onOtherDays.at(NeededMember<int>(offer, "id")),
        gems = tables.Action(NeededMember<int>(offer, "actionId")).awards.at(0).count;
    EXPECT_EQ(NeededMember<int>(offer, "oldCount"), usual);
    EXPECT_EQ(NeededMember<int>(offer, "benefitTextValue"), gems * 100 / usual - 100);
  }
}

TEST_F(BooksTest, APurchaseIsNotCreditedAgainInTheOtherCity) {
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.2", 1));
  Ask("AttachProfile", R"({"bindRemote": true, "networkId": 0, "socialId": "old brimstead"})");
  Books books(player, tables);
  MoveToOtherCity(books);
  int cash = player.info.cash;
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.2", 1));
  EXPECT_EQ(player.info.cash, cash);
}
