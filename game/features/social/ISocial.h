#pragma once
#include "game/features/social/Friend.h"

using FriendList = std::vector<std::shared_ptr<Friend>>;

// One network in which the player has an account, for as long as he is logged in there.
class ISocial : public Living {
 public:
  virtual ~ISocial() = default;

  virtual Socials Social() const = 0;
  virtual std::string Id() const { return {}; }  // the player's there
  virtual std::shared_ptr<LoadableSprite> Avatar() { return nullptr; }
  virtual std::string Name() const { return {}; }

  virtual RoutineOf<bool> LogIn(bool silent) = 0;                 // silently: nothing of the network may be seen
  virtual RoutineOf<std::optional<FriendList>> GetFriends() = 0;  // nothing if the network doesn't tell
  virtual void LogOut() {}

  static std::shared_ptr<ISocial> Create(Socials network);  // null for one that nobody can log in to
  static void OpenCommunity();                              // the game's own page there
};
