/*
 * Works out which bundles the profile or a list of entities needs and has them prepared while the
 * loading bar follows. The Fill methods lead from resources to items, from items to entities and
 * from craft buildings to what their crafts use and yield; the asset names met on the way go
 * through FillByAsset to Add. The two Prepare routines show a title, fill a set, call Finish and
 * wait for the preparer it returns. Everything has to be added before Finish, which hands over the
 * list as it stands.
 */
#include "game/city/loading/BundleSet.h"

#include <algorithm>

#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"

namespace {

LoaderManager& Screen() { return MainController::Instance()->LoaderManager(); }

void ShowTitle(const char* what) {
  Screen().FireDownloadingTitleChanged(Localization::Loc("#MOBILE_DOWNLOADING") + " " + Localization::Loc(what));
}

void AddExteriorItems(BundleSet& set) {
  for (auto* item : Player::Held().GetItemsByType(ItemType::ExteriorItem)) {
    if (item->data->entityId) set.FillByEntityId(*item->data->entityId);
  }
}

}  // namespace

BundleSet::BundleSet(const std::string& logNaming) : profiler(logNaming) {
  FillByAsset(std::string(IconsManager::SPRITE_ICONS) + IconsManager::UNKNOWN_AWARD_ICON_NAME);
}

void BundleSet::Add(BundleItem* item) {
  // Null and repeated items are dropped here, so callers can pass on a failed lookup, and several
  // assets can share one bundle.
  if (item && std::ranges::count(bundleItems, item) == 0) bundleItems.push_back(item);
}

void BundleSet::FillByAsset(const std::string& assetName) {
  if (!assetName.empty()) Add(FindBundleByAssetPrefix(assetName));
}

BundleItem* BundleSet::FindBundleByAssetPrefix(const std::string& prefix) {
  auto* asset = BundleManager::Instance().FindAssetItem(prefix);
  return asset ? asset->BundleItem : nullptr;
}

void BundleSet::FillByResources(const std::vector<Resource>& resources) {
  for (auto& resource : resources) FillByResource(resource);
}

void BundleSet::FillByResource(const Resource& resource) {
  if (resource.IsItem()) FillByItemId(*resource.id);
}

void BundleSet::FillByItemId(int itemId) {
  FillByAsset(IconsManager::GetItemIconPath(itemId, false));
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  if (item && item->entityId) FillByEntityId(*item->entityId);
}

void BundleSet::FillByEntityId(int entityId) {
  if (auto* entityData = DataBaseController::Instance().GetEntityData(entityId)) FillByEntityData(*entityData);
}

// An entity without building data adds just its two thumbnails. A building adds its model as well,
// and one of the Craft type also whatever its crafts involve.
void BundleSet::FillByEntityData(const EntityData& entityData) {
  FillByAsset(entityData.Thumb());
  FillByAsset(entityData.BingoThumb());
  if (!entityData.buildingData) return;
  FillByAsset(entityData.viewData.model);
  if (entityData.buildingData->type != BuildingType::Craft) return;
  for (auto* craft : DataBaseController::Instance().GetEntityCrafts(entityData.id)) FillByCraftData(*craft);
}

void BundleSet::FillByCraftData(const CraftData& craftData) {
  FillByResource(craftData.production);
  FillByResources(craftData.ingredients);
  FillByResources(craftData.productionBonus);
}

BundlePreparer& BundleSet::Finish(LoadingPoint loadingPoint) {
  auto& preparer = BundleManager::Instance().PrepareBundles(bundleItems);
  int count = int(preparer.EnqueuedItemsCount());
  // The callback can run after Finish has returned, so it holds copies of the point and the count.
  // With 10 items enqueued and 4 left it reports 6 of 10.
  return preparer.WaitWithProgress([loadingPoint, count](size_t left) {
    // By then the controller may be gone or the loading over, and the bar must be left alone.
    if (!MainController::Instance() || !Screen().IsLoading()) return;
    if (left < 1) Screen().SetProgress(loadingPoint, 0);
    else Screen().SetProgressInLoop(loadingPoint, count, count - int(left));
  });
}

Routine BundleSet::PrepareBundlesForProfile(std::vector<std::string> forceBundleNames) {
  ShowTitle("#MOBILE_DOWNLOADING_PROMO");
  BundleSet set("bundles-profile");
  try {
    SimpleLogProfiler::Action("FillProfileBundles", [&] {
      // The set lives inside this routine, so listeners fill it during the call and must not keep
      // the pointer.
      OnFillForProfile.Raise(&set);
      AddExteriorItems(set);
      auto& manager = BundleManager::Instance();
      for (auto& name : forceBundleNames) set.Add(manager.FindBundleItem(name));
      for (auto* item : manager.GetBundleItemByPredicate([](auto& item) { return item.Name().starts_with("windows/"); })) set.Add(item);
    });
  } catch (const std::exception& error) {
    Logger::LogError(fmt::format("Exception in preparing bundles for profile: {}", error.what()));
    // Passed on after logging, so that Finish is never reached with a half-filled set.
    throw;
  }
  auto& preparer = set.Finish(LoadingPoint::BundlesForProfile);
  co_await preparer;
}

Routine BundleSet::PrepareBundlesForEntities(std::vector<int> uniqueEntityIds) {
  ShowTitle("#MOBILE_DOWNLOADING_BUILDINGS");
  BundleSet set("bundles-map-entities");
  SimpleLogProfiler::Action("FillEntitiesBundles", [&] {
    for (int id : uniqueEntityIds) set.FillByEntityId(id);
  });
  auto& preparer = set.Finish(LoadingPoint::BundlesForEntities);
  co_await preparer;
}
