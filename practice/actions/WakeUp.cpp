#include "practice/Neighbours.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int award = 356;

// Who has been away for long, is called, and brings something when he is back.
struct Calls {
  static constexpr const char* section = "calls";

  Numbered<int64_t> called, woken;    // by the neighbour: when that was
  int64_t lastStart = 0, missed = 0;  // the player's own: Marlow has kept something for him

  template <class Fields>
  void Describe(Fields& f) {
    f("called", called);
    f("woken", woken);
    f("lastStart", lastStart);
    f("missed", missed);
  }

  static Calls& Of(const Books& books) {
    constexpr int64_t last = 5 * day;  // as the game counts
    auto& calls = books.player.sections.Of<Calls>();
    std::erase_if(calls.woken, [&](auto& one) { return one.second + last + Books::patience < books.now; });
    return calls;
  }
};

// `return`: with a present if the player has called him.
void Return(Books& books, const Neighbour& who, std::istream&) {
  if (IsAwake(books, who)) return;
  With(books.player, who.id).lastActivity = books.now;
  auto& calls = Calls::Of(books);
  if (calls.called.erase(who.id) == 0) return;
  calls.woken[who.id] = books.now;
  books.pushes.emplace_back(MakeObject({{"type", "wake_up"}, {"friend_id", who.id}, {"time", books.now}}));
}

const Deed comeBack("return", Return);

Json::Object One(int who, int64_t time) { return MakeObject({{"playerId", who}, {"time", time}}); }

Json::Object StateOf(const Books& books) {
  auto& calls = Calls::Of(books);
  Json::Array called, woken;
  for (auto& [id, time] : calls.called) called.emplace_back(id);
  for (auto& [id, time] : calls.woken) woken.emplace_back(One(id, time));
  return MakeObject({{"wake_up", calls.missed > 0},
                     {"wake_up_friends", Json::Array{One(Neighbour::marlow, calls.missed)}},
                     {"not_awakened_friends", std::move(called)},
                     {"awakened_friends", std::move(woken)}});
}

struct GetWakeUpState {
  Json::Object Do(Books& books) { return StateOf(books); }
};

struct ForRecipients {
  std::vector<int> recipients;

  template <class Fields>
  void Describe(Fields& f) {
    f("recipients", recipients, Required);
  }
};

// Whoever is called is back within the hour.
struct WakeUpRequest : ForRecipients {
  void Do(Books& books) {
    for (int id : recipients) {
      auto* who = Neighbour::Find(id);
      if (!who) throw Refusal("nobody lives there");
      if (IsAwake(books, *who)) continue;  // a game that has run for days may not have heard of it
      if (Calls::Of(books).called.emplace(id, books.now).second) Deed::Plan(books, *who, "return", Deed::Between(books, *who, 600, 3000));
    }
  }
};

struct GetWakeUpAward : ForRecipients {
  Json::Object Do(Books& books) {
    std::vector<int> granted;
    for (int id : recipients) {
      if (Calls::Of(books).woken.erase(id) == 0) continue;
      granted.push_back(id);
      books.Award(books.tables.Action(award).awards);
    }
    return MakeObject({{"friendIds", WriteJson(granted)}});
  }
};

// The player himself is back.
struct WakeUp {
  Json::Object Do(Books& books) {
    bool isMissed = std::exchange(Calls::Of(books).missed, 0) > 0;
    if (isMissed) books.Award(books.tables.Action(award).awards);
    return MakeObject({{"success", isMissed}});
  }
};

}  // namespace

static const Joins calls({
    .methods =
        [](Methods& methods) {
          methods.Add<WakeUpRequest>("Request\\WakeUpRequest");
          methods.Add<GetWakeUpAward>("Request\\GetWakeUpAward");
          methods.Add<GetWakeUpState>("Request\\GetWakeUpState");
          methods.Add<WakeUp>("Request\\WakeUp");
        },
    .onStart =
        [](Books& books) {
          auto& calls = Calls::Of(books);
          int64_t before = std::exchange(calls.lastStart, books.now);
          if (before > 0 && books.now - before > week) calls.missed = books.now;
        },
    .profile = [](const Books& books, Json::Object& profile) { profile["wake_up"] = StateOf(books); },
});

}  // namespace practice
