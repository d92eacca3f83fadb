/*
 * Holds the two limits on friends: how many there may be and how long an invite link lasts.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbFriendLimits {
  static constexpr ConfigFile configFile{"friend_limits.xml", "friend_limits"};

  int maxFriendsCount = 0;
  float inviteLinkExpirationTime = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("MaxFriendsCount", maxFriendsCount);
    f("InviteLinkExpirationTime", inviteLinkExpirationTime);
  }
};
