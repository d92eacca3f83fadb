#include "practice/actions/Actions.h"

namespace practice {

namespace {

// The game's fields end long before.
void CheckLength(const std::string& text) {
  if (text.size() > 1000) throw Refusal("a text can't be that long");
}

// A new value for one text of the player. Names arrive HTML-encoded and are kept so.
template <std::string PlayerInfo::*field, auto key>
struct Rename {
  std::string text;

  template <class Fields>
  void Describe(Fields& f) {
    f(key(), text, Required);
  }

  void Do(Books& books) {
    if (text.empty()) throw Refusal("a name can't be empty");
    CheckLength(text);
    books.player.info.*field = text;
  }
};

struct SetGreetingMessage {
  std::string message;

  template <class Fields>
  void Describe(Fields& f) {
    f("message", message, Required);
  }

  void Do(Books& books) {
    CheckLength(message);
    books.player.greeting = message;
  }
};

}  // namespace

static const Joins identity({.methods = [](Methods& methods) {
  constexpr auto name = [] { return "name"; };
  constexpr auto avatar = [] { return "avatar"; };
  methods.Add<Rename<&PlayerInfo::name, name>>("SetUserName");
  methods.Add<Rename<&PlayerInfo::cityName, name>>("SetCityName");
  methods.Add<Rename<&PlayerInfo::avatarName, avatar>>("SetUserAvatar");
  methods.Add<SetGreetingMessage>("SetGreetingMessage");
}});

}  // namespace practice
