/*
 * Buys, stores, places and finishes buildings, and checks which ground is open, that a payment
 * can't be negative, and how a service changes the room for people. Requests go in as the game
 * writes them, while the player is filled by hand where a state would take long to reach. Refused
 * also carries out what it doesn't refuse, so accepted requests leave their mark on later ones.
 */
#include "game/rules/LandIds.h"
#include "tests/practice/support/Bookkeeping.h"

using EntitiesTest = Bookkeeping;

TEST_F(EntitiesTest, ThingsStandOnlyOnOpenGround) {
  // The defaults make a request that is fine, so a case names just what is different about it.
  // Doubled braces are how fmt writes a single one.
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
  // With the city empty no standing house can be in the way, and the same request passes once its
  // piece of land is owned.
  player.entities.clear();
  player.expansions.push_back(LandIds::IdAt(54, 102, "def"));
  EXPECT_EQ(Refused("Entity\\BuyEntity", beyondTheRopes), "");
}

// The developers' shop has it, too.
TEST_F(EntitiesTest, WhatCanOnlyBeWonCostsNothing) {
  player.info.level = 20;
  Ask("Entity\\BuyEntity",
      R"({"entityId": 174, "sceneId": 7, "x": 50, "y": 94, "dir": "se", "stored": true, "enable": true, "location": "def"})");
  EXPECT_THROW(Books(player, tables).Pay({AwardType::cash, -5}), Refusal);
}

// The post office makes room for people while it stands in the city, finished.
TEST_F(EntitiesTest, ServicesMakeRoomForPeople) {
  constexpr int postOffice = 15;
  player.info.level = 20;
  player.info.money = 100'000;
  // value() throws if the table gives this building no room, so the test can't pass by comparing
  // equal numbers.
  int before = player.info.maxPopulation, room = tables.Entity(postOffice).maxPopulationInc.value();
  auto save = [&](bool stored) {
    Ask("Entity\\SaveEntity",
        fmt::format(R"({{"entityId": {}, "sceneId": 7, "x": 50, "y": 94, "dir": "se", "stored": {}, "location": "def"}})", postOffice,
                    stored));
  };
  player.entities.push_back({.sceneId = 7, .entityId = postOffice, .x = 50, .y = 94});
  // All its steps are done but it isn't finished, so it adds no room until FinishBuilding.
  player.notReadyBuildings[7] = {.sceneId = 7, .currentBuildStep = tables.Entity(postOffice).buildingSteps};
  EXPECT_EQ(player.info.maxPopulation, before);
  Ask("Building\\FinishBuilding", R"({"sceneId": 7})");
  EXPECT_EQ(player.info.maxPopulation, before + room);
  // Storing takes off exactly what finishing added, and placing it again brings it back once;
  // otherwise moving it in and out would let the limit drift.
  save(true);
  EXPECT_EQ(player.info.maxPopulation, before);
  save(false);
  EXPECT_EQ(player.info.maxPopulation, before + room);
  // The new house begins one field further on both axes, so it is the ground the two cover that
  // collides, not equal coordinates.
  player.entities.push_back({.sceneId = 8, .entityId = 1, .x = 55, .y = 94});
  EXPECT_NE(Refused("Entity\\BuyEntity",
                    R"({"entityId": 1, "sceneId": 9, "x": 56, "y": 95, "dir": "se", "stored": false, "enable": true, "location": "def"})"),
            "")
      << "a house stands there";
}
