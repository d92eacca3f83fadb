/*
 * Turns keys into the texts that the player sees. One table holds the texts of one language: Start
 * fills it from the built-in resources, SetTable replaces it with a downloaded one, and both then
 * announce the language. LocLocal finds the raw text of a key. Loc then settles the word forms and
 * drops the places for parameters, while LocEx fills the places first and settles the forms
 * afterwards. Table and language are static and have no lock, so calls belong on one thread.
 */
#include "game/config/Localization.h"

#include <set>

#include "engine/base/Trimmed.h"
#include "engine/files/Preferences.h"
#include "game/assets/BuiltInResources.h"
#include "game/assets/HaulProcessor.h"
#include "game/base/BuildConfig.h"
#include "game/base/LocalTime.h"
#include "game/base/Logger.h"
#include "game/base/Report.h"
#include "game/config/CharactersDB.h"
#include "game/config/ConfigsException.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Inflections.h"
#include "game/config/ItemData.h"
#include "game/config/TextTemplate.h"
#include "platform/Device.h"

namespace {

// Made with new and not deleted, as is Table, so texts can still be asked for while static objects
// are destroyed at exit.
BehaviourSubject<Language>& ChosenLanguage() {
  static auto& language = *new BehaviourSubject<Language>(Localization::DefaultLanguage);
  return language;
}

// The texts of that language, by upper-case keys.
struct Texts {
  Json::Object dictionary;
  // Filled by Loc. A new table replaces the whole struct, so no text of the old language is left
  // here.
  std::unordered_map<std::string, std::string> finished;  // those without parameters, as they were last asked for

  const std::string* Find(const std::string& upperKey) const {
    const Json* value = dictionary.Find(upperKey);
    return value ? value->As<std::string>() : nullptr;
  }
};
Texts& Table() {
  static auto& texts = *new Texts;
  return texts;
}

// The control character in front keeps this name apart from those of ordinary parameters.
constexpr const char* InflectionMark = "\x1Inflection";

// Keys are written in plain letters.
std::string Upper(std::string_view key) {
  std::string upper(key);
  for (char& c : upper) {
    if (c >= 'a' && c <= 'z') c = char(c - 'a' + 'A');
  }
  return upper;
}

void ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
  // The search goes on behind the inserted text, so a replacement that contains what it replaces
  // can't loop.
  for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
}

void RemovePlaces(std::string& text) {
  size_t open = text.npos;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '[') open = i;
    if (text[i] != ']' || open == text.npos) continue;
    text.erase(open, i + 1 - open);
    // In "a [x] b" the bracket opens at 2 and closes at 4. After the erasing, i steps back to 1
    // and the loop goes on at 2, with the first character not yet seen. If open is 0, i wraps
    // round and ++i brings it back to 0.
    i = open - 1;
    open = text.npos;
  }
}

// Signs that mean something in our texts, and what stands for them in texts that players have typed.
constexpr std::string_view signs = "#{}[]|";
constexpr std::string_view firstStandIn = "\uE000";

void ShowTyped(std::string& text) {
  std::string_view lead = firstStandIn.substr(0, 2);
  for (size_t at = 0; (at = text.find(lead, at)) != text.npos; ++at) {
    size_t sign = at + 2 < text.size() ? size_t(uint8_t(text[at + 2]) - uint8_t(firstStandIn[2])) : text.npos;
    if (sign < signs.size()) text.replace(at, 3, 1, signs[sign]);
  }
}

std::string TextOf(const Json::Object& object, std::string_view member) {
  auto* text = object.Find(member) ? object.Find(member)->As<std::string>() : nullptr;
  return text ? *text : "";
}

ConfigsException MissesTable(Language language) {
  auto name = NameOf(language);
  return ConfigsException(fmt::format("Localization: MakeJson: json for {} not well formatted or misses {} key", name, name));
}

Json ParseTable(Language language, const std::string& text) {
  try {
    return Json::Parse(text);
  } catch (DataError&) {
    throw MissesTable(language);
  }
}

