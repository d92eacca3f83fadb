#pragma once
#include "engine/animate/AnimationGraph.h"
#include "engine/scene/SceneObject.h"

class StateBehaviour;

// Plays the states of a graph on the tree below its object: the opening and closing of a window, a lamp that blinks.
//
// Triggers, bools and floats decide which transition is taken. Events of a state call the operations of that name on the
// components of this object. A transition can be seen for at least one frame, even if it takes no time. What a state doesn't
// animate stays as it is. Deactivating the object forgets everything; it begins again with the start state.
class AnimationStates : public Component {
 public:
  void SetTrigger(std::string_view name);  // stays until a transition has used it
  void SetBool(std::string_view name, bool to);
  void SetFloat(std::string_view name, float to);
  bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
  float GetFloat(std::string_view name) const;

  const std::string& CurrentState() const;  // "" without a graph
  bool IsInState(std::string_view name) const { return CurrentState() == name; }
  float NormalizedTime() const;  // 0 at the state's start, 1 after one full play, and on
  bool IsInTransition() const { return isInTransition; }

  void Play(std::string_view state, float normalizedTime = 0);  // at once, without a transition
  void JumpToEnd();                                             // of the current state; the events on the way are called
  void Advance(float seconds);

  const std::shared_ptr<const AnimationGraph>& Graph() const { return shared.graph; }
  void SetGraph(std::shared_ptr<const AnimationGraph> to);  // from its start; null leaves everything as it is

  float speed = 1;
  bool isUnscaled = false;  // goes on in a paused game

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("graph", shared);
    f("speed", speed);
    f("unscaled", isUnscaled);
  }

 private:
  struct Parameter {
    float value = 0;
    bool isTrigger = false;
  };
  struct Target {
    Ref<SceneObject> object;
    Vector4 rest{0};   // where it stood before any animation
    Vector4 found{0};  // when its state began
  };

  const AnimationGraph::State& State() const { return shared.graph->states[size_t(state)]; }
  void Turn();
  void Bind();
  void Enter(int next, float at, float blendFor = 0);
  void TakeTransition();
  bool IsTrigger(const std::string& name) const;
  bool Holds(const AnimationGraph::Condition& condition) const;
  void MoveTo(double to);
  void Call(const std::string& name);
  void Tell(void (StateBehaviour::*call)(AnimationStates&));
  void Show();

  AnimationGraph::Shared shared;
  std::map<std::string, Parameter, std::less<>> parameters;
  std::vector<std::vector<Target>> targets;  // of each state, one a track
  int state = -1;
  double time = 0;               // in the state, in seconds; loops may go on for days
  float blend = 0, blended = 0;  // how long it blends from what was there, and has
  int64_t enteredIn = -1;        // the frame
  bool isInTransition = false;
};

// A component beside an AnimationStates that follows one of its states.
class StateBehaviour : public Component {
 public:
  virtual void OnStateEnter(AnimationStates&) {}
  virtual void OnStateExit(AnimationStates&) {}

  std::string state;

  template <class Fields>
  void Describe(Fields& f) {
    f("state", state, Required);
  }
};
