#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/MappedFile.h"

// A file that holds many assets: "BUNDLE 1", one line for each asset with its size and its name, an empty line, and then
// their bytes in the same order. The name is the asset's address, such as "assets/resources/sprite/icons/coin.png"; its
// ending tells what the bytes are:
//
//   .png     a picture: a PNG file, or JSON that names a part of one: {"page": address, "area": [x, y, width, height], ...}
//   .prefab  a template: JSON
//   .mat     a material: JSON
//   .asset   data: JSON
//   .json .txt  text
//   .ogg .wav   sound
class Bundle {
 public:
  struct Asset {
    std::string name;
    std::string bytes;
  };

  static std::string Write(const std::vector<Asset>& assets);

  // By which a bundle's version is known: 32 hexadecimal digits of the SHA-1 of the whole file.
  static std::string HashOf(std::string_view file);

  // Both throw std::runtime_error if this is no bundle. Of a file only the list is read; the assets follow when they are
  // asked for.
  static std::unique_ptr<const Bundle> Open(const std::filesystem::path& file);
  explicit Bundle(std::string bytes);
  Bundle(const Bundle&) = delete;

  std::string Hash() const;

  const std::vector<std::string>& Names() const { return names; }
  bool Has(std::string_view name) const { return places.find(name) != places.end(); }
  std::string_view Find(std::string_view name) const;  // empty if there is none

  // Whoever has decoded an asset won't read it again soon. What lies in a file needn't stay in memory then.
  void PutAway(std::string_view name) const;

 private:
  Bundle() = default;
  void ReadList();

  std::unique_ptr<const MappedFile> file;
  std::string memory;  // if there is no file
  std::string_view bytes;
  std::vector<std::string> names;
  std::map<std::string_view, std::string_view> places;
};
