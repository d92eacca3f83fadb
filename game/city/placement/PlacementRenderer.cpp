/*
 * Draws the ground under an entity, as a checkerboard or as a loading frame, and lends the same
 * cells to a collider for touches. Meshes are built once for each size and shared from two caches;
 * the frame also needs the sprite pieces that MakeIndexes loads. Each renderer remembers what was
 * asked of it in three flags, and Show and HideMesh bring the scene components in line with them.
 * PlaceMesh stands apart: it builds one quad of its own and makes it pulse.
 */
#include "game/city/placement/PlacementRenderer.h"

#include "engine/base/Clock.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/IntRect.h"
#include "game/city/map/MapUtils.h"

namespace {

using MeshCache = std::unordered_map<Vector2i, std::shared_ptr<const Mesh>>;

// The pieces of the loading frame, in the order of their files.
enum Piece { Black, CornerBottom, CornerLeft, CornerRight, CornerTop, DashSW, DashNW, DashSE, DashNE, White, PieceCount };
// Indexed by Piece. An entry is null where its sprite couldn't be loaded.
std::vector<std::shared_ptr<const Sprite>> pieces;

Vector2 PixelsOf(int x, int y) { return Vector2(MapUtils::MakePixelsFromIsometric({x, y})); }

// Two triangles for four corners: top, right, left, bottom, or any others that meet likewise.
void AddQuad(Mesh& mesh, std::initializer_list<Vector2> corners, std::initializer_list<Vector2> texture) {
  // Indexes count from the vertices already there, so many quads can share one mesh: the second
  // quad gets 4, 5, 6 and 5, 7, 6. As they are 16 bits wide, a mesh can hold 65536 vertices, or
  // 16384 quads.
  auto first = uint16_t(mesh.vertices.size());
  for (Vector2 corner : corners) mesh.vertices.push_back(Vector3(corner, 0));
  mesh.texture.insert(mesh.texture.end(), texture);
  for (int index : {0, 1, 2, 1, 3, 2}) mesh.triangles.push_back(uint16_t(first + index));
}

void AddInMesh(Mesh& mesh, Piece piece, Vector2 at) {
  const Sprite& sprite = *pieces[piece];
  // The pivot is a fraction of the size: a piece of 100 by 50 with pivot (0.5, 1), put at (0, 0),
  // reaches from (-50, -50) to (50, 0).
  Vector2 low = at - sprite.pivot * sprite.size, high = low + sprite.size;
  Vector4 page = sprite.TextureCorners();
  // These meshes count v downwards from the top, so the sprite's v is turned over.
  float left = page.x, bottom = 1 - page.y, right = page.z, top = 1 - page.w;
  AddQuad(mesh, {{low.x, high.y}, high, low, {high.x, low.y}}, {{left, top}, {right, top}, {left, bottom}, {right, bottom}});
}

std::shared_ptr<const Mesh> CreatePlacementMesh(Vector2i size) {
  auto mesh = std::make_shared<Mesh>();
  constexpr float x = MapUtils::TileHalfSizeX, y = MapUtils::TileHalfSizeY;
  IntRect::Footprint({}, size).ForEachCell([&](Vector2i cell) {
    Vector2 top = PixelsOf(cell.x, cell.y);
    // Cell (0, 0) takes the half that starts at 0, cell (1, 0) the one at 0.5. Comparing with 0
    // also holds for cells below zero, where an odd sum leaves -1.
    float half = (cell.x + cell.y) % 2 == 0 ? 0 : 0.5f;  // the two tiles stand one above the other
    AddQuad(*mesh, {top, top + Vector2(x, -y), top + Vector2(-x, -y), top + Vector2(0, -2 * y)},
            {{0, half}, {1, half}, {0, half + 0.5f}, {1, half + 0.5f}});
  });
  return mesh;
}

std::shared_ptr<const Mesh> CreateLoadingMesh(Vector2i size) {
  auto mesh = std::make_shared<Mesh>();
  // One missing piece is enough to leave the whole frame empty, and the empty mesh is cached like
  // any other. MakeIndexes must have run before, since the pieces are taken by index.
  if (std::ranges::count(pieces, nullptr)) return mesh;  // no host has them today
  IntRect cells = IntRect::Footprint({}, size);
  // The ends lie one past the last cell, because corners and dashes sit on the grid points around
  // the cells, not on the cells.
  int sx = cells.xmin, sy = cells.ymin, ex = cells.xmax + 1, ey = cells.ymax + 1;
  auto add = [&](Piece piece, int x, int y) { AddInMesh(*mesh, piece, PixelsOf(x, y)); };
  for (int x = sx; x < ex; ++x) {
    for (int y = sy; y < ey; ++y) add((x + y) % 2 == 0 ? Black : White, x, y);
  }
  add(CornerTop, sx, sy);
  add(CornerLeft, sx, ey);
  // The end points are left to the corners, so a side of three cells gets two dashes and a side of
  // one cell none.
  for (int x = sx + 1; x < ex; ++x) add(DashNE, x, sy), add(DashSW, x, ey);
  add(CornerRight, ex, sy);
  add(CornerBottom, ex, ey);
  for (int y = sy + 1; y < ey; ++y) add(DashNW, sx, y), add(DashSE, ex, y);
  return mesh;
}

MeshCache placementMeshes, loadingMeshes;

}  // namespace

