/*
 * Turns the movements of the piece in hand into a row of copies, prices the row and builds it.
 * Drags and clicks meet in ProcessMove, which walks the way step by step, adds or takes up pieces,
 * then recolours them and raises the events. While the row is laid, placed, cells and the row's
 * grid have to change together, and a stored entity is either in the pool or in the row. Start
 * comes first, as it fills the grid and the pool. Cancel or a completed Build ends the row by
 * clearing core, and a Build that is still waiting sees from this that it is over.
 */
#include "game/city/placement/ContinuousPlacing.h"

#include "engine/base/Retire.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/Map.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

using enum MoveEntityAction;

namespace {

using Player::City;

// These helpers let the same code run along either axis: Along((4, 7), x) is 4, and Step(y, 3) is
// (0, 3).
int Along(Vector2i cell, AxisToMove axis) { return axis == AxisToMove::x ? cell.x : cell.y; }
Vector2i Step(AxisToMove axis, int length) { return axis == AxisToMove::x ? Vector2i(length, 0) : Vector2i(0, length); }
AxisToMove Other(AxisToMove axis) { return axis == AxisToMove::x ? AxisToMove::y : AxisToMove::x; }
int Sign(int value) { return value > 0 ? 1 : value < 0 ? -1 : 0; }

}  // namespace

// Clears what an earlier row left behind. Planned pieces are entered in the row's own copy of the
// grid, so the map's grid doesn't change while the row is laid.
void ContinuousPlacing::Start(Entity& first) {
  core = &first;
  placed.clear();
  cells.clear();
  warehouseEntities.clear();
  way = {};
  isBuilding = false;
  Grid.Init(*map.CurrentLocation, map.Grid.MAP_SIZE, map.Grid.X_INDENT);
  Grid.CopyFrom(map.Grid, first.Data->id);
  // The pool is filled only if the first piece is itself stored, and leaves that piece out because
  // it is already in hand: with three stored ones of this id it starts with two.
  if (first.Stored()) {
    for (Entity* stored : City().Entities.GetEntitiesById(first.Data->id)) {
      if (stored->Stored() && stored != &first) warehouseEntities.emplace_back(stored);
    }
  }
  // Reads placed at every call, so pieces that join later pulse with the others, and blocked ones
  // are left out.
  auto shine = [this](float brightness) {
    for (auto& piece : placed) {
      if (piece.canBePlaced && piece.entity && piece.entity->EntityBehaviour)
        piece.entity->EntityBehaviour->EntityView->SetBrightness(brightness);
    }
  };
  brightnessTween = Tween::Value<float>(1, 1.5f, 0.5f, shine).SetLoops(Tween::endless, Tween::Loop::Yoyo).BindTo(this);
  landSales = ExpansionsManager::Current()->OnExpansionUnlocked.On(this, [this](int) { OnExpansionUnlocked(); });
  OnStart.Raise();
}

// Without shop data, or with a hidden shop view, no further pieces can be bought, and a row from
// the warehouse ends with its pool.
bool ContinuousPlacing::IsCoreInShop() const {
  return !core || (core->Data->shopData && core->Data->shopData->shopView != ShopView::hidden);
}

bool ContinuousPlacing::CanPlace() const { return !core || !core->Stored() || IsCoreInShop() || !warehouseEntities.empty(); }

// With checkGrid a copy of the row on the same cell also blocks the core. UpdatePlacingViews
// passes false because the core may itself stand in the row's grid at that moment.
bool ContinuousPlacing::CoreCanBePlaced(bool checkGrid) const {
  Vector2i cell = core->IsometricData->Position();
  return map.CanBePlacedHere(*core, cell) && (!checkGrid || Grid.CanBePlacedHere(*core, cell));
}

std::vector<Entity*> ContinuousPlacing::PotentialEntities() const {
  std::vector<Entity*> found;
  for (auto& piece : placed) {
    if (piece.canBePlaced) found.push_back(piece.entity.Get());
  }
  if (core && CoreCanBePlaced(true)) found.push_back(core.Get());
  return found;
}

