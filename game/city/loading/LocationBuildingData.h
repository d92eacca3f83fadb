#pragma once
#include "engine/base/Living.h"

class BuildingEntity;

enum class LocationBuildingMode { Build, Quest, NewSkin };

// What the window about a building in another location is opened with.
struct LocationBuildingData {
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/LocationBuildingWindow/LocationBuilding";

  Ref<BuildingEntity> Entity;
  LocationBuildingMode Mode = LocationBuildingMode::Build;
};