void PlacementRenderer::MakeIndexes() {
  // Without this a second call would append its pieces behind the old ones, and the indexes would
  // still find the old.
  ClearIndexes();
  // The names must keep the order of Piece, since their position here becomes the index.
  for (auto* name : {"0_black", "1_cornerbottom", "2_cornerleft", "3_cornerright", "4_cornertop", "5_dashsw", "6_dashnw", "7_dashse",
                     "8_dashne", "9_white"}) {
    pieces.push_back(ResourcesManager::Instance()->TryLoadAsset<Sprite>(std::string("Sprite/Map/Loading/atlas/") + name));
  }
}

// The next map may find the pieces in another place on their page.
void PlacementRenderer::ClearIndexes() {
  pieces.clear();
  // Loading meshes carry texture coordinates taken from the pieces, so they go together. Placement
  // meshes depend on size alone and stay.
  loadingMeshes.clear();
}

std::shared_ptr<const Mesh> PlacementRenderer::GetOrCreatePlacementMeshFor(Vector2i size) {
  // The lookup makes an empty slot for a new size, and the assignment below fills it through the
  // reference.
  auto& mesh = placementMeshes[size];
  return mesh ? mesh : mesh = CreatePlacementMesh(size);
}

std::shared_ptr<const Mesh> PlacementRenderer::GetOrCreateLoadingMeshFor(Vector2i size) {
  auto& mesh = loadingMeshes[size];
  return mesh ? mesh : mesh = CreateLoadingMesh(size);
}

// The renderer before this one may have left its mesh on the view.
PlacementRenderer::PlacementRenderer(const Entity& entity, SceneObject& viewGO)
    : entity(entity), viewGO(&viewGO), meshRenderer(viewGO.Find<::MeshRenderer>()), meshCollider(viewGO.Find<::MeshCollider>()) {
  HideMesh();
}

// Replays the requests instead of copying the flags, so that the components are set up with meshes
// of this entity's size.
void PlacementRenderer::TakeOver(const PlacementRenderer& old) {
  if (old.placementShown) ShowPlacement(true);
  if (old.placementColliderEnabled) EnableCollider(true);
}

Vector2i PlacementRenderer::Size() const { return entity.IsometricData->Size(); }

void PlacementRenderer::ShowPlacement(bool shown) {
  placementShown = shown;
  if (shown) return Show(PLACEMENTMAT, GetOrCreatePlacementMeshFor(Size()));
  HideMesh();
  // A loading request made or still open while the checkerboard was up takes effect now.
  if (showLoadingRequested) ShowLoading(true);
}

void PlacementRenderer::ShowLoading(bool shown) {
  if (shown) Show(LOADINGMAT, GetOrCreateLoadingMeshFor(Size()));
  else HideMesh();
}

void PlacementRenderer::RequestShowLoading() {
  showLoadingRequested = true;
  if (!placementShown) ShowLoading(true);
}

