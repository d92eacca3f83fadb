#pragma once
#include <string>

#include "game/config/Language.h"

// How the settings show a language: its flag, and the key of its own name.
struct LangIconFileResolver {
  static constexpr const char* BasePath = "Sprite/Windows/SettingsWindow/flags/";
  static std::string GetIconFileNameOnly(Language language);
  static std::string GetIconFileName(Language language) { return BasePath + GetIconFileNameOnly(language); }
};

struct LangNameKeyResolver {
  static std::string GetKey(Language language);
};
