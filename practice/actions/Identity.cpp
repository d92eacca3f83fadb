/*
 * Lets the player change his name, his city's name, his avatar and his greeting. The names and the
 * avatar go through Rename, which refuses empty text; the greeting is merely checked for its
 * length.
 */
#include "practice/actions/Actions.h"

namespace practice {

namespace {

// The game's fields end long before.
void CheckLength(const std::string& text) {
  // Counts bytes, not letters, so encoded characters take up more of it. Exactly 1000 still pass.
  if (text.size() > 1000) throw Refusal("a text can't be that long");
}

void Rename(std::string& kept, const std::string& name) {
  // Both checks come before the assignment, so a refused name leaves the old one as it was.
  if (name.empty()) throw Refusal("a name can't be empty");
  CheckLength(name);
  kept = name;
}

// Names arrive HTML-encoded and are kept so.
template <std::string PlayerInfo::*kept>
struct SetName {
  std::string name;

  template <class Fields>
  void Describe(Fields& f) {
    f("name", name, Required);
  }

  void Do(Books& books) { Rename(books.player.info.*kept, name); }
};

struct SetUserAvatar {
  std::string avatar;

  template <class Fields>
  void Describe(Fields& f) {
    f("avatar", avatar, Required);
  }

  void Do(Books& books) { Rename(books.player.info.avatarName, avatar); }
};

struct SetGreetingMessage {
  std::string message;

  template <class Fields>
  void Describe(Fields& f) {
    f("message", message, Required);
  }

  void Do(Books& books) {
    // An empty message passes, which is how a greeting can be cleared.
    CheckLength(message);
    books.player.greeting = message;
  }
};

}  // namespace

static const Joins identity({.methods = [](Methods& methods) {
  methods.Add<SetName<&PlayerInfo::name>>("SetUserName");
  methods.Add<SetName<&PlayerInfo::cityName>>("SetCityName");
  methods.Add<SetUserAvatar>("SetUserAvatar");
  methods.Add<SetGreetingMessage>("SetGreetingMessage");
}});

}  // namespace practice
