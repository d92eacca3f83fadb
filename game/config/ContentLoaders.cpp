#include "game/config/ContentLoaders.h"

#include <fstream>
#include <sstream>

std::string SourceContentLoader::ReadFile(const std::string& path) {
  std::ifstream file(folder / path, std::ios::binary);
  if (!file) throw std::runtime_error("there is no such file");
  std::ostringstream content;
  content << file.rdbuf();
  return std::move(content).str();
}
