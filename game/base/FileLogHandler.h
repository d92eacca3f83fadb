#pragma once
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"

// Writes the log into a file beside the player's own, for as long as it lives.
class FileLogHandler : public Living {
 public:
  explicit FileLogHandler(const std::string& fileName);

  static std::filesystem::path GetWritePath(const std::string& fileName);
  static void WriteNow(const std::string& fileName, std::string_view text);  // the whole file at once

 private:
  std::ofstream outStream;
};
