#pragma once
#include "game/base/Singleton.h"
#include "game/net/NetResponse.h"

class Entity;
class CityLand;
class LoadableSprite;
class EntityController;

// Visits to other players. Their city is a registry of its own, beside the player's.
class FriendProfileController : public SingletonBehaviour<FriendProfileController> {
 public:
  Event<> OnLoadingStarted;
  Event<Answer> OnCityTold;          // all that the server says of it, before it is built up
  Event<int> OnFriendProfileLoaded;  // the player's id
  Event<> OnLeaving;                 // also on the way there

  Event<> OnLastHelpThanked;  // for the last help that this friend needed, and the player has seen it

  std::unique_ptr<::EntityController> EntityController;  // of the city that was visited last
  std::string CityName, FriendName;                      // of the same, as the list of friends tells it
  std::shared_ptr<LoadableSprite> Avatar;
  int Level = 0;
  int MaxPopulation = 0;

  static inline std::function<bool(const Entity&)> CanHelpFriendBuilding = [](auto&) {
    return false;
  };                               // whoever lets friends help sets it
  std::unique_ptr<CityLand> Land;  // and its land

  FriendProfileController();
  ~FriendProfileController() override;

  std::optional<int> Friend() const { return visited; }  // null at home
  void LoadFriendCity(int playerId);
  void LeaveFriendCity();

 private:
  Routine Visit(int playerId);
  Routine GoHome();

  std::optional<int> visited;
  Running travel;
};
