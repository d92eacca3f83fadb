#pragma once
#include "engine/files/Bundle.h"
#include "game/rules/BundlesAssetsMap.h"
#include "tools/art/Recipe.h"
#include "tools/pack/Tables.h"

// What one bundle holds, and of what it speaks.
struct PackedBundle {
  std::string name;  // "entity/building"
  std::string file;  // the bytes
  std::vector<std::string> addresses;
  std::vector<std::pair<std::string, std::string>> needs;  // an address or a path, and the source that asks for it
};

// Makes the bundles from art, pictures, templates, data and sounds. "bundles.json" names the bundles and the folders or
// files that go into each; of several that fit, the longest path counts.
class Bundles {
 public:
  Bundles(const fs::path& content, const fs::path& cache, const std::string& toolHash, Mistakes& mistakes);

  // What ships with the program is one bundle of its own.
  PackedBundle PackBuiltin(const std::vector<Bundle::Asset>& more);
  std::vector<PackedBundle> PackAll(std::map<std::string, std::vector<Bundle::Asset>> more);  // by bundle

  // Every entity of the tables has a picture, on ground of its own size.
  void CheckModels(const TableIndex& tables, const fs::path& tablesFolder) const;

  // Earlier bundles are kept until a run has gone well without them.
  void ForgetOld() const;

  const RecipeBook& Book() const { return book; }

  // Finds what the bundles need of each other, and names what nobody has.
  BundlesAssetsMap Map(const std::vector<PackedBundle>& bundles, const PackedBundle& builtin) const;

 private:
  PackedBundle Pack(const std::string& name, const fs::path& root, const std::vector<fs::path>& files, std::vector<Bundle::Asset> assets);
  void RefuseTwins(const std::vector<PackedBundle>& bundles) const;
  PackedBundle Remember(const std::string& name, const std::string& hash) const;

  fs::path content, cache;
  std::string toolHash, common;
  Mistakes& mistakes;
  RecipeBook book;
  std::set<std::string> used;
};
