#include "practice/actions/Actions.h"

namespace practice {

namespace {

// The player has agreed to the terms and isn't asked again.
struct Accept {
  void Do(Books& books) { books.player.info.privacy.reset(); }
};

}  // namespace

static const Joins privacy({.methods = [](Methods& methods) { methods.Add<Accept>("Privacy\\Accept"); }});

}  // namespace practice
