/*
 * Builds the catalogue of bundles from a downloaded asset map and loads assets out of the bundles
 * it opens. InitResources has to come first: it fetches the map, fills the lookup tables through
 * Register and then tidies the cache against them. A request for an asset in a closed bundle goes
 * through PrepareBundle into bundlePreparer, which calls PrepareBundleInternal for the download;
 * CountPrepared then tells whoever waited. The tables, the preparer's queue and the preparations
 * hold plain pointers to items that bundles owns, so all work is called off before the catalogue
 * is emptied.
 */
#include "game/assets/BundleManager.h"

#include <algorithm>

#include "engine/base/DescribeJson.h"
#include "engine/files/Settings.h"
#include "engine/scene/Template.h"
#include "game/assets/AssetLoads.h"
#include "game/assets/BundleRequest.h"
#include "game/assets/ResourcesCache.h"
#include "game/base/BuildConfig.h"
#include "game/base/DebugController.h"
#include "game/base/FileHelpers.h"
#include "game/base/Logger.h"
#include "game/rules/OuterSite.h"

namespace {

// The address itself, the address without its ending, and every folder above it.
std::vector<std::string> KeysOf(const std::string& address) {
  std::vector<std::string> keys{address};
  // "ui/shop/icon.png" gives itself, "ui/shop/icon", "ui/shop" and "ui". A dot counts only behind
  // the last slash, so "ui.v2/icon" isn't cut at its folder's dot.
  size_t dot = address.rfind('.'), slash = address.rfind('/');
  if (dot != address.npos && (slash == address.npos || dot > slash)) keys.push_back(address.substr(0, dot));
  // Stopping at a slash in position 0 avoids an empty key and keeps slash - 1 from wrapping round.
  for (; slash != address.npos && slash > 0; slash = address.rfind('/', slash - 1)) keys.push_back(address.substr(0, slash));
  return keys;
}

// An empty result means that this reply brought no bundle. The cast holds because Mirrors makes
// nothing but BundleRequests.
std::optional<std::shared_ptr<const Bundle>> GetBundle(FileDownload& download, const FileRequest& request) {
  if (download.HandleRequestError(request, "GetBundle")) return {};
  auto& bundle = static_cast<const BundleRequest&>(request).GetBundle();
  if (bundle) return bundle;
  download.ErrorLog(&request, "GetBundle", "content", request.Error());
  return {};
}

// What can't be listed is left as it is.
std::vector<std::filesystem::path> FoldersIn(const std::filesystem::path& folder) {
  // Gathered in full first, so that callers can delete folders without disturbing the walk. A
  // folder that doesn't exist gives an empty list.
  std::vector<std::filesystem::path> found;
  std::error_code error;
  for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    if (entry->is_directory(error)) found.push_back(entry->path());
  }
  return found;
}

// Empty both when the bundle has no map in it and when reading the map throws DataError; only the
// second is logged here.
std::optional<BundlesAssetsMap> ReadAssetsMap(const Bundle& bundle) {
  if (!bundle.Has(BundlesAssetsMap::Address)) return {};
  try {
    BundlesAssetsMap map;
    ReadJson(Json::Parse(bundle.Find(BundlesAssetsMap::Address)), map);
    return map;
  } catch (const DataError& error) {
    Logger::LogError(fmt::format("BundleManager: InitResources: the asset map can't be read: {}", error.what()));
    return {};
  }
}

}  // namespace

std::vector<std::string> BundleManager::RootUrls() {
  // Outside debug builds the setting counts only with LoadBundlesLocal. A local folder replaces
  // all the web roots, so there is no other mirror to turn to.
  std::string own = BuildConfig::IsDebug || DebugController::Instance().LoadBundlesLocal ? Settings::Get("localBundles")
                                                                                         : "";  // for those who work on them
  if (!own.empty()) return {BundleRequest::LocalUrl + own + "/android/"};
  // A copy, so that the ending isn't added to the settings again with every call. The roots have
  // to end in a slash themselves.
  std::vector<std::string> urls = OuterSite::Instance().bundlesData.rootUrls;
  for (auto& url : urls) url += "android/";
  return urls;
}

