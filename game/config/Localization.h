#pragma once
#include "engine/base/Json.h"
#include "engine/base/Streams.h"
#include "game/config/Language.h"

// The texts of the game in the player's language. They stay when the main scene goes, for the screens that outlive it.
class Localization {
 public:
  static const ReadOnlyRxProperty<Language>& CurrentLanguage();

  // A key begins with "#"; anything else is shown as it is.
  static std::string Loc(const std::string& key, const std::string& inf = "main", const std::string& mode = "singular");
  // The same, filled from a single value or from an object of named ones.
  static std::string LocEx(const std::string& key, const Json& param, const std::string& form = "singular");

  // The table of a language: an object with a member of its name, which maps keys to texts.
  static void SetTable(Language language, const Json& json);
};
