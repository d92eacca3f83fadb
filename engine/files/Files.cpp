#include "engine/files/Files.h"

#include <fstream>
#include <stdexcept>

std::optional<std::string> Files::Read(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return {};
  std::string content(std::istreambuf_iterator<char>(file), {});
  if (file.bad()) return {};
  return content;
}

void Files::Write(const std::filesystem::path& path, std::string_view bytes) {
  std::filesystem::create_directories(path.parent_path());
  auto fresh = path;
  fresh += ".new";
  std::ofstream file(fresh, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  file.close();
  if (!file) throw std::runtime_error("can't write " + path.string());
  std::filesystem::rename(fresh, path);
}
