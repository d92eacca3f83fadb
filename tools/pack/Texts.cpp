/*
 * Reads the texts of each language from JSON files, checks their keys and gives out one full table
 * per language. The constructor fills a map for each language, English before the others because
 * their keys are checked against it, and then makes Longlish from the widest texts. Table fills
 * the gaps of a language from English, while CheckUse looks for the English keys among the words
 * of the files it is given.
 */
#include "tools/pack/Texts.h"

#include <algorithm>
#include <cstdio>

namespace {

// Letters, of which those of East Asia are twice as wide.
size_t WidthOf(const std::string& text) {
  constexpr unsigned char inside = 0x80, eastAsian = 0xe3;
  size_t width = 0;
  // Bytes of the form 10xxxxxx continue a UTF-8 letter and add nothing, and a first byte from 0xe3
  // up adds two. So "é" (c3 a9) is 1 wide and "あ" (e3 81 82) is 2.
  for (unsigned char c : text) width += (c & 0xc0) == inside ? 0 : c >= eastAsian ? 2 : 1;
  return width;
}

bool IsOfKeys(char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'; }

// What a key is made of in these files: whole keys, "QUEST_" that a number follows, and "_VALUE" behind a name.
std::set<std::string> WordsIn(const std::vector<fs::path>& files) {
  std::set<std::string> words;
  for (auto& file : files) {
    std::string text = ReadFile(file);
    for (auto from = text.begin(); from != text.end();) {
      from = std::find_if(from, text.end(), IsOfKeys);
      auto to = std::find_if_not(from, text.end(), IsOfKeys);
      bool isWhole = from != to && *from != '_' && to[-1] != '_';
      // A run with an underscore at either end is taken only right behind # or a quote, where a
      // key or a piece of one begins.
      bool isPart = from != to && !isWhole && from != text.begin() && (from[-1] == '#' || from[-1] == '"');
      if (isWhole || isPart) words.emplace(from, to);
      from = to;
    }
  }
  return words;
}

}  // namespace

Texts::Texts(const std::vector<fs::path>& folders, Mistakes& mistakes) {
  for (auto& folder : folders) {
    for (size_t language = 0; language < std::size(Languages); ++language) {
      for (auto& file : FilesIn(folder / Languages[language])) {
        Json json = ReadJsonFile(file, mistakes);
        auto* object = json.As<Json::Object>();
        if (!object) continue;
        for (auto& [key, value] : *object) {
          auto blame = [&](const std::string& what) { mistakes.Add(file, key + " " + what, "\"" + key + "\""); };
          bool hasLowerCase = std::any_of(key.begin(), key.end(), [](char c) { return c >= 'a' && c <= 'z'; });
          // The order of these tests matters: emplace stores the text while it tests, so a key of
          // the wrong form or without text never gets in, and a second text for a key leaves the
          // first in place.
          if (!key.starts_with("#") || hasLowerCase) blame("should begin with # and have upper-case letters");
          else if (!value.As<std::string>()) blame("has no text");
          else if (!tables[language].emplace(key, *value.As<std::string>()).second) blame("has a text already");
          else if (language > 0 && !Has(key)) blame("has no English text");
          else if (language == 0) files[key] = file;
        }
      }
    }
  }
  MakeLonglish();
}

void Texts::MakeLonglish() {
  auto& longest = tables[std::size(Languages) - 1] = tables[0];
  for (auto& table : tables) {
    for (auto& [key, text] : table) {
      bool hasWordForms = text.find('{') != text.npos;  // of its own language
      // Equal widths keep the earlier text. "Play" (4) gives way to "Spielen" (7), which a
      // Japanese text of three letters (6) doesn't replace.
      if (!hasWordForms && WidthOf(text) > WidthOf(longest[key])) longest[key] = text;
    }
  }
}

std::string Texts::Table(size_t language) const {
  Json::Object table, whole;
  for (auto& [key, english] : tables[0]) {
    auto own = tables[language].find(key);
    table[key] = own == tables[language].end() ? english : own->second;
  }
  whole[Languages[language]] = std::move(table);
  return Json(std::move(whole)).Write();
}

void Texts::CheckUse(const std::vector<fs::path>& users, Mistakes& mistakes) const {
  auto words = WordsIn(users);
  for (auto& [key, file] : files) {
    // The stem drops a number at the end: "#RULES_12" has the name "RULES_12" and the stem
    // "RULES", so code that names "RULES" and appends the step counts as a user.
    std::string name = key.substr(1), stem = name.substr(0, name.find_last_not_of("_0123456789") + 1);
    auto isPart = [&name](const std::string& word) {
      bool isOpenInFront = word.front() == '_', isOpenBehind = word.back() == '_';
      // "QUEST_" has to begin the name, so its first place is sought; "_VALUE" has to end it, so
      // its last. A word open at both ends may stand anywhere.
      size_t place = isOpenBehind ? name.find(word) : name.rfind(word);
      bool isThere = place != name.npos && word.size() > 1 && (isOpenInFront || isOpenBehind);
      return isThere && (isOpenInFront || place == 0) && (isOpenBehind || place + word.size() == name.size());
    };
    if (!words.contains(name) && !words.contains(stem) && std::ranges::none_of(words, isPart))
      mistakes.Add(file, "nobody shows " + key, "\"" + key + "\"");
  }
}

void Texts::PrintGaps() const {
  for (size_t language = 1; language < std::size(Languages); ++language) {
    // The sizes are unsigned, so no language may have a key that English lacks. The constructor
    // reports such keys as mistakes, and this should run only when there are none.
    size_t gaps = tables[0].size() - tables[language].size();
    if (gaps) std::printf("%s lacks %zu texts and shows them in English\n", Languages[language], gaps);
  }
}
