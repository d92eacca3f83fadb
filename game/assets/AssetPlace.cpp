/*
 * Finds the bundle and address behind a game path and collects the texture pages that an asset
 * needs. Pages walks from the asset through the names in its bytes, using Find for the next place
 * and sharing one set of names already tried. ServeEngine gives the engine's templates and
 * pictures the same lookup.
 */
#include "game/assets/AssetPlace.h"

#include "engine/base/DescribeJson.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/SpriteFile.h"
#include "engine/scene/Template.h"
#include "game/assets/BuiltInResources.h"
#include "game/assets/BundleManager.h"

std::optional<AssetPlace> AssetPlace::Find(const std::string& path, const AssetType& type) {
  // An open bundle wins over the built-in one, so its asset replaces a built-in one of the same
  // path.
  if (auto place = BundleManager::Instance().FindPlace(path, type)) return place;
  return BuiltInResources::FindPlace(path, type);
}

std::set<AssetPlace> AssetPlace::Pages() const {
  std::set<AssetPlace> pages;
  std::unordered_set<std::string_view> seen;
  try {
    // Pages found before broken data is met stay in the result.
    AddPages(pages, seen);
  } catch (const DataError&) {  // whoever makes the asset of it tells
  }
  return pages;
}

void AssetPlace::AddPages(std::set<AssetPlace>& pages, std::unordered_set<std::string_view>& seen) const {
  std::string_view bytes = bundle->File()->Find(address);
  if (!bytes.starts_with('{')) {
    if (AssetTypeOf<Texture>().Fits(address)) pages.insert(*this);
    return;
  }
  if (AssetTypeOf<Sprite>().Fits(address)) {
    SpriteFile file;
    ReadJson(Json::Parse(bytes), file);
    pages.insert({bundle, file.page});
    return;
  }
  // Whatever stands between two quotes may be a name. To read the whole template only for that would take as long again.
  for (size_t from = bytes.find('"'), to; (to = bytes.find('"', from + 1)) != bytes.npos; from = to) {
    // A closing quote also opens the next piece: {"a":"b"} gives a, then the colon, then b.
    std::string_view text = bytes.substr(from + 1, to - from - 1);
    // Names met before are skipped, which also ends the walk where templates name each other.
    if (!seen.insert(text).second) continue;
    for (auto* type : {&AssetTypeOf<Sprite>(), &AssetTypeOf<SceneObject>()}) {
      auto place = Find(std::string(text), *type);
      if (place) place->AddPages(pages, seen);
    }
  }
}

void AssetPlace::ServeEngine() {
  Templates::source = [](const std::string& name) -> std::optional<Json> {
    auto place = Find(name, AssetTypeOf<SceneObject>());
    if (!place) return {};
    return Json::Parse(place->bundle->File()->Find(place->address));
  };
  Pictures::SetProvider([](const std::string& path) -> std::shared_ptr<const Sprite> {
    auto place = Find(path, AssetTypeOf<Sprite>());
    return place ? place->bundle->Load<Sprite>(place->address) : nullptr;
  });
}
