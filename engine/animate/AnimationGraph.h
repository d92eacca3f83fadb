#pragma once
#include <memory>

#include "engine/animate/Ease.h"
#include "engine/draw/Sprite.h"

// The states of an animation, and how one leads to another. Read once from a template and shared by all its copies.
//
//   {"states": [{"name": "Hidden", "tracks": [{"object": "Panel", "of": "active", "keys": [[0, false]]}]},
//               {"name": "Open", "tracks": [{"object": "Panel", "of": "scale", "keys": [[0, 0.6], [0.3, 1, "outBack"]]}],
//                "events": [{"at": 0.3, "call": "OnOpeningEnd"}]}],
//    "transitions": [{"from": "Hidden", "to": "Open", "when": ["Open"]}, {"from": "Open", "to": "Idle", "atEnd": true}]}
struct AnimationGraph {
  // An offset counts from where the object stood before any animation.
  enum class Property { Position, Offset, Scale, Rotation, Alpha, Color, Sprite, Active };

  // [seconds, value, the ease on the way to it]. A value is a number, a vector, a colour, the path of a sprite, or true or false.
  struct Key {
    float at = 0;
    Vector4 value{0};
    SpriteHandle sprite;
    Ease ease = Ease::Linear;

    friend void ReadOwnJson(const Json& json, Key& key, const Path& path);
  };
  struct Track {
    std::string object;  // its path below the animated one, which is ""
    Property of = Property::Alpha;
    std::vector<Key> keys;

    Vector4 At(float time) const;
    const Key& Last(float time) const;
    template <class Fields>
    void Describe(Fields& f) {
      f("object", object);
      f("of", of, Required);
      f("keys", keys, Required);
    }
  };
  struct Call {
    float at = 0;
    std::string call;  // an operation of a component on the animated object

    template <class Fields>
    void Describe(Fields& f) {
      f("at", at);
      f("call", call, Required);
    }
  };
  struct State {
    std::string name;
    float seconds = 0;  // at least up to the last key and event
    bool loops = false;
    float speed = 1;
    std::vector<Track> tracks;
    std::vector<Call> events;

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name, Required);
      f("seconds", seconds);
      f("loops", loops);
      f("speed", speed);
      f("tracks", tracks);
      f("events", events);
    }
  };
  // "Open" is a trigger or a bool that is set, "!Open" one that isn't; "speed > 2" and "speed < 2" compare a float.
  struct Condition {
    std::string name;
    enum class Test { Set, NotSet, More, Less } test = Test::Set;
    float value = 0;

    friend void ReadOwnJson(const Json& json, Condition& condition, const Path& path);
  };
  struct Transition {
    std::string from;  // any state, if none is named
    std::string to;
    std::vector<Condition> when;
    bool atEnd = false;  // only once the state has been played through
    float seconds = 0;   // to blend into the new state

    template <class Fields>
    void Describe(Fields& f) {
      f("from", from);
      f("to", to, Required);
      f("when", when);
      f("atEnd", atEnd);
      f("seconds", seconds);
    }
  };

  std::vector<State> states;
  std::vector<Transition> transitions;
  std::string start;  // the first state, if none is named

  int Find(std::string_view state) const;        // -1 if there is none
  bool Calls(std::string_view operation) const;  // whether any state does; who needs it can say so when it is created
  template <class Fields>
  void Describe(Fields& f) {
    f("states", states, Required);
    f("transitions", transitions);
    f("start", start);
  }

  // How a component holds it.
  struct Shared {
    std::shared_ptr<const AnimationGraph> graph;

    friend void ReadOwnJson(const Json& json, Shared& shared, const Path& path);
  };
};
constexpr auto NamesOf(AnimationGraph::Property) {
  using enum AnimationGraph::Property;
  return Names<AnimationGraph::Property>({{"position", Position},
                                          {"offset", Offset},
                                          {"scale", Scale},
                                          {"rotation", Rotation},
                                          {"alpha", Alpha},
                                          {"color", Color},
                                          {"sprite", Sprite},
                                          {"active", Active}});
}
