/*
 * Points the player at something he owns or could get: a building, land, a quest, a shop page or a
 * button on the HUD. The helpers at the top pick the best candidate and the place, and the
 * constructors turn that choice into steps, with any trip ahead of what needs the player there.
 * Scripts hand over to one another: a building that is put away becomes a warehouse script, one
 * that isn't owned a building script, and land elsewhere a trip.
 */
#include "game/features/tutorials/scripts/ShowTutorials.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/BuildTutorials.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/scripts/TravelTutorials.h"
#include "game/features/tutorials/steps/LandSteps.h"
#include "game/features/tutorials/steps/QuestsWindowStep.h"
#include "game/features/tutorials/steps/SettingsStep.h"
#include "game/features/warehouse/WarehouseWindow.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"

namespace {

using Player::City;
const DbLocation& Here() { return *MapController::Instance()->Map->CurrentLocation; }

// On an expedition nothing can be built, and in the valley only when it is awake.
std::string PlaceToBuild() { return !Here().isExpedition && Player::Locations().CanWorkIn(Here().id) ? Here().id : "def"; }

bool IsFinished(const Entity& entity) {
  // Anything that isn't a building counts as unfinished, because the cast gives null.
  auto* building = dynamic_cast<const BuildingEntity*>(&entity);
  return building && building->IsBuildingFinished();
}

// Of several the first one that has nothing to do, and none that has been put away or lacks a road while another one stands.
Entity* BestOf(int entityId) {
  auto& own = City().Entities.GetEntitiesById(entityId);
  // False sorts before true and the fields weigh from left to right. A busy building with a road
  // (0,0,1) beats an idle one without (0,1,0), and both beat a stored one (1,..). On a tie the
  // first one wins.
  auto best = std::ranges::min_element(
      own, {}, [](Entity* one) { return std::tuple(one->Stored(), !one->Enabled(), !one->HasState(EntityStateType::Waiting)); });
  return best == own.end() ? nullptr : *best;
}

bool IsRoomForAHome() {
  // One home in the shop that the present limit still allows is enough. Homes without a need of
  // their own are left out, as they would say nothing about the limit.
  return std::ranges::any_of(DataBaseController::Instance().Entities(), [](auto* data) {
    return data->shopData && data->shopData->shopPage == ShopPage::houses && Population::GetNeedLimit(*data) > 0 &&
           Population::Current()->CheckMaxPopulationIsEnoughFor(*data);
  });
}

// A home under construction, or else what will make room for more.
Entity* SiteForPeople(const std::string& location) {
  Entity* best = nullptr;
  for (Entity* one : City().EntitiesIn(location)) {
    auto& building = one->Data->buildingData;
    if (!building || building->isMapObject || one->Stored() || IsFinished(*one)) continue;
    // A home ends the search at once, while a building that raises the limit is only kept as
    // second choice: if that comes first and a home later, the home is returned.
    if (building->populationIncrease.value_or(0) > 0) return one;
    if (!best && building->maxPopulationIncrease.value_or(0) > 0) best = one;
  }
  return best;
}

ShopPage PageOf(BuildingType type) {
  switch (type) {
    case BuildingType::Club: return ShopPage::entertainment;
    case BuildingType::Business: return ShopPage::business;
    case BuildingType::Factory: return ShopPage::productions;
    // Every type without a page of its own here ends up among the houses.
    default: return ShopPage::houses;
  }
}

}  // namespace

ShowBuildingTutorial::ShowBuildingTutorial(int entityId) {
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  // Owned buildings go first, even a stored one, then the inventory, then map objects, and
  // building a new one comes last. An unknown id also ends in that last branch.
  if (auto* entity = BestOf(entityId)) {
    ShowBuilding(*entity);
  } else if (data && City().CountEntitiesAtInventory(entityId) > 0) {
    ReplaceTutorial(ShowInWarehouseTutorial(*data));
  } else if (data && data->buildingData && data->buildingData->isMapObject) {
    auto locations = data->mapData.GetAvailableLocations();
    // Used as a loop that stops at the first location for which a trip was planned; going on would
    // pile up trips to several places.
    std::ranges::any_of(locations, [this](auto& id) { return TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), id); });
  } else {
    ReplaceTutorial(BuildBuildingTutorial(entityId, true));
  }
}

void ShowBuildingTutorial::ShowBuilding(Entity& entity) {
  // A stored building has no spot to travel to or tap, so the warehouse takes over.
  if (entity.Stored()) return ReplaceTutorial(ShowInWarehouseTutorial(*entity.Data));
  TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), entity);
  auto tap = Pieces::Tap(entity);
  // The words are added only where the explorer can't get to the building yet; elsewhere the tap
  // speaks for itself.
  if (DataBaseController::Instance().GetLocationData(entity.Location).isExpedition && !IExplorer::Current().CanReach(entity)) {
    tap->AssitData =
        Pieces::Words("#MOBILE_EXPLORER_DIRECTION_HINT", AssistDataPosition::TopRight, HoleType::Arrow, IExplorer::Current().CharacterId());
  }
  Step(tap);
}

