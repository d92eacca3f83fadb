#include "game/assets/AssetPlace.h"

#include "engine/base/DescribeJson.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/SpriteFile.h"
#include "engine/scene/Template.h"
#include "game/assets/BuiltInResources.h"
#include "game/assets/BundleManager.h"

namespace {

void FindTexts(const Json& json, std::vector<const std::string*>& texts) {
  if (auto* text = json.As<std::string>()) texts.push_back(text);
  if (auto* array = json.As<Json::Array>()) {
    for (auto& item : *array) FindTexts(item, texts);
  }
  if (auto* object = json.As<Json::Object>()) {
    for (auto& member : *object) FindTexts(member.value, texts);
  }
}

}  // namespace

std::optional<AssetPlace> AssetPlace::Find(const std::string& path, const AssetType& type) {
  if (auto place = BundleManager::Instance().FindPlace(path, type)) return place;
  return BuiltInResources::FindPlace(path, type);
}

std::set<AssetPlace> AssetPlace::Pages() const {
  std::set<AssetPlace> pages;
  std::set<std::string> seen;
  try {
    AddPages(pages, seen);
  } catch (const DataError&) {  // whoever makes the asset of it tells
  }
  return pages;
}

void AssetPlace::AddPages(std::set<AssetPlace>& pages, std::set<std::string>& seen) const {
  std::string_view bytes = bundle->File()->Find(address);
  if (!bytes.starts_with('{')) {
    if (AssetTypeOf<Texture>().Fits(address)) pages.insert(*this);
    return;
  }
  Json json = Json::Parse(bytes);
  if (AssetTypeOf<Sprite>().Fits(address)) {
    SpriteFile file;
    ReadJson(json, file);
    pages.insert({bundle, file.page});
    return;
  }
  std::vector<const std::string*> texts;
  FindTexts(json, texts);
  for (auto* text : texts) {
    if (!seen.insert(*text).second) continue;
    for (auto* type : {&AssetTypeOf<Sprite>(), &AssetTypeOf<SceneObject>()}) {
      auto place = Find(*text, *type);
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
