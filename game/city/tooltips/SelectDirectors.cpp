/*
 * Decides what happens when obstacles are selected and unselected, so that a player can clear them
 * one after the other. The single director opens one price panel and, once its obstacle is
 * destroyed, selects the nearest other one. The multiple director shows prices for a small group
 * of neighbours and moves on within that group until nothing in it can be cleared. Both go through
 * the input manager to select the next obstacle, so their state has to be up to date before they
 * call it.
 */
#include "game/city/tooltips/SelectDirectors.h"

#include "engine/base/Chance.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntitySearchEngine.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/ExpansionIds.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/ObstacleTooltips.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"

namespace {

// Does nothing if the obstacle has no view or its input handler cannot be selected.
void Select(const Entity& obstacle) {
  auto* handler = obstacle.EntityBehaviour ? dynamic_cast<ISelectable*>(obstacle.EntityBehaviour->InputHandler()) : nullptr;
  if (handler) MainController::Instance()->InputManager->SelectObject(handler);
}

bool CanBeCleared(const Entity& entity) {
  auto* obstacle = dynamic_cast<const ObstacleEntity*>(&entity);
  if (!obstacle || !obstacle->EntityBehaviour || obstacle->IsBeingDemolished()) return false;
  return !obstacle->EntityBehaviour->EntityView->IsUnderClouds();
}

}  // namespace

void SelectDirector::Demolish(Entity& obstacle) { dynamic_cast<ObstacleEntity&>(obstacle).Demolish(); }

// Whoever no longer sees what it costs is told again before he pays.
SingleSelectDirector::SingleSelectDirector() {
  auto& panels = *TooltipController::Instance()->ActionTooltipController;
  panels.Actions.OnTooltipClosing.On(this, [this, &panels] {
    // OnUnselected empties selectedEntity before it closes a panel, so that closing does not ask
    // for another unselect from here.
    bool isItsPrice = selectedEntity && panels.Tooltip()->Entity() == selectedEntity.Get();
    if (isItsPrice) MainController::Instance()->InputManager->UnselectObject(UnselectReason::ClearSelection);
  });
}

void SingleSelectDirector::OnSelected(Entity& obstacle) {
  // Set before the panel opens: should that close the price of another obstacle, the handler above
  // compares it with the new choice and leaves the selection alone.
  selectedEntity = &obstacle;
  ActionTooltipController::Open(ActionTooltipType::RemoveObstaclePrice, obstacle);
}

void SingleSelectDirector::OnUnselected(Entity& obstacle, UnselectReason reason) {
  if (!selectedEntity) return;
  selectedEntity = nullptr;
  // The next obstacle is selected before the open panel is looked up, so the panel found below may
  // already be the new price. That one is moved clear of the cleared obstacle, while a panel still
  // over the old obstacle is closed.
  if (auto* next = reason == UnselectReason::Destroy ? NextAfter(obstacle) : nullptr) Select(*next);
  auto* open = TooltipController::Instance()->ActionTooltipController->Tooltip();
  if (!open) return;
  if (open->Entity() == &obstacle) open->Close();
  else if (auto* price = dynamic_cast<RemoveObstaclePriceTooltip*>(open)) price->KeepClearOf(obstacle);
}

// On the same piece of land first, then on all that is open.
Entity* SingleSelectDirector::NextAfter(const Entity& cleared) {
  EntitySearchEngine obstacles{.decorType = DecorType::Obstacle, .nearestEntity = &cleared};
  obstacles.location = cleared.Location;
  obstacles.entityCondition = [&cleared](const Entity& one) {
    auto* obstacle = dynamic_cast<const ObstacleEntity*>(&one);
    return obstacle && obstacle != &cleared && !obstacle->IsBeingDemolished();
  };
  obstacles.expansionId = ExpansionIds::GetExpansionIdByPosition(cleared.IsometricData->Position(), cleared.Location);
  if (auto* next = obstacles.FindExisting()) return next;
  // The second search drops the limit to one expansion but keeps the location and the condition.
  obstacles.expansionId.reset();
  obstacles.onUnlockedExpansion = true;
  return obstacles.FindExisting();
}

