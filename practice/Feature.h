#pragma once
#include <iosfwd>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Json.h"

namespace practice {

class Books;
class Methods;
struct RegularTask;

// What a feature adds to the server. It stands in the feature's own file below `actions`; whatever it leaves out doesn't happen.
//
//   static const Joins wheel({.methods = [](Methods& methods) { methods.Add<SpinWheel>("LuckyWheel\\SpinWheel"); }});
struct Feature {
  void (*methods)(Methods&) = nullptr;               // what the game can ask for
  void (*onStart)(Books&) = nullptr;                 // the player comes back: what has happened meanwhile?
  bool (*onSecond)(Books&) = nullptr;                // while he is there; whether anything has happened
  int (*needs)(const Books&, int itemId) = nullptr;  // how many the player wants of a thing that only drops then
  // The tasks that are running. What they ask to earn and to make is counted by itself, and what they ask to hand in drops for them.
  std::vector<RegularTask*> (*tasks)(Books&) = nullptr;
  void (*profile)(const Books&, Json::Object& profile) = nullptr;  // writes sections that are worked out when the game starts
  // Completes what the game hears of a promotion on offer. What stands there as "promotion_quests" travels apart from the record.
  void (*promotion)(const Books&, int id, Json::Object& record) = nullptr;
  void (*promotionFailed)(Books&, int id) = nullptr;       // its time is over
  bool (*promotionWaits)(const Books&, int id) = nullptr;  // whether it isn't on offer yet; asked when the game starts
  void (*promotionOver)(Books&, int id) = nullptr;         // so is this, and also when its last award has been taken
  const char* sections = "{}";                             // as every player has them until something is written there: R"({"news": {}})"
  std::vector<std::string> times{};                        // keys that a written profile counts from the first start
  // What a script can let happen now, by its first word: `server neighbour juno befriend`. The rest of the line follows.
  std::map<std::string, void (*)(Books&, std::istream& rest)> orders{};
};

class Joins {
 public:
  explicit Joins(Feature feature) { All().push_back(feature); }

  static std::vector<Feature>& All() {
    static std::vector<Feature> all;
    return all;
  }
};

}  // namespace practice
