#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

enum class SpriteCacheType { Avatars, News };

// Pictures of players and of the news, kept on the device after they have been downloaded.
struct SpriteCache {
  static constexpr const char* AVATARS_DIR_NAME = "Avatars";
  static constexpr const char* NEWS_DIR_NAME = "News";
  static constexpr std::chrono::hours expirationTime{24};

  static std::string GetDirName(SpriteCacheType type);
  static std::filesystem::path GetDirPath(SpriteCacheType type);  // made if the disk lets us
  // Where a picture is kept. Names come from outside: nothing if this one is no plain file name.
  static std::optional<std::filesystem::path> GetFilePath(SpriteCacheType type, const std::string& name);

  static void DeleteExpired(SpriteCacheType type, const std::function<bool(const std::filesystem::path&)>& isExpired);
  static void DeleteExpiredByTime(SpriteCacheType type) { DeleteExpired(type, IsExpiredByTime); }
  static bool IsExpiredByTime(const std::filesystem::path& path);
};
