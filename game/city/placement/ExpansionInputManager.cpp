#include "game/city/placement/ExpansionInputManager.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/Guide.h"
#include "game/city/tooltips/BuyExpansionTooltip.h"
#include "game/config/Localization.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"

namespace {

::Map& TheMap() { return *MapController::Instance()->Map; }
::Expansions& Land() { return *TheMap().Expansions; }

Vector2 MiddleOf(int id) { return Vector2(MapUtils::MakePixelsFromIsometric(ExpansionIds::GetMiddle(id))); }

// What is said about a piece stands over its middle, or as near to it as a bubble has room beside the HUD.
Vector2 PlaceForWords(int id) {
  constexpr float aside = 460, above = 340, below = 80;
  auto& ui = *UIController::Instance();
  Vector2 middle = MiddleOf(id), shown = ui.MakeCanvasFromMap(middle), half = ui.UI().LocalRect().Size() / 2.f;
  float reach = std::max(half.x - aside, 0.f);
  Vector2 clear = glm::clamp(shown, Vector2(-reach, below - half.y), Vector2(reach, half.y - above));
  return clear == shown ? middle : ui.MakeMapFromCanvas(clear);
}

}  // namespace

// Whoever outlines the same land again holds it once all the same.
void ExpansionInputManager::Select(std::optional<int> id) {
  auto before = std::exchange(selectedExpansion, id);
  if (id) Land().GetExpansionBorder(*id);
  if (before) Land().DestroyExpansionBorder(*before);
}

void ExpansionInputManager::OnBuildingModeOn() {
  InputManager::OnBuildingModeOn();
  Land().ShowGrid(true);
}

void ExpansionInputManager::OnBuildingModeOff() {
  bool wasBuilding = InputMode() == InputMode::Building;
  InputManager::OnBuildingModeOff();
  if (wasBuilding) Land().ShowGrid(false);
}

bool ExpansionInputManager::CanClickOnMapObject(const Entity& entity) const {
  return !entity.Data->mapData.needUnlockedExpansion || SpecZoneIsometricData::IsSpecial(entity.Data->id) ||
         Land().IsExpansionUnlockedByPosition(entity.IsometricData->Position());
}

// False if the tap was meant for the land.
bool ExpansionInputManager::CheckBackgroundClick() {
  if (TheMap().IsFriend) return false;
  BuyExpansionTooltip::CloseOpen();
  const std::string& location = TheMap().CurrentLocation->id;
  Vector2 world = MapController::Instance()->CameraBehaviour->Camera().ScreenToWorld(Input::PointerPosition());
  auto id = ExpansionIds::GetExistingExpansionIdByPosition(MapUtils::MakeIsometricFromPixels(world), location);
  if (!id || (!LocationsController::LockObject(location) && ExpansionsManager::Current()->IsExpansionUnlocked(*id))) return true;
  LookAndOffer(*id);
  return false;
}

// The middle of a piece is often beyond the edge of the screen, and sometimes the camera can't reach it.
void ExpansionInputManager::LookAndOffer(int id) {
  if (!LocationsController::LockObject(TheMap().CurrentLocation->id)) Select(id);
  auto& camera = *MapController::Instance()->CameraBehaviour;
  camera.Stop();  // on its way to another piece
  Vector2 middle = MiddleOf(id);
  if (PlaceForWords(id) == middle) return Offer(id);
  camera.ConstSpeedScrollCameraTo(middle, {this, [this, id] { Offer(id); }});
}

void ExpansionInputManager::Offer(int id) {
  if (!LocationsController::LockObject(TheMap().CurrentLocation->id)) {
    Select(id);
    if (std::string reason = WhyNotForSale(id); !reason.empty()) return SetExpansionMsg(id, reason);
  }
  BuyExpansionTooltip::Open(id, PlaceForWords(id));
  Select({});  // the panel outlines it from now on
}

// If all of it is bought here, there may be some left elsewhere.
void ExpansionInputManager::LeadToLand() {
  auto* input = TheMap().Object().Find<ExpansionInputManager>();
  if (!input || TheMap().IsFriend) return;
  auto& camera = *MapController::Instance()->CameraBehaviour;
  if (auto next = Land().NextToBuy(camera.IsometricPosition())) {
    camera.ConstSpeedScrollCameraTo(ExpansionIds::GetMiddle(*next), {input, [input, next] { input->Offer(*next); }});
  } else if (auto way = Guide::Way({.topic = HelpTopic::Land})) {
    way();
  }
}

std::string ExpansionInputManager::WhyNotForSale(int id) const {
  auto& bought = *ExpansionsManager::Current();
  auto* cost = bought.GetExpansionCostData(id);
  if (!cost) return Localization::Loc("#EXPANSION_NOT_FOR_SALE");
  if (bought.IsExpansionLockedByLevel(id)) return Localization::Loc("#NEED") + " " + Localization::LocEx("#NEED_LEVEL", cost->level);
  if (auto building = bought.IsExpansionLockedByBuilding(id)) {
    return Localization::LocEx("#EXPANSION_NEED_BUILDING", Localization::GetEntityNameTag(*building));
  }
  return Land().HaveUnlockedExpansionNear(id) ? "" : Localization::Loc("#EXPANSION_NEED_NEIGHBOUR");
}

void ExpansionInputManager::SetExpansionMsg(int id, const std::string& text) {
  MessageController::Instance()->DoCanvasOneLineMessage(PlaceForWords(id)).SetText(text, {1, 1, 1, 1});
  BuyExpansionTooltip::CloseOpen();
}
