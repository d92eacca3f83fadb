#pragma once
#include <map>

#include "engine/files/Bundle.h"
#include "game/assets/AssetType.h"

// An open bundle and what has been loaded from it. Assets stay in memory until UnloadUnused() finds that nobody holds them.
class AssetBundle {
 public:
  explicit AssetBundle(std::shared_ptr<const Bundle> file) : file(std::move(file)) {}

  const std::shared_ptr<const Bundle>& File() const { return file; }

  // Null if it isn't there, is of another kind or can't be read; the last is reported.
  template <class T>
  Asset<T> Load(const std::string& address) {
    return AssetAs<T>(Load(address, AssetTypeOf<T>()));
  }
  std::shared_ptr<void> Load(const std::string& address, const AssetType& type);

  // The same in steps, for those who decode beside the game.
  std::shared_ptr<void> Find(const std::string& address, const AssetType& type) const;
  std::shared_ptr<void> Finish(const std::string& address, const AssetType& type, std::shared_ptr<void> decoded);

  void UnloadUnused();

  // "Sprite/Icons/Coin.png" lies at "assets/resources/sprite/icons/coin.png", and that is the path "sprite/icons/coin".
  static std::string AddressOf(std::string_view path);
  static std::string PathOf(std::string_view address);

 private:
  using Key = std::pair<std::string, const AssetType*>;

  std::shared_ptr<const Bundle> file;
  std::map<Key, std::shared_ptr<void>> loaded;
};
