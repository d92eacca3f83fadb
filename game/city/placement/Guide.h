#pragma once
#include <functional>

#include "game/rules/Resource.h"

// Where the player wants to be led.
enum class HelpTopic {
  Building,  // where it stands, or where it can be had
  Have,      // one more of them
  Place,     // a new one, or one that is being built
  Road,      // for a building that has none: its scene id
  AnyBusiness,
  Production,
  StartProduction,
  CollectFromBuilding,
  CollectFromHouse,
  Rotate,
  Move,
  Zoom,
  Population,
  Land,
  Obstacle,
  Resource,
  Earn,
  AskFriends,
  HelpFriends,
  VisitFriends,
  AddFriend,
  Music,
  Location,
  Zone,
  SeaOrders,
  Currency  // of an offer, which tells itself where that comes from
};
struct HelpRequest {
  HelpTopic topic = HelpTopic::Building;
  int id = 0;  // of the entity, the land, the zone...
  int productionId = 0;
  std::string locationId;
  ::Resource resource{};
};

// Knows the ways to what the player looks for. Each feature adds those that it knows, for topics of its own:
//
//   static const Guide friends([](const HelpRequest& request) -> std::function<void()> {
//     if (request.topic != HelpTopic::AddFriend) return nullptr;
//     return [] { SocialWindow::Open(SocialTab::Recommended); };
//   });
class Guide {
 public:
  using Find = std::function<void()> (*)(const HelpRequest&);

  explicit Guide(Find find) { All().push_back(find); }
  static std::function<void()> Way(const HelpRequest& request);  // null if nobody knows one

 private:
  static std::vector<Find>& All() {
    static std::vector<Find> all;
    return all;
  }
};
