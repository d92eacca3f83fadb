#pragma once
#include <functional>
#include <optional>

#include "engine/ui/Image.h"
#include "game/config/ItemsDB.h"
#include "game/rules/BingoLetter.h"
#include "game/rules/Resource.h"

// Puts the picture of a thing into an image. Pictures come when they are loaded; until then the image shows a wait sign.
//
//   IconsManager::SetResourceToIcon(icon, price);
struct IconsManager {
  using Action = std::function<void()>;  // called when the picture is there, unless the image has gone by then

  static constexpr const char* SPRITE_AWARDS_SIMPLE_PATH = "Sprite/Awards/Simple/";
  static constexpr const char* SPRITE_AWARDS_BIG_PATH = "Sprite/Awards/Big/";
  static constexpr const char* SPRITE_BINGO_LETTER_PATH = "Sprite/Windows/Bingo/";
  static constexpr const char* SPRITE_ICONS = "Sprite/Icons/";
  static constexpr const char* CHARACTERS_ICONS = "Sprite/Icons/Characters/";
  static constexpr const char* CHARACTERS_BIG_ICONS = "Sprite/Icons/Characters/Big/";
  static constexpr const char* CHEST_ICONS = "Sprite/Icons/Chests/";
  static constexpr const char* STICKERBOOK_STICKERS_PATH = "Sprite/Icons/Stickerbook/Stickers/";
  static constexpr const char* STICKERBOOK_CATEGORIES_PATH = "Sprite/Icons/Stickerbook/Categories/";
  static constexpr const char* STICKERBOOK_COLLECTIONS_PATH = "Sprite/Icons/Stickerbook/Collections/";
  static constexpr const char* UNKNOWN_AWARD_ICON_NAME = "award_unknown_icon";
  static constexpr const char* WAIT_SPINNER_NAME = "WaitSpinnerAnimator";

  // Where pictures lie. Empty for what has none. `unknownEnabled` hides an item that would only be compensated.
  static std::string GetIconPath(AwardType type, int count);
  static std::string GetIconPath(BingoLetter letter) { return SPRITE_BINGO_LETTER_PATH + std::string(NameOf(letter)); }
  static std::string GetIconPathBig(AwardType type);
  static std::string GetItemIconPath(const ItemData& item, bool unknownEnabled);
  static std::string GetItemIconPath(int itemId, bool unknownEnabled);
  static std::string GetItemIconName(int itemId);
  static std::string GetItemIconPathFromName(const std::string& name) { return SPRITE_ICONS + name; }
  static std::string GetChestIconImagePath(const std::string& iconName) { return CHEST_ICONS + iconName; }

  // The player holds as many as fit and would get something else for this one.
  static inline std::function<bool(const ItemData&)> IsCompensationAvailable = [](const ItemData&) { return false; };

  // Without a picture these leave the image as it is.
  static void SetIconToImage(Image* image, AwardType type, int count, Action action = {});
  static void SetIconToImage(Image* image, BingoLetter letter);
  static void SetIconToImage(Image* image, const std::string& path, bool setNativeSize);
  static bool SetEntityThumbToImage(Image* image, int entityId, Action action = {});
  static void SetSkinToImage(Image* image, int skinId, Action action = {});
  static void SetPersonageIconToImage(Image* image, const std::string& personage, bool failIcon, bool big);

  // And these show the wait sign instead.
  static void SetIconToImageBig(Image* image, AwardType type);
  static void SetItemIconToImage(Image* image, int itemId, Action action = {}, bool unknownEnabled = false);
  // The item as a file of another kind, where there is one.
  static void SetItemIconToImage(Image* image, int itemId, const std::string& alterPath, const std::string& alterSuffix,
                                 bool unknownEnabled = false);
  static void SetItemIconToImage(Image* image, const std::string& name);
  static void SetChestIconToImage(Image* image, const std::string& iconName);
  static void SetStickerbookCategoryIconToImage(Image* image, const std::string& category);
  static void SetStickerbookCollectionIconToImage(Image* image, int collectionId);
  static void SetStickerIconToImage(Image* image, int stickerId, bool setNativeSize);

  static void SetResourceToIcon(Image* image, const Resource& resource, Action action = {});
  static void SetResourceToIcon(Image* image, const ResourceType& kind, Action action, bool unknownEnabled);

  // The wait sign.
  static void AddWaitSpinner(Image& image);
  static void DelWaitSpinner(Image& image);
  static void CheckForMissingIcon(Image& image);
  static SceneObject& CreateSpinner(SceneObject& target);  // fills the target
  static void FindSpinnerAndSetIcon(SceneObject& root, SpriteHandle icon);

 private:
  static bool SetWaitAssetToImage(Image* image, const std::string& path, bool cache, Action action = {});
  static void SetOrWait(Image* image, const std::string& path, bool cache, Action action = {});
};
