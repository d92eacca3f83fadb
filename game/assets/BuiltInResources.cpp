/*
 * Holds the one bundle that ships with the program and looks assets up in it by path. Open must
 * come first; until then Find gives empty bytes, FindPlace gives nothing, and UnloadUnusedAssets
 * does nothing.
 */
#include "game/assets/BuiltInResources.h"

namespace {

std::shared_ptr<AssetBundle>& Resources() {
  // Never destroyed, so code that runs while the program exits can still reach it.
  static auto& resources = *new std::shared_ptr<AssetBundle>;
  return resources;
}

}  // namespace

void BuiltInResources::Open(const std::string& file) {
  try {
    Resources() = std::make_shared<AssetBundle>(Bundle::Open(file));
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("the program was not built whole: {}", error.what()));
  }
  AssetPlace::ServeEngine();
}

std::string_view BuiltInResources::Find(const std::string& name) {
  return Resources() ? Resources()->File()->Find(AssetBundle::AddressOf(name)) : std::string_view();
}

std::optional<AssetPlace> BuiltInResources::FindPlace(const std::string& path, const AssetType& type) {
  if (!Resources()) return {};
  std::string address = AssetBundle::AddressOf(path);
  if (type.Fits(address) && Resources()->File()->Has(address)) return AssetPlace{Resources(), address};
  // Endings are tried in their listed order, so for a texture .png wins over .jpg.
  for (auto ending : type.endings) {
    std::string whole = address + std::string(ending);
    if (Resources()->File()->Has(whole)) return AssetPlace{Resources(), whole};
  }
  return {};
}

void BuiltInResources::UnloadUnusedAssets() {
  if (Resources()) Resources()->UnloadUnused();
}