FileDownload::Mirrors BundleManager::Mirrors(const std::string& name, const std::string& hash) const {
  // The hash isn't part of the address; it goes along for the search on the device and for the
  // check in BundleCache::Keep. The lambda holds copies, as it may outlive this call.
  return {RootUrls(), currentRootUrlIdx,
          [name, hash](const std::string& root) { return std::make_unique<BundleRequest>(root + name, name, hash); }};
}

// If the map can't be had or read, onFail is called once and the tables stay as they were.
Routine BundleManager::InitResources(std::function<void(const std::string&)> onFail) {
  auto& settings = OuterSite::Instance().bundlesData;
  BundlesVersion = settings.bundlesVersion;
  bundlePreparer.Init(settings);

  std::string hash = BundleCache::HashOfVersion(settings.bundlesVersion);
  auto removeCache = [hash] { return BundleCache::Remove(AssetsMapName, hash); };
  // The size is given as 0 because sizes stand in the map that is only now being fetched.
  FileDownloadHelper<std::shared_ptr<const Bundle>> download(AssetsMapName, 0, removeCache);
  co_await download.WaitRequest(Mirrors(AssetsMapName, hash), GetBundle);
  if (!download.result) {
    Logger::LogError("BundleManager: InitResources: failed - cannot access bundles");
    onFail("init bundles failed - servers aren't available");
    co_return;
  }
  // Later downloads start with the host that has just answered.
  currentRootUrlIdx = download.CurrentIndex();
  auto map = ReadAssetsMap(**download.result);
  if (!map) {
    removeCache();  // no digest vouches for it, and the next start must not find it again
    onFail("wrong bundles");
    co_return;
  }
  // The order matters: CheckCache deletes every version that the tables don't name, so with empty
  // tables it would clear out all cached bundles.
  Register(*map);
  CheckCache(true);
}

// The asset map is entered as a bundle too, or CheckCachedVersions would delete its cached copy.
// Its hash has to be the one InitResources fetched it with.
void BundleManager::Register(const BundlesAssetsMap& map) {
  BundleDescr itself;
  itself.name = AssetsMapName;
  itself.hash = BundleCache::HashOfVersion(BundlesVersion.value_or(0));
  RegisterBundle(std::move(itself));
  for (auto& description : map.bundleDescrs) RegisterBundle(description);
  ResolveDependencies();
}

void BundleManager::RegisterBundle(BundleDescr description) {
  // Held by pointer, so that the addresses given to the tables below stay valid while the vector
  // grows.
  auto& item = *bundles.emplace_back(std::make_unique<BundleItem>(std::move(description)));
  if (!bundleMap.emplace(item.Name(), &item).second) throw DataError("the asset map", "names " + item.Name() + " twice");
  bundleHeads[BundleCache::HeadOf(item.Name())].push_back(&item);
  for (auto& address : item.description.addressNames) {
    for (auto& key : KeysOf(address)) RegisterKey(key, address, item);
  }
}

// With "ui/a.png" and "ui/b.png" in one bundle, "ui" ends with RefCount 2, no AddressName and
// still that bundle. If another bundle brings "ui/c.png", the count is 3 and BundleItem is null,
// and it stays null whoever comes next. A key met only once leads to its asset, even if it is a
// folder's.
void BundleManager::RegisterKey(const std::string& key, const std::string& address, BundleItem& item) {
  auto [entry, isNew] = assetMap.try_emplace(key, AssetItem{address, &item});
  if (isNew) return;
  AssetItem& known = entry->second;
  ++known.RefCount;
  known.AddressName.clear();
  if (known.BundleItem != &item) known.BundleItem = nullptr;
}

// Takes the same keys as RegisterBundle, so each count falls by as much as this bundle raised it,
// and a key goes with its last user. The bundle itself stays in the other tables.
void BundleManager::UnregisterBundleAssets(const BundleItem& item) {
  for (auto& address : item.description.addressNames) {
    for (auto& key : KeysOf(address)) {
      auto known = assetMap.find(key);
      if (known == assetMap.end()) Report::Error("BundleManager: strange to unregister not registered asset/prefix: " + key);
      else if (--known->second.RefCount == 0) assetMap.erase(known);
    }
  }
}

