#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/ui/AvatarBehaviour.h"

// Whose city it is: the picture, the level, the name and what the city is called.
class HostPlate : public Component {
 public:
  void ShowPlayer();
  void ShowFriend();  // who is visited

  template <class Fields>
  void Describe(Fields& f) {
    f("avatar", avatar, Required);
    f("playerName", playerNameField, Required);
    f("cityName", cityNameField, Required);
    f("level", levelField, Required);
  }

 private:
  void Show(std::shared_ptr<LoadableSprite> picture, const std::string& name, const std::string& city, int level);

  Ref<AvatarBehaviour> avatar;
  Ref<Label> playerNameField, cityNameField, levelField;
};
