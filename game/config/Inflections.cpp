/*
 * Replaces word ends marked with braces in localized texts by the ending for the wanted case and
 * number. DbInitialized turns the records into one map for each language. InflectExpression scans
 * a text and, for each mark, has FindItem choose a variant by the marked ending and the character
 * before it. The map is shared by all instances and must be filled first, or the endings stay as
 * they are written.
 */
#include "game/config/Inflections.h"

#include <map>

#include "game/config/Localization.h"

namespace {

constexpr char32_t AnyCharacter = '*';

// One variant of a word's end: what it becomes in each form.
struct InflectionItem {
  std::map<std::string, std::string, std::less<>> data;
  std::string def;
  DbInflections::DbMode mode = DbInflections::DbMode::none;

  const std::string& GetForm(std::string_view inf, std::string_view form) const {
    // Tries the wanted case first, then the main one in the same number, and at last the ending as
    // written. For "gen" and "singular" the first key is "gen_singular".
    for (std::string_view wanted : {inf, std::string_view(Inflections::MAIN_INFLECTION)}) {
      auto found = data.find(fmt::format("{}_{}", wanted, form));
      if (found != data.end()) return found->second;
    }
    return def;
  }

  // Forms for counted things: 0 keeps the written ending, 1 takes the genitive singular as in "2
  // стола", and anything else the genitive plural as in "5 столов". Adjectives have one form for
  // all but 0.
  const std::string& GetRussianForm(int index) const {
    if (index == 0) return def;
    if (mode == DbInflections::DbMode::adjective) return GetForm("acc", Inflections::FORM_PLURAL);
    return GetForm("gen", index == 1 ? Inflections::FORM_SINGULAR : Inflections::FORM_PLURAL);
  }
};

// By the end of the word as it is written, then by the character before it.
using LanguageMap = std::map<std::string, std::map<char32_t, InflectionItem>, std::less<>>;

std::map<Language, LanguageMap>& GenericMap() {
  static std::map<Language, LanguageMap> map;
  return map;
}

// Reads the length of a UTF-8 character from its first byte. A text may be cut short, so callers
// limit the result to what is left.
size_t LengthOfCharacter(char first) {
  auto byte = uint8_t(first);
  return byte < 0x80 ? 1 : byte < 0xE0 ? 2 : byte < 0xF0 ? 3 : 4;
}

// The text mustn't be empty. For "я", the bytes D1 8F, the mask 0x1F leaves 0x11; shifted by 6 and
// joined with 0x0F this gives 0x44F.
char32_t CharacterAt(std::string_view text) {
  size_t length = std::min(LengthOfCharacter(text[0]), text.size());
  char32_t character = length == 1 ? uint8_t(text[0]) : uint8_t(text[0]) & (0x7F >> length);
  for (size_t i = 1; i < length; ++i) character = character << 6 | (uint8_t(text[i]) & 0x3F);
  return character;
}

std::vector<std::string> SplitBases(const std::string& bases) {
  std::vector<std::string> all;
  size_t start = 0;
  for (size_t comma; (comma = bases.find(',', start)) != bases.npos; start = comma + 1) {
    all.push_back(bases.substr(start, comma - start));
  }
  // Text without a comma gives one base, even when it is empty.
  all.push_back(bases.substr(start));
  return all;
}

LanguageMap ReadLanguage(const DbInflections::DbInflectionLang& record) {
  LanguageMap map;
  for (auto& form : record.forms) {
    InflectionItem item;
    item.mode = form.mode;
    for (auto& [kind, ending] : form.forms) {
      if (item.data.try_emplace(std::string(NameOf(kind)), ending).second) continue;
      // A kind given twice stops the loading, as either ending could be meant.
      throw std::invalid_argument(fmt::format("the forms of \"{}\" have two {}", form.base, NameOf(kind)));
    }
    for (auto& base : SplitBases(form.base)) {
      // Bases of one record share their forms, but each falls back on its own spelling.
      item.def = base;
      auto& variants = map[base];
      if (form.prefix.empty()) variants[AnyCharacter] = item;
      // The prefix is a set of single characters, not a string to match whole: "кг" makes one
      // variant for "к" and one for "г".
      for (std::string_view rest = form.prefix; !rest.empty(); rest.remove_prefix(std::min(LengthOfCharacter(rest[0]), rest.size()))) {
        variants[CharacterAt(rest)] = item;
      }
    }
  }
  return map;
}

const InflectionItem* FindItem(Language language, std::string_view base, char32_t before) {
  auto& map = GenericMap()[language];
  auto variants = map.find(base);
  if (variants == map.end()) return nullptr;
  auto item = variants->second.find(before);
  // A variant for this very character goes before the general one.
  if (item == variants->second.end()) item = variants->second.find(AnyCharacter);
  return item == variants->second.end() ? nullptr : &item->second;
}

}  // namespace

void Inflections::DbInitialized() {
  // Replaces the whole map of a language, so pointers from FindItem mustn't be kept.
  for (auto& [language, record] : db.inflections) GenericMap()[Language(language)] = ReadLanguage(record);
}

std::string Inflections::InflectExpression(std::string_view expression, std::string_view inf, std::string_view mode, int russianForm) {
  std::string result;
  if (expression.find('{') == expression.npos) return result = expression;

  Language language = Localization::CurrentLanguage();
  bool isRussianCount = russianForm != -1 && language == Language::Russian;
  while (!expression.empty()) {
    size_t length = std::min(LengthOfCharacter(expression[0]), expression.size());
    std::string_view before = expression.substr(0, length);
    std::string_view rest = expression.substr(length);
    result += before;
    expression = rest;

    // A mark counts only directly after a character other than a line break. In "кни{га}" the base
    // is "га" and the character before it "и".
    if (before == "\n" || !rest.starts_with('{')) continue;
    size_t end = rest.find_first_of("}\n");
    // A brace that isn't closed on its own line stays in the result as plain text.
    if (end == rest.npos || rest[end] == '\n') continue;
    std::string_view base = rest.substr(1, end - 1);
    expression = rest.substr(end + 1);
    // In Longlish the mark is dropped without any ending.
    if (language != Language::Longlish) {
      auto* item = FindItem(language, base, CharacterAt(before));
      if (!item) result += base;
      else result += isRussianCount ? item->GetRussianForm(russianForm) : item->GetForm(inf, mode);
    }
  }
  return result;
}

std::string Inflections::InflectExpressionByTag(const std::string& tag, std::string_view inf, std::string_view mode, int russianForm) {
  return InflectExpression(Localization::Loc(tag), inf, mode, russianForm);
}
