/*
 * Loads all bundles below a folder into memory and makes sprites from them on demand. Find turns a
 * path into an address, BytesOf takes the first bundle that has it, and Page decodes each picture
 * once and keeps its texture for all sprites that share it.
 */
#include "tools/preview/PackedPictures.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/draw/SpriteFile.h"

PackedPictures::PackedPictures(const std::string& folder) {
  if (!std::filesystem::exists(folder)) return;
  for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    if (file.path().extension() != ".ubndl") continue;
    std::stringstream bytes;
    bytes << std::ifstream(file.path(), std::ios::binary).rdbuf();
    bundles.push_back(std::make_unique<Bundle>(bytes.str()));
  }
}

std::string_view PackedPictures::BytesOf(const std::string& address) const {
  for (auto& bundle : bundles) {
    if (bundle->Has(address)) return bundle->Find(address);
  }
  return {};
}

std::shared_ptr<Texture> PackedPictures::Page(const std::string& address) {
  auto& page = pages[address];
  auto bytes = BytesOf(address);
  // Decoding happens only the first time, since the reference leads to the entry in the map.
  if (!page) page = Texture::Make(Bitmap::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));
  return page;
}

std::shared_ptr<const Sprite> PackedPictures::Find(const std::string& path) {
  std::string address = "assets/resources/" + path + ".png";
  std::ranges::transform(address, address.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  auto bytes = BytesOf(address);
  if (bytes.empty()) return nullptr;
  // A PNG begins with the byte 0x89, so "{" marks a JSON description instead, which names a page
  // and the area of the sprite on it.
  if (!bytes.starts_with("{")) return Sprite::Whole(Page(address), path);
  SpriteFile file;
  ReadJson(Json::Parse(bytes), file);
  auto page = Page(file.page);
  return std::make_shared<Sprite>(Sprite{path, page, nullptr, file.area, file.size, file.pivot, file.border});
}
