#pragma once
#include <cstdint>
#include <filesystem>
#include <string>

struct FileSizeHelper {
  static std::string HumanReadableSize(int64_t size);  // "512 b", "1.50 Kb", "3.25 Mb"
  static std::string GetMegabytes(uint64_t size);      // "3.25"
};

struct DirectoryHelper {
  static void SafeDeleteDirectory(const std::filesystem::path& path);  // a failure is only logged
};
