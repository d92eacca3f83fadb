#include "engine/files/KeptFile.h"

#include <fstream>
#include <system_error>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace {

// A bad spot on the disk opens and can't be read. What doesn't even open may do so in a moment.
bool IsDamaged(const std::filesystem::path& file) { return is_directory(file) || std::ifstream(file).is_open(); }

bool ReadCopy(const std::filesystem::path& file, const std::function<void(const std::string&)>& take) {
  std::error_code ignored;
  if (auto text = Files::Read(file)) {
    try {
      take(*text);
      return true;
    } catch (const std::exception& error) {
      Log::Error("{} is damaged and put aside: {}", file.filename().string(), error.what());
    }
  } else {
    if (!exists(file, ignored)) return false;
    if (!IsDamaged(file)) throw std::runtime_error("can't read " + file.filename().string() + " right now");
    Log::Error("{} can't be read and is put aside", file.filename().string());
  }
  auto aside = file;
  aside += ".damaged";
  remove_all(aside, ignored);
  rename(file, aside, ignored);
  return false;
}

}  // namespace

bool KeptFile::Read(const std::filesystem::path& file, const std::function<void(const std::string&)>& take) {
  return ReadCopy(file, take) || ReadCopy(Before(file), take);
}

void KeptFile::Write(const std::filesystem::path& file, std::string_view text) {
  KeepBefore(file);
  try {
    Files::Write(file, text, Files::For::OwnerOnly);
  } catch (const std::exception& error) {
    Log::Warning("{} is written once more: {}", file.filename().string(), error.what());  // a disk may refuse for a moment
    Files::Write(file, text, Files::For::OwnerOnly);
  }
}

void KeptFile::KeepBefore(const std::filesystem::path& file) {
  std::error_code ignored;  // there may be none yet
  rename(file, Before(file), ignored);
}
