#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int passed = 999;

// The client counts its steps through the first tutorial; whoever has passed it is new no longer.
struct UpdateTutorialStep {
  int step = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("step", step, Required);
  }

  void Do(Books& books) {
    if (step == passed) books.player.isNew = false;
  }
};

}  // namespace

static const Joins tutorial({.methods = [](Methods& methods) { methods.Add<UpdateTutorialStep>("UpdateTutorialStep"); }});

}  // namespace practice