Json::Object ReadBuiltInTexts(Language language) {
  std::string name(NameOf(language));
  std::string_view text = BuiltInResources::Find("localization/lang_" + name + ".json");
  return text.empty() ? Json::Object() : std::move(*(*Json::Parse(text).As<Json::Object>())[name].As<Json::Object>());
}

std::string Localize(std::string_view originalKey) {
  std::string original(originalKey);
  std::string upper = Upper(originalKey);
  // For "#TITLE" the table is asked for "#TITLE_MOBILE" first, then for "#TITLE". A key that
  // already has the ending is split into the same pair.
  std::string mobile = upper + Localization::MOBILE_POSTFIX;  // only the first key of a chain has one
  if (upper.ends_with(Localization::MOBILE_POSTFIX)) {
    mobile = upper;
    upper.resize(upper.size() - std::string_view(Localization::MOBILE_POSTFIX).size());
  }

  std::set<std::string> visited;
  // A value that is itself a key leads on to that key. The set ends a circle: if #A names #B and
  // #B names #A, the second visit to #A leaves the loop, and the key comes back as it was given.
  while (visited.insert(upper).second) {
    const std::string* value = mobile.empty() ? nullptr : Table().Find(mobile);
    if (!value) value = Table().Find(upper);
    mobile.clear();
    if (value && value->size() > 1 && value->starts_with('#')) {
      upper = Upper(*value);
      continue;
    }
    if (value) {
      std::string text = *value;
      ReplaceAll(text, "<br>", "\n");
      ReplaceAll(text, " —", "\u00a0—");  // no line begins with a dash
      return text;
    }
    // A missing text shows as "!TITLE!", with the key that was asked for, even if the gap is
    // further down the chain.
    if (upper.starts_with('#')) return "!" + original.substr(1) + "!";
    if (!Trimmed(upper).empty()) Report::Error("Localization: Localize: key must start with #, key: " + upper);
    else if (Trimmed(original).empty()) Report::Error("Localization: Localize: called with empty key");
    else Report::Error("Localization: Localize: key is empty, originalKey: " + original);
    return original;
  }
  return original;
}

std::string Fill(std::string_view key, const Json& param, std::string_view form);

// Texts that are keys become texts, and words take their forms. `isSimpleType` says whether one value serves every place.
Json Prepare(const Json& param, bool& isSimpleType) {
  auto* object = param.As<Json::Object>();
  isSimpleType = !object;
  if (auto* text = param.As<std::string>()) return text->starts_with('#') ? Localization::LocLocal(*text) : *text;
  if (!object) return param;

  if (object->Find(InflectionMark)) {
    isSimpleType = true;
    int russianForm = -1;
    // InflectionClass writes this member along with the mark, so it must be there.
    object->Find("russianForm")->Get(russianForm);
    return Inflections::InflectExpression(Localization::LocLocal(TextOf(*object, InflectionMark)), TextOf(*object, "inf"),
                                          TextOf(*object, "mode"), russianForm);
  }

  // The first member decides. Each key is filled with its own value and the texts are joined by
  // blanks; members that are no keys are left out.
  if (object->size() > 0 && object->begin()->key.starts_with('#')) {  // a list of keys with their parameters
    isSimpleType = true;
    std::string texts;
    for (auto& [key, value] : *object) {
      if (key.starts_with('#')) texts += (texts.empty() ? "" : " ") + Fill(key, value, Inflections::FORM_SINGULAR);
    }
    return texts;
  }

  Json::Object named;
  for (auto& [name, value] : *object) {
    bool isKey = value.As<std::string>() && value.As<std::string>()->starts_with('#');
    bool isWord = value.As<Json::Object>() && value.As<Json::Object>()->Find(InflectionMark);
    bool isSimple = false;
    // Keys and words become texts here; numbers and other values go to FormatString as they are.
    named[name] = isKey || isWord ? Prepare(value, isSimple) : value;
  }
  return named;
}

