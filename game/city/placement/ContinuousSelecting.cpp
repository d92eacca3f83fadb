/*
 * Lets a player select a run of joined pieces, starting with the one in hand, and put them into
 * the warehouse together. The selection works as a stack: drags and clicks look for a piece beside
 * the newest one, and CheckSelection adds it or, on the way back, drops the newest. Init has to
 * come first, since the other steps start from Last(). Apply and Cancel both go through
 * EndSelecting, which empties the selection and restores the views.
 */
#include "game/city/placement/ContinuousSelecting.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/IntRect.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/views/DecorBorderView.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/Localization.h"
#include "game/ui/MessageController.h"

using enum MoveEntityAction;

namespace {

EntityActionManager& Actions() { return *MapController::Instance()->EntityActionManager; }
EntityView& ViewOf(const Entity& entity) { return *entity.EntityBehaviour->EntityView; }

}  // namespace

// Turns a side of the piece into a step of one whole footprint: for a size of (1, 2), RightTop
// gives (0, -2).
Vector2i ContinuousSelecting::StepTo(EntitySide side, Vector2i size) {
  switch (side) {
    case EntitySide::RightTop: return {0, -size.y};
    case EntitySide::RightBottom: return {size.x, 0};
    case EntitySide::LeftBottom: return {0, size.y};
    case EntitySide::LeftTop: return {-size.x, 0};
  }
  return {};
}

// Pieces match by smartConnectionId and not by their own id, and nothing matches while the
// selection is empty.
bool ContinuousSelecting::IsCorrectEntity(const Entity& entity) const {
  return Last() && entity.IsometricData->CanUseContiniousPlacing() &&
         entity.Data->mapData.smartConnectionId == Last()->Data->mapData.smartConnectionId;
}

Entity* ContinuousSelecting::GetNeighborEntity(const Entity& entity, AxisToMove axis, int direction) const {
  auto& place = *entity.IsometricData;
  Vector2i size = place.Size();
  // One footprint away: from (4, 7) with size (1, 1), axis y and direction -1 this looks at (4,
  // 6).
  return map.Grid.GetEntity(place.Position() + (axis == AxisToMove::x ? Vector2i(size.x, 0) : Vector2i(0, size.y)) * direction);
}

bool ContinuousSelecting::IsOnOwnLand(const Entity& entity) const {
  return map.Expansions->IsExpansionUnlockedByPosition(entity.IsometricData->Position());
}

int ContinuousSelecting::UnlockedCount() const {
  return int(std::ranges::count_if(selected, [this](auto& entity) { return IsOnOwnLand(*entity); }));
}

bool ContinuousSelecting::CanBegin(const Entity& first) const {
  auto& grid = map.Grid;
  // One positive check out of the four is enough, but obstacles under the piece still rule it out.
  bool isOfRow =
      grid.CheckXRoad(first, false) || grid.CheckXRoad(first, true) || grid.CheckYRoad(first, false) || grid.CheckYRoad(first, true);
  return isOfRow && map.GetObstaclesUnderBuilding(first, first.IsometricData->Position()).empty();
}

// While it was moved it had left the map.
void ContinuousSelecting::Init(Entity& first) {
  selected.clear();
  dragAxis = AxisToMove::none;
  root = &first;
  map.SetOnMap(first, first.IsometricData->Position());
  // Raised before the first piece is added, so listeners hear of the start before the first
  // OnSelectionChange.
  OnInit.Raise();
  AddToSelection(first);
  landSales = ExpansionsManager::Current()->OnExpansionUnlocked.On(this, [this](int) { OnExpansionUnlocked(); });
}

void ContinuousSelecting::StartAction(Entity& entity, bool isMoving) {
  // The enumerator needs its full name, because inside this class ContinuousSelecting means the
  // class itself.
  MoveEntityAction action = isMoving ? Moving : MoveEntityAction::ContinuousSelecting;
  entity.IsometricData->Action = action;
  ViewOf(entity).SetActionSortingOrder();
  ViewOf(entity).MakeBlinking();
  Actions().StartAction(*entity.EntityBehaviour, action, true);
}

void ContinuousSelecting::SetRegularView(Entity& entity, bool isDeselected) {
  if (!entity.EntityBehaviour) return;
  ViewOf(entity).UpdateSortingOrder();
  ViewOf(entity).StopBlinking();
  if (isDeselected) ViewOf(entity).SetSelected(false, true);
}

// Only the newest one blinks.
void ContinuousSelecting::AddToSelection(Entity& entity) {
  // Taken before the new piece is added, since Last() changes with it.
  Ref<Entity> previous = Last();
  selected.emplace_back(&entity);
  Actions().FinishCurrentAction(false, true);
  StartAction(entity, false);
  ViewOf(entity).SetSelected(true, IsOnOwnLand(entity));
  UpdateOutline();
  if (previous) SetRegularView(*previous, false);
  OnSelectionChange.Raise(&entity, UnlockedCount());
}

// Needs at least two selected pieces, as the one before becomes active again. CheckSelection
// ensures this: it comes here only for a selected piece that isn't the newest.
void ContinuousSelecting::RemoveLastSelected() {
  Actions().FinishCurrentAction(false, true);
  Entity& newest = *selected.back();
  selected.pop_back();
  newest.IsometricData->Action = None;
  SetRegularView(newest, true);
  UpdateOutline();
  StartAction(*Last(), false);
  OnSelectionChange.Raise(Last(), UnlockedCount());
}

