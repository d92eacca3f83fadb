#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins dailyBonus({
    .methods = [](Methods& methods) {
      methods.AddNote("ChoiceDailyBonus", "type?:text");
    },
    .sections = R"({"dailyRollAuto": {}})",
});

}  // namespace practice