std::string Fill(std::string_view key, const Json& param, std::string_view form) {
  bool isSimpleType = false;
  Json prepared = Prepare(param, isSimpleType);
  std::string text = FormatString(Localization::LocLocal(key), prepared, isSimpleType);
  return Inflections::InflectExpression(text, Inflections::MAIN_INFLECTION, form);
}

}  // namespace

Localization::InflectionClass::operator Json() const {
  Json::Object object;
  object[InflectionMark] = expression;
  object["inf"] = inf;
  object["mode"] = mode;
  object["russianForm"] = russianForm;
  return object;
}

const ReadOnlyRxProperty<Language>& Localization::CurrentLanguage() {
  static auto& language = *new ReadOnlyRxProperty<Language>(ChosenLanguage());
  return language;
}

std::string Localization::Typed(std::string_view text) {
  std::string typed;
  for (char c : text) {
    size_t sign = signs.find(c);
    if (sign == signs.npos) typed += c;
    else (typed += firstStandIn).back() += char(sign);
    if (c == '<') typed += "\u2060";  // joins two words and can't be seen; "<b>" is no mark any more
  }
  return typed;
}

void Localization::Start() {
  Language language = GetUserLanguage();
  Table() = {ReadBuiltInTexts(language)};
  if (Table().dictionary.size() == 0) {
    Logger::LogError(fmt::format("Localization: failed to find initial lang `{}`, falling back to default `{}`", NameOf(language),
                                 NameOf(DefaultLanguage)));
    Table() = {ReadBuiltInTexts(DefaultLanguage)};
  }
  if (Table().dictionary.size() == 0) {
    Report::Error(fmt::format("Localization: failed to find default initial lang `{}`", NameOf(DefaultLanguage)));
  }
  ChosenLanguage().Next(language);  // also without a table of its own: the download will bring one
}

// The preference holds the number of the enum value, so new languages must not shift the old ones:
// 3 has to remain Russian. ChineseTraditional is the upper bound and has to remain the last.
// Without a stored number in this range the device decides; a text that is no number reads as 0,
// English.
Language Localization::GetUserLanguage() {
  int stored = -1;
  if (Preferences::Has(SAVE_LANG_KEY)) stored = std::atoi(Preferences::Get(SAVE_LANG_KEY).c_str());
  bool isKnown = stored >= 0 && stored <= int(Language::ChineseTraditional);
  Language language = isKnown ? Language(stored) : GetDeviceLanguage();
  bool isUnfinished = language == Language::Turkish || language == Language::Arabic;
  return isUnfinished || !IsCanSwitchToLanguage(language) ? DefaultLanguage : language;
}

Language Localization::GetDeviceLanguage() {
  std::string device = Device::Language();
  std::string language = device.substr(0, device.find('_'));
  // The language alone doesn't tell the two scripts apart. Apart from zh_CN and zh_SG, everything
  // is traditional, a bare "zh" too.
  if (language == "zh") return device == "zh_CN" || device == "zh_SG" ? Language::Chinese : Language::ChineseTraditional;
  for (auto& [name, value] : NamesOf(Language())) {
    auto locale = GetLocaleByLanguage(value);
    // Two letters are enough: a device set to pt_PT gets Portuguese, although the locale here is
    // pt_BR.
    if (locale && locale->substr(0, 2) == language) return value;
  }
  return DefaultLanguage;
}

Language Localization::GetServedLanguage() {
  Language language = CurrentLanguage();
  return OuterSite::Instance().configsData.FindItem(GetAssetName(language)) ? language : DefaultLanguage;
}

// False if another language has been asked for meanwhile, whose table may have come first.
static RoutineOf<bool> Fetch(Language language) {
  static int newest = 0;
  // Suppose French is asked for as number 1, and German as 2 while French still loads. French then
  // finds newest at 2 and stops, whichever arrives first. The test comes before the one for a
  // missing text, so an overtaken request that got nothing ends quietly too.
  int number = ++newest;
  auto text = co_await HaulProcessor::RequestZip(Localization::GetAssetName(language));
  if (number != newest) co_return false;
  if (!text) throw MissesTable(language);
  Localization::SetTable(language, ParseTable(language, *text));
  co_return true;
}

