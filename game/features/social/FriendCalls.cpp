/*
 * Turns each operation on friends, requests and social accounts into one SendCall: a message kind,
 * a JSON object of parameters and the caller's callback. Most functions here just pack their
 * arguments and move the callback on, so nothing is kept between calls. RemoveFriend and
 * DeclineFriendRequest pass an empty callback, so their callers learn nothing of the outcome. One
 * overload of GetRequests builds on the other and gives back a result to wait for.
 */
#include "game/features/social/FriendCalls.h"

#include "game/net/Call.h"

namespace {

// A missing text becomes a JSON null, so its key still goes out. A text that is set but empty
// stays an empty string, which is not the same as null.
Json TextOrNull(const std::optional<std::string>& text) { return text ? Json(*text) : Json(); }

}  // namespace

void FriendCalls::GetFriendsShortInfo(const std::vector<int>& gameIds, OnAnswer callback) {
  SendCall(NetworkRequestFriend::GetFriendsShortInfo, {{"friends", WriteJson(gameIds)}}, std::move(callback), true);
}

void FriendCalls::GetFriends(const std::vector<std::string>& socialIds, Socials network, OnAnswer callback) {
  SendCall(NetworkRequestFriend::GetFriends, {{"friends", WriteJson(socialIds)}, {"network_id", int(network)}}, std::move(callback), true);
}

void FriendCalls::GetFriends(OnAnswer callback) { SendCall(NetworkRequestFriend::GetFriends, {}, std::move(callback), false); }

void FriendCalls::GetRecommendedFriends(OnAnswer callback) {
  SendCall(NetworkRequestFriend::GetRecommendedFriends, {}, std::move(callback), false);
}

void FriendCalls::RemoveFriend(int playerId) { SendCall(NetworkRequestFriend::RemoveFriend, {{"game_friend_id", playerId}}, {}, false); }

void FriendCalls::DeclineFriendRequest(int playerId) {
  SendCall(NetworkRequestFriend::DeclineFriendRequest, {{"game_friend_id", playerId}}, {}, false);
}

void FriendCalls::GetRequests(OnAnswer callback) { SendCall(NetworkRequestRequest::GetRequests, {}, std::move(callback), false); }

// The handle is captured by copy and also returned, so this relies on copies of a RequestResult
// sharing one state. The callback hears only of success, so after a failed call nothing here fills
// the result.
RequestResult<Json::Object> FriendCalls::GetRequests() {
  RequestResult<Json::Object> requests;
  GetRequests(OnAnswer::OfValues([requests](const Json::Object& answer) { requests.OnResult(answer); }));
  return requests;
}

void FriendCalls::GetWakeUpState(OnAnswer callback) { SendCall(NetworkRequestRequest::GetWakeUpState, {}, std::move(callback), false); }

void FriendCalls::GetAssistence(OnAnswer callback) { SendCall(NetworkRequestAssistance::GetAssistance, {}, std::move(callback), false); }

void FriendCalls::DeclineFriendHelp(const std::map<int, std::vector<std::string>>& sceneIds, OnAnswer callback) {
  Json::Object scenes;
  // JSON keys are strings, so scene 12 with its keys goes out as "12": [...]. An empty map sends
  // an empty object under "scenes".
  for (auto& [sceneId, keys] : sceneIds) scenes[std::to_string(sceneId)] = WriteJson(keys);
  SendCall(NetworkRequestAssistance::DeclineAssistance, {{"scenes", std::move(scenes)}}, std::move(callback), false);
}

void FriendCalls::SendSocialData(const SocialData& data, OnAnswer callback) {
  // All six keys are sent each time, with null for what isn't known. The names differ from the
  // fields: name goes out as "first_name" and thumbUrl as "thumb_url".
  SendCall(NetworkRequetsSimple::UpdateSocialData,
           {{"birthday", TextOrNull(data.birthday)},
            {"locale", TextOrNull(data.locale)},
            {"thumb_url", TextOrNull(data.thumbUrl)},
            {"first_name", TextOrNull(data.name)},
            {"sex", TextOrNull(data.sex)},
            {"email", TextOrNull(data.email)}},
           std::move(callback), true);
}

void FriendCalls::CheckSocialLink(Socials social, const std::string& socialId, OnAnswer callback) {
  SendCall(NetworkRequetsSimple::CheckSocialLink, {{"networkId", int(social)}, {"socialId", socialId}}, std::move(callback), false);
}

// The networks value goes out as the caller built it, so its shape is up to him.
void FriendCalls::AttachProfile(Socials social, const std::string& socialId, bool bindRemote, Json networks, OnAnswer callback) {
  SendCall(NetworkRequetsSimple::AttachProfile,
           {{"bindRemote", bindRemote}, {"networkId", int(social)}, {"socialId", socialId}, {"networks", std::move(networks)}},
           std::move(callback), false);
}

void FriendCalls::DetachProfile(Socials social, const std::string& socialId, OnAnswer callback) {
  SendCall(NetworkRequetsSimple::DetachProfile, {{"networkId", int(social)}, {"socialId", socialId}}, std::move(callback), false);
}
