/*
 * Groups the map's ways by kind and hands out all ways of a kind or a random one. The fixed tables
 * beside them tie locations to kinds and list the colours to draw from.
 */
#include "game/config/VectorsDB.h"

#include "engine/base/Chance.h"

const std::map<std::string, std::vector<DbMap::VectorType>> VectorsDB::DependenceByLocation = [] {
  using enum DbMap::VectorType;
  return std::map<std::string, std::vector<DbMap::VectorType>>{
      {"def", {defTrain, defSki, defSnowBoard, defCar, defWaterBike}},
      {"valley", {valleyCar, valleyTrain}},
      {"winter", {winterTrain}},
      {"highland", {nagorCar}},
  };
}();

const std::vector<Color> VectorsDB::ColorList = {
    {0, 0, 1, 1}, {0, 1, 0, 1}, {0.5f, 0.5f, 0.5f, 1}, {1, 0, 0, 1}, {1, 0.92f, 0.016f, 1}};  // blue green grey red yellow

VectorsDB::VectorsDB(const std::vector<DbMap::VectorData>& ways) {
  for (auto& [type, points] : ways) {
    Path way;
    for (auto& point : points) way.push_back({float(point.x), float(point.y)});
    // Ways of the same kind gather under one key. A list comes into being together with its first
    // way, so no stored list is empty.
    mapVectors[type].push_back(std::move(way));
  }
}

const std::vector<VectorsDB::Path>& VectorsDB::GetVectorsByType(DbMap::VectorType kind) const {
  auto found = mapVectors.find(kind);
  if (found != mapVectors.end()) return found->second;
  throw std::out_of_range(fmt::format("map.json has no ways of the kind {}", NameOf(kind)));
}

const VectorsDB::Path& VectorsDB::GetVectorByType(DbMap::VectorType kind) const {
  // This throws for an unknown kind, so the draw below has at least one path to pick from.
  auto& paths = GetVectorsByType(kind);
  return paths[size_t(Chance::Below(int(paths.size())))];
}

Color VectorsDB::GetRandomColor() { return ColorList[size_t(Chance::Below(int(ColorList.size())))]; }
