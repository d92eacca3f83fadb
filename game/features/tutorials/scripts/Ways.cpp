/*
 * Connects requests for help with the scripts that answer them. Plan picks a script by topic, and
 * the Guide uses it twice: HasWay builds one just to see whether it has steps, and the tap builds
 * another from the state of that moment. Beside this, the entries fill the factories of
 * TutorialController, through which a script can be started directly without going through Plan.
 * Both are static objects, so nothing in this code has to be called by name.
 */
#include "game/base/AtStart.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/Guide.h"
#include "game/config/ConfigsException.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/EntityTutorEngine.h"
#include "game/features/tutorials/scripts/FriendTownTutorials.h"
#include "game/features/tutorials/scripts/HandlingTutorials.h"
#include "game/features/tutorials/scripts/LandTutorials.h"
#include "game/features/tutorials/scripts/ProductionTutorials.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/tutorials/scripts/TravelTutorials.h"
#include "game/features/tutorials/scripts/WarehouseTutorials.h"

// Which script answers which question of the player.

namespace {

using Script = std::shared_ptr<BaseTutorial>;

// Returns the base pointer whatever T is. Without that, the two branches for Land in Plan would
// have unrelated pointer types and would not compile.
template <class T, class... Args>
Script Make(Args&&... args) {
  return std::make_shared<T>(std::forward<Args>(args)...);
}

// A recipe counts only if it belongs to the building asked about. If the request names building 10
// and the recipe belongs to 12, the general production script is used. For a recipe, isComplete
// plays no part.
Script PlanProduction(const HelpRequest& request, bool isComplete) {
  auto* recipe = DataBaseController::Instance().GetCraftData(request.productionId);
  if (recipe && recipe->entityId == request.id) return Make<CraftTutorial>(*recipe);
  return Make<StartProductionTutorial>(request.id, request.productionId, isComplete);
}

// The location decides: without one only the id is passed on, with one the script looks for a
// specific obstacle there.
Script PlanObstacle(const HelpRequest& request) {
  if (request.locationId.empty()) return Make<ObstacleTutorial>(request.id);
  return Make<RemoveSpecificObstacleTutorial>(request.id, request.locationId);
}

// An item is passed on by its kind alone, just as ItemTutorial does it; other resources go in
// whole.
Script PlanResource(const Resource& wanted) {
  if (wanted.IsItem()) return Make<ResourceTutorial>(wanted.Kind(), false);
  return Make<ResourceTutorial>(wanted);
}

// Null for what other features answer.
Script Plan(const HelpRequest& request) {
  // A new topic needs a case here, or it falls to the default and gets no button from the Guide.
  // The scripts are built on the spot, so their constructors read the city during this call.
  switch (request.topic) {
    case HelpTopic::Building: return Make<ShowBuildingTutorial>(request.id);
    case HelpTopic::Have: return Make<EntityShowTutorial>(request.id, false);
    case HelpTopic::Place: return Make<BuildPlacedBuildingTutorial>(request.id);
    case HelpTopic::Road: return Make<RoadTutorial>(request.id);
    case HelpTopic::AnyBusiness: return Make<ShowAnyEntityTutorial>(BuildingType::Business, true, true);
    // The same plan serves both production topics; only the flag tells them apart.
    case HelpTopic::Production: return PlanProduction(request, true);
    case HelpTopic::StartProduction: return PlanProduction(request, false);
    case HelpTopic::CollectFromBuilding: return Make<CollectFromBuildingTutorial>(request.id);
    case HelpTopic::CollectFromHouse: return Make<CollectFromHousesTutorial>(request.id);
    case HelpTopic::Rotate: return Make<RotateEntityTutorial>();
    case HelpTopic::Move: return Make<MoveEntityTutorial>();
    case HelpTopic::Zoom: return Make<ZoomTutorial>();
    case HelpTopic::Population: return Make<ShowBuildingsForPopulationTutorial>();
    // Id 0 means that no particular piece of land is wanted: 42 leads to expansion 42, 0 to the
    // script for many expansions with a count of 1.
    case HelpTopic::Land: return request.id ? Make<ShowExpansionTutorial>(request.id) : Make<ShowManyExpansionsTutorial>(1);
    case HelpTopic::Obstacle: return PlanObstacle(request);
    case HelpTopic::Resource: return PlanResource(request.resource);
    // A request without an id is passed on as 0.
    case HelpTopic::Earn: return Make<ProduceEarnTutorial>(request.resource.id.value_or(0));
    case HelpTopic::Music: return Make<SwitchMusicTutorial>();
    case HelpTopic::Location: return Make<TravelTutorial>(request.locationId);
    case HelpTopic::HelpFriends: return Make<HelpFriendTutorial>();
    case HelpTopic::VisitFriends: return Make<HelpWillTutorial>();
    case HelpTopic::AddFriend: return Make<AddRandomFriendTutorial>();
    case HelpTopic::Zone: return Make<OpenExpeditionZoneTutorial>(request.locationId, request.id);
    default: return nullptr;
  }
}

// Some places can only be reached as long as a promotion leads there.
bool HasWay(const HelpRequest& request) {
  // The script built here is thrown away once it has been asked for its steps. Constructors must
  // therefore do no more than plan, since they also run when nobody has tapped anything.
  try {
    auto script = Plan(request);
    // Null and empty come to the same: no answer from here.
    return script && !script->IsEmpty();
  } catch (const ConfigsException&) {
    // Handlers are tried in order, so this narrower one has to stay above the general one, which
    // gives the opposite answer.
    return false;
  } catch (const std::exception&) {
    return true;  // it is reported when the player wants to set out, not whenever a button is drawn
  }
}

}  // namespace

