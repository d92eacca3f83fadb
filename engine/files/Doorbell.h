#pragma once
#include <filesystem>
#include <optional>
#include <string>

// Whoever finds a folder locked by another process leaves word for that one, and goes.
struct Doorbell {
  static bool Ring(const std::filesystem::path& folder, const std::string& word);  // false: nobody has come within two seconds
  static std::optional<std::string> Answer(const std::filesystem::path& folder);   // what has been left since the last time
};
