/*
 * Defines the messages that friends' requests, gifts, wake-ups and codes are sent with. A
 * constructor adds the parameters; the answer then takes one of two ways. Classes that give their
 * callback to AnsweredRequest pass on the raw JSON, while those that give it an empty one keep
 * their own callback and read the answer in ProcessResponse. SendRequestRequest and
 * WakeUpRequestRequest derive from plain Request and take no callback.
 */
#pragma once
#include "engine/base/JsonMembers.h"
#include "game/net/AnsweredRequests.h"

// What friends ask of each other. Answers that no class reads further go to the caller as they are.

class GetUserHashRequest : public AnsweredRequest {
 public:
  struct Response {
    std::string Hash;  // empty, if the call was passed over
    Moment ExpirationTime;
  };

  // The base gets an empty callback, since this class's own takes a Response and not JSON.
  explicit GetUserHashRequest(Callback<Response> callback)
      : AnsweredRequest(NetworkRequestFriend::GetUserHash, {}), callback(std::move(callback)) {}

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  Callback<Response> callback;
};

// Looks a player up by a hash. The base hands the answer on unread, so the caller must parse it.
class GetUserByHashRequest : public AnsweredRequest {
 public:
  GetUserByHashRequest(const std::string& hash, Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestFriend::GetUserByHash, std::move(callback)) {
    Add("hash", hash);
  }
};

class SendFriendRequestRequest : public AnsweredRequest {
 public:
  // What the server made of the request. Sent means that the other player still has to answer;
  // Accepted means that the two are friends now.
  enum class State { Declined, Accepted, Sent };
  // Ties the words in the JSON to the values, which is what Read needs. A new state must be added
  // here as well.
  friend constexpr auto NamesOf(State) {
    return Names<State>({{"declined", State::Declined}, {"accepted", State::Accepted}, {"sent", State::Sent}});
  }
  enum class Reason { LimitReached };
  friend constexpr auto NamesOf(Reason) { return Names<Reason>({{"limitReached", Reason::LimitReached}}); }
  // The defaults describe a refusal without a reason, so a Response that nobody has filled can't
  // pass for a new friendship.
  struct Response {
    SendFriendRequestRequest::State State = State::Declined;
    // Set only when the server gives a reason. The type is written in full because the member
    // bears the same name.
    std::optional<SendFriendRequestRequest::Reason> Reason;
    int HelpsLeft = 0;  // for a new friend, today
  };

  // byLink goes to the server as "by_link" and changes nothing else in this class.
  SendFriendRequestRequest(int playerId, bool byLink, Callback<Response> callback)
      : AnsweredRequest(NetworkRequestFriend::SendFriendRequest, {}), callback(std::move(callback)) {
    Add("game_friend_id", playerId);
    Add("by_link", byLink);
  }

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  Callback<Response> callback;
};

// Asks friends for an item, or for help with an event.
class SendRequestRequest : public Request {
 public:
  // isItem decides both the type and the key of the id: id 5 goes out as type "request" with
  // {"itemId": 5}, or as type "event" with {"eventId": 5}. One message serves all recipients.
  SendRequestRequest(const std::vector<int>& friends, int id, bool isItem) : Request(NetworkRequestRequest::SendRequest) {
    Json::Object what;
    what[isItem ? "itemId" : "eventId"] = id;
    Add("type", isItem ? "request" : "event");
    Add("recipients", WriteJson(friends));
    Add("adinfo", std::move(what));
    Add("notificationText", "notificationText");
  }
};

// Says what has become of requests and gifts.
class ResolveRequestRequest : public AnsweredRequest {
 public:
  using Ids = std::vector<int>;
  using ResponseHandler = Callback<Ids, Ids>;  // the accepted and the granted ones

  // The lists are written at once, but expired is a function that is called later, so whatever it
  // captures must live until the message is written. It may be null, and so may the handler.
  ResolveRequestRequest(const Ids& accepted, const Ids& granted, std::function<Ids()> expired, ResponseHandler handler);

  static std::unique_ptr<ResolveRequestRequest> AcceptRequest(int requestId);
  // The callback gets true if the server lists this request among the granted ones.
  static std::unique_ptr<ResolveRequestRequest> ReceiveGift(int requestId, Callback<bool> callback);
  // For a single id that is already known.
  static std::unique_ptr<ResolveRequestRequest> Expire(int requestId);
  static std::unique_ptr<ResolveRequestRequest> Expire(std::function<Ids()> requestIds);  // read when the message is written

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  // If empty, the answer isn't looked at.
  ResponseHandler handler;
};

// Wakes the city of a friend who has been away.
class WakeUpRequestRequest : public Request {
 public:
  // The server expects a list, so the one player is wrapped in an array.
  explicit WakeUpRequestRequest(int playerId) : Request(NetworkRequestRequest::WakeUpRequest) { Add("recipients", Json::Array{playerId}); }
};

// The player has been woken.
class WakeUpRequest : public AnsweredRequest {
 public:
  explicit WakeUpRequest(Callback<bool> callback) : AnsweredRequest(NetworkRequestRequest::WakeUp, {}), callback(std::move(callback)) {}

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override {
    // The server's own "success" flag goes to the caller. A false here is an ordinary answer, not
    // a network error.
    callback(Member<bool>(answer, "success"));
    return nullptr;
  }

 private:
  Callback<bool> callback;
};

// Asks for the award for waking one friend. The answer names friends by id, so the callback gets
// true only if this one is among them: for player 3, [3, 8] gives true and an empty list false.
class GetWakeUpAwardRequest : public AnsweredRequest {
 public:
  GetWakeUpAwardRequest(int playerId, Callback<bool> callback)
      : AnsweredRequest(NetworkRequestRequest::GetWakeUpAward, {}), playerId(playerId), callback(std::move(callback)) {
    Add("recipients", Json::Array{playerId});
  }

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override {
    auto friends = Read<std::vector<int>>(answer, "friendIds");
    callback(std::ranges::find(friends, playerId) != friends.end());
    return nullptr;
  }

 private:
  // Kept beyond the constructor, because the answer is searched for it.
  int playerId;
  Callback<bool> callback;
};

// Fetches the encouragements without parameters and leaves the reading of the JSON to the caller.
class GetEncouragementsRequest : public AnsweredRequest {
 public:
  explicit GetEncouragementsRequest(Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestEncouragement::GetEncouragements, std::move(callback)) {}
};

// Sends one id as granted, but reports the server's whole list, so the caller must look for his id
// in it.
class ResolveEncouragementsRequest : public AnsweredRequest {
 public:
  ResolveEncouragementsRequest(int requestId, Callback<std::vector<int>> callback)
      : AnsweredRequest(NetworkRequestEncouragement::ResolveEncouragements, {}), callback(std::move(callback)) {
    Add("granted", Json::Array{requestId});
  }

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override {
    callback(Read<std::vector<int>>(answer, "granted"));
    return nullptr;
  }

 private:
  Callback<std::vector<int>> callback;
};

// Sends a code together with the grant flag. What the answer holds is for the caller to read, as
// the base passes it on unchanged.
class UseCodeRequest : public AnsweredRequest {
 public:
  UseCodeRequest(const std::string& code, bool grant, Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestEncouragement::UseCode, std::move(callback)) {
    Add("code", code);
    Add("grant", grant);
  }
};