void PlacementRenderer::HideLoading() {
  // The request is dropped in either case, but the mesh is left alone while the checkerboard is
  // the one on show.
  if (!std::exchange(showLoadingRequested, false) || placementShown) return;
  ShowLoading(false);
}

void PlacementRenderer::Show(const char* material, const std::shared_ptr<const Mesh>& mesh) {
  if (!viewGO) return;
  if (!meshRenderer) meshRenderer = &viewGO->GetOrAdd<::MeshRenderer>();
  if (!meshCollider) meshCollider = &viewGO->GetOrAdd<::MeshCollider>();
  meshRenderer->SetSharedMaterial(ResourcesManager::Instance()->TryLoadAsset<Material>(material, true));
  meshRenderer->SetMesh(mesh);
  // The renderer may have been made just now, after SetSorting stored its values, so they are
  // applied again.
  meshRenderer->SetSorting(layer, order);
  meshRenderer->SetEnabled(true);
  meshCollider->SetMesh(mesh);
}

void PlacementRenderer::HideMesh() {
  if (meshRenderer) {
    meshRenderer->SetSharedMaterial(nullptr);
    meshRenderer->SetMesh(nullptr);
    meshRenderer->SetEnabled(false);
  }
  // An enabled collider keeps its mesh, so that the cells can be touched while nothing is drawn.
  if (meshCollider && !placementColliderEnabled) meshCollider->SetMesh(nullptr);
}

void PlacementRenderer::EnableCollider(bool enable) {
  placementColliderEnabled = enable;
  // Switching off needs no collider to be made first.
  if (!viewGO || (!enable && !meshCollider)) return;
  if (!meshCollider) meshCollider = &viewGO->GetOrAdd<::MeshCollider>();
  meshCollider->SetMesh(enable ? GetOrCreatePlacementMeshFor(Size()) : nullptr);
}

// Before a collider exists meshCollider is null too, so a null argument has to be ruled out or it
// would count as a match.
bool PlacementRenderer::ColliderEquals(const Collider* collider) const { return collider && collider == meshCollider.Get(); }

void PlacementRenderer::SetSorting(SortingLayer newLayer, int newOrder) {
  layer = newLayer;
  order = newOrder;
  if (meshRenderer) meshRenderer->SetSorting(layer, order);
}

void PlacementRenderer::SetColor(const Color& to) {
  if (meshRenderer) meshRenderer->SetColor(to);
}

void PlacementRenderer::UpdateSize() {
  if (placementShown) Show(PLACEMENTMAT, GetOrCreatePlacementMeshFor(Size()));
  else if (showLoadingRequested) ShowLoading(true);
  // This comes last because Show also sets the collider's mesh, and ShowLoading would leave the
  // frame there.
  if (placementColliderEnabled) EnableCollider(true);
}

void PlaceMesh::Init(std::shared_ptr<Material> material, Vector2 top, Vector2 left, Vector2 right, Vector2 bottom, int order,
                     SortingLayer layer) {
  auto mesh = std::make_shared<Mesh>();
  for (Vector2 corner : {top, left, right, bottom}) mesh->vertices.push_back(Vector3(corner, 0));
  mesh->texture = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
  // The corners are numbered top, left, right, bottom, unlike in AddQuad. Both triangles share the
  // edge from top to bottom.
  mesh->triangles = {0, 3, 1, 0, 2, 3};
  meshRenderer = &Object().GetOrAdd<::MeshRenderer>();
  meshRenderer->SetMesh(std::move(mesh));
  meshRenderer->SetSharedMaterial(std::move(material));
  meshRenderer->SetSorting(layer, order);
  Place().SetLocalPosition(Vector3(0));
}

void PlaceMesh::OnUpdate() {
  if (!meshRenderer) return;
  // Alpha swings between 0.1 and 0.4; abs folds the sine, so it never drops below the lower end.
  float alpha = float(std::abs(std::sin(3 * FrameTime::Now()))) * 0.3f + 0.1f;
  meshRenderer->OwnMaterial().Set("_TintColor", Color{1, 1, 1, alpha});
}
