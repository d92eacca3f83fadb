/*
 * Makes calls on a player's books and checks what they leave in him: records of features, energy,
 * awards and times. A test sets his fields by hand, calls through Ask or Refused, and reads the
 * same player again. Refused gives the reason as text, which is empty when the call goes through.
 * Wait moves the clock, also backwards, and a Ping after it lets the books catch up before the
 * fields are read.
 */
#include <unistd.h>

#include "engine/base/Digest.h"
#include "engine/files/Files.h"
#include "practice/Players.h"
#include "tests/practice/support/Bookkeeping.h"

using BooksTest = Bookkeeping;

namespace {

// A feature's record needs the name of its section and a Describe that names its fields. The same
// Describe serves for reading {"thrown": 4} and for writing {"thrown":5}.
struct Balls {
  static constexpr const char* section = "balls";
  int thrown = 1;

  template <class Fields>
  void Describe(Fields& f) {
    f("thrown", thrown);
  }
};

// Of 3 films none is left, and the timer says when that ends. Doubled braces are fmt's way to
// write a single one.
std::string NoFilmBefore(int64_t time) {
  return fmt::format(R"({{"energy": {{"settings": {{"count": 3, "timeout": 3600}}, "current_ads": {{"count": 0, "timer": {}}}}}}})", time);
}

constexpr const char* watchFilm = R"({"provider": 1, "transaction_id": "", "placement": 2})";
constexpr const char* start = R"({"first_init": "1", "version": "1", "device_type": 1, "device_model": "", "device_os": "",
                                  "social_data": {"timezone": 0, "language": "en"}})";

}  // namespace

TEST_F(BooksTest, AFeatureKeepsARecordOfItsOwn) {
  player.sections.Read("balls", Json::Parse(R"({"thrown": 4})"));
  // The copy must have records of its own: the increase below makes 5 in player, while before
  // stays at 4.
  Player before = player;
  ++player.sections.Of<Balls>().thrown;
  EXPECT_EQ(before.sections.Of<Balls>().thrown, 4) << "a refused call has changed nothing";
  EXPECT_EQ(Books(player, tables).Profile().Find("balls")->Write(), R"({"thrown":5})");
  // A player for whom nothing was read gets the record's default, 1.
  EXPECT_EQ(Player().sections.Of<Balls>().thrown, 1);
}

// As the server wrote it before its features kept records of their own.
TEST_F(BooksTest, WhatAnOldFileSaysStillHolds) {
  auto folder = std::filesystem::temp_directory_path() / fmt::format("brimstead-books-{}", getpid());
  std::string sections = fmt::format(R"("showAd": {}, "events": {{"1": {{"timeleft": {}, "friends": [2001]}}}},
                                        "skins": [{{"id": 3, "count": 1, "used": [], "isNew": true}}])",
                                     NoFilmBefore(UnixTime() + 600), UnixTime() + 600);
  // Players finds a save by the SHA-1 of the player's id in hex, so the file must bear that name.
  std::string name = Digest::Hex(Digest::Sha1("somebody")) + ".json";
  Files::Write(folder / name, R"({"player": {"player_id": 7, "cash": 20}, )" + sections + "}");
  // The player is copied into the fixture, so the temporary Players and the folder may go before
  // the calls are made.
  player = Players(folder, "").Of("somebody");
  std::filesystem::remove_all(folder);
  EXPECT_NE(Refused("ShowAd", watchFilm), "") << "he has seen them all";
  EXPECT_EQ(Refused("HireBot", R"({"eventId": 1, "type": "event"})"), "");
  EXPECT_EQ(Refused("Skins\\RemoveFlagNew", R"({"skin_id": 3})"), "");

  Json written = WritePlayer(player);
  // 2001 was in the old file, and the bot hired above is the second friend.
  EXPECT_EQ(ObjectIn(*written.As<Json::Object>(), "events")->Find("1")->As<Json::Object>()->Find("friends")->As<Json::Array>()->size(), 2u);
  EXPECT_EQ(written.As<Json::Object>()->Find("skins")->Write(), R"([{"id":3,"count":1,"used":[],"isNew":false}])");
}

