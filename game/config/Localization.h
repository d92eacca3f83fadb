#pragma once
#include "engine/base/Clock.h"
#include "engine/base/Routine.h"
#include "engine/base/Streams.h"
#include "game/config/Language.h"
#include "game/config/LocParams.h"
#include "game/rules/Resource.h"

// Every text that the player sees. Texts are asked for by keys that begin with "#":
//
//   Localization::Loc("#SHOP_TITLE")
//   Localization::LocEx("#NEED_LEVEL", 7)
//   Localization::LocEx("#OBJECT_COUNT", Json::Object{...})
//
// What players have typed (names, greetings) is no key. As a parameter it goes through Typed(), so that none of its signs mean
// anything: LocEx("#GREETING", Localization::Typed(friend.name)).
//
// The texts outlive the main scene, for the screens that show why a session has ended.
class Localization {
 public:
  static constexpr const char* SAVE_LANG_KEY = "SAVE_LANG_KEY";
  static constexpr const char* MOBILE_POSTFIX = "_MOBILE";
  static constexpr Language DefaultLanguage = Language::English;

  // A word that stands in a case and number of its own, as a parameter or as one of several named ones.
  struct InflectionClass {
    std::string expression;  // a key, or a text with word forms
    std::string inf;
    std::string mode;
    int russianForm = -1;

    operator Json() const;
  };

  // Begins with the player's language and its built-in table.
  static void Start();

  static const ReadOnlyRxProperty<Language>& CurrentLanguage();
  static Language GetUserLanguage();
  static Language GetDeviceLanguage();
  static std::optional<std::string> GetLocaleByLanguage(Language language);
  static bool IsCanSwitchToLanguage(Language language);
  static std::string GetAssetName(Language language);
  static constexpr bool IsChinaDevice = false;

  // Fetch the table of a language and switch to it. A table that can't be had throws a ConfigsException out of the routine and
  // changes nothing.
  static Routine SetCurrentLanguage(Language language);
  static Routine SyncLanguage();
  static Language GetServedLanguage();  // the current one, or English where the hosts lack its table
  // The table of a language: an object with a member of its name, which maps upper-case keys to texts.
  static void SetTable(Language language, Json json);

  static std::string GetComma();
  static std::string GetDot();

  // Texts.
  static std::string Loc(std::string_view key, std::string_view inf = "main", std::string_view mode = "singular");
  static std::string LocEx(std::string_view key, const Json& param, std::string_view form = "singular");
  static std::string LocEx(const LocParams& parameters) { return LocEx(parameters.key, parameters.substitutions); }
  static std::string LocSigned(std::string_view key, int count, char sign);  // "+5 energy": some languages have the number last
  static std::string LocNumber(int number) { return Loc(std::to_string(number)); }
  static std::string Typed(std::string_view text);
  static std::string LocLocal(std::string_view key);  // without word forms and parameters

  // Keys and names of what is in the game.
  static std::string GetEntityNameTag(int entityId);
  static std::string GetEntityName(int entityId) { return Loc(GetEntityNameTag(entityId)); }
  static std::string GetItem(int itemId) { return "#CONSUME_" + std::to_string(itemId); }
  static std::string GetSkin(int skinId) { return "#SKIN_" + std::to_string(skinId); }
  static std::string GetLocationNameTag(const std::string& locationId);
  static std::string GetCharacterNameTag(const std::string& characterId);
  static std::string GetResourceTag(AwardType type, int id = 0);
  static std::string GetResourceTag(const ResourceType& kind);
  static std::string GetResourceLoc(const ResourceType& kind, int count);
  static std::string LocItem(int itemId, int count);
  static std::string LocItem(const Resource& item) { return LocItem(item.id.value_or(0), item.count); }
  static std::string GetTillDate(Moment date);
};
