#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins chests({
    .methods = [](Methods& methods) {
      methods.AddNote("Chests\\BuyChest", "chest_id:number", R"({"awards": []})");
    },
    .sections = R"({"chests": {}})",
});

}  // namespace practice
