#pragma once
#include "game/base/Steps.h"
#include "game/net/NetResponse.h"
#include "game/profile/OfPlayer.h"

class ProfileController;

// What a row of the player's load gets to work with. The rows stand in one table in game/start/ProfileLoad.cpp; a feature fills its own:
//
//   static const StepOf<ProfileLoad> quests("quests", [](ProfileLoad& load) { load.Make<QuestManager>(*load.profile); });
struct ProfileLoad : Living {
  ProfileController& player;
  const Answer profile;  // all that the server has told

  ProfileLoad(ProfileController& player, Answer profile) : player(player), profile(std::move(profile)) {}

  // Makes a feature's manager, an OfPlayer, which lives as long as the player's other ones.
  template <class Manager, class... Args>
  Manager& Make(Args&&... args) {
    auto manager = std::make_shared<Manager>(std::forward<Args>(args)...);
    Keep(manager);
    return *manager;
  }

 private:
  void Keep(std::shared_ptr<void> manager);
};
