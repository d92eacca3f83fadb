#pragma once
#include "engine/scene/Component.h"
#include "game/features/social/FriendRequests.h"
#include "game/profile/OfPlayer.h"

// Links that bring players together: http://HOST/get_friend/?id=... leads to who has invited one, http://HOST/get_gift/?id=... holds a code.
class DeepLinkController : public OfPlayer<DeepLinkController> {
 public:
  static constexpr const char *SCHEME = "http", *HOST = "play.brimstead.example";
  static constexpr const char *FRIEND_PREFIX = "/get_friend/", *GIFT_PREFIX = "/get_gift/";

  static std::string LinkOf(const std::string& playerHash);

  void StartExecuting();  // with the link that has started the program, once, and later with those that are followed meanwhile
  void ProcessDeepLinkData(const std::string& link);

 private:
  void FollowGiven();
};

// Hands out the player's own link, with a few words.
class ShareLinkController : public OfPlayer<ShareLinkController> {
 public:
  Event<> OnShared;

  void ShareLink();
  bool IsSharing() const { return isSharing; }

 private:
  void OnResponse(const GetUserHashRequest::Response& response);

  bool isSharing = false;
};

// On a button with a WaitingSpinner.
class ShareLinkButton : public Component {
 public:
  void OnCreate() override;
  void OnEnable() override { Refresh(); }

 private:
  void Refresh();
};
