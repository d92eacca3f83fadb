/*
 * Two requests that each change one thing about the player, the name or the avatar, which their
 * constructors put into the data.
 */
#pragma once
#include "game/net/Request.h"

class SetUserNameRequest : public Request {
 public:
  explicit SetUserNameRequest(const std::string& htmlName) : Request(NetworkRequetsSimple::SetUserName) {
    Add("name", htmlName);
  }
};

class SetUserAvatarRequest : public Request {
 public:
  explicit SetUserAvatarRequest(const std::string& avatar) : Request(NetworkRequetsSimple::SetUserAvatar) {
    Add("avatar", avatar);
  }
};
