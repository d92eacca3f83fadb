#include "practice/actions/Actions.h"

namespace practice {

namespace {

struct SaveSettings {
  bool sound = false, music = false, payConfirm = false;
  int quality = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("sound", sound, Required);
    f("music", music, Required);
    f("quality", quality, Required);
    f("payConfirm", payConfirm, Required);
  }

  void Do(Books& books) { books.player.settings = {sound, music, quality, payConfirm}; }
};

// A note that the client keeps with the server. A null forgets it.
struct SetClientVar {
  std::string name;
  Json value;

  template <class Fields>
  void Describe(Fields& f) {
    f("name", name, Required);
    f("value", value, Required);
  }

  void Do(Books& books) {
    if (value.IsNull()) books.player.clientVars.Remove(name);
    else books.player.clientVars[name] = value;
    if (name == "cash_denomination") books.player.cashDenomination.reset();  // the player has seen it
  }
};

}  // namespace

static const Joins settings({.methods = [](Methods& methods) {
  methods.Add<SaveSettings>("SaveSettings");
  methods.Add<SetClientVar>("SetClientVar");
}});

}  // namespace practice
