#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

struct Files {
  enum class For { Everybody, OwnerOnly };

  static std::optional<std::string> Read(const std::filesystem::path& path);  // nothing if it can't be read

  // Puts the whole file in its place at once, with the folders above it: a crash leaves the old bytes or the new ones. Throws if
  // the disk refuses.
  static void Write(const std::filesystem::path& path, std::string_view bytes, For whom = For::Everybody);

  // The same for what the game can do without: a full disk or a read-only folder is reported once, and the game goes on.
  static bool TryWrite(const std::filesystem::path& path, std::string_view bytes, For whom = For::Everybody);
};
