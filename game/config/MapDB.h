#pragma once
#include <cstdint>
#include <unordered_map>

#include "game/base/Vector2i.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/PathType.h"
#include "game/config/RecordMap.h"
#include "game/rules/records/DbMap.h"

// The fixed things of all maps: the tiles of land, what is closed to building, and the places that are kept for certain entities.
class MapDB : public ConfigDbHandler<DbMap> {
 public:
  using PathTypes = ::PathTypes;
  using Paths = std::unordered_map<Vector2i, PathTypes>;

  const RecordMap<int, ExpansionData>& Expansions() const { return expansionsById; }
  const std::vector<const ExpansionData*>& GetExpansions(const std::string& locationId) const;
  const ExpansionData* GetExpansionData(int id) const { return expansionsById.Find(id); }

  const Paths& GetPaths(const std::string& locationId) const;  // by logical cell; what isn't there is open
  bool CheckPathMapType(const std::string& locationId, Vector2i cell, PathType type) const;
  bool CheckSpecialPositions(int entityId, Vector2i cell, const std::string& locationId) const;

 protected:
  void DbInitialized() override;

 private:
  static void AddLines(Paths& paths, const std::vector<DbMap::LinePathData>& lines, PathType type);

  RecordMap<int, ExpansionData> expansionsById;
  std::unordered_map<std::string, std::vector<const ExpansionData*>> expansionsByLocation;
  std::unordered_map<std::string, Paths> paths;
  std::unordered_map<std::string, std::vector<DbMap::SpecPositonData>> specPositions;
};