Routine Localization::SetCurrentLanguage(Language language) {
  auto table = Fetch(language);
  // Stored only once the table is in use, so a failed or overtaken request leaves the earlier
  // choice for the next start.
  if (co_await std::move(table)) Preferences::Set(SAVE_LANG_KEY, std::to_string(int(language)));
}

// A language that only stands in is not the player's choice, and the next start looks for the right one again.
Routine Localization::SyncLanguage() {
  Language served = GetServedLanguage();
  if (served == CurrentLanguage()) return SetCurrentLanguage(served);
  return Fetch(served);
}

void Localization::SetTable(Language language, Json json) {
  auto* languages = json.As<Json::Object>();
  auto* table = languages && languages->Find(NameOf(language)) ? (*languages)[NameOf(language)].As<Json::Object>() : nullptr;
  if (!table) throw MissesTable(language);
  // The old table goes only after the new one has been found, and before the language is
  // announced, since listeners may ask for their texts at once.
  Table() = {std::move(*table)};
  ChosenLanguage().Next(language);
}

std::string Localization::LocLocal(std::string_view key) {
  // Plain text comes back untouched, with the blanks at its ends; a text with keys is trimmed.
  if (key.find('#') == key.npos) return std::string(key);

  // A sentence may hold keys among plain words.
  constexpr std::string_view separators = " \n\t(){}'\":;,.!";
  std::string_view sentence = Trimmed(key);
  std::string text;
  for (size_t start = 0, end; start < sentence.size(); start = end + 1) {
    // Each separator is put back behind its word: "#BUY (#ITEM)" looks up two keys and keeps the
    // blank and the brackets. A lone "#" stays as it is.
    end = std::min(sentence.find_first_of(separators, start), sentence.size());
    std::string_view word = sentence.substr(start, end - start);
    if (word.size() > 1 && word[0] == '#') text += Localize(word);
    else text += word;
    if (end < sentence.size()) text += sentence[end];
  }
  return text;
}

std::string Localization::Loc(std::string_view key, std::string_view inf, std::string_view mode) {
  // Finished texts are kept by key alone, so other cases and numbers must not get in among them.
  bool isPlain = inf == Inflections::MAIN_INFLECTION && mode == Inflections::FORM_SINGULAR && key.starts_with('#');
  std::string name(key);
  if (isPlain) {
    auto known = Table().finished.find(name);
    if (known != Table().finished.end()) return known->second;
  }
  std::string text = Inflections::InflectExpression(LocLocal(key), inf, mode);
  RemovePlaces(text);
  if (isPlain) Table().finished.emplace(std::move(name), text);
  return text;
}

std::string Localization::LocEx(std::string_view key, const Json& param, std::string_view form) {
  std::string text = Fill(key, param, form);
  // This has to be the last step: any earlier, a typed "{" or "[" would be taken for a mark.
  ShowTyped(text);
  return text;
}

std::string Localization::LocSigned(std::string_view key, int count, char sign) {
  std::string text = LocEx(key, count);
  // The sign goes before the first digit: "energy 5" becomes "energy +5". Without a digit it goes
  // to the end.
  return text.insert(std::min(text.find_first_of("0123456789"), text.size()), 1, sign);
}

std::optional<std::string> Localization::GetLocaleByLanguage(Language language) {
  switch (language) {
    case Language::English: return "en";
    case Language::French: return "fr";
    case Language::German: return "de";
    case Language::Russian: return "ru";
    case Language::Spanish: return "es";
    case Language::Italian: return "it";
    case Language::Portuguese: return "pt_BR";
    case Language::Chinese: return "zh_CN";
    case Language::Japanese: return "ja";
    case Language::Korean: return "ko";
    case Language::ChineseTraditional: return "zh_TW";
    default: return {};
  }
}

