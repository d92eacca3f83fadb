/*
 * Writes byte counts as short texts, and deletes directories without throwing on file system
 * errors.
 */
#include "game/base/FileHelpers.h"

#include "game/base/Logger.h"

std::string FileSizeHelper::HumanReadableSize(int64_t size) {
  // Units step by 1024, each limit belonging to the larger one: 1023 gives "1023 b", 1024 gives
  // "1.00 Kb".
  if (size < 1024) return fmt::format("{} b", size);
  if (size < 1024 * 1024) return fmt::format("{:.2f} Kb", float(size) / 1024);
  return fmt::format("{:.2f} Mb", float(size) / (1024 * 1024));
}

std::string FileSizeHelper::GetMegabytes(uint64_t size) { return fmt::format("{:.2f}", float(size) / (1024 * 1024)); }

void DirectoryHelper::SafeDeleteDirectory(const std::filesystem::path& path) {
  DEBUG_ONLY(Logger::Log("FileSystemHelper> SafeDeleteDirectory: " + path.string()));
  std::error_code error;
  // With an error_code these calls report a failure there instead of throwing.
  bool exists = std::filesystem::is_directory(path, error);
  if (exists) std::filesystem::remove_all(path, error);
  if (error) Logger::LogError(path.string() + ": " + error.message());
  else if (!exists) Logger::LogError(path.string() + ": there is no such directory");
}