// A second pass, because a bundle may need one that is listed after it. It appends, so it may run
// just once for a catalogue. A name that no bundle bears throws DataError, as a name used twice
// does in RegisterBundle.
void BundleManager::ResolveDependencies() {
  for (auto& item : bundles) {
    auto& description = item->description;
    if (description.directDeps.empty()) continue;
    auto named = [&](const std::string& name) {
      if (auto* found = FindBundleItem(name)) return found;
      throw DataError("the asset map", item->Name() + " needs " + name + ", which is not there");
    };
    std::ranges::transform(description.directDeps, std::back_inserter(item->DirectDeps), named);
    std::ranges::transform(description.allDeps, std::back_inserter(item->AllDeps), named);
  }
}

void BundleManager::Dispose() {
  // Comes first, while the items that the preparer and the preparations point to still exist.
  CancelPreparations();
  ResourcesCache::Instance().Clear();  // the next catalogue may hold other assets under the same paths
  Templates::ReleaseUnused();
  bundleHeads.clear();
  assetMap.clear();
  bundleMap.clear();
  // Last, since the three tables above point into it.
  bundles.clear();
}

BundleItem* BundleManager::FindBundleItem(const std::string& name) const {
  auto found = bundleMap.find(name);
  return found == bundleMap.end() ? nullptr : found->second;
}

std::vector<BundleItem*> BundleManager::GetBundleItemByPredicate(const std::function<bool(const BundleItem&)>& test) const {
  std::vector<BundleItem*> found;
  for (auto& item : bundles) {
    if (test(*item)) found.push_back(item.get());
  }
  return found;
}

const BundleManager::AssetItem* BundleManager::FindAssetItem(std::string_view name) const {
  auto found = assetMap.find(AssetBundle::AddressOf(name));
  return found == assetMap.end() ? nullptr : &found->second;
}

std::optional<AssetPlace> BundleManager::FindPlace(const std::string& path, const AssetType& type) const {
  auto* asset = FindAssetItem(path);
  // Gives nothing, without a report, if the path is unknown, shared by several bundles, in a
  // closed bundle or at an address that the type doesn't fit.
  if (!asset || !asset->BundleItem || !asset->BundleItem->Bundle || !type.Fits(asset->AddressName)) return {};
  return AssetPlace{asset->BundleItem->Bundle, asset->AddressName};
}

std::shared_ptr<void> BundleManager::TryLoadAsset(const std::string& assetName, const AssetType& type) {
  auto* asset = FindAssetItem(assetName);
  // An unknown path or one shared by several bundles gives null without a report here; only a
  // closed bundle is reported.
  if (!asset || !asset->BundleItem) return nullptr;
  auto& bundle = *asset->BundleItem;
  if (bundle.Bundle) return bundle.Bundle->Load(asset->AddressName, type);
  Report::Error(fmt::format("BundleManager: TryLoadAsset: failed to load: '{}' - bundle is not loaded: '{}' ({})", assetName, bundle.Name(),
                            NameOf(bundle.State)));
  return nullptr;
}

std::optional<AssetLoadRequest> BundleManager::TryLoadAssetAsync(const std::string& assetName, const AssetType& type) {
  auto* asset = FindAssetItem(assetName);
  if (!asset) return {};
  // The callbacks below complete their own copies of this, which relies on all copies standing for
  // one load.
  AssetLoadRequest request(assetName, type);
  if (!asset->BundleItem) {
    Report::Error("BundleManager: TryLoadAssetAsync: failed to load " + assetName + " (possibly because of duplication in bundles!)");
    request.Complete(nullptr);
    return request;
  }

  BundleItem& bundle = *asset->BundleItem;
  // The bundle is read when this runs, not now, so it also serves after the download. The address
  // is copied, but type is held by reference and has to outlive the wait.
  auto start = [&bundle, address = asset->AddressName, assetName, &type] {
    return AssetLoads::Start({bundle.Bundle, address}, assetName, type);
  };
  auto fail = [&bundle, assetName, request](const char* why) {
    Report::Error(fmt::format("BundleManager: TryLoadAssetAsync: failed to load: '{}' - bundle {}: '{}' ({})", assetName, why,
                              bundle.Name(), NameOf(bundle.State)));
    request.Complete(nullptr);
  };
  if (bundle.Bundle) return start();
  // Asking again wouldn't help: PrepareBundle fetches nothing for a bundle in this state.
  if (bundle.State == BundleState::Prepared) {
    fail("was not prepared");
    return request;
  }
  // Runs after a failed download too, so Bundle has to be checked. The caller already holds the
  // request, so the real load is tied to it: the priority is passed on and the result passed back.
  auto onPrepare = [&bundle, request, start, fail] {
    if (!bundle.Bundle) return fail("is not loaded");
    AssetLoadRequest real = start();
    request.PassPriorityTo([real](Priority priority) { real.SetPriority(priority); });
    real.OnCompleted([request](const std::shared_ptr<void>& loaded) { request.Complete(loaded); });
  };
  // Calling it off completes the request with null, so that whoever waits gets an answer.
  PrepareBundle(bundle, Callback<>::OfValues(onPrepare), Callback<>::OfValues([request] { request.Complete(nullptr); }));
  return request;
}

