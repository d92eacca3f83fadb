/*
 * Answers where a resource can be had by trying sources in a fixed order and keeping the first
 * that yields steps. Plan sends items through TryItem first; what that can't settle goes on to
 * buildings and then to the item's own source. The constructor that takes a Resource adds quest
 * awards and the LaterWay rules if the script is still empty. Since the first success ends the
 * search, moving a call changes which source the player is sent to.
 */
#include "game/features/tutorials/scripts/ResourceTutorial.h"

#include "game/city/entities/EntityController.h"
#include "game/city/entities/ProductionEntity.h"
#include "game/city/entities/states/ProductionLootState.h"
#include "game/city/entities/states/ProductionState.h"
#include "game/city/map/MapController.h"
#include "game/config/CraftDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/features/production/ProductionWindow.h"
#include "game/features/quests/Quest.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/EntityTutorEngine.h"
#include "game/features/tutorials/scripts/LaterWays.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/scripts/ProductionTutorials.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/tutorials/scripts/WarehouseTutorials.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbEvents.h"
#include "game/rules/records/DbLocations.h"

namespace {

DataBaseController& Tables() { return DataBaseController::Instance(); }

bool Brings(const Production& production, const ResourceType& wanted) {
  return std::ranges::any_of(production.Outcoming(), [&](const Loot& loot) {
    // For items the id must match as well: item 7 isn't brought by a production of item 9, though
    // both have the type item. For other kinds the type is enough.
    return loot.resource.type == wanted.type && (!wanted.IsItem() || loot.resource.id == wanted.id);
  });
}

// The first of its productions that brings this.
const Production* GetProductionByResource(const EntityData& data, const ResourceType& wanted) {
  if (!data.buildingData) return nullptr;
  for (auto& [id, production] : data.buildingData->productions) {
    if (Brings(production, wanted)) return &production;
  }
  return nullptr;
}

// A factory can make many things, but right now it has or makes one.
bool IsAtWorkOn(const Entity& maker, const ResourceType& wanted) {
  auto* ready = dynamic_cast<ProductionLootState*>(maker.State());
  auto* running = dynamic_cast<ProductionState*>(maker.State());
  // A building that neither holds nor makes anything passes, because it can still be set to work.
  // One that could make items 7 and 9 but has 9 ready doesn't count for 7 now.
  if (!ready && !running) return true;
  auto& productions = maker.Data->buildingData->productions;
  auto made = productions.find(ready ? ready->ProductionId() : running->CurrentProductionId());
  return made != productions.end() && Brings(made->second, wanted);
}

EntityTutorEngine MakersOf(const ResourceType& wanted, EntityStateType state) {
  EntityTutorEngine engine;
  engine.existing = true;
  engine.nearest = true;
  engine.entityType = EntityType::Building;
  // The conditions copy what they need, because the engine is returned and used after the
  // arguments are gone.
  engine.stateType = [state](EntityStateType is) { return is == state; };
  engine.dataCondition = [wanted](const EntityData& data) { return GetProductionByResource(data, wanted) != nullptr; };
  engine.entityCondition = [wanted](const Entity& maker) {
    return TutorialLibraryHelper::CanBeReached(maker) && IsAtWorkOn(maker, wanted);
  };
  return engine;
}

bool VisibleInShop(const EntityData& data) { return data.shopData && data.shopData->shopView != ShopView::hidden; }
bool CostMoney(const EntityData& data) {
  return VisibleInShop(data) && data.shopData->price.size() == 1 && data.shopData->price.front().type == AwardType::money;
}

}  // namespace

ResourceTutorial::ResourceTutorial(const Resource& wanted) {
  Plan(wanted.Kind(), false);
  // Quests and later features are asked only if the ordinary ways gave no steps.
  if (IsEmpty()) TryQuestAwards(wanted.Kind());
  if (IsEmpty()) TakeOver(LaterWay<AwardedBy>::To({wanted.Kind()}));
}

ResourceTutorial::ResourceTutorial(ResourceType wanted, bool ignoreCraft) { Plan(wanted, ignoreCraft); }

void ResourceTutorial::Plan(const ResourceType& wanted, bool ignoreCraft) {
  if (wanted.IsItem() && TryItem(*wanted.id, ignoreCraft)) return;
  // The id may be read only after the check for an item; other kinds end with the buildings.
  if (!TryBuildings(wanted) && wanted.IsItem()) TrySourceOf(*wanted.id);
}

bool ResourceTutorial::TakeOver(const std::shared_ptr<BaseTutorial>& script) {
  // False means that nothing was changed, so callers can chain attempts and go on to the next
  // source.
  if (!script || script->IsEmpty()) return false;
  ReplaceTutorial(*script);
  // The script's wish about open windows must come along with its steps.
  CloseWindowsAutomaticly = script->CloseWindowsAutomaticly;
  return true;
}