// The game leaves it out. What the server went on counting with would end the session.
TEST_F(BooksTest, WhatTheTablesNoLongerKnowIsForgotten) {
  // Item 99999 is in no table. The same two quests, one open and one finished, are put among the
  // sea orders and into a promotion slot; a gift and a wish name the item too.
  constexpr const char* order =
      R"({"quests": [{"id": 1, "slot_id": 0, "exercises": [{"type": "CollectItems", "parameters": {"item_id": 99999}}]},
                     {"id": 2, "slot_id": 1, "exercises": [{"type": "CollectItems", "parameters": {"item_id": 99999}}],
                      "state": {"name": "Finished", "time": 1}}]})";
  player.sections.Read("seaOrders", Json::Parse(order));
  player.sections.Read("promotionSlots", Json::Parse(fmt::format(R"({{"all": {{"812": {}}}}})", order)));
  player.sections.Read("gifts", Json::Parse(R"({"waiting": [{"id": 1, "things": [{"type": "item", "itemId": 99999, "count": 1}]}]})"));
  player.sections.Read("mailbox",
                       Json::Parse(fmt::format(R"({{"wishes": [{{"id": 1, "who": 2001, "itemId": 99999, "time": {}}}]}})", UnixTime())));
  Books books(player, tables);
  books.CatchUp();
  books.Profile();
  // Searching the whole written text finds the item wherever it was left behind, and the message
  // then shows the save.
  EXPECT_EQ(WritePlayer(player).Write().find("99999"), std::string::npos) << WritePlayer(player).Write();
}

TEST_F(BooksTest, ANewStartDoesntBringTheSameLuckAgain) {
  player.entities = {{.sceneId = 1, .entityId = 376}};
  player.readyBuildings[1] = {.sceneId = 1};
  auto turns = [this] {
    std::vector<int> sectors;
    for (int i = 0; i < 5; ++i) sectors.push_back(Member<int>(Ask("LuckyWheel\\SpinWheel", R"({"spin_method": "cash"})"), "sector_id"));
    return sectors;
  };
  // The luck is part of the player. Putting this copy back must bring the same five sectors, while
  // going on from after must bring others.
  Player before = player;
  auto first = turns();
  Player after = std::exchange(player, before);
  EXPECT_EQ(turns(), first) << "it lies in the books alone";
  player = after;
  // The spins are paid in cash, so the purse is filled before five more.
  player.info.cash = 20;
  EXPECT_NE(turns(), first);
}

TEST_F(BooksTest, EnergyComesBackAStepAtATime) {
  int most = tables.Level(1).maxEnergy;
  Ask("Ping", "{}");
  player.info.energies.basic.energy = most - 3;
  int step = player.info.energies.basic.recoveryTime;
  // Two and a half steps bring back two points, and the half step stays in deltaTime. With a step
  // of 300 seconds, 750 pass: energy goes from most - 3 to most - 1, and 150 remain.
  Wait(step * 5 / 2);
  Ask("Ping", "{}");
  EXPECT_EQ(player.info.energies.basic.energy, most - 1);
  EXPECT_EQ(player.info.energies.basic.deltaTime, step / 2);
  // A hundred steps would bring far more than is missing, but energy stops at most.
  Wait(100 * step);
  Ask("Ping", "{}");
  EXPECT_EQ(player.info.energies.basic.energy, most);
}

// The player's clock, by which all of this is counted, may be wrong for a while.
TEST_F(BooksTest, AClockSetBackTakesNothing) {
  Ask("Ping", "{}");
  // Takes three points and remembers what is left, so that there is room for energy to come back.
  int energy = player.info.energies.basic.energy -= 3;
  player.sections.Read("showAd", Json::Parse(NoFilmBefore(UnixTime() + 60)));
  Wait(-24 * 3600);
  Ask("Ping", "{}");
  EXPECT_EQ(player.info.energies.basic.energy, energy);
  // The clock is still 24 - 2 = 22 hours behind. Energy must grow again all the same, and the
  // film, whose timer now lies more than 22 hours ahead, must not be refused.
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
  // Counted from the hour at which he collected, the rent would be due 3600 seconds later than
  // this. One production time by the right clock must be enough.
  Wait(tables.Entity(1).productionTime);
  EXPECT_EQ(Refused("Building\\ClickBuilding", collect), "");
}

