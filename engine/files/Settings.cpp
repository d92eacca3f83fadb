/*
 * Looks a value up in the environment, then in settings.json, then takes the caller's. The file is
 * parsed at the first call that finds no variable, and the result stays in memory until Reload.
 */
#include "engine/files/Settings.h"

#include <cstdlib>
#include <optional>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"

namespace {

std::optional<Json::Object> fromFile;

Json::Object ReadFile() {
  auto text = Files::Read(AppFolders::Settings() / "settings.json");
  if (!text) return {};
  try {
    Json json = Json::Parse(*text);
    if (auto* object = json.As<Json::Object>()) return std::move(*object);
  } catch (const DataError&) {  // its text could quote a key
  }
  Log::Error("settings.json is no JSON object and is ignored");
  return {};
}

// gameHost -> BRIMSTEAD_GAME_HOST
std::string VariableOf(std::string_view name) {
  std::string variable = "BRIMSTEAD_";
  for (char c : name) {
    // Applies to a leading capital as well: GameHost becomes BRIMSTEAD__GAME_HOST, with two
    // underscores.
    if (std::isupper(c)) variable += '_';
    variable += char(std::toupper(c));
  }
  return variable;
}

}  // namespace

std::string Settings::Get(std::string_view name, std::string_view otherwise) {
  // A variable that is set but empty counts as given.
  if (const char* given = std::getenv(VariableOf(name).c_str())) return given;
  // A missing or broken file is kept as an empty object, so it isn't read again at each call.
  if (!fromFile) fromFile = ReadFile();
  const Json* found = fromFile->Find(name);
  // A value that is no string, such as a number, counts as absent.
  const std::string* text = found ? found->As<std::string>() : nullptr;
  return text ? *text : std::string(otherwise);
}

void Settings::Reload() { fromFile.reset(); }
