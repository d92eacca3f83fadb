/*
 * Plays one state of a graph at a time and writes its tracks to the objects of the tree. Each
 * frame Turn calls Advance, which moves the time and calls the events passed on the way, shows the
 * new values, and then looks for a transition to Enter. Bind must have run before Enter, because
 * targets mirrors the graph's states and tracks by index. Events, behaviours and switching objects
 * off can end this component or change its state, so after such calls self and state are checked
 * again.
 */
#include "engine/animate/AnimationStates.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Operation.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace {

using Property = AnimationGraph::Property;

constexpr float hair = 1e-5f;  // sums of frame times miss a round number by so much

Vector4 ToVector(const Color& color) { return {color.r, color.g, color.b, color.a}; }

std::optional<Color> ColorOf(const SceneObject& object) {
  if (auto* graphic = object.Find<Graphic>()) return graphic->GetColor();
  if (auto* renderer = object.Find<Renderer>()) return renderer->GetColor();
  return {};
}

void Paint(SceneObject& object, Color color) {
  if (auto* graphic = object.Find<Graphic>()) graphic->SetColor(color);
  if (auto* renderer = object.Find<Renderer>()) renderer->SetColor(color);
}

Vector4 Read(const SceneObject& object, Property property) {
  auto* group = object.Find<CanvasGroup>();
  Color color = ColorOf(object).value_or(Color());
  switch (property) {
    case Property::Position:
    case Property::Offset: return Vector4(RectTransform::PlaceOf(object), 0, 0);
    case Property::Scale: return Vector4(object.transform.LocalScale(), 0);
    case Property::Rotation: return Vector4(object.transform.LocalAngles().z);
    // A group goes before the object's own colour, here as in Write, so that a blend starts from
    // the same alpha that it changes.
    case Property::Alpha: return Vector4(group ? group->Alpha() : color.a);
    case Property::Color: return ToVector(color);
    // Sprites and activity are never blended, so there is nothing to read.
    default: return Vector4(0);
  }
}

void Write(SceneObject& object, Property property, Vector4 value) {
  switch (property) {
    case Property::Position:
    case Property::Offset: return RectTransform::Put(object, Vector2(value));
    case Property::Scale: return object.transform.SetLocalScale({value.x, value.y, object.transform.LocalScale().z});
    case Property::Rotation: return object.transform.SetLocalAngle(value.x);
    case Property::Color: return Paint(object, {value.x, value.y, value.z, value.w});
    case Property::Active: return object.SetActive(value.x != 0);
    case Property::Alpha:
      if (auto* group = object.Find<CanvasGroup>()) group->SetAlpha(value.x);
      else if (auto color = ColorOf(object)) Paint(object, color->WithAlpha(value.x));
      else object.Add<CanvasGroup>().SetAlpha(value.x);
      return;
    // A sprite isn't held in the vector; Show hands it over from the key itself.
    case Property::Sprite: return;
  }
}

void Show(SceneObject& object, const SpriteHandle& sprite) {
  if (auto* image = object.Find<Image>()) image->SetSprite(sprite);
  if (auto* renderer = object.Find<SpriteRenderer>()) renderer->SetSprite(sprite);
}

}  // namespace

// The value of 1 lets a trigger pass the same test as a bool that is set. Setting a bool or float
// of this name makes it an ordinary parameter again.
void AnimationStates::SetTrigger(std::string_view name) { parameters.insert_or_assign(std::string(name), Parameter{1, true}); }
void AnimationStates::SetBool(std::string_view name, bool to) { SetFloat(name, to); }
void AnimationStates::SetFloat(std::string_view name, float to) { parameters.insert_or_assign(std::string(name), Parameter{to}); }

float AnimationStates::GetFloat(std::string_view name) const {
  auto found = parameters.find(name);
  return found == parameters.end() ? 0 : found->second.value;
}

const std::string& AnimationStates::CurrentState() const {
  static const std::string none;
  return state < 0 ? none : State().name;
}

float AnimationStates::NormalizedTime() const {
  if (state < 0) return 0;
  // A state without length counts as played through as soon as any time has passed: half a second
  // gives 1.5.
  return float(State().seconds > 0 ? time / State().seconds : time > 0 ? 1 + time : 0);
}

