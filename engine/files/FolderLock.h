#pragma once
#include <filesystem>
#include <stdexcept>

// Holds a folder for one process. It ends with the process, however that ends.
class FolderLock {
 public:
  struct Taken : std::runtime_error {
    using runtime_error::runtime_error;
  };

  explicit FolderLock(const std::filesystem::path& folder);  // throws Taken if another process holds it
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  int file;
};
