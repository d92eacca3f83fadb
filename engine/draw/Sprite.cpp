/*
 * Makes sprites of whole textures, chooses the look a sprite is drawn with, and finds a handle's
 * picture when it is first needed.
 */
#include "engine/draw/Sprite.h"

#include "engine/draw/Pictures.h"

std::shared_ptr<const Sprite> Sprite::Whole(std::shared_ptr<Texture> texture, std::string name) {
  Vector2 size = texture->Size();
  return std::make_shared<Sprite>(Sprite{std::move(name), std::move(texture), nullptr, {0, 0, size.x, size.y}, size});
}

Look Sprite::GetLook(const Material* material, Color& color) const {
  static const Shader* plain = Shader::Find("Custom/Sprites-Default");
  static const Shader* split = Shader::Find("Custom/ETC1AlphaShader");
  Look look = material ? material->GetLook(*texture, color) : Look{alpha ? split : plain, {texture->Name()}, {}};
  // The split shader reads this page as its second. A material's look gets it too.
  if (alpha) look.pages[1] = alpha->Name();
  return look;
}

const Sprite* SpriteHandle::Get() const {
  // If nothing is found, the next call searches again.
  if (!sprite && !path.empty()) sprite = Pictures::Find(path);
  return sprite.get();
}

void ReadOwnJson(const Json& json, SpriteHandle& sprite, const Path& path) {
  auto* text = json.As<std::string>();
  if (!text) path.Refuse("expected the path of a picture");
  sprite = SpriteHandle(*text);
}