void AnimationStates::SetGraph(std::shared_ptr<const AnimationGraph> to) {
  shared.graph = std::move(to);
  state = -1;
  // The targets belong to the old graph's tracks, and Bind does nothing while there are any.
  targets.clear();
  if (IsOn()) OnEnable();
}

void AnimationStates::OnCreate() { Frame::At(Frame::Phase::AnimationStates).On(this, &AnimationStates::Turn); }

void AnimationStates::OnEnable() {
  if (!shared.graph || state >= 0) return;
  Bind();
  Enter(shared.graph->Find(shared.graph->start), 0);
}

void AnimationStates::OnDisable() {
  // If only the component is switched off and the object stays active, the state is kept and
  // OnEnable leaves it to go on.
  if (Object().IsActiveInTree()) return;
  state = -1;
  parameters.clear();
  isInTransition = false;
}

void AnimationStates::Bind() {
  // Bound once for each graph: a later reading would take an animated place for the place of rest.
  if (!targets.empty()) return;
  for (auto& each : shared.graph->states) {
    auto& list = targets.emplace_back();
    for (auto& track : each.tracks) {
      SceneObject* object = track.object.empty() ? &Object() : Object().Child(track.object);
      if (!object) Log::Error("{} animates \"{}\", which isn't there", Object().PathInScene(), track.object);
      // A missing object still gets its entry, or the later tracks would find the wrong target.
      list.push_back({object, object ? Read(*object, Property::Position) : Vector4(0)});
    }
  }
}

void AnimationStates::Turn() {
  if (!IsOn() || state < 0) return;
  bool isNew = enteredIn == FrameTime::Count();  // it stands at its beginning for a whole frame
  Advance(isNew ? 0 : isUnscaled ? FrameTime::UnscaledDelta() : FrameTime::Delta());
}

void AnimationStates::Advance(float seconds) {
  if (state < 0) return;
  Ref<AnimationStates> self = this;
  blended += seconds;
  // Settled before TakeTransition, so a transition taken there shows until the next Advance, even
  // one that takes no time.
  isInTransition = blended + hair < blend;
  MoveTo(time + seconds * speed * State().speed);
  if (!self || state < 0) return;
  Show();
  if (self && state >= 0) TakeTransition();
}

void AnimationStates::Play(std::string_view name, float normalizedTime) {
  int next = shared.graph ? shared.graph->Find(name) : -1;
  if (next < 0) return Log::Error("{} has no animation state \"{}\"", Object().PathInScene(), name);
  Bind();
  // From a share of the state to seconds: 0.5 of a state of 0.3 seconds begins at 0.15.
  Enter(next, normalizedTime * shared.graph->states[size_t(next)].seconds);
}

void AnimationStates::JumpToEnd() {
  if (state < 0) return;
  Ref<AnimationStates> self = this;
  int jumping = state;
  // Ends the blend, so that Show writes the values of the state unmixed.
  blended = blend;
  if (time < State().seconds) MoveTo(State().seconds);
  if (self && state == jumping) Show();
}

void AnimationStates::Enter(int next, float at, float blendFor) {
  Ref<AnimationStates> self = this;
  if (state >= 0) Tell(&StateBehaviour::OnStateExit);
  if (!self) return;
  state = next;
  // MoveTo leaves out what lies within a hair of the old time. Starting from 0 the time is
  // -0.00002, so an event at 0 lies beyond that margin and is called by the MoveTo below.
  time = at - 2 * hair;  // so that an event at this very moment is called
  blend = blendFor;
  blended = 0;
  enteredIn = FrameTime::Count();
  for (size_t i = 0; i < targets[size_t(next)].size(); ++i) {
    auto& target = targets[size_t(next)][i];
    // Has to be read before Show overwrites it, since the blend starts from here.
    if (target.object) target.found = Read(*target.object, State().tracks[i].of);
  }
  Show();
  if (self && state == next) Tell(&StateBehaviour::OnStateEnter);
  if (self && state == next) MoveTo(at);
}

