#include "game/config/Localization.h"

#include "game/config/Inflections.h"
#include "game/shell/TextTemplate.h"

namespace {

BehaviourSubject<Language> currentLanguage(Language::English);
Json::Object table;

std::string TextOf(const std::string& key) {
  if (!key.starts_with('#')) return key;
  const Json* text = table.Find(key);
  return text && text->As<std::string>() ? *text->As<std::string>() : "!" + key.substr(1) + "!";
}

}  // namespace

const ReadOnlyRxProperty<Language>& Localization::CurrentLanguage() {
  static ReadOnlyRxProperty<Language> property(currentLanguage);
  return property;
}

std::string Localization::Loc(const std::string& key, const std::string& inf, const std::string& mode) {
  return Inflections::InflectExpression(FormatString(TextOf(key), {}, true), inf, mode);
}

std::string Localization::LocEx(const std::string& key, const Json& param, const std::string& form) {
  bool isSimple = !param.As<Json::Object>();
  return Inflections::InflectExpression(FormatString(TextOf(key), param, isSimple), "main", form);
}

void Localization::SetTable(Language language, const Json& json) {
  const Json* texts = json.As<Json::Object>()->Find(NameOf(language));
  table = *texts->As<Json::Object>();
  currentLanguage.Next(language);
}
