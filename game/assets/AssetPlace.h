#pragma once
#include <optional>
#include <set>
#include <unordered_set>

#include "game/assets/AssetBundle.h"

// Where an asset lies.
struct AssetPlace {
  std::shared_ptr<AssetBundle> bundle;
  std::string address;

  auto operator<=>(const AssetPlace&) const = default;

  // By the path that the game knows it by: in an open bundle, else among what ships with the program.
  static std::optional<AssetPlace> Find(const std::string& path, const AssetType& type);

  // The pages on which this asset and all that it names are painted.
  std::set<AssetPlace> Pages() const;

  // Templates and sprites that name others find them by this, too.
  static void ServeEngine();

 private:
  void AddPages(std::set<AssetPlace>& pages, std::unordered_set<std::string_view>& seen) const;  // follows each name once
};
