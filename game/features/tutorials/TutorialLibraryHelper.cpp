/*
 * Offers scripts their common building blocks. The largest is AddTravelStepsIfNeeded, which looks
 * at where the player is and where he shall go, and appends the steps for that way to the caller's
 * list, closed by one that waits for the arrival. The others ask what a building produces, open
 * windows, or show and hide parts of the interface. The class keeps no progress of its own; it
 * works on the current state of the map, the hud and the profile.
 */
#include "game/features/tutorials/TutorialLibraryHelper.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/hud/DefHud.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/MapActionTooltip.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/config/ConfigsException.h"
#include "game/config/DataBaseController.h"
#include "game/config/Production.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/tutorials/TutorialInfoWindow.h"
#include "game/features/tutorials/steps/InterfaceSteps.h"
#include "game/features/tutorials/steps/TravelSteps.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

void TutorialLibraryHelper::Track(TrackCode key) {
  // The game's own events hear of it first, and also when there is no NetworkController.
  Player::Events().TutorStepEnd(key);
  if (auto net = NetworkController::Instance()) net->Request().Track(key);
}

bool TutorialLibraryHelper::CanBeReached(const Entity& entity) { return Player::Locations().CanWorkIn(entity.Location); }

bool TutorialLibraryHelper::AddTravelStepsIfNeeded(Steps& steps, const Entity& entity, std::function<void()> onFinished) {
  return AddTravelStepsIfNeeded(steps, entity.Location, std::move(onFinished));
}

// The cases are tried in order, and the first that fits decides. From "def" to a regular
// expedition, with the map window at hand, the list gets three steps: the hud's map button, the
// place in the map window, and the arrival.
bool TutorialLibraryHelper::AddTravelStepsIfNeeded(Steps& steps, const std::string& location, std::function<void()> onFinished) {
  auto& here = *MapController::Instance()->Map->CurrentLocation;
  if (location == here.id) return false;
  bool isRegular = IExpeditions::Current().IsRegularExpedition(location);
  auto& there = DataBaseController::Instance().GetLocationData(location);
  auto hudButton = [&](const char* way, EndCallbackType end) {
    auto step = std::make_shared<HudTutorialStep>(way);
    step->EndCallbackType = end;
    steps.push_back(step);
  };
  auto load = [location] { MainController::Instance()->LoaderManager().LoadLocationAsync(location, false); };
  // Without the window's asset the player can't choose a place himself, so a step loads an
  // ordinary location for him.
  bool hasMap = ResourcesManager::Instance()->IsAssetExist(HudBehaviour::MAP_WINDOW);
  if (!hasMap && !there.isExpedition) {
    steps.push_back(std::make_shared<TStepDelayed>(load));
  } else if (here.isExpedition && !isRegular) {
    // The hud button for the way home serves "def" alone; from an expedition to any other place
    // that isn't a regular one, the location is loaded directly.
    if (location == "def") hudButton(HudBehaviour::MAP_WINDOW_BUTTON_EXPEDITION_HOME, EndCallbackType::individually);
    else steps.push_back(std::make_shared<TStepDelayed>(load));
  } else if (isRegular || !there.isExpedition) {
    // This step ends when a window opens, which hands over to the MapWindowStep after it.
    hudButton(HudBehaviour::MAP_WINDOW_BUTTON_WAY, EndCallbackType::onWindowOpen);
    auto map = std::make_shared<MapWindowStep>(location);
    map->AssitData = TutorialAssistData::HoleOnly(isRegular ? HoleType::Arrow : HoleType::NoVisual);
    steps.push_back(map);
  } else {
    auto way = StepsThroughPromotion ? StepsThroughPromotion(location) : Steps();
    if (way.empty()) {
      // Nothing has been appended on this branch yet, so the caller's list is unchanged when this
      // throws.
      throw ConfigsException("TutorialLibraryHelper: AddTravelStepsIfNeeded: no promotion with travel location: " + there.id);
    }
    steps.insert(steps.end(), way.begin(), way.end());
  }
  auto arrival = std::make_shared<WaitLocationLoadStep>();
  // A tap beside the opening must not skip the tutorial while the player is on his way.
  arrival->CanPass = false;
  // The step owns the subscription to its own event, so the callback lasts as long as the step
  // does.
  if (onFinished) arrival->OnFinished.On(arrival.get(), std::move(onFinished));
  steps.push_back(arrival);
  return true;
}

// Empty for an entity without building data. The pointers lead into entityData's own productions
// and hold only as long as those stay in place.
std::vector<const Production*> TutorialLibraryHelper::ProduceProductions(const EntityData& entityData) {
  std::vector<const Production*> all;
  if (!entityData.buildingData) return all;
  for (auto& [id, production] : entityData.buildingData->productions) all.push_back(&production);
  return all;
}

// Compares the kind of award alone, so that any item matches AwardType::item. The overload below
// also compares the id: for item 7, a production that yields item 8 doesn't count.
bool TutorialLibraryHelper::ProducesItem(const EntityData& entityData, AwardType type) {
  return std::ranges::any_of(ProduceProductions(entityData), [&](auto* production) {
    return std::ranges::any_of(production->Outcoming(), [&](auto& loot) { return loot.resource.type == type; });
  });
}

bool TutorialLibraryHelper::ProducesItem(const EntityData& entityData, int itemId) {
  return std::ranges::any_of(ProduceProductions(entityData), [&](auto* production) {
    return std::ranges::any_of(production->Outcoming(),
                               [&](auto& loot) { return loot.resource.Kind() == ResourceType(AwardType::item, itemId); });
  });
}

void TutorialLibraryHelper::OpenShopCategory(ShopPage pageType) {
  Windows().OpenWindowOnTop("Prefabs/UI/Windows/ShopWindow/ShopWindow", pageType, true);
}

void TutorialLibraryHelper::StartFirstStep() {
  HideQuestButton();
  TutorialInfoWindowData welcome{"#MOBILE_TUTORIAL_WELCOME_DESC", "#MOBILE_DIALOG_TUTORIAL_4_HEADER"};
  Windows().OpenWindowOnTop(TutorialInfoWindow::PATH_TEMPLATE, welcome);
}

void TutorialLibraryHelper::HideSideArrows() {
  // The cast gives null if there is no tooltip or one of another kind, and then nothing is done.
  auto* tooltip = dynamic_cast<MapActionTooltip*>(TooltipController::Instance()->ActionTooltipController->Tooltip());
  if (tooltip) tooltip->HideSideArrows();
}

void TutorialLibraryHelper::SetQuestButton(bool isShown) {
  // With another hud than DefHud, or none, the call has no effect. The path below has to match the
  // hud's prefab.
  auto* hud = dynamic_cast<DefHud*>(UIController::Instance()->Hud());
  if (hud) hud->Object().Child("BottomPanel/TopLeftPanel/QuestButtonLayout")->SetActive(isShown);
}
