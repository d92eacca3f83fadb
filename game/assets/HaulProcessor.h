#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/Routine.h"
#include "game/rules/OuterSite.h"

// Fetches what the configuration hosts serve: tables, languages, layouts of locations. Only bytes with the hash that the content
// settings name are ever handed on, from the disk if they lie there already.
//
//   auto text = co_await HaulProcessor::RequestZip("lang_english.json.zip");
struct HaulProcessor {
  // Announces a file for the download progress, unless it lies on the disk.
  static void PreorderPrepareConfig(const std::string& name);

  // The bytes of a file, or nothing if no host has it. A name that the settings lack throws.
  static RoutineOf<std::optional<std::string>> Request(std::string name);
  // The text of the zipped file that bears the archive's name without ".zip".
  static RoutineOf<std::optional<std::string>> RequestZip(std::string name);

  static std::optional<std::string> TryReadFromCache(const std::string& hash, const std::filesystem::path& cachedPath);
  static std::filesystem::path CachedPath(const std::string& name);  // throws unless it is a plain file name
};
