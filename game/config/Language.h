#pragma once
#include "engine/base/Describe.h"

// Each language table carries one of these names. Longlish is for developers: texts as long as they may get.
enum class Language {
  English,
  French,
  German,
  Russian,
  Spanish,
  Italian,
  Portuguese,
  Turkish,
  Arabic,
  Chinese,
  Japanese,
  Korean,
  Longlish,
  ChineseTraditional
};
constexpr auto NamesOf(Language) {
  using enum Language;
  return Names<Language>({{"English", English},
                          {"French", French},
                          {"German", German},
                          {"Russian", Russian},
                          {"Spanish", Spanish},
                          {"Italian", Italian},
                          {"Portuguese", Portuguese},
                          {"Turkish", Turkish},
                          {"Arabic", Arabic},
                          {"Chinese", Chinese},
                          {"Japanese", Japanese},
                          {"Korean", Korean},
                          {"Longlish", Longlish},
                          {"ChineseTraditional", ChineseTraditional}});
}

// Written without blanks between the words, so that a line may break anywhere.
constexpr bool HasNoSpaces(Language language) {
  using enum Language;
  return language == Chinese || language == Japanese || language == Korean || language == ChineseTraditional;
}
