#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct zip;

// Reads a zip archive that lies in memory. Entries are found by name, in any letter case; where names repeat, the first counts.
class ZipArchive {
 public:
  static constexpr uint64_t LargestEntry = 256 << 20;

  // Throws std::runtime_error if the bytes are no archive.
  explicit ZipArchive(std::string bytes);
  ~ZipArchive();
  ZipArchive(const ZipArchive&) = delete;

  // The same bytes for the same files, whenever it is made.
  static std::string Pack(const std::vector<std::pair<std::string, std::string>>& files);

  const std::vector<std::string>& Names() const { return names; }
  // Nothing if there is no such entry. A damaged one throws, and so does one that would grow beyond the limit.
  std::optional<std::string> Read(std::string_view name) const;

 private:
  std::string bytes;
  zip* archive = nullptr;
  std::vector<std::string> names;
  std::map<std::string, uint64_t, std::less<>> places;  // by lower-case names
};