// The piece in hand stands in for a new one if it comes from the warehouse and has no room where it is.
int ContinuousPlacing::CountBuild() const {
  // If three new copies can stand while a stored core hangs over a blocked cell, bought is 3, but
  // the core will take the place of one, so 2 are paid for. LetCoreStandIn makes that same swap
  // when the row is built, and the two conditions have to agree.
  auto bought = std::ranges::count_if(PotentialEntities(), [](Entity* piece) { return !piece->Stored(); });
  bool standsIn = bought > 0 && core->Stored() && !CoreCanBePlaced(true);
  return int(bought) - standsIn;
}

// For a stored core exactly one of these two holds; for one from the shop neither does.
bool ContinuousPlacing::IsFromWarehouseOnly() const { return core && core->Stored() && CountBuild() == 0; }
bool ContinuousPlacing::IsBuyUp() const { return core && core->Stored() && CountBuild() > 0; }

int ContinuousPlacing::WarehouseCountLeft() const {
  if (!IsFromWarehouseOnly()) return 0;
  // All stored ones are the pool, those in the row and the core; what can stand is taken off. With
  // 2 in the pool, 3 stored in the row of which 1 is blocked, and a core that can stand, 2 + 3 + 1
  // - 3 leaves 3.
  auto stored = std::ranges::count_if(placed, [](auto& piece) { return piece.entity->Stored(); });
  return int(warehouseEntities.size()) + int(stored) + 1 - int(PotentialEntities().size());
}

std::vector<Resource> ContinuousPlacing::Price() const {
  int count = core ? CountBuild() : 0;
  if (count == 0) return {};
  // A price from the place manager goes before the one in the shop data. Either is for one piece,
  // so a part of 20 becomes 60 for three.
  auto* offered = map.EntityPlaceManager->CurrentPrice();
  std::vector<Resource> price = offered ? *offered : core->Data->shopData->price;
  for (auto& part : price) part.count *= count;
  return price;
}

// The finger keeps to one axis until it is lifted.
void ContinuousPlacing::ProcessDrag(Vector2 delta) {
  if (isBuilding || !core) return;
  auto& place = *core->IsometricData;
  Vector2i from = place.Position();
  Vector2i under = place.MoveToVectorRestriction(delta, way.current);
  Vector2i distance = under - from;
  // Until the first step fixes an axis the longer distance decides: (1, -3) goes along y, and a
  // tie goes along x. The other coordinate is then taken from the old cell, so the core doesn't
  // move diagonally.
  bool isAlongY = way.current == AxisToMove::y || (way.current == AxisToMove::none && std::abs(distance.x) < std::abs(distance.y));
  place.Move(isAlongY ? Vector2i(from.x, under.y) : Vector2i(under.x, from.y), false);
  ProcessMove(place.Position(), from);
}

// Frees the next drag to choose another axis, while last keeps the old one.
void ContinuousPlacing::Up() {
  if (way.current != AxisToMove::none) way.last = way.current;
  way.current = AxisToMove::none;
  OnAxisChange.Raise();
}

// While way.current is set, a step along the other axis measures as 0 and lays nothing, so Up has
// to come before a change of axis.
void ContinuousPlacing::ProcessClick(Vector2i offset) {
  if (isBuilding || !core) return;
  auto& place = *core->IsometricData;
  Vector2i from = place.Position();
  place.Move(from + offset, false);
  ProcessMove(place.Position(), from);
}

// Updates way as well as returning it. With the last piece on (5, 5) and the core on (5, 3), ahead
// is (0, -2), which gives axis y and direction -1. If the core is level with the last piece along
// that axis, the other axis decides the direction.
ContinuousPlacing::Way ContinuousPlacing::GetMoveAxis() {
  if (placed.empty() || !core) return way;
  Vector2i ahead = core->IsometricData->Position() - LastCell();
  if (way.current == AxisToMove::none) way.last = ahead.x == 0 ? AxisToMove::y : AxisToMove::x;
  int distance = Along(ahead, way.last);
  way.direction = (distance == 0 ? Along(ahead, Other(way.last)) : distance) < 0 ? -1 : 1;
  return way;
}

void ContinuousPlacing::ProcessMove(Vector2i to, Vector2i from) {
  if (to == from) return;
  if (way.current == AxisToMove::none) way.current = to.x != from.x ? AxisToMove::x : AxisToMove::y;
  way.last = way.current;
  // The row is settled before the events go out, so a listener that asks for Price or CountBuild
  // gets the new figures.
  ProcessPositions(to, from);
  UpdatePlacingViews();
  OnChange.Raise();
  OnAxisChange.Raise();
}

