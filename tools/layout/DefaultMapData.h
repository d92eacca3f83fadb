#pragma once
#include <optional>

#include "tools/pack/Sources.h"

// The files of the layouts.
struct DefaultMapData {
  struct Size {
    int width = 0, height = 0;  // in pieces of land
  };

  static inline fs::path LocationsDirPath = "content/locations";

  static fs::path DefaultMapPath(const std::string& locationId);
  static std::string IdOf(const fs::path& file);
  static std::vector<std::string> GetLocationIds();
  static int FirstSceneId(const std::string& locationId);  // where the things of a location begin to count
  static std::string Indented(const Json& json);           // for people to read and compare

  static void CreateNewExpedition(const std::string& name, Size size);    // its explorer begins in the middle
  static std::optional<Size> ExpeditionSize(const Json::Object& layout);  // nothing if it is none
  static std::pair<int, int> GetExpeditionMapArrayDimensions(Size size);  // cells along each side, and the indent of the first one
  static bool IsInside(int x, int y, Size size);                          // the diamond of cells where an expedition takes place
};
