#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins mailbox({
    .methods = [](Methods& methods) {
      methods.AddNote("Request\\SendRequest", "type:text recipients:list adinfo:object notificationText:text");
      methods.AddNote("Request\\ResolveRequest", "accepted:list declined:text expired:list granted:list", R"({"accepted": [], "granted": []})");
      methods.AddNote("Request\\WakeUpRequest", "recipients:list");
      methods.AddNote("Request\\WakeUp", "", R"({"success": true})");
      methods.AddNote("Request\\GetWakeUpAward", "recipients:list", R"({"friendIds": []})");
      methods.AddNote("Request\\GetWakeUpState", "");
      methods.AddNote("Encouragement\\ResolveEncouragements", "granted:list", R"({"granted": []})");
      methods.AddNote("Encouragement\\UseCode", "code:text grant:switch");
      methods.AddState("Encouragement\\GetEncouragements", R"({"origins": [], "encouragements": []})");
      methods.AddState("Request\\GetRequests", R"({"requests": {}, "requestsAccepted": {}})");
    },
    .sections = R"({"requests": {}, "requestsAccepted": {}, "requestedPlayers": []})",
});

}  // namespace practice
