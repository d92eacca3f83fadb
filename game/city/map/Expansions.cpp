/*
 * Keeps the land of the location on show in step with what its owner has unlocked: ground, wild
 * growth, sale signs, cell grids and outlines. Reuse clears the old location, subscribes to
 * whatever can change the picture and then loads the overlays. After that, an unlocked piece is
 * redrawn together with its neighbours, while a change of level or a finished map building only
 * refreshes the signs. Outlines are counted by holder, so that a carried entity and other callers
 * can share one.
 */
#include "game/city/map/Expansions.h"

#include "engine/animate/Tween.h"
#include "engine/draw/MeshRenderer.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/Background.h"
#include "game/city/map/ExpansionTile.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/IntRect.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/DataBaseController.h"
#include "game/config/MapDB.h"
#include "game/profile/EventManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

namespace {

constexpr int size = ExpansionIds::EXPANSION_SIZE;
constexpr ExpansionBorder sides[] = {ExpansionBorder::LeftTop, ExpansionBorder::RightTop, ExpansionBorder::RightBottom,
                                     ExpansionBorder::LeftBottom};

::Map& TheMap() { return *MapController::Instance()->Map; }
const std::vector<const ExpansionData*>& LandOf(const std::string& location) {
  return DataBaseController::Instance().mapDB->GetExpansions(location);
}

Vector2 PixelsOf(int id) { return Vector2(MapUtils::MakePixelsFromIsometric(ExpansionIds::GetExpansionPosition(id))); }

// Trees and stones go one after the other.
void ClearAway(SceneObject& overlay) {
  constexpr float turn = 0.06f, shrink = 0.22f;
  float delay = 0;
  // The delay grows before it is used: three things start at 0.06, 0.12 and 0.18, and the overlay
  // is switched off at 0.18 + 0.22 = 0.40, when the last has shrunk.
  for (auto* thing : overlay.ChildList()) Tween::Scale(*thing, 0, shrink).SetEase(Ease::InBack).SetDelay(delay += turn);
  Tween::Wait(delay + shrink).BindTo(&overlay).OnComplete([&overlay] { overlay.SetActive(false); });
}

// The cells of new land shine for a moment: so much has room there.
void ShowRoom(SceneObject& grid, const bool& staysActive) {
  auto& lines = *grid.Find<MeshRenderer>();
  grid.SetActive(true);
  // staysActive is a reference, read only when the fade ends, so a grid switched on or off in the
  // meantime ends up as it should be. The colour is put back because the same mesh is shown again
  // later.
  Tween::Fade(lines, 0, 1.6f).SetEase(Ease::InCubic).OnComplete(&lines, [&grid, &staysActive](MeshRenderer* lines) {
    lines->SetColor({1, 1, 1, 1});
    grid.SetActive(staysActive);
  });
}

template <class T>
T* Find(const std::map<int, Ref<T>>& all, std::optional<int> id) {
  // No id gives null, just like an unknown one, so the result of GetNeighbourId can be passed
  // straight in.
  auto found = id ? all.find(*id) : all.end();
  return found == all.end() ? nullptr : found->second.Get();
}

}  // namespace

Routine Expansions::Reuse(std::string location, Ref<SceneObject> background) {
  Clear();
  currentLocation = location;
  // The listeners below are bound to this object, and Clear ends them by resetting it. Its
  // presence also tells the other methods that land counts here.
  auto* until = &land.emplace();
  ExpansionsManager::Current()->OnExpansionUnlocked.On(until, [this](int id) { OnExpansionUnlocked(id); });
  Player::Level().OnLevelChanged.On(until, [this](int, int) { UpdateExpansions(); });
  Player::Events().OnBuildingFinished.On(until, [this](const Ref<BuildingEntity>& building) {
    if (building->Data->buildingData->isMapObject) UpdateExpansions();
  });
  MapController::Instance()->EntityActionManager->EntityStartMoveObservable().On(until,
                                                                                 [this](const EntityMoveData& move) { OnMoveStart(move); });

  if (!background) co_return;  // no host has the ground now, and whose land it is counts all the same
  // The tiles must be known before the overlays load, as LoadLockedExpansions reports each piece
  // without one.
  expansionData.AddBackground(*background, Owner());
  Routine overlays = LoadLockedExpansions();
  co_await std::move(overlays);
}

