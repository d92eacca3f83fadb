#pragma once
#include <unordered_map>

#include "engine/base/Callback.h"
#include "game/assets/AssetLoadRequest.h"
#include "game/assets/AssetPlace.h"
#include "game/assets/BundleCache.h"
#include "game/assets/BundlePreparer.h"
#include "game/assets/FileDownloadHelper.h"
#include "game/base/Singleton.h"

// The catalogue of all bundles: which there are, which assets they hold, and what of them is ready. It is emptied with every
// reload of the game and filled anew by the next start.
class BundleManager : public Living, public Singleton<BundleManager> {
 public:
  // What a path, or the beginning of one, leads to.
  struct AssetItem {
    std::string AddressName;             // empty if several assets share the key
    ::BundleItem* BundleItem = nullptr;  // null if several bundles do
    int RefCount = 1;
  };

  static constexpr const char* AssetsMapName = "boot/assetsmap.ubndl";

  Event<> OnFailDownloadBundle;
  std::optional<int> BundlesVersion;

  // Fetches the asset map and registers all that it lists.
  Routine InitResources(std::function<void(const std::string&)> onFail);
  void Register(const BundlesAssetsMap& map);
  void Dispose();

  BundleItem* FindBundleItem(const std::string& name) const;
  std::vector<BundleItem*> GetBundleItemByPredicate(const std::function<bool(const BundleItem&)>& test) const;
  const AssetItem* FindAssetItem(std::string_view name) const;  // in any letter case, with or without "Assets/Resources/"

  // An asset of a bundle that is open already.
  std::optional<AssetPlace> FindPlace(const std::string& path, const AssetType& type) const;

  // Null, with a report, if its bundle isn't open.
  std::shared_ptr<void> TryLoadAsset(const std::string& assetName, const AssetType& type);
  // Prepares the bundle first if need be. Nothing if no bundle holds the asset.
  std::optional<AssetLoadRequest> TryLoadAssetAsync(const std::string& assetName, const AssetType& type);

  BundlePreparer& Preparer() { return bundlePreparer; }
  void PreorderPrepareBundle(const std::string& name);
  void PreorderPrepareBundle(const BundleItem& item);
  BundlePreparer* PrepareBundle(const std::string& name);  // to wait for; null if there is no such bundle
  void PrepareBundle(BundleItem& item, Callback<> onPrepare = {}, Callback<> onCancel = {});
  BundlePreparer& PrepareBundles(const std::vector<BundleItem*>& items);
  Routine PrepareBundleInternal(Ref<BundleItem> item);
  void CancelPreparations();  // whoever waits for an asset gets none

  static std::filesystem::path ExtraCacheDirPath() { return BundleCache::Folder() / ".extra"; }
  void CheckCache(bool cleanup);  // drops what the asset map no longer names
  void ClearCache();
  void NeglectBundle(const std::string& name);  // lets it go until somebody asks for it again
  void UnregisterBundleAssets(const BundleItem& item);
  void UnloadUnusedAssets();

 private:
  struct Preparation {
    BundleItem* item;  // null once it has been called off
    size_t left = 0;   // bundles that are still on their way
    Callback<> onPrepare, onCancel;
  };

  static std::vector<std::string> RootUrls();
  FileDownload::Mirrors Mirrors(const std::string& name, const std::string& hash) const;
  void RegisterBundle(BundleDescr description);
  void RegisterKey(const std::string& key, const std::string& address, BundleItem& item);
  void ResolveDependencies();
  void CountPrepared(std::shared_ptr<Preparation> preparation);
  void CheckCachedVersions(const std::filesystem::path& head);

  std::vector<std::unique_ptr<BundleItem>> bundles;  // in the order of the asset map
  std::unordered_map<std::string, BundleItem*> bundleMap;
  std::unordered_map<std::string, std::vector<BundleItem*>> bundleHeads;
  std::unordered_map<std::string, AssetItem> assetMap;
  std::vector<std::shared_ptr<Preparation>> preparations;
  size_t currentRootUrlIdx = 0;  // of the host that served last
  BundlePreparer bundlePreparer{[this](Ref<BundleItem> item) { return PrepareBundleInternal(item); }};
};
