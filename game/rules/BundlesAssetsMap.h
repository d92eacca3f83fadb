#pragma once
#include <string>
#include <vector>

#include "engine/base/Describe.h"

// One bundle as the asset map lists it.
struct BundleDescr {
  std::string name;                       // "entity/building.ubndl"
  std::string hash;                       // as Bundle::HashOf makes it
  uint32_t size = 0;                      // bytes to download
  std::vector<std::string> directDeps;    // bundles it needs
  std::vector<std::string> allDeps;       // and those that they need
  std::vector<std::string> addressNames;  // "assets/resources/sprite/icons/coin.png"
  std::vector<std::string> sourceNames;

  template <class Fields>
  void Describe(Fields& f) {
    f("name", name, Required);
    f("hash", hash, Required);
    f("size", size);
    f("directDeps", directDeps);
    f("allDeps", allDeps);
    f("addressNames", addressNames);
    f("sourceNames", sourceNames);
  }
};

// What "boot/assetsmap.ubndl" holds, under the address "assets/resources/bundlesassetsmap.asset".
struct BundlesAssetsMap {
  static constexpr const char* Address = "assets/resources/bundlesassetsmap.asset";

  std::vector<BundleDescr> bundleDescrs;

  template <class Fields>
  void Describe(Fields& f) {
    f("bundleDescrs", bundleDescrs, Required);
  }
};

// The paths of what ships with the program; the built-in bundle holds it as "assets/resources/resourcesassetsmap.asset".
struct ResourcesAssetsMap {
  static constexpr const char* Address = "assets/resources/resourcesassetsmap.asset";

  std::vector<std::string> names;

  template <class Fields>
  void Describe(Fields& f) {
    f("names", names, Required);
  }
};
