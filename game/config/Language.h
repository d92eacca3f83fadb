#pragma once
#include "engine/base/Describe.h"

enum class Language {
  English, French, German, Russian, Spanish, Italian, Portuguese, Turkish, Arabic, Chinese, Japanese, Korean, Longlish,
  ChineseTraditional
};

constexpr auto NamesOf(Language) {
  using enum Language;
  return Names<Language>({{"English", English}, {"French", French}, {"German", German}, {"Russian", Russian},
                          {"Spanish", Spanish}, {"Italian", Italian}, {"Portuguese", Portuguese}, {"Turkish", Turkish},
                          {"Arabic", Arabic}, {"Chinese", Chinese}, {"Japanese", Japanese}, {"Korean", Korean},
                          {"Longlish", Longlish}, {"ChineseTraditional", ChineseTraditional}});
}
