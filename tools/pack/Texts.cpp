#include "tools/pack/Texts.h"

#include <algorithm>
#include <cstdio>

namespace {

// Letters, of which those of East Asia are twice as wide.
size_t WidthOf(const std::string& text) {
  constexpr unsigned char inside = 0x80, eastAsian = 0xe3;
  size_t width = 0;
  for (unsigned char c : text) width += (c & 0xc0) == inside ? 0 : c >= eastAsian ? 2 : 1;
  return width;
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
          if (!key.starts_with("#") || hasLowerCase) blame("should begin with # and have upper-case letters");
          else if (!value.As<std::string>()) blame("has no text");
          else if (!tables[language].emplace(key, *value.As<std::string>()).second) blame("has a text already");
          else if (language > 0 && !Has(key)) blame("has no English text");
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

void Texts::PrintGaps() const {
  for (size_t language = 1; language < std::size(Languages); ++language) {
    size_t gaps = tables[0].size() - tables[language].size();
    if (gaps) std::printf("%s lacks %zu texts and shows them in English\n", Languages[language], gaps);
  }
}
