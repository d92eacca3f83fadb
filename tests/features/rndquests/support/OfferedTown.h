#pragma once
#include "engine/files/Files.h"
#include "tests/city/support/Town.h"

// The profile of a player who has hardly anything yet, in a town with these promotions.
inline std::string TownWith(const char* promotions) {
  auto folder = TownTables::Pack();
  Files::Write(folder / "promotions.json", promotions);
  Files::Write(folder / "bare.json", R"({"player": {"name": "Ada", "level": 1, "money": 1000, "cash": 20}})");
  return folder / "bare.json";
}
