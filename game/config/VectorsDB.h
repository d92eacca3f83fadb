#pragma once
#include <map>

#include "engine/base/Vectors.h"
#include "engine/draw/Color.h"
#include "game/rules/records/DbMap.h"

// The ways along which cars, trains and skiers move, and how they may look.
class VectorsDB {
 public:
  using Path = std::vector<Vector2>;

  static const std::map<std::string, std::vector<DbMap::VectorType>> DependenceByLocation;
  static const std::vector<Color> ColorList;

  explicit VectorsDB(const std::vector<DbMap::VectorData>& ways);

  const std::vector<Path>& GetVectorsByType(DbMap::VectorType kind) const;  // throws for a kind without ways
  const Path& GetVectorByType(DbMap::VectorType kind) const;                // any of them
  static std::string GetObjectByType(DbMap::VectorType) { return "base_path"; }
  static Color GetRandomColor();

 private:
  std::map<DbMap::VectorType, std::vector<Path>> mapVectors;
};
