#pragma once
#include <filesystem>
#include <map>

#include "practice/Player.h"

namespace practice {

// A player as a written profile begins. Its times count from now.
Player StartOf(const std::filesystem::path& profile, int64_t now);

Json WritePlayer(const Player& player);  // with what features keep of him

// All players that the server knows, one file for each.
class Players {
 public:
  Players(std::filesystem::path saves, std::filesystem::path beginning, int luck = 0)
      : saves(std::move(saves)), beginning(std::move(beginning)), luck(luck) {}

  // Whoever comes for the first time begins with the server's profile.
  Player& Of(const std::string& platformId);
  void Save(const std::string& platformId);  // refuses if the disk does: no answer promises what isn't kept

 private:
  // The id comes from outside and names no file by itself.
  std::filesystem::path FileOf(const std::string& platformId) const;

  std::filesystem::path saves, beginning;
  int luck;  // with which a new player begins
  std::map<std::string, Player> known;
};

}  // namespace practice
