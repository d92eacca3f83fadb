#pragma once
#include "engine/base/Made.h"
#include "game/city/map/Map.h"

class AwardController;
class CameraBehaviour;
class ContinuousPlacing;
class ContinuousSelecting;
class EconomyDialogs;
class EntityActionManager;

// Holds the one map of the main scene and its camera, and takes the player from location to location.
class MapController : public SingletonBehaviour<MapController> {
 public:
  static constexpr int HOME_ENTITY_ID = 2796;  // the location where it stands is home

  Ref<::Map> Map;
  Ref<::CameraBehaviour> CameraBehaviour;
  Made<std::unique_ptr<::AwardController>> AwardController;
  Made<std::unique_ptr<::EntityActionManager>> EntityActionManager;
  Made<std::unique_ptr<::ContinuousPlacing>> ContinuousPlacing;
  Made<std::unique_ptr<::ContinuousSelecting>> ContinuousSelecting;

  MapController();
  ~MapController() override;
  void Init();  // the map and the windows are there

  std::string GetHomeLocation(bool isFriend) const;
  Running InitialLoadLocation() { return LoadLocation(GetHomeLocation(false), false); }
  Running LoadLocation(const std::string& locationId, bool isFriend);
  bool IsTraveledToLocation(const std::string& locationId) const;

  template <class Fields>
  void Describe(Fields& f) {
    f("map", Map, Required);
    f("camera", CameraBehaviour, Required);
  }

 private:
  std::unique_ptr<EconomyDialogs> economyDialogs;
};
