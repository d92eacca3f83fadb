/*
 * Finds the colliders under a point or overlapping another collider, by way of a grid of square
 * cells. A collider that moves or gets a new shape forgets its world paths and, if it is on, joins
 * a waiting list. The next question to the grid first puts those waiting into their cells, then
 * offers candidates, which Contains and Overlaps test exactly. World paths and bounds are worked
 * out together, when first needed.
 */
#include "engine/input/Collider.h"

#include <unordered_map>

// Knows which colliders touch which cell of the world. Those that have moved are put into their new cells when somebody asks.
class ColliderGrid {
 public:
  static constexpr float cellSize = 256;

  static ColliderGrid& All() {
    static auto& grid = *new ColliderGrid;
    return grid;
  }

  void Change(Collider& collider) {
    // The flag keeps a collider from being listed twice, so many moves between two questions cost
    // one update.
    if (!std::exchange(collider.isWaiting, true)) changed.push_back(&collider);
  }

  void Remove(Collider& collider) {
    // The list holds plain pointers, so one that goes must be taken out of it as well as out of
    // its cells.
    if (std::exchange(collider.isWaiting, false)) std::erase(changed, &collider);
    Leave(collider);
  }

  // Calls for each collider whose cells touch the area, some of them more than once.
  template <class Call>
  void ForEachIn(const Rect& area, Call call) {
    for (auto* collider : std::exchange(changed, {})) {
      // Uses the cells that the collider remembers from last time, since its new bounds no longer
      // tell where it stood.
      Leave(*collider);
      collider->isWaiting = false;
      collider->cells = CellsOf(collider->Bounds());
      for (uint64_t cell : collider->cells) cells[cell].push_back(collider);
    }
    for (uint64_t cell : CellsOf(area)) {
      auto found = cells.find(cell);
      if (found == cells.end()) continue;
      // This runs over the cell's own list, so the call must not switch off or destroy a collider.
      for (auto* collider : found->second) call(*collider);
    }
  }

 private:
  void Leave(Collider& collider) {
    for (uint64_t cell : std::exchange(collider.cells, {})) std::erase(cells[cell], &collider);
  }

  static std::vector<uint64_t> CellsOf(const Rect& area) {
    // Floor and not a plain cast, which would put -10 into cell 0 together with 10; it belongs in
    // cell -1.
    auto number = [](float at) { return int32_t(std::floor(at / cellSize)); };
    std::vector<uint64_t> all;
    for (int32_t x = number(area.x); x <= number(area.x + area.width); ++x) {
      // Packs x into the upper half and y into the lower. Going through uint32_t keeps a negative
      // y from filling the upper half with ones. Both ends count: from 200 to 300 means cells 0
      // and 1.
      for (int32_t y = number(area.y); y <= number(area.y + area.height); ++y) all.push_back(uint64_t(uint32_t(x)) << 32 | uint32_t(y));
    }
    return all;
  }

  std::unordered_map<uint64_t, std::vector<Collider*>> cells;
  std::vector<Collider*> changed;
};

namespace {

uint64_t made = 0;

// Counts the edges that a ray to the right of the point crosses; an odd number means inside. In a
// square from 0 to 4, the ray from (1, 2) meets only the edge at x = 4.
bool Surrounds(const std::vector<Vector2>& path, Vector2 point) {
  bool isInside = false;
  for (size_t i = 0, before = path.size() - 1; i < path.size(); before = i++) {
    Vector2 a = path[i], b = path[before];
    // Skips edges that the ray's height doesn't cross, level ones included, so the division below
    // never meets a zero. A corner shared by two edges isn't counted twice on the way through.
    if ((a.y > point.y) == (b.y > point.y)) continue;
    if (point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x) isInside = !isInside;
  }
  return isInside;
}

// The cross product: its sign tells on which side of the line the point lies, and 0 means on it.
float Side(Vector2 from, Vector2 to, Vector2 point) {
  Vector2 way = to - from, there = point - from;
  return way.x * there.y - way.y * there.x;
}

bool Cross(const std::vector<Vector2>& one, const std::vector<Vector2>& other) {
  for (size_t i = 0; i < one.size(); ++i) {
    Vector2 a = one[i], b = one[(i + 1) % one.size()];
    for (size_t j = 0; j < other.size(); ++j) {
      Vector2 c = other[j], d = other[(j + 1) % other.size()];
      // Each edge must have the other's ends strictly on both sides, so edges that merely touch or
      // run along each other don't cross.
      if (Side(a, b, c) * Side(a, b, d) < 0 && Side(c, d, a) * Side(c, d, b) < 0) return true;
    }
  }
  return false;
}

}  // namespace