bool Localization::IsCanSwitchToLanguage(Language language) { return BuildConfig::IsDebug || language != Language::Longlish; }

std::string Localization::GetAssetName(Language language) {
  std::string name(NameOf(language));
  for (char& c : name) c = char(std::tolower(c));
  return "lang_" + name + ".json.zip";
}

std::string Localization::GetComma() {
  Language language = CurrentLanguage();
  // Korean counts as a language without spaces but takes the western comma, and in GetDot the
  // western dot.
  return HasNoSpaces(language) && language != Language::Korean ? "、 " : ", ";
}

std::string Localization::GetDot() {
  Language language = CurrentLanguage();
  return HasNoSpaces(language) && language != Language::Korean ? "。" : ".";
}

std::string Localization::GetEntityNameTag(int entityId) {
  auto* entity = DataBaseController::Instance().GetEntityData(entityId);
  // An entity that isn't found is named as a building too.
  std::string_view kind = "BUILDING";
  if (entity && entity->decorData) kind = entity->decorData->type == DecorType::Road ? "ROAD" : "DECOR";
  else if (entity && entity->buildingData && entity->buildingData->isMapObject) kind = "MAPOBJECT";
  return fmt::format("#{}_{}", kind, entityId);
}

std::string Localization::GetLocationNameTag(const std::string& locationId) { return "#LOCATION_NAME_" + Upper(locationId); }

std::string Localization::GetCharacterNameTag(const std::string& characterId) {
  auto& characters = DataBaseController::Instance().charactersDB;
  auto* character = characters ? characters->GetCharacterData(characterId) : nullptr;
  return character ? character->firstName : "";
}

std::string Localization::GetResourceTag(AwardType type, int id) {
  switch (type) {
    case AwardType::money: return "#MONEY";
    case AwardType::material: return "#MATERIAL";
    case AwardType::experience: return "#EXPERIENCE";
    case AwardType::cash: return "#CASH";
    case AwardType::energy: return "#ENERGY";
    case AwardType::item: {
      auto* item = DataBaseController::Instance().GetItemData(id);
      // An item that stands for an entity goes by the name of that entity.
      return item && item->entityId ? GetEntityNameTag(*item->entityId) : GetItem(id);
    }
    case AwardType::skin: return GetSkin(id);
    case AwardType::collection_score: return "#MOBILE_COLLECTION_SCORE";
    case AwardType::expedition_energy: return "#EXPEDITION_ENERGY";
    default: return "";
  }
}

std::string Localization::GetResourceTag(const ResourceType& kind) {
  auto* item = kind.IsItem() ? DataBaseController::Instance().GetItemData(*kind.id) : nullptr;
  // This gives the name itself, not its key. Loc and LocEx accept both, because LocLocal passes on
  // a text without "#".
  if (item && item->entityId) return GetEntityName(*item->entityId);
  return GetResourceTag(kind.type, kind.id.value_or(0));
}

std::string Localization::GetResourceLoc(const ResourceType& kind, int count) {
  std::string tag = GetResourceTag(kind);
  // Every count but 1 takes the plural, 0 too. The number itself isn't passed on.
  return count == 1 ? Loc(tag) : LocEx(tag, nullptr, Inflections::FORM_PLURAL);
}

std::string Localization::LocItem(int itemId, int count) {
  Json::Object values;
  values["count"] = count;
  values["object"] = GetResourceTag(AwardType::item, itemId);
  return LocEx("#OBJECT_COUNT", values);
}

std::string Localization::GetTillDate(Moment date) {
  std::tm day = LocalTime(date).date;
  Json::Object values;
  values["day"] = day.tm_mday;
  // tm_mon counts from 0, so January is #MONTH_1. Prepare turns the key into the name of the
  // month.
  values["month"] = fmt::format("#MONTH_{}", day.tm_mon + 1);
  return LocEx("#TILL_DATE", values);
}
