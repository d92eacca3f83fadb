/*
 * Computes the flat shapes of entities on the city's plan, a filled mesh and the lines around it.
 * GetPlacementData looks at the neighbouring cells, and its answer goes with the size into
 * CreatePlacementMesh and CreateOutline. Both start from the same Extent, pulled in at free edges,
 * so that fill and line meet. Everything is reckoned in cells and turned into pixels only when a
 * corner is written.
 */
#include "game/city/placement/EntityPlacementUtil.h"

#include <map>

#include "engine/draw/MeshRenderer.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/EntityEditModeController.h"

namespace {

constexpr float o = EntityPlacementUtil::BORDER_OFFSET_TILES;

Vector2 PixelsOf(float x, float y) { return Vector2(MapUtils::MakePixelsFromFloatIsometric({x, y})); }

// The footprint in cells around its entity, and the same without what is pulled in at free edges.
struct Extent {
  float left, right, bottom, top;

  // Whole-number division puts the odd cell on the right and the top: size 1 spans 0 to 1, size 2
  // spans -1 to 1, size 3 spans -1 to 2.
  explicit Extent(Vector2i size)
      : left(float(-(size.x / 2))), right(float((size.x + 1) / 2)), bottom(float(-(size.y / 2))), top(float((size.y + 1) / 2)) {}

  Extent PulledIn(const PlacementData& data) const {
    Extent inner = *this;
    if (!data.HasLeftNeighbour) inner.left += o;
    if (!data.HasRightNeighbour) inner.right -= o;
    if (!data.HasBottomNeighbour) inner.bottom += o;
    if (!data.HasTopNeighbour) inner.top -= o;
    return inner;
  }
};

void AddRect(Mesh& mesh, float left, float top, float right, float bottom) {
  // Indices count from the vertices already there: a second rectangle gets 4, 5, 6 and 6, 7, 4,
  // two triangles along one diagonal.
  auto first = uint16_t(mesh.vertices.size());
  for (Vector2 corner : {PixelsOf(left, top), PixelsOf(left, bottom), PixelsOf(right, bottom), PixelsOf(right, top)}) {
    mesh.vertices.push_back(Vector3(corner, 0));
  }
  for (int index : {0, 1, 2, 2, 3, 0}) mesh.triangles.push_back(uint16_t(first + index));
}

// A strip along a joined side stops short of a corner where the piece across is missing.
struct Strip {
  float top, bottom;

  // A single cell joined on the left and at the top, with nothing at the left top, gets a left
  // strip that ends at 0.95, while its centre reaches 1.
  Strip(const Extent& whole, const PlacementData& data, bool hasTopCorner, bool hasBottomCorner)
      : top(data.HasTopNeighbour && hasTopCorner ? whole.top : whole.top - o),
        bottom(data.HasBottomNeighbour && hasBottomCorner ? whole.bottom : whole.bottom + o) {}
  // Exact comparison works, as both sides come from the same sums of the same numbers.
  bool IsAsHighAs(const Extent& centre) const { return top == centre.top && bottom == centre.bottom; }
};

std::shared_ptr<const Mesh> MakeMesh(Vector2i size, const PlacementData& data) {
  auto mesh = std::make_shared<Mesh>();
  Extent whole(size), centre = whole.PulledIn(data);
  Strip left(whole, data, data.HasLeftTopNeighbour, data.HasLeftBottomNeighbour);
  // A strip is needed only if its height differs from the centre's. The centre then gives up that
  // width, so the rectangles never overlap.
  if (data.HasLeftNeighbour && !left.IsAsHighAs(centre)) {
    AddRect(*mesh, whole.left, left.top, whole.left + o, left.bottom);
    centre.left = whole.left + o;
  }
  Strip right(whole, data, data.HasRightTopNeighbour, data.HasRightBottomNeighbour);
  if (data.HasRightNeighbour && !right.IsAsHighAs(centre)) {
    AddRect(*mesh, whole.right - o, right.top, whole.right, right.bottom);
    centre.right = whole.right - o;
  }
  AddRect(*mesh, centre.left, centre.top, centre.right, centre.bottom);
  return mesh;
}

// Only pieces of one cell join, such as those of a fence.
bool HasNeighbour(const Entity& entity, const Entity* other) {
  // A piece without a connection id joins nothing, not even another without one.
  auto& joins = entity.Data->mapData.smartConnectionId;
  return other && other->IsometricData->Size() == Vector2i(1, 1) && joins && other->Data->mapData.smartConnectionId == joins &&
         EntityEditModeController::RequirementsMet(*other->Data);
}

}  // namespace

