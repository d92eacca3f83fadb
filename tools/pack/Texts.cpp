#include "tools/pack/Texts.h"

#include <algorithm>

Texts::Texts(const fs::path& folder, Mistakes& mistakes) {
  for (auto& file : FilesIn(folder)) {
    Json json = ReadJsonFile(file, mistakes);
    auto* object = json.As<Json::Object>();
    if (!object) continue;
    for (auto& [key, value] : *object) {
      auto blame = [&](const std::string& what) { mistakes.Add(file, key + " " + what, "\"" + key + "\""); };
      std::vector<std::string> row;
      if (auto* one = value.As<std::string>()) row.assign(std::size(Languages), *one);
      if (auto* list = value.As<Json::Array>()) {
        for (auto& text : *list) {
          if (text.As<std::string>()) row.push_back(*text.As<std::string>());
        }
      }
      if (!key.starts_with("#") || std::any_of(key.begin(), key.end(), [](char c) { return c >= 'a' && c <= 'z'; }))
        blame("should begin with # and have upper-case letters");
      if (row.size() != std::size(Languages)) blame("needs a text in English, German, Russian and Japanese");
      else if (!texts.emplace(key, std::move(row)).second) blame("has a text already");
    }
  }
}

std::string Texts::Table(size_t language) const {
  Json::Object table, whole;
  for (auto& [key, row] : texts) table[key] = row[language];
  whole[Languages[language]] = std::move(table);
  return Json(std::move(whole)).Write();
}
