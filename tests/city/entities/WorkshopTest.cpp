/*
 * Covers the workshop's queue, the skins of buildings, the order of the warehouse and the search
 * for entities, all on a profile of their own. A queue serves its slots one after the other, and a
 * slot goes from InQueue through Prepare and InProgress to Complete. The tests read the whole
 * queue as a list of slot types and compare it after each action. ComeBack is used where the
 * result has to outlive the session; entities are looked up again after it.
 */
#include <gmock/gmock.h>

#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/EntitySearchEngine.h"
#include "game/city/entities/SkinsController.h"
#include "game/config/CraftData.h"
#include "game/features/warehouse/WarehouseWindow.h"
#include "game/rules/records/DbSkins.h"
#include "tests/city/support/Town.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using namespace std::chrono_literals;
using enum ProductionSlotStateType;

namespace {

constexpr int workshop = 30, plank = 9001, plankItem = 10;  // a plank takes a minute

class WorkshopTest : public Town {
 protected:
  WorkshopTest() : Town("tests/city/wardrobe.json") { TellAll(); }

  // Asks for the slots by index up to SlotsCount, so the place in the list is the slot number that
  // looting and LeftAt use.
  static std::vector<ProductionSlotStateType> Slots(const ProductionQueueState& queue) {
    std::vector<ProductionSlotStateType> types;
    for (int i = 0; i < queue.SlotsCount(); ++i) types.push_back(queue.GetSlotState(i)->type);
    return types;
  }
  // The slot must have an end time, since the optional is read without a check. A slot that waits
  // in the queue can have one too.
  static double LeftAt(const ProductionQueueState& queue, int slot) {
    return double((*queue.GetSlotState(slot)->endTime - Clock::Now()) / 1s);
  }
  int Planks() { return profile->inventory->GetItemCount(plankItem); }
};

TEST_F(WorkshopTest, BenchesAreServedOneAfterTheOther) {
  auto& recipe = *DataBaseController::Instance().GetCraftData(plank);
  // A pointer, because the workshop has to be looked up again after ComeBack.
  auto* shop = &Find<CraftEntity>(workshop);
  shop->TryToBuySlot();
  shop->TryToBuySlot();  // it has all of them now
  // One slot for 4 was bought; the second attempt costs nothing.
  EXPECT_EQ(profile->currencyManager->GetCurrencyCount(AwardType::cash), 20 - 4);
  TellAll();
  EXPECT_THAT(lines, Contains(HasSubstr(R"("buyProductionSlot","item_id":0,"building_id":9010,"booster_id":0,"cash":4)")));
  int begun = 0;
  profile->eventManager->OnCraftStart.On(this, [&](int) { ++begun; });
  for (int i = 0; i < 4; ++i) shop->TryToCraft(recipe);  // one more than there are benches
  EXPECT_EQ(begun, 3) << "a quest counts what waits for a bench, too: the player may be away when its turn comes";
  // The fourth plank found no bench and was not paid for: three times 10.
  EXPECT_EQ(Money(), 1000 - 3 * 10);
  EXPECT_THAT(Slots(*shop->Queue()), ElementsAre(Prepare, InQueue, InQueue));
  Run(2);
  shop->TryToSpeedUp();
  // Finishing the first slot starts the second within the same call, without waiting for a frame.
  EXPECT_THAT(Slots(*shop->Queue()), ElementsAre(Complete, Prepare, InQueue));
  Run(2);
  EXPECT_THAT(Slots(*shop->Queue()), ElementsAre(Complete, InProgress, InQueue));
  // The end of a waiting slot includes the work before it: 60 seconds of the second plank and 60
  // of its own.
  EXPECT_NEAR(LeftAt(*shop->Queue(), 2), 120, 1);

  ComeBack();
  shop = &Find<CraftEntity>(workshop);
  EXPECT_EQ(shop->ProductionSlotsCount(), 3);
  EXPECT_THAT(Slots(*shop->Queue()), ElementsAre(Complete, InProgress, InQueue));
  EXPECT_NEAR(LeftAt(*shop->Queue(), 2), 120, 3);
  Clock::Move(1h);  // the player is away, and no frame runs
  // A single frame has to catch up with the whole hour: it ends the second plank and also starts
  // and ends the third.
  Run(0.1);
  EXPECT_THAT(Slots(*shop->Queue()), ElementsAre(Complete, Complete, Complete));
  // Going from the last slot down keeps the remaining numbers right even if a looted slot leaves
  // the queue. value() throws if a slot has nothing to give.
  for (int slot = 2; slot >= 0; --slot) profile->AddResources(shop->LootProductionSlot(slot).value());
  EXPECT_TRUE(shop->HasState(EntityStateType::Waiting));
  EXPECT_EQ(shop->LootProductionSlot(0), std::nullopt);
  ComeBack();
  EXPECT_EQ(Planks(), 3);
}

TEST_F(WorkshopTest, TheTimeOfASlotBeginsWhenTheServerKnowsOfIt) {
  ProductionQueueState queue;
  // The requests are not sent. The test calls OnResponse itself and so decides when the server
  // knows of a slot.
  CraftItemRequest first(workshop, plank), second(workshop, plank);
  queue.Add(plank, 60s, first);
  queue.Add(plank, 10s, second);
  Run(2);
  // Two seconds end a preparation elsewhere, but without the answer the first slot stays in
  // Prepare.
  EXPECT_THAT(Slots(queue), ElementsAre(Prepare, InQueue));
  first.OnResponse(std::make_shared<Json::Object>());
  EXPECT_THAT(Slots(queue), ElementsAre(InProgress, InQueue));
  // Both slots are counted from the answer: 60 + 10 seconds. The two seconds of waiting are not
  // taken off.
  EXPECT_NEAR(LeftAt(queue, 1), 70, 1.5);
  // A slot still at work gives nothing and stays where it is.
  EXPECT_EQ(queue.Loot(0), std::nullopt);
  // The requests were declared after the queue and are destroyed before it, so the queue is ended
  // while they still exist.
  queue.OnDestroy();
}

TEST_F(WorkshopTest, EachCopyOfASkinDressesOneBuilding) {
  auto& wardrobe = *SkinsController::Current();
  auto& skins = DataBaseController::Instance().skinsDB->db.skins;
  EXPECT_EQ(Find(1).SkinData(), &skins[0]);
  // House 1 wears one copy and another is free. Dressing house 2 uses that one up, so house 3
  // can't have any until house 1 gives its copy back.
  EXPECT_EQ(wardrobe.GetAvailableSkinsCount(9001), 1);
  wardrobe.SetSkin(Find(2), skins[0]);
  EXPECT_EQ(wardrobe.GetAvailableSkinsCount(9001), 0);
  EXPECT_FALSE(wardrobe.CanReskin(Find(3)));
  wardrobe.RemoveSkin(Find(1));
  // Taking a skin off a house that wears none must do no harm.
  wardrobe.RemoveSkin(Find(1));
  EXPECT_TRUE(wardrobe.CanReskin(Find(3)));
  EXPECT_FALSE(Find(2).HaveNewSkinOffer);

  profile->AddResource(SkinResource(9002, 1));
  EXPECT_TRUE(Find(1).HaveNewSkinOffer && Find(2).HaveNewSkinOffer);
  EXPECT_FALSE(Find(3).HaveNewSkinOffer) << "it is still being built";
  auto& inn = DataBaseController::Instance().GetNonNullEntityData(4);
  // This kind stays locked until the player owns skin 9003; the skin itself is what unlocks it.
  EXPECT_FALSE(Registry().IsEntityUnlocked(inn));
  profile->AddResource(SkinResource(9003, 1));
  EXPECT_TRUE(Registry().IsEntityUnlocked(inn));

  ComeBack();
  EXPECT_EQ(Find(1).SkinData(), nullptr);
  EXPECT_EQ(Find(2).SkinData(), &skins[0]);
}

TEST_F(WorkshopTest, TheWarehouseShowsFirstWhatMovedLast) {
  constexpr int house = 1, bench = 9010, statue = 103, statueItem = 9;
  // Writes a row as count, sort and entity id. An entity, its item and its skin are separate rows
  // with the same id.
  auto shown = [] {
    std::vector<std::string> rows;
    for (auto& entry : WarehouseEntry::All())
      rows.push_back(fmt::format("{} {}{}", entry.count,
                                 entry.skinData ? "skin of "
                                 : entry.itemId ? "item for "
                                                : "",
                                 entry.entityData->id));
    return rows;
  };
  for (int sceneId : {2, 3, workshop}) Find(sceneId).SetStored(true);
  // The two stored houses are of one kind and share a row.
  EXPECT_THAT(shown(), ElementsAre("2 1", "1 9010", "1 skin of 1", "1 103")) << "buildings come before decor";
  profile->inventory->AddItem(statueItem, 3);
  // Getting an item counts as movement for its entity, so both rows of 103 come to the front,
  // decor or not.
  EXPECT_THAT(shown(), ElementsAre("1 103", "3 item for 103", "2 1", "1 9010", "1 skin of 1"));
  profile->AddLastWarehouseEntityId(bench);
  // Added last, so it comes first, and the bench follows. The skin moves along with its house.
  profile->AddLastWarehouseEntityId(house);
  EXPECT_THAT(shown(), ElementsAre("2 1", "1 skin of 1", "1 9010", "1 103", "3 item for 103"));
  profile->AddLastWarehouseEntityId(statue);
  EXPECT_THAT(shown().front(), "1 103");
}

TEST_F(WorkshopTest, ASearchKeepsWhatFitsAllThatIsAsked) {
  struct Case {
    EntitySearchEngine search;
    std::vector<int> sceneIds;
  };
  auto& here = Find<Entity>(40);
  // Both are enabled by hand, so that distance alone decides between them in the search for the
  // nearest.
  for (int house : {1, 2}) Find(house).SetEnabled(true);
  // Fields that are not set don't filter: kind 1 alone finds finished and unfinished houses. A
  // kind goes before a building type: kind 1 together with Craft still gives the three houses,
  // although Craft alone finds just the workshop. Results are compared in order, which matters for
  // the nearest: 2, 1, 3.
  for (auto& [search, sceneIds] : std::vector<Case>{
           {{.sceneId = 40, .entityId = 1}, {40}},
           {{.sceneId = 99}, {}},
           {{.entityId = 1}, {1, 2, 3}},
           {{.entityId = 4711}, {}},
           {{.finished = true, .entityId = 1}, {1, 2}},
           {{.stored = true}, {41}},
           {{.stored = false, .decorType = DecorType::Decor}, {40}},
           {{.finished = false}, {3}},
           {{.buildingType = BuildingType::Craft}, {workshop}},
           {{.entityId = 1, .buildingType = BuildingType::Craft}, {1, 2, 3}},
           {{.stateType = [](auto type) { return type == EntityStateType::Timer; }}, {1}},
           {{.entityId = 1, .nearestEntity = &here}, {2, 1, 3}},
       }) {
    std::vector<int> found;
    for (auto* one : search.FindExistingEntities()) found.push_back(one->SceneId);
    EXPECT_EQ(found, sceneIds);
  }
  // Searches the tables instead of the city, so it gives a kind of building and not one that
  // stands somewhere.
  EXPECT_EQ(EntitySearchEngine{.buildingType = BuildingType::Craft}.FindInDB()->id, 9010);
  Find(2).SetEnabled(false);
  EXPECT_EQ((EntitySearchEngine{.entityId = 1, .nearestEntity = &here}.FindExisting()->SceneId), 1) << "the nearest one has no road";
}

}  // namespace