// The first transition in the graph's order whose conditions hold is taken, and no other in this
// call.
void AnimationStates::TakeTransition() {
  for (auto& transition : shared.graph->transitions) {
    if (!transition.from.empty() && transition.from != State().name) continue;
    bool isSame = transition.from.empty() && transition.to == State().name;
    bool isTriggered = std::ranges::any_of(transition.when, [this](auto& condition) { return IsTrigger(condition.name); });
    if (isSame && !isTriggered) continue;  // a bool would begin it anew each frame
    if (transition.atEnd && time + hair < State().seconds) continue;
    if (!std::ranges::all_of(transition.when, [this](auto& condition) { return Holds(condition); })) continue;
    for (auto& condition : transition.when) {
      // Triggers are used up only by a transition that is really taken, and before Enter, whose
      // behaviours and events may set them anew.
      if (IsTrigger(condition.name)) parameters.erase(condition.name);
    }
    isInTransition = true;
    return Enter(shared.graph->Find(transition.to), 0, transition.seconds);
  }
}

bool AnimationStates::IsTrigger(const std::string& name) const {
  auto found = parameters.find(name);
  return found != parameters.end() && found->second.isTrigger;
}

bool AnimationStates::Holds(const AnimationGraph::Condition& condition) const {
  using Test = AnimationGraph::Condition::Test;
  // A parameter that was never set counts as 0, so "!Open" and "speed < 2" hold from the
  // beginning.
  float value = GetFloat(condition.name);
  switch (condition.test) {
    case Test::Set: return value != 0;
    case Test::NotSet: return value == 0;
    case Test::More: return value > condition.value;
    case Test::Less: return value < condition.value;
  }
  return false;
}

// Calls what lies between the time before and the new one. Any of it may end this object or enter another state.
void AnimationStates::MoveTo(double to) {
  double from = std::exchange(time, to);
  // Holds on to the graph, because an event may call SetGraph while its list is being walked.
  auto graph = shared.graph;
  int playing = state;
  auto& current = graph->states[size_t(playing)];
  Ref<AnimationStates> self = this;
  double length = current.loops && current.seconds > 0 ? current.seconds : 0;
  // Begins with the loop in which the old time lies. With a length of 2, going from 3.9 to 4.1
  // tries the rounds at 2 and 4, so an event at 1.95 is called for 3.95 and one at 0 for 4.
  double round = length > 0 ? std::max(std::floor((from + hair) / length), 0.) * length : 0;
  for (; round <= to + hair; round += length) {
    for (auto& event : current.events) {
      double at = round + event.at;
      // The old time is left out and the new one included, both moved by a hair, so successive
      // steps neither repeat an event nor lose one.
      if (at <= from + hair || at > to + hair) continue;
      Call(event.call);
      if (!self || state != playing) return;
    }
    if (length <= 0) return;
  }
}

void AnimationStates::Call(const std::string& name) {
  try {
    if (auto* component = Operation::FindOn(Object(), name)) Operation::Call(*component, name);
  } catch (...) {
    // An event that fails is logged and the animation goes on.
    Log::Exception(std::current_exception(), "the animation event " + name);
  }
}

void AnimationStates::Tell(void (StateBehaviour::*call)(AnimationStates&)) {
  Ref<AnimationStates> self = this;
  // A copy, so that all behaviours of this state are told even if one of them enters another.
  std::string current = CurrentState();
  for (auto* behaviour : Object().FindAll<StateBehaviour>()) {
    if (self && behaviour->IsOn() && behaviour->state == current) (behaviour->*call)(*this);
  }
}

void AnimationStates::Show() {
  Ref<AnimationStates> self = this;
  int shown = state;
  auto& current = State();
  // A loop shows the time within its round: 3.9 in a state of 2 seconds is 1.9. Right after Enter
  // the time can be just below zero, which would leave a negative remainder.
  float at = float(current.loops && current.seconds > 0 ? std::fmod(std::max(time, 0.), double(current.seconds)) : time);
  for (size_t i = 0; i < current.tracks.size(); ++i) {
    auto& track = current.tracks[i];
    auto& target = targets[size_t(shown)][i];
    if (!target.object) continue;
    if (track.of == Property::Sprite) {
      ::Show(*target.object, track.Last(at).sprite);
      continue;
    }
    Vector4 value = track.At(at);
    if (track.of == Property::Offset) value += target.rest;
    // Offsets have become places by now, as found is one, so the two can be mixed. After 0.1 of a
    // blend of 0.4 seconds the new value counts for a quarter.
    if (blended < blend && track.of != Property::Active) value = glm::mix(target.found, value, blended / blend);
    Write(*target.object, track.of, value);
    if (!self || state != shown) return;  // it has switched itself off
  }
}
