#include "game/assets/BuiltInResources.h"
#include "game/assets/BundleManager.h"
#include "tests/start/support/PlayedGame.h"

class TemplatesTest : public PlayedGame {
 protected:
  // Whoever opens a window for the first time should not be the one who finds a mistake in it.
  static void Load(const std::optional<AssetPlace>& place) {
    ASSERT_TRUE(place);
    try {
      place->bundle->Load(place->address, AssetTypeOf<SceneObject>());
    } catch (const std::exception& error) {
      ADD_FAILURE() << place->address << ": " << error.what();
    }
  }
};

TEST_F(TemplatesTest, AllCanBeLoaded) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  auto& bundles = BundleManager::Instance();
  auto all = bundles.GetBundleItemByPredicate([](auto&) { return true; });
  bundles.PrepareBundles(all);
  ASSERT_TRUE(RunUntil([&] { return std::ranges::all_of(all, [](auto* item) { return item->Name() == BundleManager::AssetsMapName || item->Bundle; }); }));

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
}
