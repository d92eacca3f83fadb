/*
 * Plays an animation graph on an object with one child, Panel, and checks its states, transitions,
 * events, blends and errors. The fixture shows the object, a test sets triggers and values on
 * `states`, and Course lets them take effect by stepping frames of a tenth of a second. Called
 * operations and entered states are added to the shared `story`. Object and states are held as
 * Refs, since an event of the graph may destroy them in the middle of a step.
 */
#include "engine/animate/AnimationStates.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "tests/engine/ui/support/Stage.h"

namespace {

std::string story;

// The graph's events call these operations by name. Close destroys the object from inside the step
// that plays it, so the player has to bear losing its object during a call.
struct Window : Component {
  void OnAppeared() { story += "appeared "; }
  void OnHalf() { story += "half "; }
  void Close() {
    story += "closed ";
    Object().DestroyNow();
  }
};
// Hears only of the state named in its `state` field, here Idle, so entering Opening or Closing
// leaves no mark in the story.
struct Follower : StateBehaviour {
  void OnStateEnter(AnimationStates&) override { story += "+" + state + " "; }
  void OnStateExit(AnimationStates&) override { story += "-" + state + " "; }
};

// Opening lasts 0.4 seconds, up to its last key, so each tenth is a quarter of it. Offsets are
// added to Panel's own height of 30. The transition to Closing has no "from" and can begin in any
// state.
constexpr std::string_view graph = R"({"states": [
    {"name": "Hidden", "tracks": [{"object": "Panel", "of": "alpha", "keys": [[0, 0]]}]},
    {"name": "Opening", "tracks": [{"object": "Panel", "of": "alpha", "keys": [[0, 0], [0.4, 1]]},
                                   {"object": "Panel", "of": "offset", "keys": [[0, [0, -100]], [0.2, [0, 0], "outQuad"]]}],
     "events": [{"at": 0.2, "call": "OnHalf"}, {"at": 0.4, "call": "OnAppeared"}]},
    {"name": "Idle", "seconds": 1, "loops": true, "events": [{"at": 0.5, "call": "OnHalf"}]},
    {"name": "Leaning", "tracks": [{"object": "Panel", "of": "offset", "keys": [[0, [0, 20]]]}]},
    {"name": "Closing", "tracks": [{"object": "Panel", "of": "alpha", "keys": [[0, 1], [0.2, 0]]}], "events": [{"at": 0.2, "call": "Close"}]}],
  "transitions": [{"from": "Hidden", "to": "Opening", "when": ["Open", "!Locked"]}, {"from": "Opening", "to": "Idle", "atEnd": true},
                  {"from": "Idle", "to": "Hidden", "when": ["mood < -1"]},
                  {"from": "Idle", "to": "Leaning", "when": ["mood > 1"], "seconds": 0.2}, {"to": "Closing", "when": ["Close"]}]})";

struct AnimationStatesTest : Stage {
  AnimationStatesTest() {
    // The constructor runs for each test, but the static makes the registration happen once in the
    // process.
    static bool isReady = [] {
      ComponentClass::Register<Window>("TestWindow")
          .Operation("OnAppeared", &Window::OnAppeared)
          .Operation("OnHalf", &Window::OnHalf)
          .Operation("Close", &Window::Close);
      ComponentClass::Register<Follower>("TestFollower");
      return true;
    }();
    (void)isReady;
    story.clear();
    object =
        &Show(R"({"components": {"RectTransform": {}, "TestWindow": {}, "TestFollower": {"state": "Idle"}, "AnimationStates": {"graph": )" +
              std::string(graph) +
              R"(}}, "children": [{"name": "Panel", "components": {"CanvasGroup": {}, "RectTransform": {"position": [0, 30]}}}]})");
    states = object->Find<AnimationStates>();
  }
  // The state and its time at each tenth of a second; "~" marks a transition.
  std::string Course(int tenths) {
    std::string course;
    for (int i = 0; i < tenths && states; ++i) {
      Frame::Step(0.1);
      // Asked again after the step, which may have destroyed the object. Two significant digits
      // hide the rounding of summed tenths.
      if (states)
        course += fmt::format("{}{}{:.2g} ", states->IsInTransition() ? "~" : "", states->CurrentState()[0], states->NormalizedTime());
    }
    return course;
  }
  float Alpha() { return object->Child("Panel")->Find<CanvasGroup>()->Alpha(); }
  float Height() { return RectTransform::Of(*object->Child("Panel")).AnchoredPosition().y; }

  Ref<SceneObject> object;
  Ref<AnimationStates> states;
};

