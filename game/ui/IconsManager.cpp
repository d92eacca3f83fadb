/*
 * Works out the asset path for an award, item, character, skin or sticker and puts the sprite
 * found there into an Image. The setters that take a path or a kind end in SetWaitAssetToImage,
 * some of them by way of SetOrWait, which also deals with a missing picture. A cached sprite is
 * set at once; otherwise the load runs on while a wait sign, a child found by its name, covers the
 * image. That child is the shared state: it marks the image as waiting, and a load may deliver
 * only while the very sign it started with still exists.
 */
#include "game/ui/IconsManager.h"

#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/assets/ResourcesCache.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/BuildConfig.h"
#include "game/base/Report.h"
#include "game/config/CharactersDB.h"
#include "game/config/ConfigsException.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/rules/records/DbSkins.h"

namespace {

constexpr const char* waitSignTemplate = "Parts/WaitSign";

// Bigger sums get a bigger heap: 99 gives the plain coin, 100 and 299 give _1, 300 and 999 give
// _2, and 1000 gives _3.
std::string CoinName(int count) {
  if (count < 100) return "Money/brm_icon_coin";
  if (count < 300) return "Money/brm_icon_coin_1";
  return count > 999 ? "Money/brm_icon_coin_3" : "Money/brm_icon_coin_2";
}

// The count matters for money alone. A type without a picture gives an empty name, which
// GetIconPath passes on as an empty path.
std::string AwardName(AwardType type, int count) {
  switch (type) {
    case AwardType::money: return CoinName(count);
    case AwardType::material: return "brm_icon_goods";
    case AwardType::experience: return "brm_icon_xp";
    case AwardType::cash: return "brm_icon_banknotes";
    case AwardType::energy: return "brm_icon_energy";
    case AwardType::needItem: return "brm_icon_needItem";
    case AwardType::friendEnergy: return "BRM_ICON_energyPurpleGlow";
    case AwardType::collection_score: return "brm_icon_collection_points";
    case AwardType::expedition_energy: return "brm_icon_expedition_energy";
    default: return "";
  }
}

std::string BigAwardName(AwardType type) {
  switch (type) {
    case AwardType::money: return "Coins";
    case AwardType::material: return "Goods";
    case AwardType::experience: return "Exp";
    case AwardType::cash: return "Cash";
    case AwardType::energy:
    case AwardType::expedition_energy: return "Energy";
    default: return "";
  }
}

// Null means that the image is not waiting.
SceneObject* WaitSpinnerOf(Image& image) { return image.Object().Child(IconsManager::WAIT_SPINNER_NAME); }

}  // namespace

std::string IconsManager::GetIconPath(AwardType type, int count) {
  std::string name = AwardName(type, count);
  // The folder is put only before a real name; a bare folder would no longer count as empty and
  // would be looked up as an asset.
  return name.empty() ? "" : SPRITE_AWARDS_SIMPLE_PATH + name;
}

std::string IconsManager::GetIconPathBig(AwardType type) {
  if (type == AwardType::expedition_energy) {
    Report::Error("IconsManager: GetIconPathBig: not implemented for expedition_energy");
  }
  std::string name = BigAwardName(type);
  return name.empty() ? "" : SPRITE_AWARDS_BIG_PATH + name;
}

// The unknown icon goes before all else. After that an item without an entity is drawn by its own
// model, and one with an entity by the entity's thumb; if that entity can't be found the path is
// empty.
std::string IconsManager::GetItemIconPath(const ItemData& item, bool unknownEnabled) {
  if (unknownEnabled && IsCompensationAvailable(item)) return GetItemIconPathFromName(UNKNOWN_AWARD_ICON_NAME);
  if (!item.entityId) return item.model.empty() ? "" : GetItemIconPathFromName(item.model);
  auto* entity = DataBaseController::Instance().GetEntityData(*item.entityId);
  return entity ? entity->Thumb() : "";
}

std::string IconsManager::GetItemIconPath(int itemId, bool unknownEnabled) {
  if (auto* item = DataBaseController::Instance().GetItemData(itemId)) return GetItemIconPath(*item, unknownEnabled);
  Report::Error(fmt::format("IconsManager: GetItemIconPath: Can't find item id: {}", itemId));
  return "";
}

// The bare name, to be put between another folder and suffix. Unlike GetItemIconPath, it falls
// back on the item's own model when the entity is not found.
std::string IconsManager::GetItemIconName(int itemId) {
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  if (!item) return "";
  auto* entity = item->entityId ? DataBaseController::Instance().GetEntityData(*item->entityId) : nullptr;
  return entity ? entity->viewData.model : item->model;
}

