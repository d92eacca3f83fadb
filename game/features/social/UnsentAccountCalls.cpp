#include "game/features/social/FriendCalls.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls accounts([](const UnsentCalls::Send&) {
  FriendCalls::SendSocialData({.name = "Ada"});
  FriendCalls::CheckSocialLink(Socials::Facebook, "id", {});
  FriendCalls::AttachProfile(Socials::Facebook, "id", true, {}, {});
  FriendCalls::DetachProfile(Socials::Facebook, "id", {});
});
