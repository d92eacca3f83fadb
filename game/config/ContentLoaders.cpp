/*
 * Reads files from a folder or out of an archive; a missing file throws instead of giving an empty
 * text.
 */
#include "game/config/ContentLoaders.h"

#include "engine/files/Files.h"

std::string SourceContentLoader::ReadFile(const std::string& path) {
  if (auto content = Files::Read(folder / path)) return std::move(*content);
  throw std::runtime_error("there is no such file");
}

std::string ZipContentLoader::ReadFile(const std::string& path) {
  if (auto content = archive.Read(path)) return std::move(*content);
  throw std::runtime_error("the archive has no such file");
}
