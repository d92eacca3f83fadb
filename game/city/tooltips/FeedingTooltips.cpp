/*
 * Puts a tappable bubble over each of the given buildings, which starts that building when tapped.
 * The controller builds a new set from a list of factories or businesses after closing the old
 * one, and finds single tooltips by their building. A tooltip hides the building's ordinary one
 * from Init until it closes, and follows its building on the canvas in each late update. Opening a
 * window ends the feeding mode, and picking up a building that carries a bubble clears the whole
 * set.
 */
#include "game/city/tooltips/FeedingTooltips.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/BusinessEntity.h"
#include "game/city/entities/ProductionEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

void FeedingTooltip::Init(BuildingEntity& over, std::function<void()> starts) {
  AnimatedTooltip::Init();
  building = &over;
  start = std::move(starts);
  // Paired with OnClose, which shows the building's ordinary tooltip again.
  TooltipController::HideTooltip(*over.EntityBehaviour, true);
  over.OnDestroyEventView.On(this, [this](const Ref<Entity>&) { Close(true); });
  Place();
}

void FeedingTooltip::OnClick() {
  // The callback is taken out before it runs, so a second tap while the bubble closes starts
  // nothing. It holds a bare pointer to the building, hence the check that this still exists.
  if (auto call = std::exchange(start, nullptr); call && building) call();
  Close();
}

void FeedingTooltip::OnClose() {
  if (building && building->EntityBehaviour) TooltipController::HideTooltip(*building->EntityBehaviour, false);
}

// With its lower edge on the roof.
void FeedingTooltip::Place() {
  if (!building || !building->EntityBehaviour) return;
  auto* outline = building->EntityBehaviour->EntityView->Collider();
  // Without a collider the bounds of the isometric data stand in, so the bubble has a place in
  // either case.
  Rect shape = outline ? outline->Bounds() : building->IsometricData->GetBounds();
  Object().transform.SetPosition(UIController::Instance()->MakeCanvasFromMap({shape.Center().x, shape.Max().y}));
}

FeedingTooltipController::FeedingTooltipController() {
  Windows().OnWindowOpened.On(this, [this](BaseWindow*) {
    auto& input = *MainController::Instance()->InputManager;
    if (input.InputMode() == InputMode::Feeding) input.OnBuildingModeOff();
  });
  MapController::Instance()->EntityActionManager->EntityStartMoveObservable().On(this, [this](const EntityMoveData& move) {
    if (move.EntityBehaviour && GetTooltip(move.EntityBehaviour->Entity.Get())) ClearAll();
  });
}

FeedingTooltip& FeedingTooltipController::Add(const char* path, BuildingEntity& over, std::function<void()> start) {
  auto* layer = &UIController::Instance()->ActionTooltips().Object();
  auto& made = *ResourcesManager::Instance()->InstantiateTemplate<FeedingTooltip>(path, layer);
  made.Init(over, std::move(start));
  // A bubble closed by a tap or by the loss of its building is not taken off the list here, so
  // whoever walks the list has to skip empty references.
  list.emplace_back(&made);
  return made;
}

void FeedingTooltipController::SetProductionsList(const std::vector<ProductionEntity*>& factories, const Production& production) {
  ClearAll();
  for (auto* factory : factories) {
    // The production is held by reference and has to outlive the bubbles made here.
    auto start = [factory, &production] { factory->TryToStart(production); };
    IconsManager::SetItemIconToImage(&Add("Prefabs/Tooltips/FeedingTooltip", *factory, start).Icon(), production.icon);
  }
}

void FeedingTooltipController::SetBusinessList(const std::vector<BusinessEntity*>& businesses, const BusinessEntity& first) {
  ClearAll();
  for (auto* business : businesses) {
    auto& tooltip = Add("Prefabs/Tooltips/ChargeTooltip", *business, [business] { business->TryToStart(); });
    // Shows the first resource of the price alone; with an empty price, icon and count stay as the
    // template has them. The count label is optional in Describe, but a business with a price
    // needs it.
    auto& price = business->Production()->incoming;
    if (!price.empty()) {
      IconsManager::SetResourceToIcon(&tooltip.Icon(), price.front());
      tooltip.SetCount(price.front().count);
    }
    // The camera goes to one building, the one passed as first, however many get a bubble.
    if (business != &first) continue;
    auto& camera = *MapController::Instance()->CameraBehaviour;
    camera.ScrollToScreen(business->IsometricData->GetBounds(), *tooltip.Object().Find<RectTransform>(), 200, false);
  }
}

FeedingTooltip* FeedingTooltipController::GetTooltip(const Entity* entity) const {
  // A null entity must match nothing: a bubble whose building has gone also returns null and would
  // otherwise be found.
  auto found = std::ranges::find_if(list, [&](auto& one) { return one && entity && one->Building() == entity; });
  return found == list.end() ? nullptr : found->Get();
}

bool FeedingTooltipController::RemoveTooltip(const Entity& entity) {
  auto* tooltip = GetTooltip(&entity);
  if (!tooltip) return false;
  // Taken off the list before closing, so that a lookup made during the close no longer finds it.
  std::erase(list, tooltip);
  tooltip->Close();
  return true;
}

bool FeedingTooltipController::ContainsEntity(const Component* mapObject) const {
  auto* behaviour = dynamic_cast<const EntityBehaviour*>(mapObject);
  return behaviour && GetTooltip(behaviour->Entity.Get());
}

void FeedingTooltipController::ClearAll() {
  // Swapping the list out first keeps the loop valid if closing a bubble leads back into this
  // controller.
  for (auto& tooltip : std::exchange(list, {})) {
    if (tooltip) tooltip->Close();
  }
}
