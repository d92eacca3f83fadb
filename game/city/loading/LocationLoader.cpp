/*
 * Fills in the loading screen of a journey: whose city it is, where the way leads, and a button
 * home that shows only on visits to friends. Init sets up the host and the button, and SetLocation
 * writes the destination.
 */
#include "game/city/loading/LocationLoader.h"

#include "game/city/loading/FriendProfileController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/rules/records/DbLocations.h"

void LocationLoader::Init(LoaderType type) {
  LoaderBehaviour::Init(type);
  bool isToFriend = type == LoaderType::ToFriend;
  if (isToFriend) host->ShowFriend();
  else host->ShowPlayer();
  homeButton->SetActive(isToFriend);
}

void LocationLoader::GoHome() { FriendProfileController::Instance()->LeaveFriendCity(); }

void LocationLoader::SetLocation(const std::string& locationId, bool isFriend) {
  if (isFriend && locationId == "def") return destinationField->SetAsLangKey("#MOBILE_VISIT_FRIEND_CITY");
  auto& goToLocKey = DataBaseController::Instance().GetLocationData(locationId).goToLocKey;
  if (!goToLocKey.empty()) destinationField->SetAsLangKey(goToLocKey);
  else if (locationId != "def") destinationField->SetAsLangKey(Localization::GetLocationNameTag(locationId));
}
