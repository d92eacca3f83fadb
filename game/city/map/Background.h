#pragma once
#include "engine/base/Callback.h"
#include "engine/draw/Bitmap.h"
#include "game/city/map/ExpeditionData.h"
#include "game/city/map/HighWay.h"

// What the ground is like, as the levels of red in a location's map of it.
enum class SurfaceType {
  rocks = 40,
  valley_rocks = 41,
  water_splash = 60,
  water_small = 65,
  water = 70,
  sand = 100,
  leafs = 130,
  grass_yellow = 140,
  valley_grass_yellow = 141,
  grass = 150,
  valley_grass = 151,
  snow = 220,
  ice = 230,
  whatever = 255
};

constexpr auto NamesOf(SurfaceType) {
  using enum SurfaceType;
  return Names<SurfaceType>({{"rocks", rocks},
                             {"valley_rocks", valley_rocks},
                             {"water_splash", water_splash},
                             {"water_small", water_small},
                             {"water", water},
                             {"sand", sand},
                             {"leafs", leafs},
                             {"grass_yellow", grass_yellow},
                             {"valley_grass_yellow", valley_grass_yellow},
                             {"grass", grass},
                             {"valley_grass", valley_grass},
                             {"snow", snow},
                             {"ice", ice},
                             {"whatever", whatever}});
}

// The scenery under and around the city: the ground, wild flowers, snow in winter, the highway.
class Background : public Component {
 public:
  static constexpr const char* BACKGROUNDS_FOLDER_PATH = "Prefabs/Map/MapBackgrounds/";
  static constexpr const char* DECALS_FOLDER_PATH = "WildFlowers/";

  ::Rect Rect;  // of the location, in map pixels

  // With the layout if it is an expedition.
  Routine LoadNewLocation(std::string locationId, std::optional<ExpeditionData> expedition);
  void MakeHighWay(const std::string& locationId);
  SceneObject* Highway() const { return highWayManager.Highway(); }
  SurfaceType GetSurfaceTypeAtPoint(Vector2i mapPixels) const;

  // Another location as a small picture of itself. `onLoaded` tells when its flowers are there, too.
  SceneObject& LocationBuildingWindowLoadBackground(const std::string& locationId, Vector2 pivot,
                                                    const std::unordered_set<Vector2i>& availablePositions, Callback<> onLoaded);
  void CloseLocationBuildingWindow(SceneObject& preview) { preview.Destroy(); }

  static std::string SeasonFolder(const std::string& locationId);
  static std::string PathOfLand(const std::string& locationId) {
    return BACKGROUNDS_FOLDER_PATH + locationId + "/" + locationId + "_background";
  }
  // For a load of a location: one that is stopped meanwhile leaves nothing behind. A missing template is reported.
  static RoutineOf<SceneObject*> Instantiate(std::string path, Ref<SceneObject> parent);

 private:
  Routine InstantiateBackground(std::string locationId);
  Routine ShowSnow();
  Routine InstantiateDecals(std::string locationId);
  Routine InstantiateExpeditionStuff(std::string locationId);

  HighWayManager highWayManager;
  std::shared_ptr<const Bitmap> surfaceTypeMap;
  Ref<SceneObject> background, decals;
  std::vector<Ref<SceneObject>> expedition_stuff;
};
