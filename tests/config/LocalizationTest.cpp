/*
 * Checks how texts are found by key, filled with parameters, inflected and chosen by language, and
 * how listed words are removed from names. The fixture loads the config tables, which the names of
 * items and entities draw on, and then sets a small English table. Language, texts and the saved
 * preference are global, so the fixture puts them back after each test. Setting a table also makes
 * its language the current one, which decides the rules of inflection.
 */
#include <gtest/gtest.h>

#include "engine/files/Bundle.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "game/assets/BuiltInResources.h"
#include "game/config/ChinaStopList.h"
#include "game/config/ConfigsException.h"
#include "game/config/ContentLoaders.h"
#include "game/config/DataBaseController.h"
#include "game/config/Inflections.h"
#include "game/config/Localization.h"

namespace {

class Texts : public testing::Test {
 protected:
  Texts() {
    SourceContentLoader loader("tests/config/tables");
    DataBaseController::Instance().Clear();
    DataBaseController::Instance().Load(loader);
    Use(Language::English, table);
  }
  ~Texts() override {
    // Tests may end in another language or with a saved one, and whatever runs next in this
    // process would inherit it.
    Use(Language::English, table);
    Preferences::Delete(Localization::SAVE_LANG_KEY);
  }

  static void Use(Language language, const std::string& texts) {
    // The texts are wrapped in an object whose key is the name of the language, because SetTable
    // refuses a table without that key.
    Localization::SetTable(language, Json::Parse("{\"" + std::string(NameOf(language)) + "\": " + texts + "}"));
  }

  // The initializer of a member runs before the constructor's body, so Use can already read the
  // table there. Several entries are odd on purpose: #HEN and #EGG point at each other, #NUMBER is
  // no string and #TO_NOWHERE leads to a key that isn't there.
  const std::string table = R"({
    "#SHOP": "Shop", "#SHOP_MOBILE": "Small shop", "#TO_SHOP": "#SHOP", "#TO_NOWHERE": "#NOWHERE",
    "#HEN": "#EGG", "#EGG": "#HEN", "#LINES": "one<br>two", "#SIGN": "#", "#NUMBER": 7,
    "#CHERRY": "cherr{y}", "#BUS": "bus{}", "#BUSY": "busy", "#HELLO": "Hello [name]!", "#OPEN": "open [hours|# hour|# hours][x]",
    "#OBJECT_COUNT": "[count] [object|count]", "#CONSUME_9": "car{}", "#DECOR_1042": "sign{}", "#BUILDING_45": "factor{y}",
    "#MONTH_2": "February", "#TILL_DATE": "until [day] [month]"})";
};

TEST_F(Texts, AreFoundByTheirKeys) {
  // The mobile variant is tried first and case doesn't matter, so #shop finds "Small shop".
  // #LINES_MOBILE has no entry and falls back on #LINES. The circle of #HEN and #EGG ends with the
  // key itself. A key without a usable text comes back between exclamation marks, and places
  // without parameters vanish, as in "open ".
  const std::pair<std::string, std::string> cases[] = {
      {"#SHOP", "Small shop"},
      {"#shop", "Small shop"},
      {"#SHOP_MOBILE", "Small shop"},
      {"#LINES_MOBILE", "one\ntwo"},
      {"#TO_SHOP", "Shop"},  // the mobile variant counts only for the first key
      {"#HEN", "#HEN"},
      {"#nothing", "!nothing!"},
      {"#TO_NOWHERE", "!TO_NOWHERE!"},
      {"#SIGN", "#"},
      {"#NUMBER", "!NUMBER!"},
      {"17", "17"},
      {" the #SHOP is open! ", "the Small shop is open!"},
      {"#OPEN", "open "},
      {"#CHERRY", "cherry"},
      {"#BUS, #BUSY", "bus, busy"},  // one key begins like the other
  };
  for (auto& [key, text] : cases) EXPECT_EQ(Localization::Loc(key), text) << key;
}

