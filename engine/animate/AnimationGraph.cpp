/*
 * Reads an animation graph from JSON, checks it, and looks up values in its tracks. A Shared gets
 * its graph only after Check has passed it, so whoever plays it can count on at least one state,
 * on start and transitions that name existing states, and on tracks whose keys are present and in
 * order. Objects and operations are checked only while a template's root is at hand.
 */
#include "engine/animate/AnimationGraph.h"

#include "engine/draw/Color.h"
#include "engine/scene/Operation.h"

int AnimationGraph::Find(std::string_view state) const {
  auto found = std::ranges::find(states, state, &State::name);
  return found == states.end() ? -1 : int(found - states.begin());
}

bool AnimationGraph::Calls(std::string_view operation) const {
  return std::ranges::any_of(states,
                             [&](auto& state) { return std::ranges::find(state.events, operation, &Call::call) != state.events.end(); });
}

// The key that holds at this time: the last of those reached, with a little tolerance for
// rounding, or the first key if none is. The track mustn't be empty.
const AnimationGraph::Key& AnimationGraph::Track::Last(float time) const {
  auto next = std::ranges::upper_bound(keys, time + 1e-5f, {}, &Key::at);
  return next == keys.begin() ? keys.front() : *(next - 1);
}

Vector4 AnimationGraph::Track::At(float time) const {
  const Key& from = Last(time);
  const Key* to = &from + 1;
  // The tolerance can yield a key slightly ahead of the time, which would give a negative share
  // below. Behind the last key its value stays.
  if (time <= from.at || to == keys.data() + keys.size()) return from.value;
  // With keys of 0.6 at 0 and 1 at 0.3, a time of 0.15 is half the way, which a linear ease turns
  // into 0.8.
  return glm::mix(from.value, to->value, Eased(to->ease, (time - from.at) / (to->at - from.at)));
}

void ReadOwnJson(const Json& json, AnimationGraph::Key& key, const Path& path) {
  auto* parts = json.As<Json::Array>();
  if (!parts || parts->size() < 2 || parts->size() > 3) path.Refuse("expected a list of a time, a value and perhaps an ease");
  ReadJson((*parts)[0], key.at, Path{&path, "", 0});
  if (parts->size() == 3) ReadJson((*parts)[2], key.ease, Path{&path, "", 2});

  Path here{&path, "", 1};
  const Json& value = (*parts)[1];
  float number = 0;
  // A flag or a number fills all four parts, so a scale of 0.6 holds for x and y alike.
  if (auto* flag = value.AsBool()) {
    key.value = Vector4(*flag);
  } else if (value.Get(number)) {
    key.value = Vector4(number);
  } else if (auto* text = value.As<std::string>()) {
    // Text that doesn't parse as a colour is taken as the path of a sprite.
    if (auto color = Color::Parse(*text)) key.value = {color->r, color->g, color->b, color->a};
    else key.sprite = SpriteHandle(*text);
  } else {
    Vector3 vector(0);
    ReadOwnJson(value, vector, here);
    key.value = Vector4(vector, 0);
  }
}

void ReadOwnJson(const Json& json, AnimationGraph::Condition& condition, const Path& path) {
  using Test = AnimationGraph::Condition::Test;
  auto* text = json.As<std::string>();
  if (!text || text->empty()) path.Refuse("expected the name of a trigger or a value");
  size_t sign = text->find_first_of("<>");
  if (sign == text->npos) {
    bool isNegated = text->front() == '!';
    condition = {text->substr(isNegated), isNegated ? Test::NotSet : Test::Set};
    return;
  }
  condition.test = (*text)[sign] == '>' ? Test::More : Test::Less;
  // Cuts the blanks before the sign: in "speed > 2" the sign is at 6 and the last letter at 4,
  // which leaves five characters.
  condition.name = text->substr(0, text->find_last_not_of(' ', sign - 1) + 1);
  char* end = nullptr;
  condition.value = std::strtof(text->c_str() + sign + 1, &end);
  if (condition.name.empty() || end == text->c_str() + sign + 1) path.Refuse("\"" + *text + "\" compares no name with a number");
}

namespace {

// Refuses a graph that can't be played, and completes the rest: the start state, the length of
// each state and the order of its events.
void Check(AnimationGraph& graph, const Path& path) {
  auto& [states, transitions, start] = graph;
  auto need = [&](const std::string& state, const Path& where) {
    if (graph.Find(state) < 0) where.Refuse("there is no state \"" + state + "\"");
  };
  if (states.empty()) path.Refuse("has no states");
  if (start.empty()) start = states.front().name;
  need(start, Path{&path, "start"});

  Path list{&path, "transitions"};
  for (size_t i = 0; i < transitions.size(); ++i) {
    Path here{&list, "", i};
    if (!transitions[i].from.empty()) need(transitions[i].from, Path{&here, "from"});
    need(transitions[i].to, Path{&here, "to"});
  }
  SceneObject* root = TemplateLoader::current;
  Path all{&path, "states"};
  for (size_t i = 0; i < states.size(); ++i) {
    Path here{&all, "", i};
    auto& state = states[i];
    for (auto& track : state.tracks) {
      if (track.keys.empty()) here.Refuse("a track has no keys");
      if (!std::ranges::is_sorted(track.keys, {}, &AnimationGraph::Key::at)) here.Refuse("the keys of a track are not in order");
      if (root && !track.object.empty() && !root->Child(track.object)) here.Refuse("there is no object \"" + track.object + "\"");
      // The keys are known to be in order here, so the last is the latest. A state given no
      // seconds with a last key at 0.3 lasts 0.3; a longer length stays.
      state.seconds = std::max(state.seconds, track.keys.back().at);
    }
    for (auto& event : state.events) {
      if (!root) continue;
      auto* called = Operation::FindOn(*root, event.call);
      if (!called) here.Refuse("nothing here has an operation \"" + event.call + "\"");
      TemplateLoader::NoteCall(*called, event.call);
    }
    // Events are called in the order of this list; those at the same time keep the order in which
    // they were written.
    std::ranges::stable_sort(state.events, {}, &AnimationGraph::Call::at);
    if (!state.events.empty()) state.seconds = std::max(state.seconds, state.events.back().at);
  }
}

}  // namespace

void ReadOwnJson(const Json& json, AnimationGraph::Shared& shared, const Path& path) {
  auto graph = std::make_shared<AnimationGraph>();
  ReadJson(json, *graph, path);
  Check(*graph, path);
  shared.graph = std::move(graph);
}
