/*
 * Leads the player to a building of his own that makes or holds goods, or to a way of getting one.
 * The scripts set up an EntityTutorEngine as a bundle of filters, run it, loosen a filter and run
 * it again until something is found. A filter stays in force until it is reset, so the order of
 * the assignments between two searches matters. StartProductionTutorial picks its target first and
 * only then builds steps to suit the state that building is in.
 */
#include "game/features/tutorials/scripts/ProductionTutorials.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/ProductionLootState.h"
#include "game/city/map/MapController.h"
#include "game/features/production/ProductionWindow.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/EntityTutorEngine.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/steps/BuildingSteps.h"
#include "game/features/tutorials/steps/MapTooltipSteps.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

using enum EntityStateType;

namespace {

std::function<bool(EntityStateType)> Is(EntityStateType wanted) {
  return [wanted](EntityStateType state) { return state == wanted; };
}

bool CostsOnlyCoins(const EntityData& data) {
  auto* shop = data.shopData ? &*data.shopData : nullptr;
  // A price of coins plus an item has two entries and is refused, as is anything hidden or without
  // shop data.
  return shop && shop->shopView != ShopView::hidden && shop->price.size() == 1 && shop->price.front().type == AwardType::money;
}

bool HasReady(const Entity& factory, int productId) {
  // The cast gives null for a building in another state, which then counts as having nothing
  // ready.
  auto* goods = dynamic_cast<const ProductionLootState*>(factory.State());
  return goods && goods->ProductionId() == productId;
}

// Of the player's own buildings; what is ready goes before what still works, and that before what rests.
EntityTutorEngine Buildings(int entityId) {
  EntityTutorEngine engine;
  engine.existing = true;
  engine.nearest = true;
  engine.entityType = EntityType::Building;
  engine.entityCondition = TutorialLibraryHelper::CanBeReached;
  // With id 0 the field stays unset and any building fits. State and road are left to the callers.
  if (entityId) engine.entityId = entityId;
  return engine;
}

// Nobody can take what lies ready where no road leads.
BaseTutorial::Steps FirstOf(EntityTutorEngine engine, const std::vector<std::function<bool(EntityStateType)>>& states) {
  // The road is the outer loop, so it outweighs the state: with Loot, Timer and Waiting, a resting
  // building with a road is tried third, a ready one without a road fourth.
  for (bool isEnabled : {true, false}) {
    engine.enabled = isEnabled;
    for (auto& state : states) {
      engine.stateType = state;
      if (auto steps = engine.Run(); !steps.empty()) return steps;
    }
  }
  return {};
}

BaseTutorial::Steps BuyOne(EntityTutorEngine engine) {
  // State and ownership are dropped, but the id or building type set by the caller still narrows
  // what may be bought.
  engine.stateType = nullptr;
  engine.existing = {};
  engine.dataCondition = CostsOnlyCoins;
  return engine.Run();
}

}  // namespace

StartProductionTutorial::StartProductionTutorial(int entityId, int productId, bool isComplete) {
  auto engine = Buildings(entityId);
  engine.stored = false;
  engine.enabled = true;
  // A road is asked for only if at least one fitting building has one; otherwise the later
  // searches would all come back empty.
  if (!engine.FindExisting()) engine.enabled = {};
  auto ready = engine;
  ready.location = MapController::Instance()->Map->CurrentLocation->id;
  ready.stateType = Is(Loot);
  auto toFetch = ready.FindExistingEntities();
  Entity* target = nullptr;
  bool canSpeedUp = false;
  if (isComplete) {  // what is asked for may be ready already, or in the making
    auto asked = std::ranges::find_if(toFetch, [productId](Entity* one) { return HasReady(*one, productId); });
    // The product narrows just the next search and is reset below, since a building that rests or
    // makes something else must be found later on.
    engine.productionId = productId;
    target = asked == toFetch.end() ? engine.FindExisting() : *asked;
    // Speeding up makes sense only for a target found by its product, not for one that already has
    // it ready here.
    canSpeedUp = target && asked == toFetch.end();
    engine.productionId = {};
  }
  // Nobody travels to where it is in the making while one here has nothing to do.
  bool isAway = target && canSpeedUp && target->Location != *ready.location;
  if (!target || isAway) {
    engine.stateType = Is(Waiting);
    auto* idle = engine.FindExisting();
    // If the product is being made elsewhere, an idle building here replaces that target, but an
    // idle one elsewhere does not. If there was no target at all, an idle one from anywhere will
    // do.
    if (!isAway || (idle && idle->Location == *ready.location)) target = idle, canSpeedUp = false;
  }
  // Nor to another one while his own only waits for him to fetch what is ready.
  if (target && target->Location != *ready.location && !toFetch.empty()) target = toFetch.front(), canSpeedUp = false;
  if (!target) {
    // Last try among those that stand: anything that isn't in the middle of its work.
    engine.stateType = [](EntityStateType state) { return state != Timer; };
    target = engine.FindExisting();
  }
  if (!target) {
    engine.stateType = nullptr;
    engine.stored = {};
    // First what the player owns, now including what is put away. Only if that gives no steps does
    // the second run, with ownership unset, decide.
    auto steps = engine.Run();
    engine.existing = {};
    ReplaceTutorial(steps.empty() ? engine.Run() : steps);
    return;
  }
  TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), *target);
  auto& tap = Step(Pieces::Tap(*target));
  // The window step is added when the tap is finished. The handler holds the list weakly, because
  // the list owns the tap and the tap its handler; a shared pointer would close a ring that is
  // never freed.
  if (target->HasState(Waiting)) {
    // Another script may have taken over these steps: the window belongs behind the tap, wherever that plays.
    tap.OnFinished.On(&tap, [steps = std::weak_ptr(SharedSteps()), productId] {
      if (auto playing = steps.lock()) playing->push_back(Pieces::InWindow(ProductionWindow::TEMPLATE_PATH, productId));
    });
  }
  // Something else that lies ready there goes first.
  bool isAsked = isComplete && HasReady(*target, productId);
  // Wanted is product 3, but 5 lies ready: the first tap collects 5, the script waits for the
  // building to rest, and a second tap opens the window for 3. Without energy or a road these
  // steps are left out.
  bool isInTheWay = dynamic_cast<ProductionLootState*>(target->State()) && !isAsked && target->Enabled() && Player::Energy().Value() > 0;
  if (isInTheWay) {
    auto isEmptied = [](const EntityState& state) { return state.StateType() == Waiting; };
    // Without this wait the second tap would be asked for while the goods are still there.
    Step(std::make_shared<TStepBuildingWaitState>([target = Ref(target)] { return target.Get(); }, isEmptied));
    Step(Pieces::Tap(*target));
    Step(Pieces::InWindow(ProductionWindow::TEMPLATE_PATH, productId));
  }
  if (canSpeedUp) Step(std::make_shared<ClickSpeedUpStep>([target = Ref(target)] { return target.Get(); }));
}

