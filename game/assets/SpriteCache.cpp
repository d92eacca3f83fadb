/*
 * Decides where downloaded pictures lie on disk, one folder per type under the app's data folder,
 * and clears out old files there.
 */
#include "game/assets/SpriteCache.h"

#include "engine/base/Clock.h"
#include "engine/files/AppFolders.h"
#include "engine/files/FileName.h"
#include "game/base/Report.h"

std::string SpriteCache::GetDirName(SpriteCacheType type) {
  switch (type) {
    case SpriteCacheType::Avatars: return AVATARS_DIR_NAME;
    case SpriteCacheType::News: return NEWS_DIR_NAME;
  }
  return "";
}

std::filesystem::path SpriteCache::GetDirPath(SpriteCacheType type) {
  auto folder = AppFolders::Data() / GetDirName(type);
  std::error_code refusal;  // by the disk: then nothing is kept, and the pictures are seen all the same
  std::filesystem::create_directories(folder, refusal);
  return folder;
}

std::optional<std::filesystem::path> SpriteCache::GetFilePath(SpriteCacheType type, const std::string& name) {
  // Must come before the join: with an absolute path on its right, the "/" operator drops the
  // folder altogether.
  if (!IsPlainFileName(name)) return {};
  return GetDirPath(type) / name;
}

void SpriteCache::DeleteExpired(SpriteCacheType type, const std::function<bool(const std::filesystem::path&)>& isExpired) {
  // A failure in the walk, the test or the removal is reported and ends the round; files removed
  // until then stay removed.
  try {
    for (auto& file : std::filesystem::directory_iterator(GetDirPath(type))) {
      if (file.is_regular_file() && isExpired(file.path())) std::filesystem::remove(file.path());
    }
  } catch (...) {
    Report::Error(std::current_exception(), "SpriteCache/DeleteExpired");
  }
}

bool SpriteCache::IsExpiredByTime(const std::filesystem::path& path) {
  auto written = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(path));
  // Age counts from the last write, not the last use: a picture written 25 hours ago is expired,
  // one of exactly 24 hours is not.
  return Clock::Now() - written > expirationTime;
}
