#pragma once
#include <deque>
#include <map>

#include "game/purchases/Award.h"

class Entity;

// The one way to pay out awards. They hop out of where they were earned and fly to the HUD.
class AwardController : public Living {
 public:
  AwardController();

  // Without a map on show, or without a building to fly from, the awards count at once.
  static void GiveBuildingAwards(const std::vector<Resource>& awards, int sceneId, bool friendly);
  static void GiveAwards(const std::vector<Resource>& awards, Vector2 mapPixels);
  static void GiveAwards(const std::vector<Resource>& awards, std::function<void()> onAllPartsReleased = {});  // from the middle of the view
  static void GiveAwards(const std::vector<Resource>& awards, BaseWindow& window, std::optional<Vector2> onCanvas = {});
  static void ShowStickers(const std::vector<int>& stickers);

  static Vector2 GetDestination(const ResourceType& kind);  // its counter, on the canvas

 private:
  // Drops on the map wait until no window hides it.
  struct Waiting {
    std::shared_ptr<Award> award;
    std::function<void()> callback;
  };

  Award& Add(const std::vector<Resource>& awards, Award::Start start);
  void Drop(const std::vector<Resource>& awards, Vector2 mapPixels, std::function<void()> callback = {});
  void Drop(Waiting drop);
  void DropNext();
  void AwaitEntity(Entity& entity, const std::vector<Resource>& awards);
  void ReleaseEntityAwards(int sceneId);
  static AwardController* Current();

  std::vector<std::shared_ptr<Award>> flying;
  std::deque<Waiting> waitingAwards;
  struct EntityAwards {
    Vector2 place{0};
    std::vector<std::vector<Resource>> awards;
    Subscription stateChange, destruction;
  };
  std::map<int, EntityAwards> entitiesAwards;  // by scene id: their building still prepares
};