// What was true when the button was drawn may have changed: the script is planned at the tap.
static const Guide lessons([](const HelpRequest& request) -> std::function<void()> {
  auto maps = MapController::Instance();
  // True on any loaded map that is not a friend's, an expedition included. Each test guards the
  // next one against a null pointer.
  bool isAtHome = maps && maps->Map && maps->Map->CurrentLocation && !maps->Map->IsFriend;
  // HasWay must come last: it builds a script, and constructors such as that of TravelTutorial use
  // the current map without checking for it. The null returned is an empty function, which stands
  // for no way.
  if (!isAtHome || !TutorialController::Instance() || !HasWay(request)) return nullptr;
  // The request is copied, because the tap comes after this call has returned and the reference
  // would no longer be valid.
  return [request] { StartTutorialAtOnce([&] { return Plan(request); }); };
});

// Each entry stores a factory and not a script, so every start plans afresh. HasWay is not asked
// on this path, and a factory may well return a script without steps.
static const AtStart entries([] {
  using T = TutorialController;
  // Two entries share one script; the assignment runs from right to left and each gets its own
  // copy of the factory.
  T::StartFriendWindow.make = T::StartShowFriendsWindow.make = [] { return Make<ShowFriendsWindowTutorial>(); };
  T::StartShowConnectFB.make = [] { return Make<ShowConnectFB>(); };
  T::StartSwitchMusicTutorial.make = [] { return Make<SwitchMusicTutorial>(); };
  T::StartZoomTutorial.make = [] { return Make<ZoomTutorial>(); };
  T::StartShowBuildingsForPopulation.make = [] { return Make<ShowBuildingsForPopulationTutorial>(); };
  T::StartRotateEntityTutorial.make = [] { return Make<RotateEntityTutorial>(); };
  T::StartMoveEntityTutorial.make = [] { return Make<MoveEntityTutorial>(); };
  T::StartShowExpansion.make = [](int id) { return Make<ShowExpansionTutorial>(id); };
  T::ProduceEarnItem.make = [](int itemId) { return Make<ProduceEarnTutorial>(itemId); };
  // Same script as above through another constructor: here the kind of award is given instead of
  // an item id.
  T::ProduceEarn.make = [](AwardType type) { return Make<ProduceEarnTutorial>(type); };
  T::StartCollectFromBuilding.make = [](int id) { return Make<CollectFromBuildingTutorial>(id); };
  T::StartCollectFromHouse.make = [](int id) { return Make<CollectFromHousesTutorial>(id); };
  T::StartShowBuilding.make = [](int id) { return Make<ShowBuildingTutorial>(id); };
  // Make forwards the reference, so the script works with this very entity and need not look one
  // up by id.
  T::StartShowPlacedBuilding.make = [](Entity& entity) { return Make<ShowBuildingTutorial>(entity); };
  T::ShowQuest.make = [](int id) { return Make<ShowQuestTutorial>(id); };
  T::BuildPlacedBuilding.make = [](int id) { return Make<BuildPlacedBuildingTutorial>(id); };
  T::StartResourceTutorial.make = [](ResourceType wanted) { return Make<ResourceTutorial>(wanted, false); };
  T::OpenLocation.make = [](std::string id) { return Make<TravelTutorial>(id); };
  // The caller may leave the second value unset, while Plan passes false for its topic.
  T::EntityShow.make = [](int id, std::optional<bool> existing) { return Make<EntityShowTutorial>(id, existing); };
  T::StartShowAnyEntity.make = [](BuildingType type, bool finished, bool canBeMapObject) {
    return Make<ShowAnyEntityTutorial>(type, finished, canBeMapObject);
  };
  // Goes straight to the production script, without the look at recipes that PlanProduction takes
  // first.
  T::StartProduction.make = [](int id, int product, bool isComplete) { return Make<StartProductionTutorial>(id, product, isComplete); };
  T::StartProductionWithHelp.make = [](int id, int product) { return Make<ProductionWithHelpTutorial>(id, product); };
});
