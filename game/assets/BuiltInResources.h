#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Json.h"

struct Sprite;

// What ships with the program in one bundle, and is there before anything has been downloaded: scenes, loading and error screens,
// their pictures, and the texts of each language.
struct BuiltInResources {
  // From here on templates and pictures are found in this bundle.
  static void Open(const std::string& file = "build/content/builtin.ubndl");

  static std::string_view Find(const std::string& name);  // with its ending; empty if there is none
  static std::optional<Json> FindTemplate(const std::string& path);
  static std::shared_ptr<const Sprite> FindSprite(const std::string& path);
};
