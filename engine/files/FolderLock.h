#pragma once
#include <filesystem>

// Holds a folder for one process. It ends with the process, however that ends.
class FolderLock {
 public:
  explicit FolderLock(const std::filesystem::path& folder);  // throws if another process holds it
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  int file;
};
