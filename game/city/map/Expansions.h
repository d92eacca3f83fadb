#pragma once
#include <map>
#include <set>

#include "game/city/map/ExpansionIds.h"

class Entity;
class ExpansionTile;
class Grid;
class IExpansionsManager;
struct EntityMoveData;

// The land on the map: what is still wild, what is for sale, where one may build. A new one opens before the player's eyes.
class Expansions : public Component {
 public:
  static constexpr const char* AVAILABLE_BORDERS_TEMPLATE_PATH = "Prefabs/Other/ExpansionBorders/AvailableBorders";
  static constexpr const char* GRID_TEMPLATE_PATH = "Prefabs/Map/Grid/Grid";

  // Of a location that is being loaded. An expedition has no land to buy.
  Routine Reuse(std::string location, Ref<SceneObject> background);
  void Clear();
  void MarkLand(Grid& grid) const;  // on which cells the player may build

  bool IsExpansionUnlockedByPosition(Vector2i cell) const;
  bool HaveUnlockedExpansionNear(int id) const;
  std::optional<Vector2i> NearestForSale(Vector2i to) const;  // its middle
  std::set<int> IsExpansionUnlockedByEntity(const Entity& entity) const;  // the land below it that isn't the player's

  // The outline of a piece stays as long as anybody holds it, or until it is bought.
  SceneObject* GetExpansionBorder(int id);
  void DestroyExpansionBorder(int id, bool force = false);

  void ShowGrid(bool show);  // of cells, on open land

 private:
  struct Land : Living {};  // of one load
  struct Carried : Living {
    std::set<int> outlined;
  };
  struct Outline {
    int holders = 0;
    Ref<SceneObject> border;
  };

  const IExpansionsManager& Owner() const;
  void DressTile(ExpansionTile& tile) const;
  Routine LoadLockedExpansions();
  bool IsForSale(int id) const;
  void UpdateExpansions();
  void OnExpansionUnlocked(int id);
  void CreateGrid(int id);
  void OnMoveStart(const EntityMoveData& move);
  void LetGo();
  void OutlineBelow(const Entity& entity);

  std::optional<Land> land;
  std::string currentLocation;
  std::map<int, Ref<ExpansionTile>> tilesById;
  std::map<int, Ref<SceneObject>> expansionsById, saleSigns;  // what grows on wild land, and what offers it
  std::map<int, Ref<SceneObject>> expansionsGrids;
  std::map<int, Outline> expansionsBorders;
  std::optional<Carried> carried;
  bool isGridActive = false;
};
