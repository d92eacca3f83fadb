/*
 * Keeps the cell and direction of an entity and leads it through a placement. StartAction opens an
 * action, the Move methods shift the cell, and FinishAction, CancelAction or EndAction sets Action
 * back to None. Without an action, OldPosition and OldDirection follow each change; during one
 * they hold what CancelAction returns to. pixelsPosition is the place of a drag before rounding to
 * cells. SpecZoneIsometricData confines certain entities to a zone.
 */
#include "game/city/map/EntityIsometricData.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/Background.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/ApplyPlacement.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/placement/ContinuousSelecting.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/rules/Ids.h"

namespace {

// Null without a map controller or while it has no map.
Map* CurrentMap() {
  auto controller = MapController::Instance();
  return controller ? controller->Map.Get() : nullptr;
}

}  // namespace

void EntityIsometricData::Init(Vector2i position, ::Direction direction) {
  // Direction before position, so that listeners to OnPositionChanged already find the new
  // direction.
  SetDirection(direction);
  SetPosition(position);
}

Ref<EntityBehaviour> EntityIsometricData::View() const { return entity.EntityBehaviour; }

void EntityIsometricData::SetPosition(Vector2i to) {
  // Compared only after NearestPlace, so that a wish which ends in the same cell moves nothing and
  // raises no event.
  to = NearestPlace(to);
  if (to == position) return;
  position = to;
  if (Action == MoveEntityAction::None) OldPosition = to;
  SetPixelsPosition();
  OnPositionChanged.Raise(CanBePlaced());
}

void EntityIsometricData::SetDirection(::Direction to) {
  if (to == direction) return;
  direction = to;
  if (Action == MoveEntityAction::None) OldDirection = to;
  OnDirectionChanged.Raise(to, CanBePlaced());
}

bool EntityIsometricData::CanBePlaced() const {
  Map* map = CurrentMap();
  // A row in the making is exempt from the check by the map. In other cases no map means no
  // placement.
  return Action == MoveEntityAction::ContinuousPlacingCore || (map && map->CanBePlacedHere(entity, Position()));
}

void EntityIsometricData::SetPixelsPosition() {
  if (auto view = View()) view->Object().transform.SetLocalPosition(MapUtils::MakePixelsFromIsometric(Position()));
}

void EntityIsometricData::ResetPixelsPosition() {
  // Drops what a drag has left over and begins again from the grip in the present cell.
  pixelsPosition = Vector2(MapUtils::MakePixelsFromFloatIsometric(Position().ToVector2() + GripInCell()));
}

void EntityIsometricData::StartAction(MoveEntityAction newAction) {
  using enum MoveEntityAction;
  Vector2i start = Position();
  bool isNew = newAction == Placing || newAction == FromItem;
  // A running action isn't replaced. New entities may be placed even if they aren't movable later.
  if (Action != None || !(isNew || entity.IsMovable())) return;
  Action = newAction;
  // A moving entity leaves the map for the time of the move; CancelAction sets it back on its old
  // place.
  if (Action == Moving && !entity.Stored()) CurrentMap()->RemoveFromMap(entity);
  OldDirection = direction;
  OldPosition = Position();
  // Action is set by now, so if NearestPlace gives another cell, OldPosition keeps the one from
  // before.
  SetPosition(start);
  ResetPixelsPosition();
  if (auto view = View()) {
    // Connecting decor, from the warehouse or new, begins a row at once. The event below still
    // names the action that was asked for.
    bool startsRow = CanUseContiniousPlacing() && (newAction == MovingFromWarehouse || newAction == Placing);
    MapController::Instance()->EntityActionManager->StartAction(*view, startsRow ? ContinuousPlacingCore : newAction, false);
  }
  OnMoveActionStart.Raise(newAction, View());
}

bool EntityIsometricData::CanUseContiniousPlacing() const { return entity.Data->decorData && entity.Data->mapData.smartConnectionId; }

void EntityIsometricData::StartSelecting() {
  if (Action != MoveEntityAction::Moving || !CanUseContiniousPlacing()) return;
  MapController::Instance()->ContinuousSelecting->Init(entity);
}

void EntityIsometricData::StartContinuousPlacing() {
  Action = MoveEntityAction::ContinuousPlacingCore;
  MapController::Instance()->ContinuousPlacing->Start(entity);
}

void EntityIsometricData::ApplyAction() { MapController::Instance()->Start(ApplyPlacement(&entity)); }

void EntityIsometricData::FinishAction() {
  // The present place becomes the one that a later action would return to.
  OldPosition = Position();
  OldDirection = direction;
  // Action is None before the event is raised, so a listener sees the action as over.
  auto finished = std::exchange(Action, MoveEntityAction::None);
  OnMoveActionFinish.Raise(true, finished, View());
}

