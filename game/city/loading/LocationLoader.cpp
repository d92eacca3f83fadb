#include "game/city/loading/LocationLoader.h"

#include "game/city/loading/FriendProfileController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"

void LocationLoader::Init(LoaderType type) {
  LoaderBehaviour::Init(type);
  auto& player = *ProfileController::Instance();
  if (type == LoaderType::Home) return ShowHost(player.Avatar(), player.Name(), player.CityName(), Player::Level().Value());
  auto& visit = *FriendProfileController::Instance();
  ShowHost(visit.Avatar, visit.FriendName, visit.CityName, visit.Level);
}

void LocationLoader::ShowHost(std::shared_ptr<LoadableSprite> picture, const std::string& name, const std::string& city, int level) {
  host->SetActive(picture && level > 0);  // developers may travel to people whom nobody knows
  avatar->SetAvatar(std::move(picture));
  playerNameField->Object().SetActive(!name.empty());
  playerNameField->SetText(name);
  cityNameField->SetText(city);
  levelField->SetText(std::to_string(level));
}

void LocationLoader::SetLocation(const std::string& locationId, bool isFriend) {
  if (isFriend && locationId == "def") return destinationField->SetAsLangKey("#MOBILE_VISIT_FRIEND_CITY");
  auto& goToLocKey = DataBaseController::Instance().GetLocationData(locationId).goToLocKey;
  if (!goToLocKey.empty()) destinationField->SetAsLangKey(goToLocKey);
  else if (locationId != "def") destinationField->SetAsLangKey(Localization::GetLocationNameTag(locationId));
}
