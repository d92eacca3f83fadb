/*
 * Fills a plate with picture, name, city and level, taken from the player's profile or from the
 * visit held by FriendProfileController. Both ways end in Show, which hides the whole plate when
 * the picture or a positive level is lacking, and a single field when its text is empty.
 */
#include "game/city/loading/HostPlate.h"

#include "game/city/loading/FriendProfileController.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/PlainText.h"

void HostPlate::ShowPlayer() {
  auto& player = *ProfileController::Instance();
  Show(player.Avatar(), player.Name(), player.CityName(), Player::Level().Value());
}

void HostPlate::ShowFriend() {
  auto& visit = *FriendProfileController::Instance();
  Show(visit.Avatar, visit.FriendName, visit.CityName, visit.Level);
}

void HostPlate::Show(std::shared_ptr<LoadableSprite> picture, const std::string& name, const std::string& city, int level) {
  // Has to test the picture before it is moved away below.
  Object().SetActive(picture && level > 0);  // developers may travel to people whom nobody knows
  avatar->SetAvatar(std::move(picture));
  playerNameField->Object().SetActive(!name.empty());
  SetPlainText(*playerNameField, name);
  cityNameField->Object().SetActive(!city.empty());
  SetPlainText(*cityNameField, city);
  levelField->SetText(std::to_string(level));
}
