/*
 * Checks that AudioList never plays a clip twice running and gives volumes as fractions.
 */
#include <gtest/gtest.h>

#include "game/assets/AudioList.h"

namespace {

TEST(AudioList, PlaysNoClipTwiceInARow) {
  AudioList list;
  list.AddSound("one", 50);
  list.AddSound("two", 100);
  list.UpdateEnabledList();
  std::string played;
  for (int i = 0; i < 5; ++i) played += list.GetRandomSoundName() + " ";
  // Two clips leave only strict alternation. Below, a volume of 50 comes back as 0.5, an unknown
  // name as 0.
  EXPECT_EQ(played, "two one two one two ");
  EXPECT_EQ(list.GetVolume("one"), 0.5f);
  EXPECT_EQ(list.GetVolume("three"), 0);

  list.AddSound("three", 100);
  list.UpdateEnabledList();
  std::string last = "one";  // is skipped once
  for (int i = 0; i < 100; ++i) {
    std::string next = list.GetRandomSoundName();
    EXPECT_NE(next, last);
    last = next;
  }
  EXPECT_EQ(AudioList().GetRandomSoundName(), "");
}

}  // namespace
