#pragma once
#include "practice/Books.h"
#include "practice/Scores.h"

namespace practice {

// What the places up to a rank win.
struct Tier {
  int rank = 0, action = 0;
  std::string icon;

  template <class Fields>
  void Describe(Fields& f) {
    f("rank", rank, Required);
    f("action", action, Required);
    f("icon", icon, Required);
  }
};

// Players who compete with each other, as the game is told of them.
struct PlayerGroup {
  int id = 0;
  std::string window, button, scoreIcon;  // without a button there is only the way through a window
  int64_t awardTime = 0;
  bool isAwarded = false;
  std::vector<Score> scores;
  std::vector<Tier> tiers;

  Json::Object Write(const Books& books) const;
  Json::Object Pay(Books& books) const;  // the player's own place
};

// Each promotion with a "league" has one: who of the neighbours brings together most of its things? They pay when its time is over, if
// there is anything to win.
std::vector<PlayerGroup> Leagues(const Books& books);
void EndLeague(Books& books, int groupId);  // it has paid
void CountForLeague(Books& books, int promotionId, int count);

}  // namespace practice