// For a square one half of the band around it, cut along the diagonal.
std::vector<Vector2i> MultipleSelectDirector::CellsAround(Vector2i position, Vector2i size) {
  std::vector<Vector2i> cells;
  Vector2i first = position - size / 2, corner = first - Vector2i(offset, offset);
  for (int row = 0; row < size.y + 2 * offset; ++row) {
    int y = corner.y + row;
    // For size 2x2 at (10, 10) the corner is (7, 7) and the rows from y 7 to 12 get 6, 5, 2, 2, 2
    // and 1 cells, 18 in all. The rows beside the obstacle end after offset cells, just before its
    // first column, so its own cells are left out.
    int end = y < first.y ? size.x + 2 * offset - row : y <= first.y + size.y ? offset : size.y + 2 * offset - row;
    for (int column = 0; column < end; ++column) cells.push_back({corner.x + column, y});
  }
  return cells;
}

void MultipleSelectDirector::OnSelected(Entity& obstacle) {
  auto* open = TooltipController::Instance()->ActionTooltipController->Tooltip();
  // Whatever action tooltip stands over this obstacle makes way for the price in the group.
  if (open && open->Entity() == &obstacle) open->Close();
  // Choosing a member keeps the group and its panels, and just moves the mark; an outsider starts
  // a new group.
  if (std::ranges::find(selection, &obstacle, [](auto& member) { return member.obstacle.Get(); }) == selection.end()) FormGroup(obstacle);
  Mark(obstacle);
}

void MultipleSelectDirector::FormGroup(Entity& around) {
  CloseGroup();
  auto& map = *MapController::Instance()->Map;
  std::vector<Entity*> group;
  for (Vector2i cell : CellsAround(around.IsometricData->Position(), around.IsometricData->Size())) {
    // An entity that covers several cells turns up more than once, hence the search in the group.
    auto* entity = map.Grid.IsLandOpen(cell) ? map.Grid.GetEntity(cell) : nullptr;
    if (entity && entity != &around && CanBeCleared(*entity) && std::ranges::find(group, entity) == group.end()) group.push_back(entity);
  }
  while (group.size() >= selectionLimit) group.erase(group.begin() + Chance::Below(int(group.size())));
  // Added after the random thinning, so the chosen obstacle cannot be dropped. With five
  // neighbours and a limit of 3, two are kept and this one makes three.
  group.push_back(&around);
  for (auto* one : group) {
    auto* price = one->EntityBehaviour->CreateTooltip(ActionTooltipType::RemoveObstaclePrice);
    selection.push_back({one, dynamic_cast<RemoveObstaclePriceTooltip*>(price)});
  }
}

void MultipleSelectDirector::Mark(const Entity& selected) {
  for (auto& [obstacle, price] : selection) {
    // Sets a flag and no more; the panel applies it the next time it updates its position.
    if (price) price->IsSelected = obstacle.Get() == &selected;
  }
}

void MultipleSelectDirector::CloseGroup() {
  for (auto& member : std::exchange(selection, {})) {
    if (member.price) member.price->Close();
  }
}

void MultipleSelectDirector::OnUnselected(Entity& obstacle, UnselectReason reason) {
  // The group stays for now, because OnSelected of the other obstacle decides whether it belongs
  // to it.
  if (reason == UnselectReason::SelectOther) return;
  if (reason == UnselectReason::ClearSelection) return CloseGroup();
  std::erase_if(selection, [&](auto& member) {
    bool isCleared = member.obstacle.Get() == &obstacle;
    if (isCleared && member.price) member.price->Close();
    return isCleared;
  });
  // Checked again, since a member may have gone or be in demolition since the group was formed.
  auto next = std::ranges::find_if(selection, [](auto& member) { return member.obstacle && CanBeCleared(*member.obstacle); });
  if (next == selection.end()) CloseGroup();
  else Select(*next->obstacle);
}
