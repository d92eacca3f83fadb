/*
 * Indexes the map tables by location when they are loaded, then answers lookups from those
 * indexes. Closed and partial lines are spread into single cells, each with one bit mask, so a
 * cell can carry both kinds. An unknown location gives an empty result or false, not an error.
 */
#include "game/config/MapDB.h"

void MapDB::DbInitialized() {
  for (auto& expansion : db.expansions) {
    // The pointer stays good because RecordMap does not move its records. Add throws on a repeated
    // id.
    expansionsByLocation[expansion.location].push_back(&expansionsById.Add(expansion.id, expansion));
  }
  for (auto& path : db.pathDatas) {
    auto [place, isNew] = paths.try_emplace(path.location);
    if (!isNew) throw std::invalid_argument("the paths of " + path.location + " are repeated");
    AddLines(place->second, path.closePaths, PathType::close);
    if (path.partialPaths) AddLines(place->second, *path.partialPaths, PathType::partial);
  }
  for (auto& position : db.specPositions) specPositions[position.location].push_back(position);
}

void MapDB::AddLines(Paths& paths, const std::vector<DbMap::LinePathData>& lines, PathType type) {
  for (auto& line : lines) {
    for (size_t i = 0; i < line.start.size(); ++i) {
      for (int x = line.start[i]; x <= line.finish[i]; ++x) paths[{x, line.line}] |= BitOf(type);
    }
  }
}

const std::vector<const ExpansionData*>& MapDB::GetExpansions(const std::string& locationId) const {
  static const std::vector<const ExpansionData*> none;
  auto found = expansionsByLocation.find(locationId);
  return found == expansionsByLocation.end() ? none : found->second;
}

const MapDB::Paths& MapDB::GetPaths(const std::string& locationId) const {
  static const Paths none;
  auto found = paths.find(locationId);
  return found == paths.end() ? none : found->second;
}

bool MapDB::CheckPathMapType(const std::string& locationId, Vector2i cell, PathType type) const {
  auto& known = GetPaths(locationId);
  auto found = known.find(cell);
  // partial has the bit 2 and close the bit 4, so a cell marked by both holds 6 and says yes to
  // either.
  return found != known.end() && found->second & BitOf(type);
}

bool MapDB::CheckSpecialPositions(int entityId, Vector2i cell, const std::string& locationId) const {
  auto found = specPositions.find(locationId);
  if (found == specPositions.end()) return false;
  return std::any_of(found->second.begin(), found->second.end(),
                     [&](auto& position) { return position.id == entityId && Vector2i(position.x, position.y) == cell; });
}
