#pragma once
#include <map>

#include "tools/pack/Sources.h"

// The texts of all languages: one folder a language, with a file for each part of the game. English is the first language:
// what another one lacks is shown in English. Longlish is made of all of them, and shows developers how long each text may get.
class Texts {
 public:
  static constexpr const char* Languages[] = {"English", "German", "Russian", "Japanese", "Longlish"};

  Texts(const std::vector<fs::path>& folders, Mistakes& mistakes);

  bool Has(const std::string& key) const { return tables[0].contains(key); }
  std::string Table(size_t language) const;  // as JSON
  void PrintGaps() const;
  void CheckUse(const std::vector<fs::path>& users, Mistakes& mistakes) const;  // a text that none of these files names is nobody's

 private:
  void MakeLonglish();

  std::map<std::string, std::string> tables[std::size(Languages)];
  std::map<std::string, fs::path> files;  // where the English ones stand
};
