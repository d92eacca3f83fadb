#include "game/features/social/FriendCalls.h"
#include "game/features/social/FriendRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls friends([](const UnsentCalls::Send& send) {
  FriendCalls::GetFriendsShortInfo({1}, {});
  FriendCalls::GetFriends({"a friend"}, Socials::Facebook, {});
  FriendCalls::GetFriends({});
  FriendCalls::GetRecommendedFriends({});
  FriendCalls::RemoveFriend(1);
  FriendCalls::DeclineFriendRequest(1);
  NetworkController::Instance()->Request().HelpFriend(1, 1, 1, true, 1);
  send(new GetUserHashRequest({}));
  send(new GetUserByHashRequest("hash", {}));
  send(new SendFriendRequestRequest(1, false, {}));
});
