#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Json.h"

class AssetBundle;
class AudioClip;
class Material;
class SceneObject;
class Texture;
struct Bitmap;
struct FrameClip;
struct Sprite;

// How assets of one kind come out of a bundle, in two steps: `decode` takes its time beside the game, `finish` makes the asset in
// the game's thread. Both throw std::runtime_error if the bytes are no such asset.
struct AssetType {
  std::string_view name;
  std::span<const std::string_view> endings;  // of the addresses that can hold one
  std::shared_ptr<void> (*decode)(const std::string& address, std::string_view bytes);
  std::shared_ptr<void> (*finish)(std::shared_ptr<void> decoded, AssetBundle& bundle, const std::string& address) = nullptr;

  bool Fits(std::string_view address) const;
};

// Templates, sprites, textures, their pixels, materials, sounds, baked animations, texts and data.
template <class T>
const AssetType& AssetTypeOf();
template <>
const AssetType& AssetTypeOf<SceneObject>();
template <>
const AssetType& AssetTypeOf<Sprite>();
template <>
const AssetType& AssetTypeOf<Texture>();
template <>
const AssetType& AssetTypeOf<Bitmap>();
template <>
const AssetType& AssetTypeOf<Material>();
template <>
const AssetType& AssetTypeOf<AudioClip>();
template <>
const AssetType& AssetTypeOf<FrameClip>();
template <>
const AssetType& AssetTypeOf<std::string>();
template <>
const AssetType& AssetTypeOf<Json>();

// Assets are shared by all who use them. Only materials and textures may be changed.
template <class T>
constexpr bool IsChangeable = std::is_same_v<T, Material> || std::is_same_v<T, Texture>;
template <class T>
using Asset = std::shared_ptr<std::conditional_t<IsChangeable<T>, T, const T>>;

template <class T>
Asset<T> AssetAs(const std::shared_ptr<void>& asset) {
  return std::static_pointer_cast<T>(asset);
}
