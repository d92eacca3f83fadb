/*
 * Builds the paths of the program's folders from the environment, or below one root once Use has
 * set it. Each call looks again, and no folder is created here.
 */
#include "engine/files/AppFolders.h"

#include <cstdlib>

namespace {

std::filesystem::path& Root() {
  static std::filesystem::path root;
  return root;
}

// XDG_DATA_HOME=/d gives /d/brimstead. A relative or empty value is ignored, and HOME=/home/u then
// gives /home/u/.local/share/brimstead.
std::filesystem::path Find(const char* variable, const char* underHome, const char* underRoot) {
  if (!Root().empty()) return Root() / underRoot;
  const char* given = std::getenv(variable);
  if (given && *given == '/') return std::filesystem::path(given) / "brimstead";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home && *home ? home : ".") / underHome / "brimstead";
}

}  // namespace

std::filesystem::path AppFolders::Settings() { return Find("XDG_CONFIG_HOME", ".config", "settings"); }
std::filesystem::path AppFolders::Data() { return Find("XDG_DATA_HOME", ".local/share", "data"); }
std::filesystem::path AppFolders::Cache() { return Find("XDG_CACHE_HOME", ".cache", "cache"); }
std::filesystem::path AppFolders::Temporary() { return Cache() / "temporary"; }
void AppFolders::Use(std::filesystem::path root) { Root() = std::move(root); }
