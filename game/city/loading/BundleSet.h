#pragma once
#include "engine/base/Routine.h"
#include "game/assets/BundleManager.h"
#include "game/base/SimpleLogProfiler.h"
#include "game/city/loading/LoadingPoint.h"
#include "game/rules/Resource.h"

struct CraftData;
struct EntityData;

// Gathers the bundles that a screen needs before it is shown.
class BundleSet {
 public:
  explicit BundleSet(const std::string& logNaming);  // holds the icons already

  void Add(BundleItem* item);
  void FillByAsset(const std::string& assetName);
  static BundleItem* FindBundleByAssetPrefix(const std::string& prefix);
  void FillByResources(const std::vector<Resource>& resources);
  void FillByResource(const Resource& resource);
  void FillByItemId(int itemId);
  void FillByEntityId(int entityId);
  void FillByEntityData(const EntityData& entityData);
  void FillByCraftData(const CraftData& craftData);

  // Prepares them all and moves the loading bar with them. Wait for what it returns.
  BundlePreparer& Finish(LoadingPoint loadingPoint);

  static inline Event<BundleSet*> OnFillForProfile;  // for those who show more than the city at the start
  static Routine PrepareBundlesForProfile(std::vector<std::string> forceBundleNames);
  static Routine PrepareBundlesForEntities(std::vector<int> uniqueEntityIds);

 private:
  SimpleLogProfiler profiler;
  std::vector<BundleItem*> bundleItems;
};
