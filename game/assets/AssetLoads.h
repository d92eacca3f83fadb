#pragma once
#include "game/assets/AssetLoadRequest.h"
#include "game/assets/AssetPlace.h"

// Loads assets out of open bundles without holding up the game. Whatever takes long to decode, such as the page that a sprite
// lies on, is decoded beside the game. Only a few pages are decoded at a time, for the most urgent loads first.
class AssetLoads {
 public:
  // How fast all of this may go while the player watches.
  static inline Priority backgroundLoadingPriority = Priority::Normal;

  // The answer comes with a later frame, also if the asset is in memory.
  static AssetLoadRequest Start(AssetPlace place, std::string path, const AssetType& type);

 private:
  struct Load {
    AssetPlace place;
    AssetLoadRequest request;
    std::set<AssetPlace> pages;          // all textures that it needs
    std::vector<AssetPlace> decoding{};  // and those that were not in memory when it began
    std::shared_ptr<void> known{};       // the asset itself, if it was
    Priority priority = Priority::Low;
  };
  using Decoded = std::vector<std::shared_ptr<void>>;  // what `decoding` lists, then the asset itself

  static void StartNext();
  static bool CanStart(const Load& load);
  static bool IsInMemory(const AssetPlace& page);
  static bool IsBeingDecoded(const AssetPlace& page);
  static void Run(std::shared_ptr<Load> load);
  static Decoded Decode(const Load& load);
  static std::shared_ptr<void> Finish(const Load& load, Decoded decoded);

  static inline std::vector<std::shared_ptr<Load>> waiting, running;
};
