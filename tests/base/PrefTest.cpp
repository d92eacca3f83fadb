/*
 * Stores values under a single key and checks both the text in Preferences and the value read back
 * from it. The fixture deletes the key after each test and counts all log lines, whatever their
 * kind.
 */
#include "game/base/Pref.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

struct Offer {
  int id = 0;
  std::string name;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("name", name);
  }
};

class PrefTest : public testing::Test, public Living {
 protected:
  PrefTest() {
    Log::OnLine().On(this, [this](const LogLine&) { ++reports; });
  }
  ~PrefTest() override { Preferences::Delete("key"); }
  int reports = 0;
};

template <class T>
void ExpectKept(T value, const std::string& text) {
  // One object writes and another reads, so the value has to come from the stored text.
  OptionalPref<T>("key").Set(value);
  EXPECT_EQ(Preferences::Get("key"), text);
  EXPECT_EQ(OptionalPref<T>("key").Get(), value);
}

TEST_F(PrefTest, KeepsValuesAsText) {
  ExpectKept(7, "7");
  ExpectKept(true, "True");
  // The shortest text that gives the same float, not its longer decimal expansion.
  ExpectKept(2.1f, "2.1");
  // Strings are stored as they are, without JSON quotes or escapes.
  ExpectKept(std::string("a \"b\""), "a \"b\"");
  ExpectKept(Moment(1700000000s), "2023-11-14T22:13:20Z");
  ExpectKept(std::vector<int>{1, 2}, "[1,2]");
}

TEST_F(PrefTest, DefaultIsNeverWritten) {
  Pref<int> pref("key", 5);
  EXPECT_EQ(pref, 5);
  // Reading the default must leave the key absent; a stored 7 then wins over the default 5.
  EXPECT_FALSE(Preferences::Has("key"));
  pref.Set(7);
  EXPECT_EQ(Pref<int>("key", 5), 7);
}

TEST_F(PrefTest, AbsentOptionalThrowsAndNamesTheKey) {
  OptionalPref<int> pref("key");
  EXPECT_FALSE(pref.HasValue());
  try {
    pref.Get();
    FAIL();
  } catch (const std::exception& error) {
    EXPECT_STREQ(error.what(), "PlayerPrefStorable(key): no value");
  }
  pref.Set(1);
  pref.Delete();
  EXPECT_FALSE(pref.HasValue());
}

TEST_F(PrefTest, UnreadableValueIsReportedOnceAndCountsAsAbsent) {
  // Cut off in the middle and with text where a number belongs. The second HasValue() answers the
  // same without another report.
  Preferences::Set("key", "{\"id\": \"x\"");
  OptionalPref<Offer> pref("key");
  EXPECT_FALSE(pref.HasValue());
  EXPECT_FALSE(pref.HasValue());
  EXPECT_EQ(reports, 1);
}

TEST_F(PrefTest, ObservableTellsOfNewValues) {
  ObservablePref<bool> pref("key", false);
  std::string heard;
  pref.Changes().On(this, [&](bool value) { heard += value ? "1" : "0"; });
  pref.Set(true);
  pref.Set(false);
  // The initial false isn't told at subscription, just the two values that were set.
  EXPECT_EQ(heard, "10");
}

}  // namespace
