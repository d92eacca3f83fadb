#pragma once
#include <unordered_map>

#include "game/features/locations/TileGrid.h"

class Entity;
class ExpeditionPathMap;
class Renderer;
class ZoneManager;
struct Color;

// The clouds over all that the explorer hasn't reached. What is near shows through as a shadow, what is further off not at all.
class ExpeditionCloudsManager : public Living {
 public:
  using Tiles = std::vector<Vector2i>;
  using Entities = std::vector<Ref<Entity>>;

  ExpeditionCloudsManager(const ExpeditionPathMap& paths, const ZoneManager& zones);
  ~ExpeditionCloudsManager();

  void ShowClouds(const Entities& nearest, const Tiles& riverTiles);  // once
  void UpdateClouds(const Entities& newlyOpened, const Entities& nearest, const Tiles& uncovered);

  bool IsCovered(Vector2i place) const { return cloudByPlace.At(place) != 0; }

 private:
  struct Cloud {
    Ref<Renderer> view;
    Tiles tiles;
  };

  void ShowEntities(const Entities& entities);
  void ShowNearest(const Entities& entities);
  static void MakeEntityColorTween(const Entity& entity, const Color& to);
  void RemoveClouds(Tiles tiles);
  Tiles EdgesOf(const Tiles& free) const;
  int TryGetSize(Vector2i first, int most) const;
  Renderer* MakeCloud(Vector2i first, int size);
  Renderer* ShowCloud(Vector2i first, int size) const;

  const ExpeditionPathMap& paths;
  const ZoneManager& zoneManager;
  TileGrid<> cloudsMap;        // what is to be covered
  TileGrid<int> cloudByPlace;  // by which cloud; 0 for none
  std::unordered_map<int, Cloud> clouds;
  int lastCloud = 0;
};
