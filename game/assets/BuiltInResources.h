#pragma once
#include <optional>
#include <string>

#include "game/assets/AssetPlace.h"

// What ships with the program in one bundle, and is there before anything has been downloaded: scenes, loading and error screens,
// their pictures, and the texts of each language.
struct BuiltInResources {
  // From here on templates and pictures are found in this bundle, and in those that are downloaded.
  static void Open(const std::string& file = "build/content/builtin.ubndl");

  static std::string_view Find(const std::string& name);                                       // with its ending; empty if there is none
  static std::optional<AssetPlace> FindPlace(const std::string& path, const AssetType& type);  // with or without its ending
  static void UnloadUnusedAssets();
};
