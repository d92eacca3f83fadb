/*
 * Turns the entries of a bundle into assets and remembers them by address and type, so that
 * repeated loads share one object. Load does it all in one go; whoever decodes elsewhere calls
 * Find first and hands the result to Finish.
 */
#include "game/assets/AssetBundle.h"

#include <algorithm>

#include "game/assets/Consts.h"
#include "game/base/Report.h"

std::shared_ptr<void> AssetBundle::Find(const std::string& address, const AssetType& type) const {
  auto found = loaded.find({address, &type});
  return found == loaded.end() ? nullptr : found->second;
}

std::shared_ptr<void> AssetBundle::Load(const std::string& address, const AssetType& type) {
  if (auto known = Find(address, type)) return known;
  if (!type.Fits(address) || !file->Has(address)) return nullptr;
  try {
    return Finish(address, type, type.decode(address, file->Find(address)));
  } catch (const std::exception& error) {
    Report::Error(fmt::format("AssetBundle: \"{}\" can't be read: {}", address, error.what()));
    return nullptr;
  }
}

std::shared_ptr<void> AssetBundle::Finish(const std::string& address, const AssetType& type, std::shared_ptr<void> decoded) {
  if (auto known = Find(address, type)) return known;  // somebody could not wait
  auto asset = type.finish ? type.finish(std::move(decoded), *this, address) : std::move(decoded);
  // A null result is not remembered, so a later Load tries again.
  if (asset) loaded[{address, &type}] = asset;
  file->PutAway(address);
  return asset;
}

// A use count of 1 means that only the map still holds the asset. Passes repeat until one removes
// nothing.
void AssetBundle::UnloadUnused() {
  // Where a sprite goes, the page that it lies on may go, too.
  while (std::erase_if(loaded, [](auto& entry) { return entry.second.use_count() == 1; }) > 0) {
  }
}

std::string AssetBundle::AddressOf(std::string_view path) {
  std::string address(path);
  // The unsigned type matters: std::tolower is undefined for negative values.
  std::ranges::transform(address, address.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return address.starts_with(Consts::ASSETRESOURCES_LOWER) ? address : std::string(Consts::ASSETRESOURCES_LOWER) + address;
}

std::string AssetBundle::PathOf(std::string_view address) {
  if (address.starts_with(Consts::ASSETRESOURCES_LOWER)) address.remove_prefix(Consts::ASSETRESOURCES_LOWER.size());
  // Without a dot, rfind gives npos and the whole rest is kept.
  return std::string(address.substr(0, address.rfind('.')));
}
