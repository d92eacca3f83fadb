/*
 * Opens a location when level and story allow it, and clears away one whose time is over. Opening
 * adds the location's things to the player's entities and sends the same number in the answer, and
 * it works once.
 */
#include "tests/practice/support/Bookkeeping.h"

using LocationsTest = Bookkeeping;

TEST_F(LocationsTest, ANewLocationBringsItsThingsOnce) {
  player.entities = {{.sceneId = 50, .entityId = 1}};
  player.info.level = 1;
  EXPECT_FALSE(*Ask("OpenLocation", R"({"location": "valley"})").Find("success")->AsBool()) << "too early";
  EXPECT_EQ(player.entities.size(), 1);
  player.info.level = 12;
  player.quests.active.push_back({.id = 3080, .state = 0});  // its story has been offered
  auto answer = Ask("OpenLocation", R"({"location": "valley"})");
  // Points into the answer, which therefore has to be kept in a variable.
  auto* entities = answer.Find("entities")->As<Json::Object>();
  EXPECT_EQ(player.entities.size(), 1 + entities->size());
  EXPECT_GT(player.entities[1].sceneId, 50 + 100) << "the next numbers belong to what the player is placing right now";
  EXPECT_FALSE(*Ask("OpenLocation", R"({"location": "valley"})").Find("success")->AsBool());
  EXPECT_EQ(Refused("GoToLocation", R"({"location": "valley"})"), "");
  EXPECT_NE(Refused("GoToLocation", R"({"location": "dunes"})"), "");
}

TEST_F(LocationsTest, WhatNobodyKnowsAnyMoreGoesWithItsLocation) {
  player.entities = {{.sceneId = 50, .entityId = 99999, .location = "ruins"}};
  // The end lies one second after 1970 began, so the first CatchUp removes the place with its
  // building, though the tables don't know number 99999.
  player.locations["ruins"] = Json::Parse(R"({"isOpen": true, "removeAt": 1})");
  Books(player, tables).CatchUp();
  EXPECT_TRUE(player.entities.empty());
}
