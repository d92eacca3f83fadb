#pragma once
#include "engine/draw/Bitmap.h"
#include "engine/scene/ComponentClass.h"
#include "game/map/Vector2i.h"

class Entity;

// What the ground is like, as the levels of red in a location's map of it.
enum class SurfaceType {
  rocks = 40, valley_rocks = 41, water_splash = 60, water_small = 65, water = 70, sand = 100, leafs = 130, grass_yellow = 140,
  valley_grass_yellow = 141, grass = 150, valley_grass = 151, snow = 220, ice = 230, whatever = 255
};

// The land under and around the city.
class Background : public Component {
 public:
  ::Rect Rect;  // of the location, in map pixels

  Routine LoadNewLocation(std::string locationId);
  void MakeHighWay(const std::string& locationId);
  SurfaceType GetSurfaceTypeAtPoint(Vector2 mapPixels) const;

 private:
  static ::Rect RectOf(const std::string& locationId);
  void Replace(Ref<SceneObject>& part, SceneObject* by);

  std::shared_ptr<const Bitmap> surfaceTypeMap;
  Ref<SceneObject> land, tiles, decals, highway;
};

// Wild flowers, which vanish where something is built.
class Decals : public Component {
 public:
  struct SceneObjectList {
    std::vector<Ref<SceneObject>> decals;
    template <class Fields>
    void Describe(Fields& f) { f("decals", decals); }
  };

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("positions", positions);
    f("decals", decals);
  }

 private:
  void OnSetToPoint(const Ref<Entity>& entity, Vector2i cell);

  std::vector<Vector2i> positions;
  std::vector<SceneObjectList> decals;  // those that lie on the cell of the same index
  std::unordered_map<Vector2i, SceneObjectList> decalsMap;
};

// One tile of land that can be bought.
class ExpansionTile : public Component {
 public:
  int id = 0;
  std::string expColor;

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id);
    f("expColor", expColor);
  }
};
