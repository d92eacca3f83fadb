/*
 * Checks what the city knows about wishes: how the needs of several consumers are added up, in
 * whose name spent gems are reported, and which rules keep a building locked. Consumers are handed
 * to the ConsumersManager by address and tell it of changes through their OnNeedsUpdated event.
 * They live on the stack of a test, so a test removes them before it ends. The rules are tried on
 * the Registry with entity data that differs from an unlocked building in a few fields.
 */
#include <gmock/gmock.h>

#include "game/city/entities/ConsumersManager.h"
#include "game/city/entities/SpeedUp.h"
#include "game/rules/records/DbEntity.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;

// Two who wait for the same thing.
class NeedsTest : public Town {
 protected:
  // The lists are public and can be changed at any time, but nothing notices that by itself:
  // whoever changes them has to raise OnNeedsUpdated.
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
  // The quest is in the list twice and still counts once; otherwise the need for item 7 would be 5
  // + 5 + 6 - 8 = 8 instead of 3. The whole list causes one notification.
  needs.AddConsumers({&quest, &bingo, &quest});
  EXPECT_EQ(told, 1);
  EXPECT_EQ(needs.GetNeededItemCount(7), 5 + 6 - 8);  // eight are there
  EXPECT_EQ(needs.GetNeededItemCount(404), 0);
  // Unlike the count, this keeps the wishes apart: one entry for each consumer, the quest's first.
  auto named = needs.GetNeededItems(7);
  ASSERT_EQ(named.size(), 2u);
  EXPECT_EQ(named[0].questId, 9000);

  Entity& mill = Find(8);
  // The building with scene id 8 is of kind 3 and can make product 1, which the bingo waits for.
  // The decor placed below fulfils nothing.
  EXPECT_EQ(needs.NeedsFulfilledBy(mill, false).productions.size(), 1u);
  EXPECT_FALSE(needs.NeedsFulfilledBy(Place(103, {30, 30}), false).IsAny());

  bingo.items.clear();
  bingo.OnNeedsUpdated.Raise();
  EXPECT_EQ(told, 2);
  // The quest still wants five, but with the bingo's six gone the eight in stock cover it.
  EXPECT_FALSE(needs.IsWaitingForItem(7));
  needs.RemoveConsumers({&quest, &bingo});
  EXPECT_EQ(needs.GetNeededItemCount(7), 0);
}

TEST_F(NeedsTest, GemsSpentOnWhatSomebodyWaitsForAreToldInHisName) {
  Wish quest, bingo;
  quest.productions = {{.entityId = 3, .productionId = 1, .cashSpendType = CashSpendType::Regular, .questId = 9000}};
  bingo.productions = {{.entityId = 3, .productionId = 1, .cashSpendType = CashSpendType::RandomBingo, .questId = 9001}};
  ConsumersManager::Current()->AddConsumers({&quest, &bingo});
  // Forgets what was reported before, so that the lines below come from the two purchases.
  lines.clear();
  ISpeedUp::Create(Find(8))->TryToSpeedUp(PayConfirmType::IgnoreConfirm);  // 50 seconds of product 1
  ISpeedUp::Create(Find(1))->TryToSpeedUp(PayConfirmType::IgnoreConfirm);  // a house, for which nobody waits
  TellAll();
  std::string told;
  // Joins the matching lines, so that one comparison checks their number, order and content. The
  // purchase for the house must not add a third.
  for (auto& line : lines)
    if (line.starts_with("Statistics\\QuestCashSpend")) told += line + "\n";
  // One payment of 5 is reported for both who wait. The second line has duplicates set to 1, so
  // the sum can be counted once. The value of type_quest differs with the cashSpendType of the
  // wish.
  EXPECT_EQ(
      told,
      R"(Statistics\QuestCashSpend {"promotion_id":0,"quest_id":9000,"exercise_id":0,"cash_spend_type":"buildingSpeedUp","item_id":0,)"
      R"("building_id":3,"booster_id":0,"cash":5,"level":1,"duplicates":0,"type_quest":3})"
      "\n"
      R"(Statistics\QuestCashSpend {"promotion_id":0,"quest_id":9001,"exercise_id":0,"cash_spend_type":"buildingSpeedUp","item_id":0,)"
      R"("building_id":3,"booster_id":0,"cash":5,"level":1,"duplicates":1,"type_quest":1})"
      "\n");
  ConsumersManager::Current()->RemoveConsumers({&quest, &bingo});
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
  // Builds fresh data for each question, so a change made for one rule can't influence the next.
  auto isUnlocked = [&](auto change, bool checkPopulation = false) {
    EntityData data(record, EntityType::Building, 0);
    change(data);
    return Registry().IsEntityUnlocked(data, checkPopulation);
  };
  // The unchanged record is unlocked, so a refusal below comes from the change made there.
  EXPECT_TRUE(isUnlocked([](EntityData&) {}));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.mapData.isLocked = true; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.buildingData->upgradesFrom = 4; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.needLocation = "valley"; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.needLocation = "atlantis"; })) << "which the tables don't have";
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.level = 2; }));
  // The level is decided before the building: level 2 is missing, and owning building 1 doesn't
  // help.
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.level = 2, data.unlockData.needBuilding = 1; }));
  // Here the building decides before the quest. Quest 9009 alone would keep it locked, as the next
  // check shows.
  EXPECT_TRUE(isUnlocked([](EntityData& data) { data.unlockData.needBuilding = 1, data.unlockData.quest = 9009; }));
  EXPECT_FALSE(isUnlocked([](EntityData& data) { data.unlockData.quest = 9009; }));
  auto wantsPeople = [](EntityData& data) { data.unlockData.needPopulation = 11; };  // ten live here
  EXPECT_TRUE(isUnlocked(wantsPeople));
  // Ten of eleven people are too few, but that counts only if the caller asks for the population
  // to be checked.
  EXPECT_FALSE(isUnlocked(wantsPeople, true));

  int heard = 0;
  // Subscribing tells nothing by itself, and unlocking the same kind a second time is no news.
  Registry().ObserveEntityUnlocked(4).On(this, [&heard] { ++heard; });
  EXPECT_EQ(heard, 0);
  Registry().ForceEntityUnlock(4);
  Registry().ForceEntityUnlock(4);
  EXPECT_EQ(heard, 1);
}
