/*
 * Turns profile changes into requests: a constructor picks the kind and adds its fields, and the
 * advertisement's request also reads the answer and passes it to its callback.
 */
#pragma once
#include "game/net/Request.h"
#include "game/profile/ShowAdManager.h"

class SetUserNameRequest : public Request {
 public:
  // Expects the name encoded already, as SetName passes it; nothing is escaped here.
  explicit SetUserNameRequest(const std::string& htmlName) : Request(NetworkRequetsSimple::SetUserName) { Add("name", htmlName); }
};

class SetUserAvatarRequest : public Request {
 public:
  explicit SetUserAvatarRequest(const std::string& avatar) : Request(NetworkRequetsSimple::SetUserAvatar) { Add("avatar", avatar); }
};

class AcceptPrivacyRequest : public Request {
 public:
  AcceptPrivacyRequest() : Request(NetworkRequestPrivacy::Accept) {}
};

// The reward of an advertisement.
class ShowAdRequest : public Request {
 public:
  ShowAdRequest(Callback<ShowAdResponse> callback, AdPlacementType placement, const std::string& transactionId)
      : Request(NetworkRequetsSimple::ShowAd), callback(std::move(callback)) {
    Add("provider", 0);
    Add("transaction_id", transactionId);
    // Counted from 1 on the wire: the enum's 0 is sent as 1.
    Add("placement", int(placement) + 1);
  }

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override {
    ShowAdResponse response;
    Path root;
    JsonReader fields(answer, root);
    response.Describe(fields);
    callback(response);
    // Null stands for no error; the callback has run by then.
    return nullptr;
  }

 private:
  Callback<ShowAdResponse> callback;
};
