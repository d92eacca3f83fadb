#pragma once
#include <map>

#include "game/features/social/FriendCalls.h"
#include "game/profile/OfPlayer.h"
#include "platform/SocialNetwork.h"

enum class SocialStatus { None, LoggingIn, LoggedIn };

// The player's accounts at outside networks. Today that is Facebook alone.
class SocialController : public OfPlayer<SocialController> {
 public:
  Event<Socials, bool> OnLoggedIn;  // or the attempt has failed

  SocialStatus GetSocialStatus(Socials social) const { return social == Socials::Facebook ? facebook : SocialStatus::None; }
  bool IsLoggedIn(Socials social) const { return GetSocialStatus(social) == SocialStatus::LoggedIn; }
  void LogInToFacebook(bool silent);

 private:
  void Introduce();
  void OnLink(const Json::Object& answer);
  void Finish(bool success);

  SocialStatus facebook = SocialStatus::None;
};
