/*
 * Stores inflected word forms per language, so that a text can use a word in the form its sentence
 * needs. The visitor goes from inflections to a language, from there to its form entries, and in
 * each entry to the texts chosen by DbForm. Languages and forms are enums whose NamesOf tables
 * give them their config names, and Choices takes those enums as its first parameter.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbInflections {
  static constexpr ConfigFile configFile{"inflections.xml", "inflections"};

  // The values of `Language`. Traditional Chinese has no element.
  enum class DbLanguage {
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
    Longlish
  };
  // The argument is there for its type: argument-dependent lookup finds this friend from a
  // DbLanguage value, while ordinary name lookup does not. A new enumerator needs its own row
  // here, or it has no name.
  friend constexpr auto NamesOf(DbLanguage) {
    using enum DbLanguage;
    return Names<DbLanguage>({{"English", English},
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
                              {"Longlish", Longlish}});
  }

  enum class DbForm { acc_plural, acc_singular, main_singular, main_plural, gen_singular, gen_plural };
  friend constexpr auto NamesOf(DbForm) {
    using enum DbForm;
    return Names<DbForm>({{"acc_plural", acc_plural},
                          {"acc_singular", acc_singular},
                          {"main_singular", main_singular},
                          {"main_plural", main_plural},
                          {"gen_singular", gen_singular},
                          {"gen_plural", gen_plural}});
  }

  enum class DbMode { none, adjective };
  friend constexpr auto NamesOf(DbMode) {
    using enum DbMode;
    return Names<DbMode>({{"none", none}, {"adjective", adjective}});
  }

  struct DbInflectionForm {
    std::string base;
    std::string prefix;
    DbMode mode = DbMode::none;
    Choices<DbForm, std::string> forms;

    template <class Fields>
    void Describe(Fields& f) {
      // base, prefix and mode are attributes of the form element, while the inflected texts sit
      // below it under forms.
      f("base", base, Attribute);
      f("prefix", prefix, Attribute);
      f("mode", mode, Attribute);
      f("forms", forms);
    }
  };

  struct DbInflectionLang {
    std::vector<DbInflectionForm> forms;

    template <class Fields>
    void Describe(Fields& f) {
      f("form", forms, Repeated);
    }
  };

  Choices<DbLanguage, DbInflectionLang> inflections;

  template <class Fields>
  void Describe(Fields& f) {
    f("inflections", inflections);
  }
};
