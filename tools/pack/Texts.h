#pragma once
#include <map>

#include "tools/pack/Sources.h"

// The texts of all languages, as their writers keep them: each key with its text in English, German, Russian and Japanese, side by
// side. One text alone stands for all of them.
//
//   "#OK": ["OK", "OK", "ОК", "OK"],
//   "#X_OF_Y": "[x]/[y]"
class Texts {
 public:
  static constexpr const char* Languages[] = {"English", "German", "Russian", "Japanese"};

  Texts(const fs::path& folder, Mistakes& mistakes);

  bool Has(const std::string& key) const { return texts.contains(key); }
  std::string Table(size_t language) const;  // as JSON

 private:
  std::map<std::string, std::vector<std::string>> texts;
};