TEST_F(AnimationStatesTest, PlaysThroughItsStatesAndCallsOperations) {
  EXPECT_EQ(Alpha(), 0);
  states->SetBool("Locked", true);
  states->SetTrigger("Open");
  // "!Locked" holds the transition back, and these two frames must not use up the trigger.
  Course(2);
  EXPECT_EQ(states->CurrentState(), "Hidden");
  states->SetBool("Locked", false);  // the trigger has waited
  // The frame that begins a transition shows the new state at time 0, so three frames reach 0.2 of
  // 0.4 seconds. Alpha is then halfway, and the offset has just arrived at 0.
  EXPECT_EQ(Course(3), "~O0 O0.25 O0.5 ");
  EXPECT_FLOAT_EQ(Alpha(), 0.5f);
  EXPECT_EQ(Height(), 30);
  EXPECT_EQ(story, "half ");
  // The end of Opening shows as "~I0" and not as O1, and its last event is called before Idle is
  // entered.
  EXPECT_EQ(Course(8), "O0.75 ~I0 I0.1 I0.2 I0.3 I0.4 I0.5 I0.6 ");
  EXPECT_EQ(story, "half appeared +Idle half ");
  // Idle goes from 0.6 to 1.6 and passes its event at 0.5 once more, in the second round.
  Course(10);
  EXPECT_EQ(story, "half appeared +Idle half half ");
  states->SetFloat("mood", -2);
  Course(1);
  EXPECT_EQ(states->CurrentState(), "Hidden");
  Course(2);  // the trigger was used up
  EXPECT_EQ(states->CurrentState(), "Hidden");
}

TEST_F(AnimationStatesTest, ALoopGoesOnForWeeks) {
  // Near ten million a float moves in steps of 1, so adding 0.1 to such a time would change
  // nothing and the event at 0.5 would not come.
  states->Play("Idle", 1e7f);
  Course(7);
  EXPECT_EQ(story, "+Idle half ");
}

TEST_F(AnimationStatesTest, AJumpToTheEndCallsWhatItPasses) {
  states->SetTrigger("Open");
  Course(1);
  states->JumpToEnd();
  // The jump starts at time 0 and calls the events at 0.2 and 0.4 in their order. The second jump
  // begins at the end, passes nothing and calls nothing.
  EXPECT_EQ(story, "half appeared ");
  EXPECT_EQ(Alpha(), 1);
  states->JumpToEnd();
  EXPECT_EQ(story, "half appeared ");
  Course(1);
  EXPECT_EQ(states->CurrentState(), "Idle");
}

TEST_F(AnimationStatesTest, AnEventMayEndItsObject) {
  states->SetTrigger("Close");
  // Closing begins in the first frame and calls Close in the third, at 0.2 seconds. Course then
  // stops early, as `states` is empty.
  Course(4);
  EXPECT_EQ(story, "closed ");
  EXPECT_FALSE(object);
}

TEST_F(AnimationStatesTest, BlendsFromWhereItStands) {
  states->Play("Idle");
  states->SetFloat("mood", 2);
  Course(1);
  // Idle has no offset track, so the blend starts from Panel's own 30 and leads to 30 + 20. Over
  // 0.2 seconds that gives 30, 40 and 50.
  EXPECT_EQ(Height(), 30);
  Course(1);
  EXPECT_FLOAT_EQ(Height(), 40);
  Course(1);
  EXPECT_FLOAT_EQ(Height(), 50);
}

TEST_F(AnimationStatesTest, AnInterruptedOneGoesOnFromWhereItStands) {
  states->SetTrigger("Open");
  Course(3);
  EXPECT_FLOAT_EQ(Alpha(), 0.5f);
  states->SetBool("Close", true);  // it stays, and doesn't begin the closing again and again
  EXPECT_EQ(Course(2), "~C0 C0.5 ");
  Course(1);
  // Opening was left at 0.2 seconds, so its event at 0.4 is no longer called.
  EXPECT_EQ(story, "half closed ");
}

TEST_F(AnimationStatesTest, BeginsAgainWhenItsObjectIsShownAgain) {
  states->SetTrigger("Open");
  Course(3);
  object->SetActive(false);
  Course(2);
  object->SetActive(true);
  // No frame has passed since the object was switched on, so the first state and its alpha apply
  // at once.
  EXPECT_EQ(states->CurrentState(), "Hidden");
  EXPECT_EQ(Alpha(), 0);
}

TEST_F(AnimationStatesTest, RefusesGraphsThatCantBePlayed) {
  struct {
    std::string graph, error;
  } cases[] = {
      {R"({"states": []})", "has no states"},
      {R"({"states": [{"name": "A"}], "transitions": [{"from": "A", "to": "B"}]})", "no state \"B\""},
      {R"({"states": [{"name": "A", "tracks": [{"object": "Lamp", "of": "alpha", "keys": [[0, 1]]}]}]})", "no object \"Lamp\""},
      {R"({"states": [{"name": "A", "tracks": [{"of": "size", "keys": [[0, 1]]}]}]})", "\"size\" is none of position"},
      {R"({"states": [{"name": "A", "tracks": [{"of": "alpha", "keys": [[1, 1], [0, 1]]}]}]})", "not in order"},
      {R"({"states": [{"name": "A"}], "transitions": [{"to": "A", "when": ["speed >"]}]})", "compares no name with a number"},
      {R"({"states": [{"name": "A", "events": [{"at": 1, "call": "Fly"}]}]})", "nothing here has an operation \"Fly\""},
  };
  // Each graph has a single fault and must be refused while it is being shown, before any frame.
  // The text is searched for anywhere in the message, which may name the place first.
  for (auto& [json, error] : cases) {
    try {
      Show(R"({"components": {"AnimationStates": {"graph": )" + json + "}}}");
      ADD_FAILURE() << json;
    } catch (const DataError& refused) {
      EXPECT_NE(std::string(refused.what()).find(error), std::string::npos) << refused.what();
    }
  }
}

}  // namespace