// One piece for each length of its footprint.
void ContinuousPlacing::ProcessPositions(Vector2i to, Vector2i from) {
  int length = Along(core->IsometricData->Size(), way.current);
  int distance = Along(to - from, way.current);
  int direction = Sign(distance);
  Vector2i step = Step(way.current, length * direction);
  // A quick drag can cross several cells in one call. From x 4 to 7 with length 1 the steps are 4
  // to 5, 5 to 6 and 6 to 7, which leave copies on 4, 5 and 6 and the core on 7.
  for (int i = 0; i < std::abs(distance) / length; ++i) ProcessPosition(from + step * i, from + step * (i + 1), direction);
  // Once nothing more can be placed, the core is drawn back to one footprint beyond the last piece
  // instead of running ahead of the row.
  if (!CanPlace()) MoveCoreAfterLast(length * direction);
}

void ContinuousPlacing::ProcessPosition(Vector2i from, Vector2i to, int direction) {
  // A step onto the newest piece takes it up. With pieces on 4 and 5 and the core on 6, going back
  // to 4 removes 5 and then 4. A step onto an older piece is a crossing, and leaving a cell that
  // already has a piece adds nothing.
  if (cells.contains(to)) {
    if (LastCell() == to) return Remove(placed.end() - 1);
    if (!cells.contains(from) && GoesOnFrom(from, direction)) PlaceEntity(from);
  } else if (!cells.contains(from)) {
    PlaceEntity(from);
  }
}

// Where the row crosses itself it only grows from its end, straight on or around a corner.
bool ContinuousPlacing::GoesOnFrom(Vector2i cell, int direction) const {
  AxisToMove axis = way.current, across = Other(axis);
  Vector2i last = LastCell();
  // A lone piece counts as its own predecessor, so it can't have turned. Moving along x with
  // pieces on (3, 5) and (3, 6), cell (3, 7) passes as a corner; after a last piece on (4, 2),
  // cell (5, 2) passes as straight on if direction is 1.
  Vector2i before = placed.size() > 1 ? placed[placed.size() - 2].entity->IsometricData->Position() : last;
  bool hasTurned = Along(cell, axis) == Along(last, axis) && Along(last, across) != Along(before, across);
  return hasTurned || (Along(cell, across) == Along(last, across) && Sign(Along(cell - last, axis)) == direction);
}

void ContinuousPlacing::MoveCoreAfterLast(int step) {
  if (!placed.empty()) core->IsometricData->Move(LastCell() + Step(way.current, step), false);
}

std::unique_ptr<Entity> ContinuousPlacing::CreateNewEntity(Vector2i cell) const {
  int sceneId = Player::SceneIds().GetNew();
  return Entity::CreateEntity({map.CurrentLocation->id, cell, Direction::se, sceneId, false, false}, core->Data->id);
}

// Stored ones come first, but not onto a cell where nothing can be built, if new ones can be had.
ContinuousPlacing::PlacedEntity ContinuousPlacing::MakePiece(Vector2i cell) {
  PlacedEntity piece;
  // Asked for the core, since the new piece doesn't exist yet and will have the same data id.
  bool canBePlaced = map.CanBePlacedHere(*core, cell);
  if (!warehouseEntities.empty() && (canBePlaced || !IsCoreInShop())) {
    // Remove puts stored pieces back at this same end, so dragging back and forth uses the same
    // entities again.
    piece.entity = warehouseEntities.back();
    warehouseEntities.pop_back();
    piece.entity->IsometricData->SetPosition(cell);
  } else {
    piece.own = CreateNewEntity(cell);
    piece.entity = piece.own.get();
  }
  Entity& entity = *piece.entity;
  piece.canBePlaced = canBePlaced;
  // The row's grid may already hold something on this cell. The piece is then not entered, and
  // isOnMap keeps its removal from clearing what was there before.
  piece.isOnMap = !Grid.GetEntity(cell);
  entity.IsometricData->Action = ContinuousPlacingSub;
  if (piece.isOnMap) Grid.SetOnMap(entity, cell);
  map.EntityPlaceManager->InitNewBehaviour(entity).EntityView->UpdateSortingOrder();
  return piece;
}