ProduceEarnTutorial::ProduceEarnTutorial(AwardType type) {
  EntityTutorEngine engine;
  engine.entityType = EntityType::Building;
  engine.unlocked = true;
  engine.finished = true;
  engine.dataCondition = [type](const EntityData& data) { return TutorialLibraryHelper::ProducesItem(data, type); };
  auto steps = engine.Run();
  // No building gave steps, so the general search for the resource takes over, crafting included.
  if (steps.empty()) ReplaceTutorial(ResourceTutorial(ResourceType(type), false));
  else ReplaceTutorial(steps);
}

ProduceEarnTutorial::ProduceEarnTutorial(int itemId) {
  // For an item the order is reversed: the general search goes first, and buildings that produce
  // it are the fallback.
  ReplaceTutorial(ResourceTutorial(ResourceType(AwardType::item, itemId), false));
  if (!IsEmpty()) return;
  EntityTutorEngine engine;
  engine.entityType = EntityType::Building;
  engine.unlocked = true;
  engine.dataCondition = [itemId](const EntityData& data) { return TutorialLibraryHelper::ProducesItem(data, itemId); };
  ReplaceTutorial(engine.Run());
}

ProductionWithHelpTutorial::ProductionWithHelpTutorial(int entityId, int productId) {
  auto& all = Player::City().Entities.GetEntitiesById(entityId);
  auto& here = MapController::Instance()->Map->CurrentLocation->id;
  auto waitsHere = [&](Entity* one) { return one->Location == here && !one->Stored() && one->Enabled() && one->HasState(Waiting); };
  auto found = std::ranges::find_if(all, waitsHere);
  // Without a resting building here the script stays empty; it neither travels nor looks for
  // another way.
  if (found == all.end() || !dynamic_cast<BuildingEntity*>(*found)) return;
  auto words = [](AssistDataPosition place) { return Pieces::Words("#MOBILE_PRODUCTION_TUTORIAL_2", place); };
  auto tap = std::make_shared<TStepToClickBuilding>([entity = Ref(*found)] { return entity.Get(); }, Vector2i(-4, -4));
  Step(tap, words(AssistDataPosition::Top));
  Step(Pieces::InWindow(ProductionWindow::TEMPLATE_PATH, productId), words(AssistDataPosition::Bottom));
}

CollectFromBuildingTutorial::CollectFromBuildingTutorial(int entityId) {
  auto engine = Buildings(entityId);
  // A building with a production queue counts as working just like one whose timer runs.
  auto isWorking = [](EntityStateType state) { return state == ProductionQueue || state == Timer; };
  auto steps = FirstOf(engine, {Is(Loot), isWorking, Is(Waiting)});
  // Offers are asked before the shop, so a purchase is suggested only when neither a building nor
  // a promotion leads anywhere.
  if (!steps.empty()) ReplaceTutorial(steps);
  else if (!TryFindInPromotions(entityId)) ReplaceTutorial(BuyOne(engine));
}

CollectFromHousesTutorial::CollectFromHousesTutorial(int entityId) {
  auto engine = Buildings(entityId);
  engine.buildingType = BuildingType::Simple;
  auto steps = FirstOf(engine, {Is(Loot), Is(Timer), Is(Waiting)});
  // Same order as for other buildings, but limited to the Simple type and without a look at
  // promotions.
  ReplaceTutorial(steps.empty() ? BuyOne(engine) : steps);
}
