/*
 * Reads whole files into memory and replaces whole files by writing a neighbour and renaming it
 * over the target. Write does the work and throws; TryWrite wraps it and turns a
 * std::system_error, which file system errors are too, into false.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <fstream>
#include <system_error>

#include "engine/base/Log.h"

namespace {

bool WriteAll(int file, std::string_view bytes) {
  // A write may take fewer bytes than it was given, so the view shrinks by what was taken until
  // nothing is left.
  while (!bytes.empty()) {
    ssize_t count = write(file, bytes.data(), bytes.size());
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return false;
    bytes.remove_prefix(size_t(count));
  }
  // The bytes must be on the disk before the rename, or a crash could leave the new name with
  // incomplete content.
  return fsync(file) == 0;
}

}  // namespace

std::optional<std::string> Files::Read(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  std::error_code error;
  auto size = std::filesystem::file_size(path, error);
  if (!file || error) return {};
  std::string content(size, '\0');
  if (!file.read(content.data(), std::streamsize(size))) return {};
  return content;
}

void Files::Write(const std::filesystem::path& path, std::string_view bytes, For whom) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  std::string fresh = path.string() + ".new";
  int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, whom == For::OwnerOnly ? 0600 : 0666);
  bool isWritten = file >= 0 && WriteAll(file, bytes);
  // Taken before close, which may set errno anew.
  std::error_code error = std::make_error_code(std::errc(isWritten ? 0 : errno));
  if (file >= 0) close(file);
  if (isWritten) std::filesystem::rename(fresh, path, error);
  if (!error) return;
  unlink(fresh.c_str());
  throw std::system_error(error, "can't write " + path.string());
}

bool Files::TryWrite(const std::filesystem::path& path, std::string_view bytes, For whom) {
  static std::atomic<bool> isReported = false;
  try {
    Write(path, bytes, whom);
    return true;
  } catch (const std::system_error& error) {
    // The exchange lets only the first failure through to the log, even if several threads fail
    // together.
    if (!isReported.exchange(true)) Log::Error("The game can't keep its files: {}", error.what());
    return false;
  }
}