// The listeners go first, so that none of them works on half-cleared land. The carried outlines
// aren't released one by one, because they are destroyed with the other children and their counts
// are dropped below. The groups themselves stay, since later loads look them up by name.
void Expansions::Clear() {
  land.reset();
  carried.reset();
  for (auto& group : Object().Children()) {
    for (auto* old : group->ChildList()) old->Destroy();
  }
  expansionData = {};
  saleSigns.clear();
  expansionsGrids.clear();
  expansionsBorders.clear();
  isGridActive = false;
}

// A friend's city is judged by the friend's land, so everything here must ask Owner and not the
// player's own manager.
const IExpansionsManager& Expansions::Owner() const {
  if (TheMap().IsFriend) return *FriendProfileController::Instance()->Land;
  return *ExpansionsManager::Current();
}

void Expansions::MarkLand(::Grid& grid) const {
  if (!land) return;
  // Everything is closed first and then opened piece by piece, so cells that belong to no unlocked
  // piece stay closed. Without land the grid is left as it was.
  grid.CloseLand();
  for (auto* piece : LandOf(currentLocation)) {
    if (Owner().IsExpansionUnlocked(piece->id)) grid.OpenLand(ExpansionIds::GetExpansionPosition(piece->id), size);
  }
}

// Where no land is loaded every cell counts as unlocked.
bool Expansions::IsExpansionUnlockedByPosition(Vector2i cell) const { return !land || Owner().IsOpen(cell, currentLocation); }

// Stricter than the check above: the cell must lie on enabled land, and having no land loaded
// doesn't make it open.
bool Expansions::IsOpenExpansionByPosition(int x, int y, const std::string& location) const {
  auto id = ExpansionIds::GetExistingExpansionIdByPosition({x, y}, location);
  return id && Owner().IsExpansionUnlocked(*id);
}

bool Expansions::HaveUnlockedExpansionNear(int id) const {
  return std::ranges::any_of(sides, [&](auto side) { return IsExpansionUnlockedByPosition(ExpansionIds::CellBeyond(id, side)); });
}

std::optional<int> Expansions::NextToBuy(Vector2i from) const {
  std::optional<int> next;
  auto rank = [&](int id) {
    Vector2i away = ExpansionIds::GetMiddle(id) - from;
    // False sorts before true, so a piece for sale 30 cells away, (false, 30), beats one 5 cells
    // away that isn't, (true, 5). Distance is counted in steps along x and y, between the middle
    // of the piece and the given cell.
    return std::pair(!IsForSale(id), std::abs(away.x) + std::abs(away.y));
  };
  for (auto& [id, sign] : saleSigns) {
    bool isBeside = !Owner().IsExpansionUnlocked(id) && HaveUnlockedExpansionNear(id);
    // On equal rank the piece found first stays, which is the one with the lower id, as the map is
    // sorted.
    if (isBeside && (!next || rank(id) < rank(*next))) next = id;
  }
  return next;
}

std::set<int> Expansions::IsExpansionUnlockedByEntity(const Entity& entity) const {
  std::set<int> locked;
  auto& place = *entity.IsometricData;
  IntRect::Footprint(place.Position(), place.Size()).ForEachCell([&](Vector2i cell) {
    // The id is pure arithmetic and may belong to no land at all; OutlineBelow sorts such ids out.
    // The set keeps one entry however many cells lie on the same piece.
    if (!IsExpansionUnlockedByPosition(cell)) locked.insert(ExpansionIds::GetExpansionIdByPosition(cell, currentLocation));
  });
  return locked;
}

