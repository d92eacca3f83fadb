#pragma once
#include <algorithm>
#include <vector>

namespace practice {

// How a player does among those with whom he competes.
struct Score {
  int playerId = 0, rank = 0, score = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("playerId", playerId);
    f("rank", rank);
    f("score", score);
  }
};

inline std::vector<Score> Ranked(std::vector<Score> scores) {
  std::ranges::stable_sort(scores, std::greater(), &Score::score);
  for (size_t i = 0; i < scores.size(); ++i) scores[i].rank = int(i) + 1;
  return scores;
}

}  // namespace practice
