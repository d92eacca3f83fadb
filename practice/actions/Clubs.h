#pragma once
#include "practice/actions/Actions.h"

namespace practice {

// A party in a club, with its guests.
struct Party {
  static constexpr size_t mostGuests = 4;

  int64_t timeleft = 0;  // when it ends
  std::vector<int> friends;

  template <class Fields>
  void Describe(Fields& f) {
    f("timeleft", timeleft, Required);
    f("friends", friends);
  }
};

// By their numbers, until the player has ended them.
struct Parties : Numbered<Party> {
  static constexpr const char* section = "events";

  static Parties& Of(const Books& books) { return books.player.sections.Of<Parties>(); }
};

Party& RunningParty(Books& books, int eventId);      // refuses if there is none
size_t TakeUnreadGuests(Books& books, int eventId);  // who have said yes in letters that the player hasn't opened

}  // namespace practice
