/*
 * Carries outlines between JSON, plain points and a collider. A filled `array` wins over `mas`
 * when they are written to a collider, while reading from a collider replaces `mas` only.
 */
#include "game/city/views/PCArray.h"

#include "game/assets/ResourcesManager.h"

PCArray::PCArray(std::span<const Vector3> path) : array(path.begin(), path.end()) {}

PCArray::PCArray(const std::vector<std::vector<Vector3>>& paths) {
  for (auto& path : paths) {
    auto& points = mas.emplace_back().array;
    // Brings the points to full size and drops z: (3, 5, 0) becomes (6, 10).
    for (const Vector3& point : path) points.push_back(Vector2(point) * 2.f);
  }
}

void PCArray::LoadFrom(const PolygonCollider& collider) {
  mas.clear();
  for (auto& path : collider.GetPaths()) mas.push_back({path});
}

void PCArray::SetPaths(PolygonCollider& collider) const {
  if (!array.empty()) return collider.SetPaths({array});
  Collider::Paths paths;
  for (auto& path : mas) paths.push_back(path.array);
  collider.SetPaths(std::move(paths));
}

// A string is taken as the name of an asset, anything else as the outlines themselves. They are
// filled in before `shared` gets them, since it only gives const access.
void ReadOwnJson(const Json& json, std::shared_ptr<const PCArray>& shared, const Path& path) {
  auto read = std::make_shared<PCArray>();
  if (auto* name = json.As<std::string>()) {
    auto asset = ResourcesManager::Instance()->TryLoadAsset<Json>(*name);
    if (!asset) path.Refuse("there are no outlines \"" + *name + "\"");
    ReadJson(*asset, *read, path);
  } else {
    ReadJson(json, *read, path);
  }
  shared = std::move(read);
}