// The board or expedition that it comes from, then workshops, factories, offers, and at last the parties of a club.
bool ResourceTutorial::TryItem(int itemId, bool ignoreCraft) {
  auto* item = Tables().GetItemData(itemId);
  if (!item) return false;
  using enum ItemSource;
  // Items from these sources are sent to their own place first. If no rule knows a way there, the
  // general search goes on.
  bool hasOwnPlace =
      item->source == ExpeditionDrop || item->source == Orderboard || item->source == BingoShop || item->source == BingoShopOffer;
  if (hasOwnPlace && TakeOver(LaterWay<SourceOfItem>::To({*item}))) return true;

  auto* ready = MakersOf(ResourceType(AwardType::item, itemId), EntityStateType::Loot).FindExisting();
  if (ready && !ready->Enabled()) ready = nullptr;
  // Ready goods win at once only if they are here and there is energy left. Ready ones elsewhere
  // are kept in mind and come back below, after the workshops.
  bool isAtHand = ready && ready->Location == MapController::Instance()->Map->CurrentLocation->id && Player::Energy().Value() > 0;
  if (isAtHand) return TakeOver(std::make_shared<ShowBuildingTutorial>(*ready));

  auto* recipes = Tables().craftDB->GetCraftByItemId(itemId);
  if (recipes && !ignoreCraft) {
    // Just the first available recipe is tried; if its script has no steps, the search moves on to
    // buildings.
    auto recipe = std::ranges::find_if(*recipes, &CraftData::IsAvailable);
    if (recipe != recipes->end() && TakeOver(std::make_shared<CraftTutorial>(**recipe))) return true;
  }
  auto* sources = Tables().BuildingsByItemId();
  // The table may be missing. The empty iterator merely gives both branches one type; it isn't
  // compared, as sources is checked first.
  if (auto makers = sources ? sources->find(itemId) : decltype(sources->end())();
      sources && makers != sources->end() && !makers->second.empty()) {
    // The first maker in the list decides whether the item counts as factory goods.
    auto& first = makers->second.front();
    auto& maker = Tables().GetNonNullEntityData(first.entityId);
    bool isFactory = maker.buildingData && maker.buildingData->type == BuildingType::Factory;
    if (isFactory && ready) return TakeOver(std::make_shared<ShowBuildingTutorial>(*ready));
    // The last argument asks for the finished product, so a production already running is found
    // before a new one is started.
    if (isFactory) return TakeOver(std::make_shared<StartProductionTutorial>(first.entityId, first.productionId.value_or(1), true));
    // Two entries with the same building but different productions still count as one building.
    // Offers are asked only if nothing else makes the item and the player lacks that building.
    bool isOnlyOne = std::ranges::all_of(makers->second, [&](auto& other) { return other.entityId == first.entityId; });
    bool isMissing = !Player::City().HaveEntity(first.entityId, false, true, 1);
    if (isOnlyOne && isMissing && TakeOver(LaterWay<OfferedEntity>::To({maker}))) return true;
  }
  auto* party = Tables().GetEventDataByBuildingItem(itemId);
  return party && TakeOver(std::make_shared<ShowBuildingTutorial>(party->buildingId));
}

// One that has it ready, one that makes it, one that rests, the same without a road, one that can be bought, and one that is being built.
bool ResourceTutorial::TryBuildings(const ResourceType& wanted) {
  using enum EntityStateType;
  // Declared outside the loop because the filters of the last round are reused and loosened below.
  EntityTutorEngine engine;
  for (auto [isEnabled, wantedState] :
       {std::pair(true, Loot), {true, Timer}, {true, Waiting}, {false, Loot}, {false, Timer}, {false, Waiting}}) {
    engine = MakersOf(wanted, wantedState);
    engine.enabled = isEnabled;
    auto* maker = engine.FindExisting();
    if (!maker) continue;
    ReplaceTutorial(ShowBuildingTutorial(*maker));
    // A resting factory must be told what to make, so its window follows the tap. A stored one
    // leads to the warehouse instead, where no such window opens.
    bool needsChoice = wantedState == Waiting && !maker->Stored() && dynamic_cast<ProductionEntity*>(maker);
    if (needsChoice) {
      int product = GetProductionByResource(*maker->Data, wanted)->id;
      Step(Pieces::InWindow(ProductionWindow::TEMPLATE_PATH, product, TutorialStepInfo::productionOutcoming));
    }
    return true;
  }
  // Copied because the field is overwritten below, while every later search must still ask for a
  // maker of the wanted resource.
  auto isMaker = engine.dataCondition;
  engine.enabled = {};
  engine.stateType = nullptr;
  engine.existing = false;
  // Two rounds through the shop: a maker that costs coins alone goes before one with any other
  // price, wherever the two stand in the tables.
  for (auto canBeBought : {CostMoney, VisibleInShop}) {
    engine.dataCondition = [=](const EntityData& data) { return canBeBought(data) && isMaker(data); };
    ReplaceTutorial(engine.Run());
    if (!IsEmpty()) return true;
  }
  engine.existing = true;
  engine.dataCondition = isMaker;
  // Nothing to use and nothing to buy: lead to a maker still under construction, if there is one.
  engine.stateType = [](EntityStateType state) { return state == Building; };
  ReplaceTutorial(engine.Run());
  return !IsEmpty();
}

void ResourceTutorial::TrySourceOf(int itemId) {
  auto* item = Tables().GetItemData(itemId);
  // Returns early for other sources, and also when a rule has already filled the script. The
  // player's own board is the fallback.
  if (!item || item->source != ItemSource::SeaOrderBoard || TakeOver(LaterWay<SourceOfItem>::To({*item}))) return;
  if (auto* board = Player::City().GetEntityBuildingByType(BuildingType::SeaOrderBoard)) ReplaceTutorial(ShowBuildingTutorial(*board));
}

void ResourceTutorial::TryQuestAwards(const ResourceType& wanted) {
  for (auto& quest : QuestManager::Current()->ActiveQuests()) {
    auto& awards = quest->Description().awards;
    // The first active quest with a matching award is shown; without one the script stays empty.
    if (std::ranges::none_of(awards, [&](auto& award) { return award.Kind() == wanted; })) continue;
    return ReplaceTutorial(ShowQuestTutorial(quest->Id()));
  }
}
