#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins wheel({.methods = [](Methods& methods) {
  methods.AddNote("LuckyWheel\\GetWheel", "");
  methods.AddNote("LuckyWheel\\SpinWheel", "spin_method:text");
}});

}  // namespace practice
