/*
 * Compile-time constants for putting together asset names and paths, with two plain numbers for
 * display and memory. They are static members, so no object is needed and no order of
 * initialization matters.
 */
#pragma once
#include <string_view>

// The pieces that the names of assets are made of.
struct Consts {
  static constexpr std::string_view THUMB = "_thumb", THUMB_REPLACE = "_thumb_replace", THUMB_BINGO = "_thumb_bingo",
                                    PREVIEW_SMALL = "_preview_small", ANIMATIONS = "animations", ANIM = "_anim", ANIM_WORK = "_anim_work",
                                    TALL = "_tall", X2 = "_x2", FRAME = "_frame";

  // The two differ only in case. Comparisons of string_view heed case, so a lowered path needs the
  // second.
  static constexpr std::string_view ASSETRESOURCES = "Assets/Resources/", ASSETRESOURCES_LOWER = "assets/resources/";
  static constexpr std::string_view TEMPLATE = ".prefab", PNG = ".png", JSON = ".json", ASSET = ".asset";
  static constexpr std::string_view PEFAB_ENDING = "_pref", ALPHA_ENDING = "_alpha", MESH_ENDING = "_mesh", TEXTUER_ENDING = "_tex";
  static constexpr std::string_view ALPHA_TEXTURE = "_AlphaTex", MAIN_TEXTURE = "_MainTex";
  static constexpr std::string_view BRM_SUFFIX = "brm_", AREA_MAP = "_area_map";

  // A whole path, while the two below end in a slash and need a name after them.
  static constexpr const char* AUDIO_SOUND_DATA = "Audio/sound_data";
  static constexpr std::string_view AUDIO_RESOURCES = "Audio/Data/", AUDIO_TEMPLATES = "Prefabs/Audio/";

  // Opacity from 0 to 1, so this is 60 percent.
  static constexpr float AlphaInEditMode = 0.6f;
  static constexpr int MinimumRamFirstFrameAnim = 1200;  // megabytes; a device with less begins without animations
};

struct TEMPLATES_PATHS {
  static constexpr const char* BLOCK_PANEL = "Prefabs/UI/BlockPanel";
};
