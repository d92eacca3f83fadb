/*
 * Checks FormatString: how places in brackets take values from a JSON object or from one simple
 * value, and how a number picks among word forms. The current language matters for the forms, so
 * the test that changes it sets English again.
 */
#include <gtest/gtest.h>

#include "game/config/Localization.h"
#include "game/config/TextTemplate.h"

namespace {

Json Object(const char* text) { return Json::Parse(text); }

TEST(TextTemplateTest, FillsPlaces) {
  const Json counts = Object(R"({"count": 21, "none": 0, "debt": -3, "minus": -1, "one": 1, "many": 11, "name": "Ann", "flag": true,
                                 "exact": 2.5, "nothing": null})");
  // With two forms only 1 takes the first. With three, 21 takes the first, 11 the third and -3 the
  // second. A fourth serves zero and below, so -3 gives "d", and five forms leave the bare number.
  // Escapes are resolved before places: "[\(]name[\)]" becomes "[name]" and then "Ann".
  struct {
    const char *data, *expected;
  } cases[] = {
      {"plain", "plain"},
      {"[count|# coin|# coins] [one|# coin|# coins]", "21 coins 1 coin"},
      {"[none|# coin|# coins], [minus|# coin|# coins]", "0 coins, -1 coins"},
      {"[count|#a|#b|#c][many|#a|#b|#c][debt|#a|#b|#c]", "21a11c-3b"},
      {"[none|a|b|c|none left][debt|a|b|c|d][one|a|b|c|d]", "none leftda"},
      {"[count|a|b|c|d|e]", "21"},
      {"[name] has [count][\\n]", "Ann has 21\n"},
      {"[\\(]name[\\)][\\-][\\=]", "Ann|#"},
      {"[flag] [missing][nothing][exact].", "1 ."},
      {"no ] place [ here", "no ] place [ here"},
  };
  for (auto& [data, expected] : cases) EXPECT_EQ(FormatString(data, counts, false), expected) << data;

  EXPECT_EQ(FormatString("[a] and [b|# x|# y]", 7, true), "7 and 7 y") << "a simple value serves every place";
  EXPECT_EQ(FormatString("[a]", 2.1f, true), "3") << "a float counts as the next whole number";
  // A double with a fraction gives nothing, unlike the float above.
  EXPECT_EQ(FormatString("[a]", 2.1, true), "");
}

TEST(TextTemplateTest, HostileParametersEnd) {
  // Inserted values aren't searched for places again, otherwise a name containing [name] would
  // never end.
  EXPECT_EQ(FormatString("Hi [name]", Object(R"({"name": "a[name]"})"), false), "Hi a[name]");
  EXPECT_EQ(FormatString("Hi [name]", Object(R"({"name": "[name][name]"})"), false), "Hi [name][name]");
}

TEST(TextTemplateTest, JapaneseCountsWithoutPlural) {
  Localization::SetTable(Language::Japanese, Object(R"({"Japanese": {}})"));
  EXPECT_EQ(FormatString("[count|# item|# items]", 1, true), "1 items");
  Localization::SetTable(Language::English, Object(R"({"English": {}})"));
}

}  // namespace
