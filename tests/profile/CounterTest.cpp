/*
 * Checks how a currency counter rolls towards a new amount and what the colour matrices contain.
 * The counter tests build a scene object with a label and a counter, drive it with hand-made
 * frames of 0.01 seconds, and destroy it before the next case.
 */
#include <gtest/gtest.h>

#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/ColorMatrixUtils.h"

namespace {

TEST(ChangingCounter, RollsDigitByDigit) {
  struct Case {
    int from, to;
    double seconds;
    const char* shown;
  };
  for (auto [from, to, seconds, shown] : {
           Case{8, 12, 2.1, "8 9 10 11 12 done"},
           {10, 9, 1, "10 9 done"},  // never past its goal
           {7, 7, 0.1, "7 done"},
           {-5, 3, 0.1, "3 done"},
       }) {
    SceneObject& object = World::Add("Counter");
    object.Add<Label>();
    auto& counter = object.Add<ChangingCounter>();
    counter.Init(from);
    std::string story;
    // No case starts from this number, so the first look always writes down what is shown.
    int last = INT32_MIN;
    auto look = [&] {
      if (counter.Shown() != last) story += std::to_string(last = counter.Shown()) + " ";
    };
    // Looks once more before writing "done", so the last number stands in front of it even if the
    // counter completes in the middle of a frame.
    counter.OnCompleted.On(&counter, [&] { look(), story += "done"; });
    // A negative start isn't written down: from -5 the story has to begin with the goal, "3 done".
    if (from >= 0) look();
    counter.ChangeTo(to);
    for (double time = 0; time < seconds; time += 0.01) {
      Frame::Step(0.01);
      look();
    }
    EXPECT_EQ(story, shown) << from << " to " << to;
    object.DestroyNow();
  }
}

TEST(ChangingCounter, EndsOnItsTargetFromAnywhere) {
  for (auto [from, to] : {std::pair(0, 1000), {12'450, 12'999}, {999'999, 1'000'000}, {1'000'000, 1}, {50, 1'234'567}}) {
    SceneObject& object = World::Add("Counter");
    object.Add<Label>();
    auto& counter = object.Add<ChangingCounter>();
    counter.Init(from);
    counter.ChangeTo(to);
    // Twelve seconds in all, whatever the distance.
    for (int i = 0; i < 1200; ++i) Frame::Step(0.01);
    EXPECT_EQ(counter.Shown(), to) << from;
    object.DestroyNow();
  }
}

TEST(ColorMatrix, HasTheStandardWeights) {
  // How much of red, green and blue each matrix puts into red; and into alpha.
  struct Case {
    const char* name;
    Matrix matrix;
    Vector3 red;
    float alpha;
  };
  for (auto& [name, matrix, red, alpha] : {
           Case{"saturated", ColorMatrixUtils::MakeSaturationMatrix(1), {1, 0, 0}, 1},
           {"gray", ColorMatrixUtils::MakeSaturationMatrix(0), {0.213f, 0.715f, 0.072f}, 1},
           {"half the contrast", ColorMatrixUtils::MakeContrastMatrix(0.5f), {0.5f, 0, 0}, 0.5f},
           {"no turn", ColorMatrixUtils::MakeHueMatrix(0), {1, 0, 0}, 1},
           {"half a turn", ColorMatrixUtils::MakeHueMatrix(180), {-0.574f, 1.43f, 0.144f}, 1},
       }) {
    // The first index is the source channel, the second the one it goes into. Half a turn gives
    // twice the gray weights, less one for red itself: 2 * 0.213 - 1 = -0.574, 2 * 0.715 = 1.43, 2
    // * 0.072 = 0.144.
    for (int from = 0; from < 3; ++from) EXPECT_NEAR(matrix[from][0], red[from], 1e-4) << name;
    EXPECT_NEAR(matrix[3][3], alpha, 1e-6) << name;
  }
}

}  // namespace