// True means that the picture is set or on its way. False means that nothing was touched: the old
// sprite stays, an earlier load goes on and the action is not called, so the caller may choose
// something else.
bool IconsManager::SetWaitAssetToImage(Image* image, const std::string& path, bool cache, Action action) {
  if (!image) {
    Report::Error("IconsManager: SetWaitAssetToImage: image must not be null. Path: " + path);
    return false;
  }
  if (path.empty()) return false;
  auto& resources = *ResourcesManager::Instance();
  if (!resources.IsAssetExist(path)) {
    std::string text = "IconsManager: no asset for path " + path;
    if (BuildConfig::IsDebug) Report::Warn(text);
    else Report::Error(text);
    return false;
  }
  // Removing the old sign also calls off the load that belongs to it. If A is still loading when B
  // is asked for, A's callback finds its sign gone and leaves the image to B. This has to come
  // before the cache lookup, or A could overwrite a cached B.
  DelWaitSpinner(*image);
  if (auto loaded = ResourcesCache::Instance().FindResource(path, AssetTypeOf<Sprite>())) {
    image->SetSprite(AssetAs<Sprite>(loaded));
    // For a cached sprite the action runs before this method returns, so callers can't count on it
    // coming later.
    if (action) action();
    return true;
  }
  AddWaitSpinner(*image);
  // The sign is captured right after it was added, so the callback knows its own sign and not
  // merely one of the same name.
  auto show = [image, action, sign = Ref(WaitSpinnerOf(*image))](const Asset<Sprite>& sprite) {
    if (!sign) return;  // the image has been given something else meanwhile
    DelWaitSpinner(*image);
    image->SetSprite(sprite);
    // If the load brought no sprite, the sign comes back. The action is called all the same, which
    // is why actions here look at GetSprite before they use it.
    CheckForMissingIcon(*image);
    if (action) action();
  };
  resources.LoadAssetAsync<Sprite>(path, {image, show}, cache);
  return true;
}

// For a missing picture the old sprite is cleared, the sign is shown and the action still runs. A
// null image has been reported by then and must not be dereferenced below.
void IconsManager::SetOrWait(Image* image, const std::string& path, bool cache, Action action) {
  if (SetWaitAssetToImage(image, path, cache, action) || !image) return;
  // AddWaitSpinner would keep a sign that is already there, and with it the earlier load, whose
  // picture would then turn up here after all.
  DelWaitSpinner(*image);
  image->SetSprite({});
  CheckForMissingIcon(*image);
  if (action) action();
}

void IconsManager::SetIconToImage(Image* image, AwardType type, int count, Action action) {
  SetWaitAssetToImage(image, GetIconPath(type, count), true, action);
}

void IconsManager::SetIconToImage(Image* image, BingoLetter letter) { SetWaitAssetToImage(image, GetIconPath(letter), true); }

void IconsManager::SetIconToImage(Image* image, const std::string& path, bool setNativeSize) {
  SetWaitAssetToImage(image, path, false, [image, setNativeSize] {
    if (setNativeSize && image->GetSprite()) image->SetNativeSize();
  });
}

void IconsManager::SetIconToImageBig(Image* image, AwardType type) { SetOrWait(image, GetIconPathBig(type), false); }

void IconsManager::SetItemIconToImage(Image* image, int itemId, Action action, bool unknownEnabled) {
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  if (!item) {
    ConfigsException error(fmt::format("IconsManager: SetItemIconToImage: item not found, itemId: {}", itemId));
    // Reported, not thrown: a missing item leaves the image as it was and the caller goes on.
    return Report::Error(std::make_exception_ptr(error));
  }
  // Set before the caller's action, so that the action can still change it. It also holds when
  // only the sign is shown.
  SetOrWait(image, GetItemIconPath(*item, unknownEnabled), true, [image, action] {
    image->preserveAspect = true;
    if (action) action();
  });
}

void IconsManager::SetItemIconToImage(Image* image, int itemId, const std::string& alterPath, const std::string& alterSuffix,
                                      bool unknownEnabled) {
  std::string path = alterPath + GetItemIconName(itemId) + alterSuffix;
  // Asked beforehand because a missing alternative is normal here, while SetWaitAssetToImage would
  // report it.
  bool isThere = ResourcesManager::Instance()->IsAssetExist(path);
  if (!isThere || !SetWaitAssetToImage(image, path, false)) SetItemIconToImage(image, itemId, {}, unknownEnabled);
}

void IconsManager::SetItemIconToImage(Image* image, const std::string& name) { SetOrWait(image, GetItemIconPathFromName(name), true); }

// False when the entity is unknown or its thumb is missing; the image is then unchanged and the
// caller can take another picture.
bool IconsManager::SetEntityThumbToImage(Image* image, int entityId, Action action) {
  auto* entity = DataBaseController::Instance().GetEntityData(entityId);
  return entity && SetWaitAssetToImage(image, entity->Thumb(), false, action);
}

