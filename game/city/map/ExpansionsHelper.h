#pragma once
#include <map>

#include "engine/base/Callback.h"
#include "game/base/Vector2i.h"

class ExpansionTile;
class IExpansionsManager;

// The land of one location as it is shown.
struct MapExpansionsData {
  Ref<SceneObject> background;  // the ground, tile by tile
  std::map<int, Ref<ExpansionTile>> tilesById;
  std::map<int, Ref<SceneObject>> expansionsById;  // what grows on wild land

  void AddBackground(SceneObject& ground, const IExpansionsManager& owner);
};

struct ExpansionsHelper {
  // Sets of things name them by the first cell of their land.
  static SceneObject* ThingOn(int id, const SceneObject& all, std::string_view prefix);

  // The player's land around a cell of any location, as a small picture of itself. The ground comes later, and `onLoaded` with it.
  static SceneObject& CreateExpansions(const std::string& locationId, Vector2i entityPosition, Vector2 pivot,
                                       Callback<MapExpansionsData> onLoaded);
};
