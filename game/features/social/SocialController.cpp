#include "game/features/social/SocialController.h"

#include "engine/base/DescribeJson.h"
#include "game/base/StartUp.h"
#include "game/config/Localization.h"
#include "game/net/Network.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"

void SocialController::LogInToFacebook(bool silent) {
  if (facebook != SocialStatus::None) return;
  facebook = SocialStatus::LoggingIn;
  SocialNetwork::Facebook().LogIn(silent).Then(this, [this](bool isIn) {
    if (isIn) Introduce();
    else Finish(false);
  });
}

// The server learns who it is, and tells whether the account is free.
void SocialController::Introduce() {
  auto user = SocialNetwork::Facebook().User();
  FriendCalls::SendSocialData({.name = user.name});
  FriendCalls::CheckSocialLink(Socials::Facebook, user.id, {this, &SocialController::OnLink});
  NetworkController::Instance()->SendCurrentBatch();
}

// An account that belongs to another city stays there.
void SocialController::OnLink(const Json::Object& answer) {
  auto* playerId = answer.Find("playerId");
  int owner = 0;
  if (playerId) ReadJson(*playerId, owner);
  bool isFree = !playerId || owner == ProfileController::Instance()->PlayerId();
  if (!isFree) SocialNetwork::Facebook().LogOut();
  Finish(isFree);
}

void SocialController::Finish(bool success) {
  facebook = success ? SocialStatus::LoggedIn : SocialStatus::None;
  OnLoggedIn.Raise(Socials::Facebook, success);
}

static const StepOf<ProfileLoad> load("social networks", [](ProfileLoad& load) { load.Make<SocialController>(); });
static const StepOf<StartUp> logIn("SocialController.OnGameLoad", [](StartUp&) {
  if (!Localization::IsChinaDevice) SocialController::Current()->LogInToFacebook(true);
});