void BundleManager::PreorderPrepareBundle(const std::string& name) {
  auto* item = FindBundleItem(name);
  if (!item) return Logger::LogError("[bundle progress] BundleManager: PreorderPrepareBundle: failed to find bundle: " + name);
  for (auto* needed : item->DirectDeps) PreorderPrepareBundle(*needed);
  PreorderPrepareBundle(*item);
}

void BundleManager::PreorderPrepareBundle(const BundleItem& item) {
  auto progressor = HaulProgressor::Instance();
  // Announces only what has to be downloaded, and only once: a bundle that is open or has a copy
  // on the device is left out. Without a HaulProgressor nothing is announced.
  if (!progressor || progressor->IsPreordered(item.Name()) || item.State != BundleState::DoesntExists || item.Bundle) return;
  progressor->PreorderRequest(item.Name(), item.description.size);
}

BundlePreparer* BundleManager::PrepareBundle(const std::string& name) {
  if (auto* item = FindBundleItem(name)) return &PrepareBundles({item});
  Logger::LogError("BundleManager: PrepareBundle: failed to find bundle: " + name);
  return nullptr;
}

// The preparer is over only when its whole queue is, so awaiting it also waits for bundles that
// others asked for.
BundlePreparer& BundleManager::PrepareBundles(const std::vector<BundleItem*>& items) {
  for (auto* item : items) PrepareBundle(*item);
  return bundlePreparer;
}

// With B and C in AllDeps, of which B is Prepared, C and the item itself are queued and left
// starts at 2. If nothing is needed, onPrepare is called before this returns.
void BundleManager::PrepareBundle(BundleItem& item, Callback<> onPrepare, Callback<> onCancel) {
  // What it depends on is fetched first.
  std::vector<BundleItem*> needed;
  std::ranges::copy_if(item.AllDeps, std::back_inserter(needed), [](auto* other) { return other->State != BundleState::Prepared; });
  if (item.State == BundleState::Prepared) needed.clear();
  else needed.push_back(&item);
  if (needed.empty()) return onPrepare();

  auto preparation = std::make_shared<Preparation>(Preparation{&item, needed.size(), std::move(onPrepare), std::move(onCancel)});
  preparations.push_back(preparation);
  // All are hooked up before the first is queued, so that no end is missed. A bundle already
  // queued for somebody else isn't queued twice, and its one end counts for both.
  for (auto* bundle : needed) bundle->OnSelfPrepared.push_back([this, preparation] { CountPrepared(preparation); });
  for (auto* bundle : needed) {
    PreorderPrepareBundle(*bundle);
    bundlePreparer.EnqueuePrepareBundle(*bundle);
  }
}

// With left at 2, the first call makes it 1 and returns, and the second goes on. The check for
// null is needed because BundlePreparer::Finish takes the callbacks out of the item before it
// calls them: one of them may call everything off, and the rest are still called.
void BundleManager::CountPrepared(std::shared_ptr<Preparation> preparation) {
  if (!preparation->item || --preparation->left > 0) return;
  // Removed before onPrepare is called, so that calling everything off from there can't also
  // cancel this one.
  std::erase(preparations, preparation);
  // What could not be fetched is asked for again the next time.
  if (preparation->item->Bundle) preparation->item->State = BundleState::Prepared;
  for (auto* needed : preparation->item->AllDeps) {
    if (needed->Bundle) needed->State = BundleState::Prepared;
  }
  // Called also if a download failed, so the listener has to look at Bundle.
  preparation->onPrepare();
}

