/*
 * Turns the wish for a building or a road into steps, choosing by what the player has.
 * BuildPlacedBuildingTutorial looks for a site first and otherwise hands over to
 * BuildBuildingTutorial, which tries the older building, an owned unique one, an offer and the
 * shop, in that order. RoadTutorial leads to a road or path in the same way, and from OnStart
 * until after its end it also replaces the map's GetPositionForEntity. An id without data gives
 * BuildBuildingTutorial no steps.
 */
#include "game/features/tutorials/scripts/BuildTutorials.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/map/Roadside.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/LaterWays.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/tutorials/steps/BuildingSteps.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/WindowManager.h"

using Player::City;

bool BaseBuildingTutorial::TryFindInPromotions(int entityId) {
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  auto offer = data ? LaterWay<OfferedEntity>::To({*data}) : nullptr;
  if (!offer) return false;
  ReplaceTutorial(*offer);
  CloseWindowsAutomaticly = offer->CloseWindowsAutomaticly;
  return true;
}

BuildBuildingTutorial::BuildBuildingTutorial(int entityId, bool canCheckUpgradesFrom) {
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  if (!data) return;
  auto older = data->buildingData ? data->buildingData->upgradesFrom : std::nullopt;
  // Only a unique entity is looked up here; of the others the player may get one more.
  auto* own = data->shopData && data->shopData->unique ? City().GetEntityByEntityId(entityId, true) : nullptr;
  if (canCheckUpgradesFrom && older) Rebuild(*older);
  else if (own) ReplaceTutorial(ShowBuildingTutorial(*own));
  else if (!TryFindInPromotions(entityId) && data->shopData) Buy(*data);
}

// The first tap takes the rent, if there is some, and only the next one asks whether to rebuild the house. Without a road it tells of that.
void BuildBuildingTutorial::Rebuild(int olderId) {
  ReplaceTutorial(ShowBuildingTutorial(olderId));
  auto* house = City().GetEntityByEntityId(olderId, false);
  // Without rent, energy or an enabled house the steps above are all; the two below are for when
  // the first tap only takes the rent.
  if (!house || !house->Enabled() || !house->HasState(EntityStateType::Loot) || Player::Energy().Value() == 0) return;
  auto isPaid = [](const EntityState& state) { return state.StateType() == EntityStateType::Timer; };
  // The second tap has to wait until the rent is taken and the Timer state has come. The step
  // keeps a Ref and not the bare pointer, as the house may go while it waits.
  Step(std::make_shared<TStepBuildingWaitState>([house = Ref(house)] { return house.Get(); }, isPaid));
  Step(Pieces::Tap(*house));
}

void BuildBuildingTutorial::Buy(const EntityData& data) {
  ShopPage page = data.shopData->shopPage;
  if (!HavePageInShop(page)) {
    Step(Pieces::Do([&data] {
      Windows().CloseAllWindows();
      MapController::Instance()->Map->EntityPlaceManager->PlaceEntityFromShop(data);
    }));
    return;
  }
  auto& map = *MapController::Instance()->Map;
  auto& here = *map.CurrentLocation;
  // The test for room is passed over in "def" and for entities without buildingData; the other
  // conditions hold for everything.
  bool canStandHere = !here.isExpedition && !map.IsLockedByLockController(0) && data.mapData.IsAllowedInLocation(here.id) &&
                      (here.id == "def" || !data.buildingData || map.EntityPlaceManager->HasRoomFor(data.id));
  if (!canStandHere) TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), Player::Locations().PlaceFor(data).value_or("def"));
  // A hidden entity gets at most the way to its place, and no steps through the shop.
  if (data.shopData->shopView == ShopView::hidden) return;
  Step(Pieces::Do([page] { TutorialLibraryHelper::OpenShopCategory(page); }));
  Step(Pieces::InWindow(SHOP, data.id, TutorialStepInfo::shopInsideCategory));
}

// A site can be put away, too.
void BuildPlacedBuildingTutorial::Show(Entity& entity) {
  if (entity.Stored()) return ReplaceTutorial(ShowInWarehouseTutorial(*entity.Data));
  TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), entity);
  Step(Pieces::Tap(entity));
}

BuildPlacedBuildingTutorial::BuildPlacedBuildingTutorial(int entityId) {
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  bool isUpgrade = data && data->buildingData && data->buildingData->upgradesFrom;
  auto& own = City().Entities.GetEntitiesById(entityId);
  // An upgrade counts as found even when it is finished, while another building has to be still
  // under construction. What is no BuildingEntity is never found here.
  auto site = std::ranges::find_if(own, [isUpgrade](Entity* one) {
    auto* building = dynamic_cast<BuildingEntity*>(one);
    return building && (isUpgrade || !building->IsBuildingFinished());
  });
  if (site != own.end()) Show(**site);
  else ReplaceTutorial(BuildBuildingTutorial(entityId, true));
}

RoadTutorial::RoadTutorial(int buildingSceneId) : building(City().Entities.TryGetEntityBySceneId(buildingSceneId)) {
  if (!building) return;
  bool hasRoom = HasRoomForRoad(MapController::Instance()->Map->Grid, *building, building->IsometricData->Position());
  int id = hasRoom ? EntityID::ROAD : EntityID::PATH;
  if (City().CountEntitiesAtWarehouse(id) > 0) ReplaceTutorial(ShowInWarehouseTutorial(*DataBaseController::Instance().GetEntityData(id)));
  else ReplaceTutorial(BuildPlacedBuildingTutorial(id));
}

void RoadTutorial::OnStart() {
  auto& map = *MapController::Instance()->Map;
  auto& place = map.EntityPlaceManager->GetPositionForEntity;
  // The old function is kept twice: in the lambda for what is no road or finds no place at the
  // building, and in standardPlace for End to put back.
  standardPlace = std::exchange(place, [&map, building = building, usual = place](const Entity& road) {
    bool isRoad = road.Data->decorData && road.Data->decorData->type == DecorType::Road;
    auto found = building && isRoad ? EntityPlaceFinder(map).AtBuilding(road, *building) : std::nullopt;
    return found ? *found : usual(road);
  });
}

// A tap into the dark ends it, but the shop stays open: the road that is bought there is still meant for this building.
void RoadTutorial::End() {
  // The exchange makes a second End, or one without OnStart, leave the placement alone.
  if (auto usual = std::exchange(standardPlace, nullptr)) {
    auto& places = *MapController::Instance()->Map->EntityPlaceManager;
    auto giveBack = [&places, usual] { places.GetPositionForEntity = usual; };
    // Bound to the place manager and with its own copy of the old function, since the tutorial may
    // be gone when the last window closes.
    if (Windows().IsAnyWindowOpen()) Windows().LastWindowClosedObservable().First().On(&places, giveBack);
    else giveBack();
  }
  BaseTutorial::End();
}
