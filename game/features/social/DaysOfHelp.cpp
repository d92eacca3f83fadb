/*
 * Begins a new day of help whenever PlayersDay moves on: requests start their day at once, then
 * the friends are fetched from the server and their remaining helps corrected, and visits follow
 * last. The counts are noted before the question goes out.
 */
#include "game/features/social/DaysOfHelp.h"

#include "game/features/social/FriendVisits.h"
#include "game/features/social/RequestsManager.h"
#include "game/features/social/SocialController.h"
#include "game/profile/PlayersDay.h"

DaysOfHelp::DaysOfHelp() {
  PlayersDay::Current()->OnNext.On(this, [this] { routines.Start(Begin()); });
}

// A help that is given while the server answers isn't in its list yet.
Routine DaysOfHelp::Begin() {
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
    // The difference is added, not the new value: with 1 left before, 5 told and one given
    // meanwhile, 0 + (5 - 1) leaves 4.
    if (wasFriend) known->HelpEnergyLeft += fresh->HelpEnergyLeft - before[fresh->PlayerId];
  }
  social.UpdateFriends(Socials::Default, *list);
  FriendVisits::Current()->BeginDay();
}
