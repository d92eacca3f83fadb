#pragma once
#include <set>

#include "game/city/map/ExpansionIds.h"
#include "game/city/map/ExpansionsHelper.h"

class Entity;
class Grid;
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
  bool IsOpenExpansionByPosition(int x, int y, const std::string& location) const;
  bool HaveUnlockedExpansionNear(int id) const;
  std::optional<int> NextToBuy(Vector2i from) const;                      // if none is for sale yet, one beside the player's land
  std::set<int> IsExpansionUnlockedByEntity(const Entity& entity) const;  // the land below it that isn't the player's

  // The outline of a piece stays as long as anybody holds it, or until it is bought.
  SceneObject* GetExpansionBorder(int id);
  void DestroyExpansionBorder(int id, bool force = false);

  void ShowGrid(bool show);  // of cells, on open land

  static void CloseLocationBuildingWindow(SceneObject& preview) { preview.Destroy(); }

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
  MapExpansionsData expansionData;
  std::map<int, Ref<SceneObject>> saleSigns, expansionsGrids;
  std::map<int, Outline> expansionsBorders;
  std::optional<Carried> carried;
  bool isGridActive = false;
};
