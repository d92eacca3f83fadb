#pragma once
#include <string>
#include <vector>

#include "game/rules/Resource.h"

struct BuildingProduction;

// Tells the player where something comes from. Empty if there is nothing to tell.
struct HintTextFactory {
  static std::string GetCollectResourceHint(const Resource& resource);
  static std::string GetCollectItemsHint(int itemId);
  static std::string GetMakersHint(int itemId);  // only the buildings
  static std::string GenerateBuildingsList(const std::vector<BuildingProduction>& productions);

 private:
  static std::string GetProductionHint(int itemId);
  static std::string GetRussianSo(const std::string& text);
  static std::string GenerateStudyStudentHint(int itemId, int schoolId);
};