TEST_F(BooksTest, WinterComesByTheCalendar) {
  Ask("Initialize", start);
  EXPECT_TRUE(player.info.isWinter);
  Wait(-200 * 86400);
  Ask("Initialize", start);
  EXPECT_FALSE(player.info.isWinter);
}

TEST_F(BooksTest, ThePlayerComesInThoughTheTablesHaveBecomeSmaller) {
  player.info.level = 99;
  // The tables know neither the item nor the skin. The cash behind them must still be paid, which
  // is why 2 more are expected below.
  player.waitingAwards = {ItemResource(99999, 1), SkinResource(99999, 1), {AwardType::cash, 2}};
  player.needsOfQuests[99999] = 1;
  player.sections.Read("friendship", Json::Parse(R"({"plans": [{"time": 1, "who": 1, "deed": "give"}]})"));
  int cash = player.info.cash;
  EXPECT_EQ(Refused("Initialize", start), "");
  EXPECT_EQ(player.info.cash, cash + 2);
}

TEST_F(BooksTest, ANewLevelBringsItsAwardsAndAllEnergy) {
  Books books(player, tables);
  int cash = player.info.cash;
  player.info.level = 2;
  player.info.energies.basic.energy = 0;
  // What level 2 asks for, and 3 more: the player reaches level 3 with 3 points on it. Energy was
  // set to 0 before, so that the filling up shows.
  books.Give({AwardType::experience, tables.Level(2).totalExpToNextLevel + 3});
  EXPECT_EQ(player.info.level, 3);
  EXPECT_EQ(player.info.experienceOnLevel, 3);
  EXPECT_EQ(player.info.energies.basic.energy, tables.Level(3).maxEnergy);
  EXPECT_GT(player.info.cash, cash);
}

// In the game, energy fills up when the stars land.
TEST_F(BooksTest, WhatIsSpentWhileTheStarsOfANewLevelFlyComesBack) {
  player.entities = {{.sceneId = 7, .entityId = 1}, {.sceneId = 8, .entityId = 1}, {.sceneId = 9, .entityId = 1}};
  for (int house : {7, 8, 9}) player.readyBuildings[house] = {.sceneId = house};
  auto collect = [this](int house) { Ask("Building\\ClickBuilding", fmt::format(R"({{"sceneId": {}, "bonus": 0}})", house)); };
  // One point short of level 2, so collecting from the first house brings the new level.
  player.info.experienceOnLevel = tables.Level(1).totalExpToNextLevel - 1;
  int most = tables.Level(2).maxEnergy;
  collect(7);
  ASSERT_EQ(player.info.level, 2);
  // Collecting costs a point of energy. Right after the new level it comes back; 20 seconds later
  // the third house's point stays spent.
  collect(8);
  EXPECT_EQ(player.info.energies.basic.energy, most);
  Wait(20);
  collect(9);
  EXPECT_EQ(player.info.energies.basic.energy, most - 1);
}

TEST_F(BooksTest, RefusesWhatCantBe) {
  // This purchase goes through and puts the cottage at scene id 7, on which several cases below
  // rest; scene id 8 stays empty. Without cash, the bank must refuse as well.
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
      {"SetCityName", R"({"name": []})"},
      {"SetCityName", R"({"name": "Ada", "color": "red"})"},
      {"SetCityName", "{}"},
      {"SaveNeedItems", R"({"category": "quest", "items": {"x": 1}})"},
      {"Building\\Steal", "{}"},
  };
  for (auto& [method, data] : cases) EXPECT_NE(Refused(method, data), "") << method << ' ' << data;
}
