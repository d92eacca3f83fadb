#include <algorithm>

#include "practice/actions/Bingo.h"

namespace practice {

namespace {

// For developers, who try out what a player has to play for. The count may be below zero.
struct Cheat {
  std::string type;
  int count = 0;
  std::optional<int> itemId;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type, Required);
    f("count", count, Required);
    f("itemId", itemId);
  }

  void Do(Books& books) {
    if (type == "bingo") return CompleteCardNow(books);
    Resource change({ValueNamed<AwardType>(type, Path{nullptr, "type"}), itemId}, std::abs(count));
    if (count >= 0) books.Give(change);
    else books.Pay(change);
  }
};

}  // namespace

static const Joins cheat({.methods = [](Methods& methods) { methods.Add<Cheat>("Cheat"); }});

}  // namespace practice