void IconsManager::SetSkinToImage(Image* image, int skinId, Action action) {
  auto* skin = DataBaseController::Instance().GetSkinDataBySkinId(skinId);
  if (!skin) return Report::Error(fmt::format("IconsManager: SetResourceToIcon: no skin {} in skins.xml", skinId));
  // No folder is added here, so the skin's model must already hold the path.
  SetWaitAssetToImage(image, skin->model + "_thumb", false, action);
}

void IconsManager::SetChestIconToImage(Image* image, const std::string& iconName) {
  SetOrWait(image, GetChestIconImagePath(iconName), false);
}

// Big icons are filed under the personage itself, and failIcon has no effect on them. Small ones
// are named by the character's data, or by the personage when there is no such character.
void IconsManager::SetPersonageIconToImage(Image* image, const std::string& personage, bool failIcon, bool big) {
  std::string path = CHARACTERS_BIG_ICONS + personage;
  if (!big) {
    auto* character = DataBaseController::Instance().charactersDB->GetCharacterData(personage);
    path = CHARACTERS_ICONS + (!character ? personage : failIcon ? character->questFailIcon : character->questIcon);
  }
  SetWaitAssetToImage(image, path, true, [image, big] {
    if (!image->GetSprite()) return;
    image->SetNativeSize();
    // A small icon takes over the pivot of its sprite, so that it is placed by the point the
    // sprite defines.
    if (!big) image->Frame().SetPivot(image->GetSprite()->pivot);
  });
}

void IconsManager::SetStickerbookCategoryIconToImage(Image* image, const std::string& category) {
  SetOrWait(image, STICKERBOOK_CATEGORIES_PATH + category, false);
}

void IconsManager::SetStickerbookCollectionIconToImage(Image* image, int collectionId) {
  SetOrWait(image, fmt::format("{}collection_{}", STICKERBOOK_COLLECTIONS_PATH, collectionId), false);
}

void IconsManager::SetStickerIconToImage(Image* image, int stickerId, bool setNativeSize) {
  SetOrWait(image, fmt::format("{}sticker_{}", STICKERBOOK_STICKERS_PATH, stickerId), false, [image, setNativeSize] {
    if (setNativeSize && image->GetSprite()) image->SetNativeSize();
  });
}

void IconsManager::SetResourceToIcon(Image* image, const Resource& resource, Action action) {
  // With true, an item that would only be compensated appears as the unknown award.
  SetResourceToIcon(image, resource.Kind(), action, true);
}

// A skin or a collection score without an id falls through to the plain award icon. The count of 1
// there means that money shows the smallest coin, whatever the amount.
void IconsManager::SetResourceToIcon(Image* image, const ResourceType& kind, Action action, bool unknownEnabled) {
  if (kind.IsItem()) SetItemIconToImage(image, *kind.id, action, unknownEnabled);
  else if (kind.type == AwardType::skin && kind.id) SetSkinToImage(image, *kind.id, action);
  else if (kind.type == AwardType::collection_score && kind.id) SetStickerIconToImage(image, *kind.id, false);
  else SetIconToImage(image, kind.type, 1, action);
}

void IconsManager::AddWaitSpinner(Image& image) {
  // A second sign would break the lookup by name, and replacing the first would call off its load.
  if (WaitSpinnerOf(image)) return;
  CreateSpinner(image.Object());
  image.SetEnabled(false);  // an old picture must not stand behind the sign
}

void IconsManager::DelWaitSpinner(Image& image) {
  auto* spinner = WaitSpinnerOf(image);
  if (!spinner) return;
  // Destroyed at once, because callers may add a new sign straight away and AddWaitSpinner must
  // not find the old one.
  spinner->DestroyNow();
  image.SetEnabled(true);
}

// A sign added here has no load behind it; it stays until a later call gives the image a sprite.
void IconsManager::CheckForMissingIcon(Image& image) {
  if (image.GetSprite()) DelWaitSpinner(image);
  else AddWaitSpinner(image);
}

SceneObject& IconsManager::CreateSpinner(SceneObject& target) {
  auto& spinner = Templates::Instantiate(waitSignTemplate, &target);
  // The other methods find the sign by this name alone.
  spinner.name = WAIT_SPINNER_NAME;
  auto& frame = RectTransform::Of(spinner);
  // Anchored to opposite corners with no size of its own, the sign is as large as the target: 80
  // by 80 over an image of 80 by 80.
  frame.SetAnchors({Vector2(0), Vector2(1)});
  frame.SetSizeDelta(Vector2(0));
  frame.SetAnchoredPosition(Vector2(0));
  return spinner;
}

// Only the first waiting image under the root gets the icon. Taking its sign away also keeps a
// load still under way from replacing that icon.
void IconsManager::FindSpinnerAndSetIcon(SceneObject& root, SpriteHandle icon) {
  for (auto* image : root.FindAllInChildren<Image>(true)) {
    if (!WaitSpinnerOf(*image)) continue;
    DelWaitSpinner(*image);
    image->SetSprite(icon);
    return;
  }
}