void ContinuousPlacing::PlaceEntity(Vector2i cell) {
  if (!CanPlace()) return;
  placed.push_back(MakePiece(cell));
  cells.insert(cell);
}

// Gives a blocked stored core the cell of the oldest bought copy that can stand, so one piece less
// is bought. The copy has to leave the grid first, or its cell would still count as taken for the
// core.
void ContinuousPlacing::LetCoreStandIn() {
  auto bought = std::ranges::find_if(placed, [](auto& piece) { return piece.own && piece.canBePlaced; });
  if (bought == placed.end() || !core->Stored() || CoreCanBePlaced(true)) return;
  Vector2i cell = bought->entity->IsometricData->Position();
  Remove(bought);
  core->IsometricData->SetPosition(cell);
}

void ContinuousPlacing::Remove(std::vector<PlacedEntity>::iterator which) {
  // Moved out before the erase, which would otherwise destroy a new entity that the entry owns
  // while it is still needed below.
  auto piece = std::move(*which);
  placed.erase(which);
  cells.erase(piece.entity->IsometricData->Position());
  if (piece.isOnMap) Grid.RemoveFromMap(*piece.entity);
  if (piece.entity->Stored()) warehouseEntities.push_back(piece.entity);
  TakeAway(piece);
}

// One from the warehouse goes back there.
void ContinuousPlacing::TakeAway(PlacedEntity& piece) {
  if (!piece.entity) return;
  piece.entity->IsometricData->Action = None;
  // A stored entity belongs to the city and loses only its view. A new one is destroyed, and its
  // ownership passes to Retire.
  if (!piece.own) return piece.entity->DestroyView();
  piece.own->Destroy();
  Retire(std::move(piece.own));
}

// What can't stand is red. Beside pieces from the warehouse, those that will be bought are green.
void ContinuousPlacing::UpdatePlacingViews() {
  Vector2i cell = core->IsometricData->Position();
  bool isBuyUp = IsBuyUp();
  // The core stands in the row's grid just while the views are refreshed, so that they can take it
  // into account as a neighbour. If it stayed, its own cell would count as occupied in
  // CoreCanBePlaced(true).
  bool isFree = !Grid.GetEntity(cell);
  if (isFree) Grid.SetOnMap(*core, cell);
  auto show = [isBuyUp](Entity& piece, bool canBePlaced) {
    auto& view = *piece.EntityBehaviour->EntityView;
    view.UpdateView(Placing, true);
    view.SetColorTint(canBePlaced);
    if (canBePlaced && isBuyUp && !piece.Stored()) view.SetSelected(true, true);
  };
  for (auto& piece : placed) show(*piece.entity, piece.canBePlaced);
  show(*core, CoreCanBePlaced(false));
  if (isFree) Grid.RemoveFromMap(*core);
}

void ContinuousPlacing::OnExpansionUnlocked() {
  if (!core) return;
  for (auto& piece : placed) {
    Vector2i cell = piece.entity->IsometricData->Position();
    piece.canBePlaced = map.CanBePlacedHere(*piece.entity, cell);
    // A copy that was bought because its cell was blocked can now come from the warehouse, as long
    // as the pool lasts. It leaves the grid before MakePiece runs, so the replacement finds the
    // cell free and is entered there.
    if (!piece.own || !piece.canBePlaced || warehouseEntities.empty()) continue;
    if (piece.isOnMap) Grid.RemoveFromMap(*piece.entity);
    TakeAway(piece);
    piece = MakePiece(cell);
  }
  UpdatePlacingViews();
  OnChange.Raise();
}

void ContinuousPlacing::Cancel() {
  if (!core) return;
  brightnessTween.Kill();
  landSales.End();
  // Emptied before the pieces go, so a Build that is still fading them out finds nothing left when
  // it resumes.
  auto pieces = std::exchange(placed, {});
  for (auto& piece : pieces) TakeAway(piece);
  cells.clear();
  warehouseEntities.clear();
  auto first = std::exchange(core, nullptr);
  if (first->Stored()) first->DestroyView();
  else map.EntityPlaceManager->DropNew();
  OnEnd.Raise();
}

