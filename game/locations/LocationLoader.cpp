/*
 * Names the destination of a journey: a friend's "def" location has a text of its own, others use
 * their record's key, and without a key the text stays unchanged.
 */
#include "game/locations/LocationLoader.h"

#include "game/config/DataBaseController.h"

void LocationLoader::SetLocation(const std::string& locationId, bool isFriend) {
  if (isFriend && locationId == "def") return destinationField->SetAsLangKey("#MOBILE_VISIT_FRIEND_CITY");
  auto& locations = DataBaseController::Instance().locationsDB->db.locations;
  auto location = std::ranges::find(locations, locationId, &DbLocation::id);
  bool hasName = location != locations.end() && !location->goToLocKey.empty();
  if (hasName) destinationField->SetAsLangKey(location->goToLocKey);
}
