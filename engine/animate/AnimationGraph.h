#pragma once
#include <memory>

#include "engine/animate/Ease.h"
#include "engine/draw/Sprite.h"

// The states of an animation, and how one leads to another. Read once from a template and shared by all its copies.
//
//   {"states": [{"name": "Hidden", "tracks": [{"object": "Panel", "of": "active", "keys": [[0, false]]}]},
//               {"name": "Open", "seconds": 0.3, "tracks": [{"object": "Panel", "of": "scale", "keys": [[0, 0.6], [0.3, 1, "outBack"]]}],
//                "events": [{"at": 0.3, "call": "OnOpeningEnd"}]}],
//    "transitions": [{"from": "Hidden", "to": "Open", "when": ["Open"]}, {"from": "Open", "to": "Idle", "atEnd": true}]}
struct AnimationGraph {
  enum class Property { Position, Offset, Scale, Rotation, Alpha, Color, Sprite, Active };

  struct Key {
    float at = 0;  // seconds
    Vector4 value{0};
    SpriteHandle sprite;
    Ease ease = Ease::Linear;  // on the way to this key
  };
  struct Track {
    std::string object;  // its path below the animated one; "" for that one itself
    Property of = Property::Alpha;
    std::vector<Key> keys;

    Vector4 At(float time) const;
    template <class Fields>
    void Describe(Fields& f);
  };
  struct Event {
    float at = 0;
    std::string call;

    template <class Fields>
    void Describe(Fields& f);
  };
  struct State {
    std::string name;
    float seconds = 0;  // the last key or event, if none is given
    bool loops = false;
    float speed = 1;
    std::vector<Track> tracks;
    std::vector<Event> events;

    template <class Fields>
    void Describe(Fields& f);
  };
  // "Open" is a trigger or a bool that is set, "!Open" one that isn't; "speed > 2" and "speed < 2" compare a float.
  struct Condition {
    std::string name;
    char comparison = '!';  // '=' set, '!' not set, '>' '<'
    float value = 0;
  };
  struct Transition {
    std::string from;  // "" from any state
    std::string to;
    std::vector<Condition> when;
    bool atEnd = false;  // only once the state has been played through
    float seconds = 0;   // blends from what is seen into the new state

    template <class Fields>
    void Describe(Fields& f);
  };

  std::vector<State> states;
  std::vector<Transition> transitions;
  std::string start;  // the first state, if none is named

  int Find(std::string_view state) const;  // -1 if there is none
  template <class Fields>
  void Describe(Fields& f);

  // How a component holds it.
  struct Shared {
    std::shared_ptr<const AnimationGraph> shared;
  };
};
void ReadOwnJson(const Json& json, AnimationGraph::Shared& graph, const Path& path);
