/*
 * Tells for each kind of asset which address endings can hold it and how its bytes become the
 * asset. One AssetType record serves each kind: decode turns bytes into an object, and finish,
 * where there is one, builds the asset from that object or from other assets. Everything travels
 * as shared_ptr<void>, so the decode and finish of one record must agree on the type behind it.
 */
#include "game/assets/AssetType.h"

#include <algorithm>

#include "engine/audio/AudioClip.h"
#include "engine/base/DescribeJson.h"
#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/PackedBitmap.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteFile.h"
#include "engine/scene/Template.h"
#include "game/assets/AssetBundle.h"

namespace {

using namespace std::string_view_literals;

constexpr std::array pictures{".png"sv, ".jpg"sv};
constexpr std::array templates{".prefab"sv};
constexpr std::array materials{".mat"sv};
constexpr std::array sounds{".wav"sv, ".ogg"sv};
// A .prefab is in two lists, so one address can be loaded as a SceneObject or as plain Json.
constexpr std::array data{".asset"sv, ".json"sv, ".prefab"sv};
constexpr std::array texts{".json"sv, ".txt"sv, ".dat"sv, ".xml"sv, ".asset"sv};

// Most pictures are a part of a page that they share.
bool IsPartOfPage(std::string_view bytes) { return bytes.starts_with('{'); }

std::shared_ptr<void> DecodeJson(const std::string&, std::string_view bytes) { return std::make_shared<Json>(Json::Parse(bytes)); }

std::shared_ptr<void> DecodeBitmap(const std::string&, std::string_view bytes) {
  return std::make_shared<Bitmap>(Bitmap::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));
}

SpriteFile ReadSpriteFile(std::string_view bytes) {
  SpriteFile file;
  ReadJson(Json::Parse(bytes), file);
  return file;
}

// For kinds whose finish step starts from the address and ignores the decoded object; null is no
// failure here.
std::shared_ptr<void> DecodeNothing(const std::string&, std::string_view) { return nullptr; }

// While nobody watches, a page gets its pixels from `again` when it is drawn after all.
std::shared_ptr<void> DecodePage(const std::string& address, std::string_view bytes) {
  Bitmap bitmap = Graphics::isUnwatched ? MeasurePacked(bytes) : Bitmap();
  // Width 0 means that nothing was measured, because somebody watches or the measuring gave no
  // size; then the pixels are decoded at once.
  return bitmap.width > 0 ? std::make_shared<Bitmap>(std::move(bitmap)) : DecodeBitmap(address, bytes);
}

std::shared_ptr<void> MakeTexture(std::shared_ptr<void> decoded, AssetBundle& bundle, const std::string& address) {
  // If the graphics context is lost, the pixels come from the file once more.
  auto again = [file = bundle.File(), address] { return *AssetAs<Bitmap>(DecodeBitmap(address, file->Find(address))); };
  // Moves the pixels out, so the decoded bitmap must not be used after this. `again` holds the
  // file, which keeps the bytes within reach for as long as the texture may ask for them.
  return Texture::Make(std::move(*std::static_pointer_cast<Bitmap>(decoded)), again);
}

std::shared_ptr<void> MakeSprite(std::shared_ptr<void>, AssetBundle& bundle, const std::string& address) {
  std::string_view bytes = bundle.File()->Find(address);
  // A picture of its own becomes a sprite over its whole texture; a part of a page takes its page,
  // area and border from its JSON.
  if (!IsPartOfPage(bytes)) {
    auto texture = bundle.Load<Texture>(address);
    return texture ? std::make_shared<Sprite>(*Sprite::Whole(texture, address)) : nullptr;
  }
  SpriteFile file = ReadSpriteFile(bytes);
  auto page = bundle.Load<Texture>(file.page);
  if (!page) return nullptr;
  return std::make_shared<Sprite>(Sprite{address, page, nullptr, file.area, file.size, file.pivot, file.border});
}

std::shared_ptr<void> MakeMaterial(std::shared_ptr<void> decoded, AssetBundle&, const std::string&) {
  std::shared_ptr<Material> material;
  ReadOwnJson(*AssetAs<Json>(decoded), material, Path());
  return material;
}

std::shared_ptr<void> MakeTemplate(std::shared_ptr<void>, AssetBundle&, const std::string& address) {
  // Casts const away only to fit shared_ptr<void>; AssetAs puts it back, since templates are not
  // changeable.
  return std::const_pointer_cast<SceneObject>(Templates::Find(AssetBundle::PathOf(address)));
}

std::shared_ptr<void> DecodeClip(const std::string&, std::string_view bytes) {
  auto clip = std::make_shared<FrameClip>();
  ReadJson(Json::Parse(bytes), *clip);
  return clip;
}

std::shared_ptr<void> DecodeSound(const std::string& address, std::string_view bytes) {
  return std::const_pointer_cast<AudioClip>(AudioClip::Decode(address, bytes));
}

std::shared_ptr<void> CopyText(const std::string&, std::string_view bytes) { return std::make_shared<std::string>(bytes); }

}  // namespace

bool AssetType::Fits(std::string_view address) const {
  return std::ranges::any_of(endings, [address](auto ending) { return address.ends_with(ending); });
}

// The record is made at first use and lives until the program ends. Without a fourth argument
// finish stays null, as for Bitmap, and what decode returns already has the asset's own type.
#define ASSET_TYPE(T, ...)                        \
  template <>                                     \
  const AssetType& AssetTypeOf<T>() {             \
    static const AssetType type{#T, __VA_ARGS__}; \
    return type;                                  \
  }
ASSET_TYPE(SceneObject, templates, DecodeNothing, MakeTemplate)
ASSET_TYPE(Sprite, pictures, DecodeNothing, MakeSprite)
ASSET_TYPE(Texture, pictures, DecodePage, MakeTexture)
ASSET_TYPE(Bitmap, pictures, DecodeBitmap)
ASSET_TYPE(Material, materials, DecodeJson, MakeMaterial)
ASSET_TYPE(AudioClip, sounds, DecodeSound)
ASSET_TYPE(FrameClip, data, DecodeClip)
ASSET_TYPE(std::string, texts, CopyText)
ASSET_TYPE(Json, data, DecodeJson)
#undef ASSET_TYPE
