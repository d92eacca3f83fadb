#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins leaderboards({
    .methods = [](Methods& methods) {
      methods.AddNote("Leaderboards\\GetGroupInfo", "group_id:number");
      methods.AddNote("Leaderboards\\GetGroupScores", "group_id:number", R"({"scores": []})");
      methods.AddNote("Leaderboards\\GetAward", "group_id:number", R"({"awards": []})");
    },
    .sections = R"({"leaderboards": []})",
});

}  // namespace practice