// Tops up the currency, clears obstacles and pays, in this order, and builds only once the payment
// has succeeded. The row can end during any of these waits, so isOver is asked after each.
Routine ContinuousPlacing::Build(RequestResult<Result> answer) {
  auto& currencies = Player::Currencies();
  // Compares with the core from the beginning, so a row started meanwhile with another piece also
  // counts as the end of this one.
  auto isOver = [this, first = core] { return !first || core != first; };
  auto price = Price();
  auto topUp = currencies.TryToBuyResIfNotEnough(price, true);
  CanPayResult canPay = co_await topUp;
  if (canPay == CanPayResult::NotEnoughStartTutor) co_return answer.OnResult(Result::CancelAction);
  if (canPay == CanPayResult::NotEnough || isOver()) co_return answer.OnResult(Result::DoNothing);

  RequestResult<bool> cleared;
  Routine clearing = ObstacleEntity::Demolish(ObstacleEntity::Under(PotentialEntities()), cleared, [isOver] { return !isOver(); });
  co_await std::move(clearing);
  if (!cleared.Result() || isOver()) co_return answer.OnResult(Result::DoNothing);

  PayData payment;
  payment.purpose = PaymentPurpose::Shop;
  payment.isWanted = [isOver] { return !isOver(); };
  auto paid = currencies.TryToUseResources(price, payment);
  PayResult result = co_await paid;
  if (result != PayResult::Success || isOver()) co_return answer.OnResult(Result::DoNothing);

  isBuilding = true;
  brightnessTween.Kill();
  bool canCoreStand = BuildWhatCanStand();
  // The blocked pieces share 0.5 evenly: five of them get 0.1 each. The lower bound of 1 avoids
  // dividing by zero when none is left.
  float share = 0.5f / float(std::max<size_t>(placed.size(), 1));
  while (!placed.empty()) {
    Tween fading = placed.back().entity->EntityBehaviour->EntityView->AnimatedDestroy({}, share);
    co_await fading;
    if (placed.empty()) break;  // another one has taken them away
    TakeAway(placed.back());
    placed.pop_back();
  }
  isBuilding = false;
  // If the core is blocked it stays in hand with its subscription, and OnEnd isn't raised here.
  if (!canCoreStand) co_return answer.OnResult(Result::CancelAction);
  landSales.End();
  core = nullptr;
  cells.clear();
  warehouseEntities.clear();
  OnEnd.Raise();
  answer.OnResult(Result::ApplyAction);
}

bool ContinuousPlacing::BuildWhatCanStand() {
  // Has to run before the core is tested, since it may move the core to a cell where it can stand.
  LetCoreStandIn();
  bool canCoreStand = CoreCanBePlaced(true);
  std::vector<PlacedEntity> blocked;
  while (!placed.empty()) {
    auto piece = std::move(placed.back());
    placed.pop_back();
    if (piece.canBePlaced) BuildEntity(std::move(piece));
    else blocked.push_back(std::move(piece));
  }
  placed = std::move(blocked);  // the oldest comes last now
  // A bought core is owned by the place manager until now; TakeNew hands it over, while a stored
  // one needs no owner here.
  if (canCoreStand) BuildEntity({core, core->Stored() ? nullptr : map.EntityPlaceManager->TakeNew()});
  return canCoreStand;
}

void ContinuousPlacing::BuildEntity(PlacedEntity piece) {
  Entity& entity = *piece.entity;
  auto& place = *entity.IsometricData;
  // Asked once before the city takes the piece, because both the build call and the action below
  // depend on where it came from.
  bool isStored = entity.Stored();
  if (isStored) City().ApplyBuildFromWarehouse(entity);
  else City().ApplyBuild(std::move(piece.own));
  // Copies finish their action here, the core doesn't. A stored copy first changes from
  // ContinuousPlacingSub to MovingFromWarehouse, so that FinishAction sees where it came from.
  if (&entity != core.Get()) {
    if (isStored) place.Action = MovingFromWarehouse;
    place.FinishAction();
  }
  auto& view = *entity.EntityBehaviour->EntityView;
  view.SetSelected(false, true);
  view.UpdateSortingOrder();
  view.UpdateView(None, true);
}
