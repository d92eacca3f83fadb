#pragma once
#include <filesystem>

#include "engine/files/ZipArchive.h"
#include "game/config/Loader.h"

// Reads tables from loose files: how developers work on them.
class SourceContentLoader : public Loader {
 public:
  explicit SourceContentLoader(std::filesystem::path folder) : folder(std::move(folder)) {}

 protected:
  std::string ReadFile(const std::string& path) override;

 private:
  std::filesystem::path folder;
};

// Reads them from the archive as it came.
class ZipContentLoader : public Loader {
 public:
  explicit ZipContentLoader(std::string archive) : archive(std::move(archive)) {}

 protected:
  std::string ReadFile(const std::string& path) override;

 private:
  ZipArchive archive;
};
