#pragma once
#include "game/city/loading/LoaderBehaviour.h"
#include "game/ui/AvatarBehaviour.h"

// The loading screen on the way to another location. It names where the journey goes, and whose city that is.
class LocationLoader : public LoaderBehaviour {
 public:
  void Init(LoaderType type) override;
  void SetLocation(const std::string& locationId, bool isFriend);

  template <class Fields>
  void Describe(Fields& f) {
    LoaderBehaviour::Describe(f);
    f("destinationField", destinationField, Required);
    f("host", host, Required);
    f("avatar", avatar, Required);
    f("playerName", playerNameField, Required);
    f("cityName", cityNameField, Required);
    f("level", levelField, Required);
  }

 private:
  void ShowHost(std::shared_ptr<LoadableSprite> picture, const std::string& name, const std::string& city, int level);

  Ref<LocalizationComponent> destinationField;
  Ref<SceneObject> host;
  Ref<AvatarBehaviour> avatar;
  Ref<Label> playerNameField, cityNameField, levelField;
};
