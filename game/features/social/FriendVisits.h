#pragma once
#include <set>

#include "game/features/social/Friend.h"
#include "game/profile/OfPlayer.h"

class BuildingEntity;
class Entity;

// What a visit is about: who is visited, what he says, whom he can be helped with, and who comes next. The way there and back is the
// FriendProfileController's.
//
//   FriendVisits::Current()->LoadFriendCity(*contact);
class FriendVisits : public OfPlayer<FriendVisits> {
 public:
  Event<> OnLoadingStarted;
  Event<Ref<Friend>> OnFriendProfileLoaded;
  Event<Ref<Entity>> OnHelpEnergyUsed;  // one help less
  Event<bool> OnFriendCanAcceptHelpChanged;
  Event<std::string> OnOneShotTutorial;  // its time has come, if the player hasn't seen it yet: by its key

  FriendVisits();

  void LoadFriendCity(Friend& contact);

  Friend* Visited() const { return visited.get(); }  // null at home
  Friend* NextFriend() const;                        // who is worth the next visit; null if nobody is
  const std::string& Greeting() const { return greeting; }
  void SelectNextFriend();
  void TryStartNextFriendTutorial();  // the last help here has been given
  void BeginDay();                    // on which everybody can be helped again

  // Help. Each building once a day, and only as long as there is strength for this friend.
  bool CanHelpFriendBuilding(const Entity& entity) const;
  bool TryToHelp(BuildingEntity& building);
  bool HelpedBuilding(int sceneId) const { return clickedByPlayer.contains(sceneId); }
  bool FriendCanAcceptHelp() const { return bool(helpableEntity); }
  std::optional<Vector2> WhereHelpIsWanted(const std::string& location, Vector2 reach) const;  // in map pixels; none where nobody lives

 private:
  struct Limits {
    int scene = 400, sceneAvailable = 5, day = 4000, dayAvailable = 2000;

    template <class Fields>
    void Describe(Fields& f) {
      f("SCENE", scene, Required);
      f("SCENE_AVAILABLE", sceneAvailable, Required);
      f("DAY", day, Required);
      f("DAY_AVAILABLE", dayAvailable, Required);
    }
  };

  void OnDeparture();
  void ReadCity(const Json::Object& city);
  void ReadAssistance(const Json::Object& assistance);
  void OnArrived();
  void OnLeaving();
  void LookAround();
  void RenewSigns();
  void FindAnyHelpableEntity();
  void OnStateChanged();
  bool Interact(Entity& entity);
  const char* WhyNot(const BuildingEntity& building) const;

  std::shared_ptr<Friend> visited;
  std::optional<int> nextFriend;
  std::string greeting;

  Limits limits;
  std::set<int> clickedByPlayer;        // buildings of this city that the player has helped
  std::map<int, int> clickedByPlayers;  // how many helps wait on a building
  std::map<int, bool> entitiesCanUse;   // whether it may take more
  int totalDay = 0;                     // of the last building that the server has told of
  int totalDayAvailable = 0;            // helps that wait in the whole city
  Ref<Entity> helpableEntity;
  Subscription watch;                 // of its state
  std::vector<Subscription> changes;  // of the visited contact
  std::set<int> friendsWithoutBuildingsToHelp;
};