Routine Expansions::LoadLockedExpansions() {
  std::string folder = Background::SeasonFolder(currentLocation) + "Expansions/";
  auto loadingWild = Background::Instantiate(folder + "AllExpansions", Object().Child("LockedExpansions"));
  SceneObject* wild = co_await std::move(loadingWild);
  auto loadingSigns = Background::Instantiate(folder + "AllSigns", Object().Child("Borders"));
  SceneObject* signs = co_await std::move(loadingSigns);
  for (auto* piece : LandOf(currentLocation)) {
    int id = piece->id;
    // Only a report: the piece still gets its grid, overlay and sign.
    if (!expansionData.tilesById.contains(id)) Report::Error(fmt::format("the land {} has no ground in {}", id, currentLocation));
    bool isOpen = Owner().IsExpansionUnlocked(id);
    if (isOpen) CreateGrid(id);
    // Either set may fail to load, or have nothing for this piece; then the entry is left out and
    // later lookups find nothing.
    if (auto* overlay = wild ? ExpansionsHelper::ThingOn(id, *wild, "Expansion") : nullptr) {
      overlay->SetActive(!isOpen);
      expansionData.expansionsById[id] = overlay;
    }
    if (auto* sign = signs ? ExpansionsHelper::ThingOn(id, *signs, "Signs") : nullptr) saleSigns[id] = sign;
  }
  // The signs are switched only now, when all of them are registered.
  UpdateExpansions();
}

// CanUnlock knows nothing of neighbours, so that the piece touches open land is checked here.
bool Expansions::IsForSale(int id) const { return Owner().CanUnlock(id) && HaveUnlockedExpansionNear(id); }

void Expansions::UpdateExpansions() {
  for (auto& [id, sign] : saleSigns) sign->SetActive(IsForSale(id));
}

// Land of another location may be given away, too, while a friend's city is on show.
void Expansions::OnExpansionUnlocked(int id) {
  if (TheMap().IsFriend || ExpansionIds::GetLocation(id) != currentLocation) return;
  // Forced, because the outline has to go even if a carried entity still holds it. Its later
  // release finds no entry and does nothing.
  DestroyExpansionBorder(id, true);
  if (auto* overlay = Find(expansionData.expansionsById, id)) ClearAway(*overlay);
  AudioController::TryPlaySound(AudioClipType::Demolishing);
  CreateGrid(id);
  // The grid must exist by now. isGridActive is passed as the member itself, since ShowRoom reads
  // it after the fade.
  ShowRoom(*expansionsGrids[id], isGridActive);
  TheMap().Grid.OpenLand(ExpansionIds::GetExpansionPosition(id), size);
  if (auto* tile = Find(expansionData.tilesById, id)) tile->Dress(Owner());
  for (auto side : sides) {
    // The ropes of the four neighbours depend on whether this piece is open, so they are dressed
    // again as well.
    if (auto* neighbour = Find(expansionData.tilesById, ExpansionIds::GetNeighbourId(id, side))) neighbour->Dress(Owner());
  }
  // Neighbours that touched no open land until now may have come up for sale.
  UpdateExpansions();
}

