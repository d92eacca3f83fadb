/*
 * Checks that PlayedThrough() waits for a triggered state to run to its end, whether the door then
 * stays in it or leaves by itself.
 */
#include "game/base/AnimationWaits.h"

#include <gtest/gtest.h>

#include "engine/scene/Frame.h"
#include "engine/scene/World.h"

// A door that opens for a second. It may stay open or close by itself.
TEST(AnimationWaits, EndWithTheStateEvenIfItLeavesByItself) {
  constexpr auto states = R"({"states": [{"name": "Closed", "seconds": 1, "loops": true}, {"name": "Open", "seconds": 1}], "transitions": [
      {"from": "Closed", "to": "Open", "when": ["Open"]})";
  // The JSON above is left open; the first ending just closes it, the second adds a way back to
  // "Closed".
  for (std::string end : {"]}", R"(, {"from": "Open", "to": "Closed", "atEnd": true}]})"}) {
    auto& object = World::Add("Door");
    auto& door = object.Add<AnimationStates>();
    AnimationGraph::Shared graph;
    ReadJson(Json::Parse(states + end), graph);
    door.SetGraph(graph.graph);
    RoutineHost host;
    Running played = host.Start(PlayedThrough(&door));
    // Two seconds pass, two loops of "Closed", which must not count as played.
    for (int frame = 0; frame < 20; ++frame) Frame::Step(0.1);
    EXPECT_FALSE(played.IsOver()) << "nothing has been triggered";
    door.SetTrigger("Open");
    for (int frame = 0; frame < 9; ++frame) Frame::Step(0.1);
    EXPECT_FALSE(played.IsOver()) << end;
    // Now 1.4 seconds after the trigger: in the second round the door has already left "Open".
    for (int frame = 0; frame < 5; ++frame) Frame::Step(0.1);
    EXPECT_TRUE(played.IsOver()) << end;
    object.DestroyNow();
  }
}
