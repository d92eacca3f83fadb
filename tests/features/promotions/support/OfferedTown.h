#pragma once
#include "engine/files/Files.h"
#include "game/features/promotions/PromotionsController.h"
#include "tests/city/support/Town.h"

// The profile for a town that offers these promotions.
inline std::string WithPromotions(const std::string& promotions, const std::string& profile = "tests/city/profile.json") {
  Files::Write(TownTables::Pack() / "promotions.json", promotions);
  return profile;
}

// The same for a player who has hardly anything yet.
inline std::string NewcomerWithPromotions(const std::string& promotions) {
  auto profile = TownTables::Pack() / "bare.json";
  Files::Write(profile, R"({"player": {"name": "Ada", "level": 1, "money": 1000, "cash": 20}})");
  return WithPromotions(promotions, profile);
}

template <class T>
T& Offered(int id) {
  auto* found = PromotionsController::Current()->GetPromotionById(id);
  if (!found) throw std::logic_error("it isn't on offer");
  return dynamic_cast<T&>(*found);
}
