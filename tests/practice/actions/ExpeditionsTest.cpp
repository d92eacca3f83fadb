/*
 * Opens an expedition, clears an obstacle there in two blows and comes back later. The obstacle's
 * health is both its price in energy and the number of shares its coins are paid in. A place opens
 * after the right quests and in its turn, and can be entered again for a limited time.
 */
#include "tests/practice/support/Bookkeeping.h"

using ExpeditionsTest = Bookkeeping;

TEST_F(ExpeditionsTest, WhatLiesInAnObstacleComesBitByBit) {
  player.info.level = 18;
  player.info.energies.expedition.energy = 8;
  player.quests.complete = {3049, 3106};
  Ask("OpenLocation", R"({"location": "UFO01"})");
  auto clear = [heap = player.entities[0].sceneId](int energy) {
    return fmt::format(R"({{"sceneId": {}, "energyCount": {}, "locationName": "UFO01"}})", heap, energy);
  };
  EXPECT_FALSE(*Ask("OpenLocation", R"({"location": "UFO02"})").Find("success")->AsBool()) << "its turn hasn't come";
  auto& luggage = *player.entities[0].adInfo;
  // Copied before the first blow, because the blows change what the player and the obstacle hold.
  int health = *luggage.health, money = player.info.money, inIt = luggage.destroyBonus[0].count;
  EXPECT_NE(Refused("Entity\\DamageEntity", clear(health + 1)), "");
  Ask("Entity\\DamageEntity", clear(1));
  EXPECT_EQ(player.info.money, money + inIt / health);
  Ask("Entity\\DamageEntity", clear(health - 1));
  // The last blow also pays what the division left over: 10 coins in 3 health give 3 for the first
  // blow and 7 for the other two.
  EXPECT_EQ(player.info.money, money + inIt);
  // The blow that asked for more than the health was refused before it took energy.
  EXPECT_EQ(player.info.energies.expedition.energy, 8 - health);
  EXPECT_NE(Refused("Entity\\DamageEntity", clear(1)), "");

  Ask("CloseLocation", R"({"locationName": "UFO01"})");
  EXPECT_EQ(Refused("GoToLocation", R"({"location": "UFO01"})"), "");
  Wait(25 * 3600);
  EXPECT_NE(Refused("GoToLocation", R"({"location": "UFO01"})"), "");
}
