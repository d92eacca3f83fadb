#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/Json.h"

// What ships with the program, by its path in `folder`. It is there before anything has been downloaded.
struct BuiltInResources {
  static inline std::filesystem::path folder = "content/builtin";

  static std::optional<std::string> Load(const std::string& path);
  static Json LoadJson(const std::string& path);  // an error names the file
};