bool ContinuousSelecting::TryBeginDrag(Entity& entity) {
  if (&entity != Last()) return false;
  // The drag is counted from the middle of the cell, hence the 0.5, wherever the finger touched
  // the piece.
  dragPosition = Vector2(MapUtils::MakePixelsFromFloatIsometric(entity.IsometricData->Position().ToVector2() + Vector2(0.5f)));
  return true;
}

void ContinuousSelecting::ProcessDrag(Vector2 delta) {
  if (!Last()) return;
  Vector2i from = MapUtils::MakeIsometricFromPixels(dragPosition);
  // Kept in pixels between calls, so small movements add up until they reach another cell.
  dragPosition -= Vector2(MapUtils::GetPixelsDeltaByAxis(delta, dragAxis));
  Vector2i way = MapUtils::MakeIsometricFromPixels(dragPosition) - from;
  if (way == Vector2i()) return;
  if (dragAxis == AxisToMove::none) dragAxis = way.x != 0 ? AxisToMove::x : AxisToMove::y;
  bool isAlongX = dragAxis == AxisToMove::x;
  Vector2i size = Last()->IsometricData->Size();
  int length = isAlongX ? size.x : size.y, distance = isAlongX ? way.x : way.y;
  int direction = distance > 0 ? 1 : -1;
  // Pieces count only if the one behind them is the newest. Dragging from x 4 to 7 adds 5, 6 and 7
  // in turn, because Last() moves on with each. On the way back from 6 to 5, the piece behind 5 is
  // 6, so CheckSelection gets 5 and may drop 6.
  for (int step = 0; step <= std::abs(distance) / length; ++step) {
    int offset = step * length * direction;
    Entity* entity = map.Grid.GetEntity(from + (isAlongX ? Vector2i(offset, 0) : Vector2i(0, offset)));
    // A gap ends the row.
    if (entity && GetNeighborEntity(*entity, dragAxis, -direction) == Last()) CheckSelection(entity);
  }
}

void ContinuousSelecting::EndDrag() {
  dragAxis = AxisToMove::none;
  OnDragEnd.Raise();
}

void ContinuousSelecting::ProcessClick(Vector2i way) {
  if (Last()) CheckSelection(map.Grid.GetEntity(Last()->IsometricData->Position() + way));
}

void ContinuousSelecting::CheckSelection(Entity* entity) {
  if (!entity || entity == Last() || !IsCorrectEntity(*entity)) return;
  if (!IsSelected(*entity)) AddToSelection(*entity);
  else if (CanBeDeselected(*entity)) RemoveLastSelected();
}

// Drawn anew from the cells of all selected pieces; with an empty selection the old outline just
// goes.
void ContinuousSelecting::UpdateOutline() {
  if (outline) outline->Destroy();
  outline = nullptr;
  if (selected.empty()) return;
  Cells cells;
  for (auto& entity : selected) {
    auto& place = *entity->IsometricData;
    IntRect::Footprint(place.Position(), place.Size()).ForEachCell([&](Vector2i cell) { cells.insert(cell); });
  }
  outline = &map.Object().AddChild("Selection");
  ZoneBorder::Draw(cells, DecorBorderView::SE_PATH, *outline);
}

void ContinuousSelecting::Apply() {
  // Copied because EndSelecting empties the selection, and reversed so that the newest piece is
  // stored first.
  auto stored = selected;
  std::ranges::reverse(stored);
  EndSelecting(Result::Applied);
  bool hasSpoken = false;
  for (auto& entity : stored) {
    if (!entity) continue;
    if (IsOnOwnLand(*entity)) {
      map.EntityPlaceManager->PutEntityToWarehouse(*entity, true, true);
    } else if (!std::exchange(hasSpoken, true)) {
      SimpleMessage::Create(entity->EntityBehaviour->Object().transform, Localization::Loc("#BUY_EXPANSION_FIRST"), Color::White);
    }
  }
}

void ContinuousSelecting::Cancel() {
  // Unless the selection was already empty, this puts the root back into a plain move, which
  // CancelAction then ends, so the order matters.
  EndSelecting(Result::Canceled);
  if (root) root->IsometricData->CancelAction();
}

void ContinuousSelecting::EndSelecting(Result result) {
  // A second call finds nothing selected and raises no event.
  if (selected.empty()) return;
  landSales.End();
  bool isMovedAgain = result != Result::Applied && root;
  if (result != Result::Applied) Actions().FinishCurrentAction(false, true);
  // The selection is emptied before its pieces are reset, so UpdateOutline below only removes the
  // old outline.
  for (auto& entity : std::exchange(selected, {})) {
    if (!entity) continue;
    entity->IsometricData->Action = None;
    SetRegularView(*entity, true);
  }
  UpdateOutline();
  if (isMovedAgain) {
    // Undoes the SetOnMap from Init, since a piece that is being moved doesn't stand on the map.
    map.RemoveFromMap(*root);
    StartAction(*root, true);
  }
  OnSelectionEnd.Raise(result);
}

void ContinuousSelecting::OnExpansionUnlocked() {
  // New land changes which pieces can be stored but not which are selected, so colours and count
  // are refreshed and the selection stays.
  for (auto& entity : selected) ViewOf(*entity).SetSelected(true, IsOnOwnLand(*entity));
  if (Last()) OnSelectionChange.Raise(Last(), UnlockedCount());
}
