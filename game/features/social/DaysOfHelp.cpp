#include "game/features/social/DaysOfHelp.h"

#include "game/base/MainController.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/RequestsManager.h"
#include "game/features/social/SocialController.h"
#include "game/profile/Player.h"

void DaysOfHelp::AwaitNext() {
  using std::chrono::days;
  Moment now = MainController::Instance()->TimeManager()->ServerNowUtc();
  Player::Timers().MakeTimer(std::chrono::floor<days>(now) + days(1) - now, {this, [this] { routines.Start(Begin()); }});
}

// A help that is given while the server answers isn't in its list yet.
Routine DaysOfHelp::Begin() {
  AwaitNext();
  if (auto requests = RequestsManager::Current()) requests->BeginDay();
  auto& social = *SocialController::Current();
  auto network = social.GetSocialImpl(Socials::Default);
  if (!network) co_return;
  std::map<int, int> before;
  for (auto* contact : social.WithStatus(FriendStatus::Friend)) before[contact->PlayerId] = contact->HelpEnergyLeft;
  auto asked = network->GetFriends();
  auto list = co_await std::move(asked);
  if (!list) co_return;
  for (auto& fresh : *list) {
    Friend* known = social.GetFriendById(fresh->PlayerId);
    bool wasFriend = known && before.contains(fresh->PlayerId) && fresh->Status() == FriendStatus::Friend;
    if (wasFriend) known->HelpEnergyLeft += fresh->HelpEnergyLeft - before[fresh->PlayerId];
  }
  social.UpdateFriends(Socials::Default, *list);
  FriendVisits::Current()->BeginDay();
}
