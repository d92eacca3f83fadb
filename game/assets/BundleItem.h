#pragma once
#include <functional>

#include "engine/base/Living.h"
#include "game/assets/AssetBundle.h"
#include "game/rules/BundlesAssetsMap.h"

enum class BundleState {
  DoesntExists,    // not known to be on the device
  PossiblyCached,  // a copy of this version was found there
  Prepared         // it and all it depends on have been fetched in this session, or could not be
};
constexpr auto NamesOf(BundleState) {
  using enum BundleState;
  return Names<BundleState>({{"DoesntExists", DoesntExists}, {"PossiblyCached", PossiblyCached}, {"Prepared", Prepared}});
}

// A bundle as the catalogue knows it.
class BundleItem : public Living {
 public:
  explicit BundleItem(BundleDescr description) : description(std::move(description)) {}

  const BundleDescr description;
  std::vector<BundleItem*> DirectDeps, AllDeps;
  BundleState State = BundleState::DoesntExists;
  std::shared_ptr<AssetBundle> Bundle;                // null until it has been fetched
  std::vector<std::function<void()>> OnSelfPrepared;  // called once, when its own download has ended

  const std::string& Name() const { return description.name; }
};
