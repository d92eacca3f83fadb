/*
 * Gives the flag and the name key of a language, both from one switch, so that the two can't drift
 * apart when a language is added.
 */
#include "game/config/LanguageResolvers.h"

namespace {

struct Look {
  const char* icon;
  const char* key;
};

Look LookOf(Language language) {
  switch (language) {
    case Language::French: return {"icon_fra", "#SETTINGS_LANGUAGE_FR_MOBILE"};
    case Language::German: return {"icon_deu", "#SETTINGS_LANGUAGE_DE_MOBILE"};
    case Language::Russian: return {"icon_rus", "#SETTINGS_LANGUAGE_RU_MOBILE"};
    case Language::Spanish: return {"icon_esp", "#SETTINGS_LANGUAGE_ES_MOBILE"};
    case Language::Italian: return {"icon_ita", "#SETTINGS_LANGUAGE_IT_MOBILE"};
    case Language::Portuguese: return {"icon_por", "#SETTINGS_LANGUAGE_PT_MOBILE"};
    case Language::Chinese: return {"icon_chi", "#SETTINGS_LANGUAGE_ZHO_MOBILE"};
    case Language::Japanese: return {"icon_jap", "#SETTINGS_LANGUAGE_JP_MOBILE"};
    case Language::Korean: return {"icon_kor", "#SETTINGS_LANGUAGE_KOR_MOBILE"};
    // Borrows the Korean flag. The name has no "#", so it is plain text and not a key.
    case Language::Longlish: return {"icon_kor", "Longlish"};
    case Language::ChineseTraditional: return {"icon_chi", "#SETTINGS_LANGUAGE_ZHO_TR_MOBILE"};
    // English, and also Turkish and Arabic, which have no case of their own.
    default: return {"icon_eng", "#SETTINGS_LANGUAGE_EN_MOBILE"};
  }
}

}  // namespace

std::string LangIconFileResolver::GetIconFileNameOnly(Language language) { return LookOf(language).icon; }
std::string LangNameKeyResolver::GetKey(Language language) { return LookOf(language).key; }
