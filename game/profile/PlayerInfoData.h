#pragma once
#include <chrono>
#include <optional>
#include <string>

#include "engine/base/Describe.h"
#include "game/rules/AdPlacement.h"

struct EnergyData {
  int energy = 0;
  int deltaTime = 0;     // seconds that have already passed towards the next unit
  int recoveryTime = 0;  // seconds to regain one
  int restoreCountByWatchingAd = 0;

  std::chrono::seconds DeltaTimeSpan() const { return std::chrono::seconds(deltaTime); }
  std::chrono::seconds RecoveryTimeSpan() const { return std::chrono::seconds(recoveryTime); }

  template <class Fields>
  void Describe(Fields& f) {
    f("energy", energy);
    f("deltaTime", deltaTime);
    f("recoveryTime", recoveryTime);
    f("restoreCountByWatchingAd", restoreCountByWatchingAd);
  }
};

struct EnergiesData {
  EnergyData basic;  // of the city
  EnergyData expedition;

  template <class Fields>
  void Describe(Fields& f) {
    f("basic", basic, Required);
    f("expedition", expedition, Required);
  }
};

// What the server tells of the player in person. Names come HTML-encoded.
struct PlayerInfoData {
  int money = 0;
  int cash = 0;
  int material = 0;
  EnergiesData energies;
  int playerId = 0;
  std::string cityName;
  std::string avatarName;  // a built-in picture, or "facebook"
  std::string thumbUrl;
  std::optional<int64_t> creationTime;
  bool isWinter = false;
  std::string name;
  std::string bankSegment;
  int level = 0;
  int experienceOnLevel = 0;
  int population = 0;
  int maxPopulation = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("money", money);
    f("cash", cash);
    f("material", material);
    f("energies", energies, Required);
    f("player_id", playerId);
    f("city_name", cityName);
    f("user_avatar", avatarName);
    f("thumb_url", thumbUrl);
    f("creationTime", creationTime);
    f("isWinter", isWinter);
    f("name", name);
    f("bankSegment", bankSegment);
    f("level", level);
    f("experienceOnLevel", experienceOnLevel);
    f("population", population);
    f("maxPopulation", maxPopulation);
  }
};

// The player's member "privacy": there is only one while the player has to see the terms.
struct PrivacyPolicyData {
  std::string privacyLink;
  std::string termsLink;
  bool isFirstTime = false;  // else the terms have changed

  template <class Fields>
  void Describe(Fields& f) {
    f("privacy_link", privacyLink);
    f("terms_link", termsLink);
    f("is_first_time", isFirstTime);
  }
};

// How many orders of the sea trade a player may have at once, from this level on.
struct SlotsCountPerLevel {
  int level = 0;
  int slotsCount = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("level", level);
    f("slots_count", slotsCount);
  }
};

struct ShowAdData {
  AdPlacement energy;
  AdPlacement expeditionEnergy;
  AdPlacement luckyWheel;

  template <class Fields>
  void Describe(Fields& f) {
    f("energy", energy, Required);
    f("expeditionenergy", expeditionEnergy, Required);
    f("luckyWheel", luckyWheel);
  }
};
