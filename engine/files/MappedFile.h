#pragma once
#include <filesystem>
#include <string_view>

// A file as it lies on the disk. What is read of it comes into memory by itself, and needn't stay there.
class MappedFile {
 public:
  explicit MappedFile(const std::filesystem::path& path);  // throws std::runtime_error if it can't be read
  ~MappedFile();
  MappedFile(const MappedFile&) = delete;

  std::string_view Bytes() const { return bytes; }
  void PutAway(std::string_view part) const;  // nobody will read this part of it again soon

 private:
  std::string_view bytes;
};
