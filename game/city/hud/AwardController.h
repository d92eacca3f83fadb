#pragma once
#include <deque>
#include <map>

#include "engine/base/Callback.h"
#include "game/city/hud/Award.h"
#include "game/city/hud/FullScreenAwards.h"

class Entity;

// How awards are shown: in a window, as a drop on the map, or in the player's hand, ready to be placed.
enum class ShowAwardType { window, drop, hand };
constexpr auto NamesOf(ShowAwardType) {
  using enum ShowAwardType;
  return Names<ShowAwardType>({{"window", window}, {"drop", drop}, {"hand", hand}});
}

// The one way to pay out awards. They hop out of where they were earned and fly to the HUD.
class AwardController : public Living {
 public:
  using Awards = std::vector<Resource>;

  AwardController();

  // From a building of the player's own city, or of the friend's that is visited. If it can't be seen, the awards count at once.
  static void GiveBuildingAwards(const Awards& awards, int sceneId, bool friendly);
  static void GiveAwards(const Awards& awards, Vector2 mapPixels);
  static void GiveAwards(const Awards& awards, Callback<> onLanded = {});  // from the middle of the view
  static void GiveSingleAward(const Resource& award, std::optional<Vector2> mapPixels = {});
  static void GiveFakeAwards(const Awards& awards, Callback<> onFirstPartReleased);  // which have been counted already
  // The callback may release the drop itself, when it likes.
  static void GiveAwards(const Awards& awards, ShowAwardType show, std::function<void(Award&)> onManualDrop = {});
  static bool CanBePlacedHere(const Resource& award);  // so that it may come into the player's hand

  // Claims an award from the server and gives it.
  static void ClaimAward(int id, std::optional<int> promotionId, bool stop, ShowAwardType show, Callback<> callback = {},
                         std::function<void(Award&)> onManualDrop = {});

  // Out of a window.
  static void GiveAwards(const Awards& awards, BaseWindow& window, std::optional<Vector2> onCanvas = {},
                         Award::Destination destination = {});
  static void GiveInReach(const Awards& awards);  // out of the window on top, which may wait for exactly this, or else onto the map
  static void GiveSingleAwards(const Awards& awards, BaseWindow& window, std::optional<Vector2> onCanvas, Award::Destination destination,
                               Award::Picture picture);
  // One after the other, large over the city.
  static void GiveFullScreen(FullScreenAward award);
  static void ShowStickers(const std::vector<int>& stickers);
  static bool IsShowing();  // one of these

  static Vector2 GetDestination(const ResourceType& kind);  // its counter, on the canvas
  static Vector2 GetWarehouse() { return GetDestination({AwardType::skin}); }
  static bool AddWaitingAward(Award& award);  // if a window would hide it; it flies when the last one has closed

 private:
  static AwardController* Current();
  static Vector2 MiddleOfTheView();
  static Award::Start OutOf(BaseWindow& window, std::optional<Vector2> onCanvas, Award::Destination destination);
  Award& Add(Award::Start start);
  void Drop(const Awards& awards, Vector2 mapPixels, Callback<> onLanded = {});
  void DropNext();
  void AwaitEntity(Entity& entity, const Awards& awards);
  void ReleaseEntityAwards(int sceneId);
  void LandAll();
  Routine ReleaseInTurn(Ref<Award> award);

  std::vector<std::shared_ptr<Award>> flying;
  std::deque<Ref<Award>> waitingAwards;
  struct EntityAwards {
    Ref<Entity> entity;
    Vector2 place{0};
    std::vector<Awards> awards;
    Subscription stateChange, destruction;
  };
  std::map<int, EntityAwards> entitiesAwards;  // by scene id: their building still prepares
  double nextTurn = 0;
  FullScreenAwardController fullScreenAwards;
  RoutineHost routines;
};
