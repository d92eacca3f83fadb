#pragma once
#include "engine/base/Clock.h"
#include "practice/Methods.h"
#include "practice/Player.h"

namespace practice {

// One player's books while a call is carried out: what the player has, and what the server's clock says.
class Books {
 public:
  explicit Books(Player& player)
      : player(player), now(std::chrono::floor<std::chrono::seconds>(Clock::Now()).time_since_epoch().count()) {}

  Json::Object Profile() const;  // everything that the game asks for when it starts

  Player& player;
  const int64_t now;  // Unix seconds
};

}  // namespace practice
