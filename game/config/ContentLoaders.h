#pragma once
#include <filesystem>

#include "game/config/Loader.h"

// Reads tables from loose files.
class SourceContentLoader : public Loader {
 public:
  explicit SourceContentLoader(std::filesystem::path folder) : folder(std::move(folder)) {}

 protected:
  std::string ReadFile(const std::string& path) override;

 private:
  std::filesystem::path folder;
};