PlacementData EntityPlacementUtil::GetPlacementData(const Entity& entity) {
  if (!entity.Data->mapData.smartConnectionId || entity.IsometricData->Size() != Vector2i(1, 1)) return STANDALONE_PLACEMENT;
  auto& grid = MapController::Instance()->Map->Grid;
  auto joins = [&](int x, int y) { return HasNeighbour(entity, grid.GetEntity(entity.IsometricData->Position() + Vector2i(x, y))); };
  // The order must follow the fields of PlacementData: from the left top down, along the bottom,
  // and up the right side to the top.
  return {joins(-1, 1), joins(-1, 0), joins(-1, -1), joins(0, -1), joins(1, -1), joins(1, 0), joins(1, 1), joins(0, 1)};
}

// A city repeats its few sizes and corners again and again.
std::shared_ptr<const Mesh> EntityPlacementUtil::CreatePlacementMesh(Vector2i size, const PlacementData& data) {
  static std::map<std::tuple<int, int, PlacementData>, std::shared_ptr<const Mesh>> known;
  // A new key starts with a null pointer, filled at once below. The mesh is shared by all who ask
  // for it, hence const.
  auto& mesh = known[{size.x, size.y, data}];
  return mesh ? mesh : mesh = MakeMesh(size, data);
}

std::vector<std::vector<Vector2>> EntityPlacementUtil::CreateOutline(Vector2i size, const PlacementData& data) {
  std::vector<std::vector<Vector2>> lines;
  Extent whole(size), inner = whole.PulledIn(data);
  // Draws the small step around a missing corner. For a single cell at the left top it runs (0,
  // 0.95), (0.05, 0.95), (0.05, 1).
  auto addNotch = [&](bool isNotched, float x, float y, float inX, float inY) {
    if (isNotched) lines.push_back({PixelsOf(x, y + inY), PixelsOf(x + inX, y + inY), PixelsOf(x + inX, y)});
  };
  addNotch(data.HasTopNeighbour && data.HasLeftNeighbour && !data.HasLeftTopNeighbour, whole.left, whole.top, o, -o);
  addNotch(data.HasBottomNeighbour && data.HasLeftNeighbour && !data.HasLeftBottomNeighbour, whole.left, whole.bottom, o, o);
  addNotch(data.HasTopNeighbour && data.HasRightNeighbour && !data.HasRightTopNeighbour, whole.right, whole.top, -o, -o);
  addNotch(data.HasBottomNeighbour && data.HasRightNeighbour && !data.HasRightBottomNeighbour, whole.right, whole.bottom, -o, o);

  // Side i runs from corner i to the next one, so the corners and the flags below must keep the
  // same order: left, bottom, right, top.
  const Vector2 corners[] = {PixelsOf(inner.left, inner.top), PixelsOf(inner.left, inner.bottom), PixelsOf(inner.right, inner.bottom),
                             PixelsOf(inner.right, inner.top)};
  const bool isJoined[] = {data.HasLeftNeighbour, data.HasBottomNeighbour, data.HasRightNeighbour, data.HasTopNeighbour};
  bool isOpen = false;
  // Open sides in succession share a line, and a joined side breaks it. With no neighbours this
  // gives one closed line of five points. With only the bottom joined it gives two, the left side
  // and the right with the top, which meet at the left top corner.
  for (int side = 0; side < 4; ++side) {
    if (!isJoined[side] && !isOpen) lines.push_back({corners[side]});
    if (!isJoined[side]) lines.back().push_back(corners[(side + 1) % 4]);
    isOpen = !isJoined[side];
  }
  return lines;
}
