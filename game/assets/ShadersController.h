#pragma once
#include "engine/draw/Material.h"

// The shaders of the game, by name.
struct ShadersController {
  static constexpr std::string_view ETC1_ALPHA_SHADER = "Custom/ETC1AlphaShader";
  static constexpr std::string_view ETC1_ALPHA_SHADER_MIRROR = "Custom/ETC1AlphaShaderMirror";
  static constexpr std::string_view ETC1_ALPHA_SHADER_MIRROR_W = "Custom/ETC1AlphaShaderMirrorW";
  static constexpr std::string_view ETC1_ALPHA_SHADER_FRAME_ANIM = "Custom/ETC1AlphaShaderFrameAnim";
  static constexpr std::string_view ETC1_ALPHA_SHADER_FRAME_ANIM_MIRROR = "Custom/ETC1AlphaShaderFrameAnimMirror";
  static constexpr std::string_view Sprite_3D = "Unlit/Sprite3D";
  static constexpr std::string_view BorderLine = "Custom/BorderLine";  // has no name for GetShader

  static const Shader* GetShader(std::string_view name);  // null if it is none of the first six
};