// One mesh for the whole piece. Neighbouring cells take turns between the two halves of the picture.
void Expansions::CreateGrid(int id) {
  if (expansionsGrids.contains(id)) return;
  auto mesh = std::make_shared<Mesh>();
  Vector2i first = ExpansionIds::GetExpansionPosition(id);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      // Closed cells get no square, so the grid has holes where nothing can be built.
      if (DataBaseController::Instance().mapDB->CheckPathMapType(currentLocation, first + Vector2i(x, y), PathType::close)) continue;
      // Indices have 16 bits and each cell takes four vertices, so one mesh has room for 16384
      // cells, a side of 128.
      auto corner = uint16_t(mesh->vertices.size());
      for (Vector2i at : {Vector2i(x, y), Vector2i(x + 1, y), Vector2i(x, y + 1), Vector2i(x + 1, y + 1)}) {
        mesh->vertices.push_back(MapUtils::MakePixelsFromIsometric(at));
      }
      // Cell (0, 0) takes the half that starts at 0, cells (1, 0) and (0, 1) the one at 0.5, and
      // (1, 1) the first again.
      float half = (x + y) % 2 ? 0.5f : 0;
      mesh->texture.insert(mesh->texture.end(), {{0, half}, {1, half}, {0, half + 0.5f}, {1, half + 0.5f}});
      // Two triangles share the edge between corners 1 and 2. For the second cell, whose corner is
      // 4, they are 4, 5, 6 and 5, 7, 6.
      for (int index : {0, 1, 2, 1, 3, 2}) mesh->triangles.push_back(uint16_t(corner + index));
    }
  }
  auto& grid = ResourcesManager::Instance()->InstantiateTemplate(GRID_TEMPLATE_PATH, Object().Child("Grid"));
  grid.Find<MeshRenderer>()->SetMesh(std::move(mesh));
  // The vertices count from the piece's first cell, so the object is moved to where that cell
  // lies.
  grid.transform.SetPosition(PixelsOf(id));
  grid.SetActive(isGridActive);
  expansionsGrids[id] = &grid;
}

void Expansions::ShowGrid(bool show) {
  // Nothing is done if the state is the same. Grids made later take it over in CreateGrid.
  if (std::exchange(isGridActive, show) == show) return;
  for (auto& [id, grid] : expansionsGrids) grid->SetActive(show);
}

SceneObject* Expansions::GetExpansionBorder(int id) {
  auto& outline = expansionsBorders[id];
  // The first holder creates the outline and later ones get the same object. Each call needs its
  // own DestroyExpansionBorder, or the outline stays until it is forced away or the land is
  // cleared.
  if (++outline.holders > 1) return outline.border.Get();
  outline.border = &ResourcesManager::Instance()->InstantiateTemplate(AVAILABLE_BORDERS_TEMPLATE_PATH, Object().Child("Borders"));
  outline.border->transform.SetPosition(PixelsOf(id));
  return outline.border.Get();
}

void Expansions::DestroyExpansionBorder(int id, bool force) {
  auto found = expansionsBorders.find(id);
  if (found == expansionsBorders.end() || (--found->second.holders > 0 && !force)) return;
  found->second.border->Destroy();
  expansionsBorders.erase(found);
}

// Whoever carries something sees where it may stand, and whose land it hangs over.
void Expansions::OnMoveStart(const EntityMoveData& move) {
  ShowGrid(true);
  auto* entity = move.EntityBehaviour->Entity.Get();
  // Outlines of an earlier move are released before its record is replaced, or their counts would
  // never come down.
  LetGo();
  carried.emplace();
  // Called once by hand, as the event comes only when the position changes.
  OutlineBelow(*entity);
  entity->IsometricData->OnPositionChanged.On(&*carried, [this, entity](bool) { OutlineBelow(*entity); });
  entity->IsometricData->OnMoveActionFinish.On(&*carried, [this](bool, MoveEntityAction, const Ref<EntityBehaviour>&) {
    LetGo();
    // In building mode the grid stays on for the next entity.
    if (MainController::Instance()->InputManager->InputMode() != InputMode::Building) ShowGrid(false);
  });
}

void Expansions::LetGo() {
  if (!carried) return;
  for (int id : carried->outlined) DestroyExpansionBorder(id);
  carried.reset();
}

void Expansions::OutlineBelow(const Entity& entity) {
  std::set<int> below = IsExpansionUnlockedByEntity(entity);
  std::erase_if(below, [](int id) { return !ExpansionIds::IsExpansionEnabled(id); });
  // Only the differences are taken and released, so the carried entity holds each piece once.
  // Going from pieces {4, 5} to {5, 6} takes 6, releases 4 and leaves 5 alone.
  for (int id : below) {
    if (!carried->outlined.contains(id)) GetExpansionBorder(id);
  }
  for (int id : carried->outlined) {
    if (!below.contains(id)) DestroyExpansionBorder(id);
  }
  carried->outlined = std::move(below);
}
