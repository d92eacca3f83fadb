#include <gmock/gmock.h>

#include "game/city/entities/ConsumersManager.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;

// Two who wait for the same thing.
class NeedsTest : public Town {
 protected:
  struct Wish : IConsumer {
    std::vector<NeededItem> items;
    std::vector<NeededProduction> productions;

    const std::vector<NeededItem>& NeededItems() const override { return items; }
    const std::vector<NeededProduction>& NeededProductions() const override { return productions; }
  };
};

TEST_F(NeedsTest, WhatManyNeedIsAddedUp) {
  auto& needs = *ConsumersManager::Current();
  int told = 0;
  needs.OnNeedsUpdated.On(this, [&told] { ++told; });
  Wish quest, bingo;
  quest.items = {{ItemResource(7, 5), CashSpendType::NotSpecified, 9000}};
  bingo.items = {{ItemResource(7, 6), CashSpendType::RandomBingo, 9001}};
  bingo.productions = {{3, 1}};
  needs.AddConsumers({&quest, &bingo, &quest});
  EXPECT_EQ(told, 1);
  EXPECT_EQ(needs.GetNeededItemCount(7), 5 + 6 - 8);  // eight are there
  EXPECT_EQ(needs.GetNeededItemCount(404), 0);
  auto named = needs.GetNeededItems(7);
  ASSERT_EQ(named.size(), 2u);
  EXPECT_EQ(named[0].questId, 9000);

  Entity& mill = Find(8);
  EXPECT_EQ(needs.NeedsFulfilledBy(mill, false).productions.size(), 1u);
  EXPECT_FALSE(needs.NeedsFulfilledBy(Place(103, {30, 30}), false).IsAny());

  bingo.items.clear();
  bingo.OnNeedsUpdated.Raise();
  EXPECT_EQ(told, 2);
  EXPECT_FALSE(needs.IsWaitingForItem(7));
  needs.RemoveConsumers({&quest, &bingo});
  EXPECT_EQ(needs.GetNeededItemCount(7), 0);
}

// The first rule that decides gives the answer.
TEST_F(NeedsTest, EachRuleCanKeepABuildingLocked) {
  const DbEntity record = [] {
    DbEntity plain;
    plain.id = 9000;
    plain.model = "house";
    plain.buildingType = BuildingType::Simple;
    return plain;
  }();
  auto isUnlocked = [&](auto change, bool checkPopulation = false) {
    EntityData data(record, EntityType::Building, 0);
    change(data);
    return Registry().IsEntityUnlocked(data, checkPopulation);
  };
  EXPECT_TRUE(isUnlocked([](EntityData&) {}));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.mapData.isLocked = true; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.buildingData->upgradesFrom = 4; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.needLocation = "valley"; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.level = 2; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.level = 2, data.unlockData.needBuilding = 1; }));
  EXPECT_TRUE(isUnlocked([](EntityData& data) { data.unlockData.needBuilding = 1, data.unlockData.quest = 9009; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.quest = 9009; }));
  auto wantsPeople = [](EntityData& data) { data.unlockData.needPopulation = 11; };  // ten live here
  EXPECT_TRUE(isUnlocked(wantsPeople));
  EXPECT_FALSE(isUnlocked(wantsPeople, true));

  int heard = 0;
  Registry().ObserveEntityUnlocked(4).On(this, [&heard] { ++heard; });
  EXPECT_EQ(heard, 0);
  Registry().ForceEntityUnlock(4);
  Registry().ForceEntityUnlock(4);
  EXPECT_EQ(heard, 1);
}
