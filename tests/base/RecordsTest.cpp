/*
 * Checks that a record survives being written to a file and read again, and that comparing floats
 * allows for their size.
 */
#include <gtest/gtest.h>

#include "game/base/Approximately.h"
#include "game/base/SerializableHelper.h"

namespace {

struct Visit {
  std::string city;
  std::vector<int> houses;

  template <class Fields>
  void Describe(Fields& f) {
    f("city", city, Required);
    f("houses", houses);
  }
};

TEST(Records, ComeBackFromTheirFileAsTheyWere) {
  auto file = std::filesystem::path(testing::TempDir()) / ("brimstead-visit-" + std::to_string(getpid()));
  Visit visit{"Brimstead", {1, 2}}, same = visit, other{"Brimstead", {2, 1}}, *none = nullptr;
  // Nothing has been written yet, and a missing file throws instead of giving an empty record.
  EXPECT_THROW(SerializableHelper::Read<Visit>(file), std::runtime_error);
  SerializableHelper::Write(visit, file);
  Visit read = SerializableHelper::Read<Visit>(file);
  EXPECT_TRUE(SerializableHelper::IsEqual(&read, &same));
  EXPECT_FALSE(SerializableHelper::IsEqual(&read, &other));
  // Null equals null and nothing else, so either side may be null.
  EXPECT_FALSE(SerializableHelper::IsEqual(&read, none));
  EXPECT_TRUE(SerializableHelper::IsEqual(none, none));
  // The file holds a record with named fields, which can't be read as a list.
  EXPECT_THROW(SerializableHelper::Read<std::vector<int>>(file), DataError);
  std::filesystem::remove(file);
}

TEST(Records, LargeNumbersMayDifferByMore) {
  EXPECT_TRUE(Approximately(Vector2(1, 1), Vector2(1.0000001f, 1)));
  // Off by 0.5 in a million is accepted, while 0.00001 beside 1 is too much.
  EXPECT_TRUE(Approximately(1e6f, 1e6f + 0.5f));
  EXPECT_FALSE(Approximately(1, 1.00001f));
  EXPECT_FALSE(Approximately(Vector2(0), Vector2(0.001f, 0)));
  EXPECT_TRUE(Approximately(0, 0));
}

}  // namespace
