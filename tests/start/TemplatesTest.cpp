#include "game/assets/BuiltInResources.h"
#include "game/assets/BundleManager.h"
#include "tests/start/support/PlayedGame.h"

class TemplatesTest : public PlayedGame {
 protected:
  void Load(const std::optional<AssetPlace>& place) {
    ASSERT_TRUE(place);
    auto json = place->bundle->File()->Find(place->address);
    for (size_t at = 0; (at = json.find("\"from\":\"", at)) != json.npos;) {
      at += 8;
      bases.insert(AssetBundle::AddressOf(json.substr(at, json.find('"', at) - at)) + ".prefab");
    }
    if (!place->bundle->Load(place->address, AssetTypeOf<SceneObject>())) failed.insert(place->address);
  }

  std::set<std::string> failed, bases;  // what others are made from may lack a part of its own
};

// Whoever opens a window for the first time should not be the one who finds a mistake in it.
TEST_F(TemplatesTest, AllCanBeLoaded) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  auto& bundles = BundleManager::Instance();
  auto all = bundles.GetBundleItemByPredicate([](auto&) { return true; });
  bundles.PrepareBundles(all);
  ASSERT_TRUE(RunUntil(
      [&] { return std::ranges::all_of(all, [](auto* item) { return item->Name() == BundleManager::AssetsMapName || item->Bundle; }); }));

  auto& type = AssetTypeOf<SceneObject>();
  for (auto* item : all) {
    for (auto& address : item->description.addressNames) {
      if (type.Fits(address)) Load(AssetPlace{item->Bundle, address});
    }
  }
  ResourcesAssetsMap builtIn;
  ReadJson(Json::Parse(BuiltInResources::Find("ResourcesAssetsMap.asset")), builtIn);
  for (auto& name : builtIn.names) {
    if (type.Fits(name)) Load(BuiltInResources::FindPlace(name, type));
  }
  for (auto& address : failed) EXPECT_TRUE(bases.contains(address)) << address;
}