ShowInWarehouseTutorial::ShowInWarehouseTutorial(const EntityData& data) {
  // From an expedition the player is first brought back to the main location, before the warehouse
  // button is asked for.
  if (Here().isExpedition) TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), "def");
  Step(HudTutorialStep::Create(HudBehaviour::WAREHOUSE_BUTTON_WAY, true));
  Step(Pieces::InWindow(WarehouseWindow::TEMPLATE_PATH, data.id));
}

ShowBuildingWithWarehouseTutorial::ShowBuildingWithWarehouseTutorial(int entityId) {
  // Without such a building the script stays empty, whereas ShowBuildingTutorial with an id would
  // go on to building one.
  if (auto* entity = City().GetEntityByEntityId(entityId, false)) ReplaceTutorial(ShowBuildingTutorial(*entity));
}

ShowAnyEntityTutorial::ShowAnyEntityTutorial(BuildingType type, bool finished, bool canBeMapObject) {
  std::vector<Entity*> candidates;
  std::string place = PlaceToBuild();
  for (auto* one : City().Entities.Values()) {
    auto& building = one->Data->buildingData;
    if (building && building->type == type && one->Location == place && (canBeMapObject || !building->isMapObject))
      candidates.push_back(one);
  }
  // Takes over the script for the first match and reports whether there was one, so the calls
  // below can be tried in order.
  auto show = [&](auto isWanted) {
    auto found = std::ranges::find_if(candidates, isWanted);
    if (found != candidates.end()) ReplaceTutorial(ShowBuildingTutorial(**found));
    return found != candidates.end();
  };
  // If finished isn't asked for, any candidate passes, even a stored one.
  auto isReady = [&](Entity* one) { return !finished || (IsFinished(*one) && !one->Stored()); };
  if (show([&](Entity* one) { return !one->Stored() && one->HasState(EntityStateType::Waiting) && isReady(one); })) return;
  // With finished set, one building under construction and one stored: neither is ready, so the
  // second call shows the stored one.
  if (show(isReady) || show([](Entity* one) { return one->Stored(); })) return;

  ShopPage page = PageOf(type);
  TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), place);
  // Opening the shop is a step and not a direct call, because a trip may come before it.
  Step(Pieces::Do([page] { TutorialLibraryHelper::OpenShopCategory(page); }));
  for (auto* data : DataBaseController::Instance().Entities()) {
    // The first visible offer on the page gets the step. If there is none, the script ends with
    // the open category.
    if (!data->shopData || data->shopData->shopPage != page || data->shopData->shopView == ShopView::hidden) continue;
    Step(Pieces::InWindow(BuildBuildingTutorial::SHOP, data->id, TutorialStepInfo::shopInsideCategory));
    return;
  }
}

// Where nobody else can move in, all homes in the shop are locked.
ShowBuildingsForPopulationTutorial::ShowBuildingsForPopulationTutorial() {
  std::string place = PlaceToBuild();
  bool isRoom = IsRoomForAHome();
  // A site under construction matters only when no further home is allowed; finishing it brings
  // people or raises the limit.
  if (auto* site = isRoom ? nullptr : SiteForPeople(place)) {
    ReplaceTutorial(ShowBuildingTutorial(*site));
    return;
  }
  // The cottage serves as the measure of free space. If it doesn't fit here, the shop is opened in
  // the main location instead.
  if (place != "def" && !MapController::Instance()->Map->EntityPlaceManager->HasRoomFor(EntityID::COTTAGE)) place = "def";
  TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), place);
  // With room for people the page of homes opens, otherwise the administrative one, since homes
  // would be locked.
  Step(Pieces::Do([page = isRoom ? ShopPage::houses : ShopPage::administrative] { TutorialLibraryHelper::OpenShopCategory(page); }));
}

ShowExpansionTutorial::ShowExpansionTutorial(int id) {
  auto location = ExpansionIds::GetLocation(id);
  // Kept as a lambda so that it runs after the check of the location: it asks the current map,
  // which knows nothing useful about land elsewhere.
  auto isForSale = [id] {
    return MapController::Instance()->Map->Expansions->HaveUnlockedExpansionNear(id) && ExpansionsManager::Current()->CanUnlock(id);
  };
  if (location != Here().id) ReplaceTutorial(TravelTutorial(location));
  else if (isForSale()) Step(std::make_shared<UnlockExpansionStep>(id), TutorialAssistData::HoleOnly(HoleType::NoVisual));
  else Step(std::make_shared<ClickLockedExpansionStep>(id));
}

ShowQuestTutorial::ShowQuestTutorial(int questId) {
  // The button step ends with the click itself; the journal step behind it deals with the window.
  Step(Pieces::OnHud(HudBehaviour::QUEST_BUTTON_WAY, EndCallbackType::onClick));
  auto journal = std::make_shared<QuestsWindowStep>(questId, QuestsWindowStep::Request::ShowQuest);
  journal->lockVisual = false;
  Step(journal);
}

ShowFriendsWindowTutorial::ShowFriendsWindowTutorial() { Step(Pieces::OnHud(HudBehaviour::SOCIAL_BUTTON_WAY)); }

ShowConnectFB::ShowConnectFB() {
  // Ends on the click as well, so that SettingsStep takes over from there.
  Step(Pieces::OnHud(HudBehaviour::SETTINGS_BUTTON_WAY, EndCallbackType::onClick));
  Step(std::make_shared<SettingsStep>(SettingsStep::Target::Facebook));
}