TEST_F(Texts, TakeParameters) {
  Json::Object named;
  named["name"] = "#SHOP";
  // A parameter that is itself a key is looked up before it fills the place.
  EXPECT_EQ(Localization::LocEx("#HELLO", named), "Hello Small shop!");
  EXPECT_EQ(Localization::LocEx("#HELLO", "Anna"), "Hello Anna!");
  // The class carries the form along with the key, so "cherr{y}" arrives as "cherries".
  EXPECT_EQ(Localization::LocEx("#HELLO", Localization::InflectionClass{"#CHERRY", "main", "plural"}), "Hello cherries!");
  EXPECT_EQ(Localization::LocEx("#OPEN", Json::Parse(R"({"hours": 3})")), "open 3 hours");
  EXPECT_EQ(Localization::LocEx("", Json::Parse(R"({"#SHOP": 1, "#HELLO": "Bob"})")), "");
  // Parameters whose names are keys become texts themselves, joined by a blank: "Small shop" and
  // "Hello Bob!". Together they fill [name], and the outer text adds the second exclamation mark.
  EXPECT_EQ(Localization::LocEx("#HELLO", Json::Parse(R"({"#SHOP": 1, "#HELLO": "Bob"})")), "Hello Small shop Hello Bob!!");

  // The name holds a key, an ending, a place and a separator at once, and each would change if
  // typed text were treated like a template.
  std::string name = "#SHOP{y}[x]|";
  EXPECT_EQ(Localization::LocEx("#HELLO", Localization::Typed(name)), "Hello " + name + "!");  // what a player typed stays
  // An invisible word joiner after the bracket keeps the typed text from being read as a tag.
  EXPECT_EQ(Localization::LocEx("#HELLO", Localization::Typed("<b>")), "Hello <\u2060b>!");
  Json::Object greeting;
  greeting["#HELLO"] = Localization::Typed("[x]");
  // The typed text must survive two rounds of filling, first in the inner greeting and then in the
  // outer one.
  EXPECT_EQ(Localization::LocEx("#HELLO", greeting), "Hello Hello [x]!!");
}

TEST_F(Texts, NameWhatIsInTheGame) {
  // #OBJECT_COUNT puts the number first and gives the name the form for that number, so "car{}"
  // becomes "cars".
  EXPECT_EQ(Localization::LocItem(9, 3), "3 cars");
  EXPECT_EQ(Localization::GetEntityNameTag(2001), "#ROAD_2001");
  EXPECT_EQ(Localization::GetEntityNameTag(3008), "#MAPOBJECT_3008");
  EXPECT_EQ(Localization::GetResourceLoc(ItemResourceType(9), 1), "car");
  // Zero takes the plural, like the numbers above one.
  EXPECT_EQ(Localization::GetResourceLoc(ItemResourceType(9), 0), "cars");
  EXPECT_EQ(Localization::GetResourceLoc(ItemResourceType(7), 1), "factory");  // the item stands for a building
  EXPECT_EQ(Localization::GetTillDate(Moment(std::chrono::sys_days(std::chrono::year(2024) / 2 / 14) + std::chrono::hours(12))),
            "until 14 February");
}

TEST_F(Texts, WordsTakeTheirForms) {
  struct Case {
    Language language;
    std::string text, inf, mode;
    int russianForm;
    std::string result;
  };
  // With a russianForm of -1, inf and mode choose the form, while 0, 1 and 2 are the Russian forms
  // for one, few and many. Empty braces take an ending that suits the stem: "buses" but "cars". In
  // "a{x}{y}" only the first braces of the word are resolved, and braces that open the whole text
  // stay as they are.
  const Case cases[] = {
      {Language::English, "cherr{y}", "main", "plural", -1, "cherries"},
      {Language::English, "cherr{y}", "main", "singular", -1, "cherry"},
      {Language::English, "bus{} box{} car{}", "acc", "plural", -1, "buses boxes cars"},
      {Language::English, "a{x}{y} {y}", "main", "plural", -1, "ax{y} ies"},
      {Language::English, "{y}", "main", "plural", -1, "{y}"},
      {Language::German, "cherr{y}", "main", "plural", 1, "cherry"},
      {Language::Longlish, "cherr{y}", "main", "plural", -1, "cherr"},
      {Language::Russian, "машин{а}", "", "", 0, "машина"},
      {Language::Russian, "машин{а}", "", "", 1, "машины"},
      {Language::Russian, "машин{а}", "", "", 2, "машин"},
      {Language::Russian, "машин{а}", "acc", "singular", -1, "машину"},
      {Language::Russian, "нов{ый}", "", "", 0, "новый"},
      {Language::Russian, "нов{ый}", "", "", 1, "новых"},
      {Language::Russian, "нов{ый}", "gen", "plural", 2, "новых"},
  };
  for (auto& test : cases) {
    // An empty table is enough, since only the current language matters to the inflection.
    Use(test.language, "{}");
    EXPECT_EQ(Inflections::InflectExpression(test.text, test.inf, test.mode, test.russianForm), test.result);
  }
}

TEST_F(Texts, ABrokenTableChangesNothing) {
  // The first table lacks the German key and the second has a list where an object belongs. Both
  // must be refused before the language or the texts change.
  EXPECT_THROW(Localization::SetTable(Language::German, Json::Parse(R"({"English": {}})")), ConfigsException);
  EXPECT_THROW(Localization::SetTable(Language::German, Json::Parse(R"({"German": []})")), ConfigsException);
  EXPECT_EQ(Localization::CurrentLanguage().Value(), Language::English);
  EXPECT_EQ(Localization::Loc("#SHOP"), "Small shop");
}

TEST_F(Texts, BeginInTheLanguageOfPlayerOrDevice) {
  struct Case {
    std::string stored, device;
    Language language;
  };
  // A stored number goes before the device: 3 gives Russian on a German device, and 7 and 8 give
  // English. 99 is ignored and the device decides. Of the Chinese locales only zh_CN gives the
  // simplified script, and a language without texts, such as Swedish, becomes English.
  const Case cases[] = {
      {"", "de_DE.UTF-8", Language::German},       {"", "pt_BR.UTF-8", Language::Portuguese}, {"", "zh_CN.UTF-8", Language::Chinese},
      {"", "zh_TW", Language::ChineseTraditional}, {"", "zh", Language::ChineseTraditional},  {"", "sv_SE", Language::English},
      {"3", "de_DE", Language::Russian},           {"7", "de_DE", Language::English},         {"8", "de_DE", Language::English},
      {"99", "ja_JP", Language::Japanese},
  };
  // A LANGUAGE set on the machine could otherwise compete with LANG.
  unsetenv("LANGUAGE");
  for (auto& test : cases) {
    setenv("LANG", test.device.c_str(), 1);
    Preferences::Delete(Localization::SAVE_LANG_KEY);
    if (!test.stored.empty()) Preferences::Set(Localization::SAVE_LANG_KEY, test.stored);
    EXPECT_EQ(Localization::GetUserLanguage(), test.language) << test.stored << test.device;
  }

  // The process id keeps test runs at the same time from sharing the file.
  auto file = std::filesystem::temp_directory_path() / ("brimstead_texts_test_" + std::to_string(getpid()));
  Files::Write(file,
               Bundle::Write({{"assets/resources/localization/lang_english.json", R"({"English": {"#LOADER_LOADING": "Loading"}})"}}));
  BuiltInResources::Open(file.string());
  std::filesystem::remove(file);
  // Start finds what the last case left behind, a stored 99 and a Japanese LANG, so the order of
  // the cases matters here.
  Localization::Start();  // Japanese has no table of its own yet, so the texts are English
  EXPECT_EQ(Localization::CurrentLanguage().Value(), Language::Japanese);
  EXPECT_EQ(Localization::Loc("#LOADER_LOADING"), "Loading");
}

TEST(ForbiddenNames, LoseTheLongestPartsFirst) {
  ChinaStopList list;
  // Line ends of both kinds and empty lines are accepted. The longest entries must go first: if
  // "bad" went before "badly", "xbadlyx" would leave "xlyx".
  list.MakeStopList("bad\r\nbadly\nvery rude\n\nrude");
  EXPECT_EQ(list.RemoveListed("a very rude man"), "a  man");
  EXPECT_EQ(list.RemoveListed("very  rude"), "very  ");  // no phrase, with two blanks, but a word
  EXPECT_EQ(list.RemoveListed("xbadlyx"), "xx");
  EXPECT_EQ(list.GetClearString("bad"), "bad");  // elsewhere everything stays
}

}  // namespace
