/*
 * Declares the static calls through which the game asks the server about friends, help and linked
 * accounts. There is no object to create and no state to share: arguments go in, and the raw JSON
 * answer comes back through the callback.
 */
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Json.h"
#include "game/base/RequestResult.h"
#include "game/features/social/Socials.h"

// The server's calls about friends and accounts. Callbacks only hear of success.
struct FriendCalls {
  using OnAnswer = Callback<Json::Object>;

  static void GetFriendsShortInfo(const std::vector<int>& gameIds, OnAnswer callback);
  static void GetFriends(const std::vector<std::string>& socialIds, Socials network, OnAnswer callback);
  static void GetFriends(OnAnswer callback);
  static void GetRecommendedFriends(OnAnswer callback);
  static void RemoveFriend(int playerId);
  static void DeclineFriendRequest(int playerId);
  static void GetRequests(OnAnswer callback);
  // For coroutines: the same question as above, with a result to co_await in place of a callback.
  static RequestResult<Json::Object> GetRequests();
  static void GetWakeUpState(OnAnswer callback);
  static void GetAssistence(OnAnswer callback);
  // The map goes from a scene's id to the keys in that scene whose help is turned down. The
  // callback may be left out.
  static void DeclineFriendHelp(const std::map<int, std::vector<std::string>>& sceneIds, OnAnswer callback = {});

  // Each field is optional on its own. One that isn't set is sent as null, not skipped.
  struct SocialData {
    std::optional<std::string> birthday, locale, thumbUrl, name, sex, email;
  };
  static void SendSocialData(const SocialData& data, OnAnswer callback = {});
  static void CheckSocialLink(Socials social, const std::string& socialId, OnAnswer callback);
  static void AttachProfile(Socials social, const std::string& socialId, bool bindRemote, Json networks, OnAnswer callback);
  static void DetachProfile(Socials social, const std::string& socialId, OnAnswer callback);
};