void EntityIsometricData::CancelAction() {
  using enum MoveEntityAction;
  if (Action == None) return;
  auto finished = std::exchange(Action, None);
  // An entity lifted at cell (10, 10) and dragged to (14, 10) gets its direction and cell back
  // first, because SetOnMap is given the position as it is then.
  if (finished == Moving) {
    SetDirection(OldDirection);
    SetPosition(OldPosition);
    if (!entity.Stored()) CurrentMap()->SetOnMap(entity, Position());
  }
  // A listener may destroy the entity. The Ref shows that, and nothing of it is touched
  // afterwards.
  Ref<Entity> owner(&entity);
  OnMoveActionFinish.Raise(false, finished, View());
  if (!owner) return;
  auto& maps = *MapController::Instance();
  switch (finished) {
    // One from the warehouse goes back there: its income and its life go on.
    case MovingFromWarehouse: return entity.DestroyView();
    case Placing:
    case FromItem: return CurrentMap()->EntityPlaceManager->DropNew();
    case ContinuousPlacingCore: return maps.ContinuousPlacing->Cancel();
    case ContinuousSelecting: return maps.ContinuousSelecting->Cancel();
    default: return;
  }
}

// Reports the action as not completed, as a cancel does, but leaves the entity where it is and
// cleans nothing up.
void EntityIsometricData::EndAction() {
  if (Action == MoveEntityAction::None) return;
  OnMoveActionFinish.Raise(false, std::exchange(Action, MoveEntityAction::None), View());
}

void EntityIsometricData::MoveWithCam(Vector2i newPos, bool softCamMove) {
  constexpr float near = 20;  // cells
  auto& camera = *MapController::Instance()->CameraBehaviour;
  // Scrolls only for a target more than 20 cells from the camera: 25 cells away it does, 15 away
  // it doesn't.
  if (softCamMove && (camera.IsometricPosition() - newPos).Magnitude() > near) camera.ScrollCameraTo(newPos, 1);
  Move(newPos, true);
}

void EntityIsometricData::Move(Vector2i newPos, bool recalcPosPixels) {
  IntRect cells = IntRect::Footprint(newPos, Size());
  Vector3 first = MapUtils::MakePixelsFromIsometric({cells.xmin, cells.ymin});
  // xmax and ymax are the last cells inside, so the far corner lies one further: cells 4 to 6 end
  // at 7.
  Vector3 last = MapUtils::MakePixelsFromIsometric({cells.xmax + 1, cells.ymax + 1});
  Rect land = CurrentMap() ? CurrentMap()->Background().Rect : Rect{};
  bool leavesLand = first.x <= land.Min().x || last.x > land.Max().x || first.y > land.Max().y || last.y < land.Min().y;
  // A step off the land is refused as a whole; the entity stays in its present cell.
  SetPosition(leavesLand ? Position() : newPos);
  // A drag passes false, because resetting here would lose the pixels that haven't made up a full
  // cell yet.
  if (recalcPosPixels) ResetPixelsPosition();
}

void EntityIsometricData::Move(Vector2 pixelsDelta) {
  if (Action != MoveEntityAction::None) Move(MoveToVector(pixelsDelta), false);
}

Vector2i EntityIsometricData::MoveToVector(Vector2 pixelsDelta) {
  // Changes pixelsPosition with each call, although it looks like a mere conversion. Drags of a
  // few pixels add up here until they reach the next cell.
  pixelsPosition -= pixelsDelta;
  return NearestPlace(MapUtils::MakeIsometricFromPixels(pixelsPosition));
}

Vector2i EntityIsometricData::MoveToVectorRestriction(Vector2 pixelsDelta, AxisToMove axis) {
  return MoveToVector(Vector2(MapUtils::GetPixelsDeltaByAxis(pixelsDelta, axis)));
}

Rect EntityIsometricData::GetBounds() const {
  IntRect cells = IntRect::Footprint(Position(), Size());
  auto corner = [](int x, int y) { return Vector2(MapUtils::MakePixelsFromIsometric({x, y})); };
  // The footprint is a diamond on the screen: right corner minus left gives the width, top minus
  // bottom the height. The box is then centred on the pixel of Position.
  Vector2 size{corner(cells.xmax + 1, cells.ymin).x - corner(cells.xmin, cells.ymax + 1).x,
               corner(cells.xmin, cells.ymin).y - corner(cells.xmax + 1, cells.ymax + 1).y};
  Vector2 centre = corner(Position().x, Position().y);
  return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}

const std::map<int, SpecZoneIsometricData::Zone>& SpecZoneIsometricData::Zones() {
  static const std::map<int, Zone> zones{{EntityID::YACHT, {"def", 2, {69, 119}}},
                                         {EntityID::HAWAIIN_RESTAURANT, {"def", 1, {60, 122}}},
                                         {EntityID::SURF_STATION, {"def", 1, {78, 122}}},
                                         {EntityID::OLYMPIC_VILLAGE, {"winter", 0, {64, 5}}}};
  return zones;
}

bool SpecZoneIsometricData::IsSpecial(int entityId) { return Zones().contains(entityId); }

SpecZoneIsometricData::SpecZoneIsometricData(Entity& entity, Vector2i size)
    : EntityIsometricData(entity, size), zone(Zones().at(entity.Data->id)) {}

bool SpecZoneIsometricData::CanBePlaced() const {
  // The zone is a square around its target. With radius 2 around (69, 119), cell (71, 117) is
  // allowed and (72, 119) isn't; radius 0 leaves the target alone. The check replaces that of the
  // base class, with its exemption for rows.
  Vector2i offset = Position() - zone.target;
  return entity.Location == zone.location && std::abs(offset.x) <= zone.radius && std::abs(offset.y) <= zone.radius && CurrentMap() &&
         CurrentMap()->Grid.GetIntersectedEntities(entity).empty();
}