Routine BundleManager::PrepareBundleInternal(Ref<BundleItem> item) {
  if (item->Bundle) co_return;  // fetched for another bundle whose preparation still goes on
  std::string name = item->Name(), hash = item->description.hash;
  auto removeCache = [name, hash] { return BundleCache::Remove(name, hash); };
  FileDownloadHelper<std::shared_ptr<const Bundle>> download(name, item->description.size, removeCache);
  co_await download.WaitRequest(Mirrors(name, hash), GetBundle);
  if (download.result) {
    currentRootUrlIdx = download.CurrentIndex();
    item->Bundle = std::make_shared<AssetBundle>(std::move(*download.result));
    co_return;
  }
  // A failed download ends this routine in the ordinary way. BundlePreparer then finishes the item
  // as usual, and those who wait find it without a Bundle.
  Logger::LogError("BundleManager: PrepareBundleInternal: failed to prepare bundle: " + name);
  OnFailDownloadBundle.Raise();
}

void BundleManager::CancelPreparations() {
  bundlePreparer.Clear();
  for (auto& item : bundles) item->OnSelfPrepared.clear();
  if (auto progressor = HaulProgressor::Instance()) progressor->CancelAllRequests();
  // The list is emptied before the first onCancel, so that a preparation started from there joins
  // a new list and isn't cancelled with the old ones. The null item makes CountPrepared ignore
  // late calls.
  for (auto& preparation : std::exchange(preparations, {})) {
    preparation->item = nullptr;
    preparation->onCancel();
  }
}

void BundleManager::CheckCache(bool cleanup) {
  if (!cleanup) return;
  for (auto& head : FoldersIn(BundleCache::Folder())) {
    // The extra folder lies among the heads without being one, and would be deleted as unknown.
    if (head != ExtraCacheDirPath()) CheckCachedVersions(head);
  }
}

// With folders 12ab and 34cd under "building" and only 34cd in the asset map, 12ab is deleted and
// the bundle of 34cd becomes PossiblyCached. Several bundles can share a head, so the hash decides
// whose version it is.
void BundleManager::CheckCachedVersions(const std::filesystem::path& head) {
  auto known = bundleHeads.find(head.filename().string());
  std::vector<std::filesystem::path> old;
  bool isUsed = false;
  for (auto& version : FoldersIn(head)) {
    BundleItem* current = nullptr;
    if (known != bundleHeads.end()) {
      for (auto* item : known->second) {
        if (item->description.hash == version.filename()) current = item;
      }
    }
    if (!current) {
      old.push_back(version);
      continue;
    }
    current->State = BundleState::PossiblyCached;
    isUsed = true;
  }
  // With no version in use the head goes as a whole and takes its versions with it.
  if (!isUsed) old = {head};
  for (auto& folder : old) DirectoryHelper::SafeDeleteDirectory(folder);
}

// Takes the extra folder along, as it lies inside. Open bundles and the states of the items are
// left as they are.
void BundleManager::ClearCache() {
  try {
    std::filesystem::remove_all(BundleCache::Folder());
  } catch (const std::exception& error) {
    Logger::LogError(fmt::format("BundleManager: ClearCaches: failed: {}", error.what()));
  }
}

void BundleManager::NeglectBundle(const std::string& name) {
  auto* item = FindBundleItem(name);
  if (!item) return Logger::LogError(fmt::format("BundleManager: NeglectBundle: bundle '{}' isn't registered", name));
  Logger::Log(fmt::format("BundleManager: NeglectBundle: neglecting bundle: {}", name));
  if (!item->Bundle) Logger::LogWarning(fmt::format("BundleManager: NeglectBundle: bundle '{}' isn't loaded", name));
  item->Bundle = nullptr;  // what others still hold of it stays with them
  // Not Prepared, so that PrepareBundle fetches it again, and not DoesntExists, so that no
  // download is announced for it.
  item->State = BundleState::PossiblyCached;
}

void BundleManager::UnloadUnusedAssets() {
  for (auto& item : bundles) {
    if (item->Bundle) item->Bundle->UnloadUnused();
  }
}
