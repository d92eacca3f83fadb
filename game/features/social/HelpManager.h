#pragma once
#include <map>

#include "engine/base/Json.h"
#include "game/profile/OfPlayer.h"

// What one friend has done for the player's buildings, and the player hasn't accepted yet.
class HelpInfo : public Living {
 public:
  Event<> OnDeclineHelp;
  Event<int> OnHelpDeleted;  // the building's scene id

  struct Help {
    std::string key;
    int sceneId = 0;
  };

  explicit HelpInfo(int playerId);

  const int PlayerId;

  const std::vector<Help>& Helps() const { return helps; }
  bool HaveHelpsOnLocation(const std::string& location) const;  // that can be accepted now: what burns has to wait

  void AddHelp(int sceneId, const std::string& key);  // unless it has been there before
  std::optional<std::string> UseHelp(int sceneId);    // takes the first one for that building
  void DeleteHelp(const std::string& key);
  void DeclineHelp();  // all of it

 private:
  std::vector<Help> helps;
  std::vector<std::string> used;  // accepted, declined or deleted
};

// Keeps the help of friends until the player accepts it. It is told of when the game starts, and as soon as a friend has helped.
class HelpManager : public OfPlayer<HelpManager> {
 public:
  Event<> OnHelpUpdated;
  Event<Ref<HelpInfo>> OnHelpRemoved;  // he is no friend any more

  explicit HelpManager(const Json* assistance);

  std::map<int, HelpInfo> Helpers;  // contacts of the player, by their ids

  void UpdateData();  // asks the server

 private:
  void Parse(const Json::Object& assistance);
  void OnMessage(const Json::Object& message);
  void AddHelp(int playerId, int sceneId, const std::string& key);
};
