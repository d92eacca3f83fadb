/*
 * Makes one material per name on first request and hands out the same one afterwards, with its
 * shader taken by name from a fixed set or else chosen by the mirror flag.
 */
#include "game/assets/MaterialsHash.h"

#include "game/assets/ShadersController.h"

std::shared_ptr<Material> MaterialsHash::GetMaterial(const std::string& name, bool mirror, std::string_view shaderName) {
  auto& material = materials[name];
  if (material) return material;
  const Shader* shader = ShadersController::GetShader(shaderName);
  // An empty or unlisted name such as "Custom/BorderLine" ends up here; for a listed shader that
  // is found, the mirror flag has no effect.
  if (!shader) {
    shader = Shader::Find(mirror ? ShadersController::ETC1_ALPHA_SHADER_MIRROR : ShadersController::ETC1_ALPHA_SHADER);
  }
  return material = std::make_shared<Material>(shader, name);
}

const Shader* ShadersController::GetShader(std::string_view name) {
  constexpr std::string_view known[] = {ETC1_ALPHA_SHADER,
                                        ETC1_ALPHA_SHADER_MIRROR,
                                        ETC1_ALPHA_SHADER_MIRROR_W,
                                        ETC1_ALPHA_SHADER_FRAME_ANIM,
                                        ETC1_ALPHA_SHADER_FRAME_ANIM_MIRROR,
                                        Sprite_3D};
  return std::ranges::count(known, name) > 0 ? Shader::Find(name) : nullptr;
}