void Collider::OnCreate() {
  number = ++made;
  Place().Follow(*this);
}

void Collider::OnDestroy() { Place().Unfollow(*this); }

void Collider::OnEnable() { ColliderGrid::All().Change(*this); }
void Collider::OnDisable() { ColliderGrid::All().Remove(*this); }

void Collider::ShapeChanged() {
  isKnown = false;
  // One that is off stays out of the grid; OnEnable enters it later.
  if (IsOn()) ColliderGrid::All().Change(*this);
}

const Collider::Paths& Collider::WorldPaths() const {
  if (isKnown) return worldPaths;
  isKnown = true;
  worldPaths = LocalPaths();
  Vector2 low(INFINITY), high(-INFINITY);
  for (auto& path : worldPaths) {
    for (Vector2& point : path) {
      point = Place().ToWorld(point);
      low = glm::min(low, point);
      high = glm::max(high, point);
    }
  }
  // Without any point, low is still above high, and the bounds are empty.
  bounds = low.x <= high.x ? Rect::Between(low, high) : Rect{};
  return worldPaths;
}

Rect Collider::Bounds() const { return WorldPaths(), bounds; }

bool Collider::Contains(Vector2 world) const {
  // Bounds also brings worldPaths up to date, which the loop below reads directly.
  if (!Bounds().Contains(world)) return false;
  int surrounding = 0;
  for (auto& path : worldPaths) surrounding += !path.empty() && Surrounds(path, world);
  // For a footprint one triangle is enough, even where several overlap. For outlines a point in a
  // hole is surrounded twice, and the even count puts it outside.
  return IsFootprint() ? surrounding > 0 : surrounding % 2 == 1;
}

bool Collider::Overlaps(const Collider& other) const {
  if (!Bounds().Overlaps(other.Bounds())) return false;
  for (auto& path : WorldPaths()) {
    for (auto& otherPath : other.WorldPaths()) {
      if (path.empty() || otherPath.empty()) continue;
      // Where no edges cross, one path may lie wholly within the other collider, and then its
      // first point tells. Contains respects holes.
      if (Cross(path, otherPath) || Contains(otherPath[0]) || other.Contains(path[0])) return true;
    }
  }
  return false;
}

std::vector<Collider*> Collider::Under(Vector2 world) {
  std::vector<Collider*> all;
  ColliderGrid::All().ForEachIn({world.x, world.y, 0, 0}, [&](Collider& collider) {
    if (collider.Contains(world)) all.push_back(&collider);
  });
  // False sorts before true, which puts footprints first.
  std::ranges::sort(all, {}, [](Collider* collider) { return std::pair(!collider->IsFootprint(), collider->number); });
  return all;
}

std::vector<Collider*> Collider::Overlapping(size_t atMost) const {
  std::vector<Collider*> all;
  ColliderGrid::All().ForEachIn(Bounds(), [&](Collider& collider) {
    // A collider comes once for each cell it shares with this one, hence the search in `all`. The
    // costly test stands last.
    if (&collider != this && all.size() < atMost && std::ranges::find(all, &collider) == all.end() && Overlaps(collider)) {
      all.push_back(&collider);
    }
  });
  return all;
}

void PolygonCollider::SetPaths(Paths to) {
  paths = std::move(to);
  ShapeChanged();
}

void MeshCollider::SetMesh(const std::shared_ptr<const Mesh>& to) {
  triangles.clear();
  // No mesh leaves the collider without triangles, and one or two indices left over at the end are
  // dropped.
  for (size_t i = 0; to && i + 2 < to->triangles.size(); i += 3) {
    auto corner = [&](size_t n) { return Vector2(to->vertices[to->triangles[i + n]]); };
    triangles.push_back({corner(0), corner(1), corner(2)});
  }
  ShapeChanged();
}
