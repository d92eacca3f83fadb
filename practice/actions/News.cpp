#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins news({
    .methods = [](Methods& methods) {
      methods.AddNote("News\\MarkRead", "");
      methods.AddNote("News\\GetAward", "article_id:number", R"({"awards": []})");
    },
    .sections = R"({"news": {}})",
});

}  // namespace practice
