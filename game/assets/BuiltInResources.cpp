#include "game/assets/BuiltInResources.h"

#include <fstream>
#include <sstream>

std::optional<std::string> BuiltInResources::Load(const std::string& path) {
  std::ifstream file(folder / path, std::ios::binary);
  if (!file) return {};
  std::ostringstream text;
  text << file.rdbuf();
  return text.str();
}

Json BuiltInResources::LoadJson(const std::string& path) {
  auto text = Load(path);
  if (!text) throw DataError(path, "there is no such file");
  try {
    return Json::Parse(*text);
  } catch (const DataError& error) {
    throw DataError(path, error.what());
  }
}
