#pragma once
#include "game/city/loading/HostPlate.h"
#include "game/city/loading/LoaderBehaviour.h"

// The loading screen on the way to another location. It names where the journey goes, and whose city that is.
class LocationLoader : public LoaderBehaviour {
 public:
  void Init(LoaderType type) override;
  void SetLocation(const std::string& locationId, bool isFriend);
  void GoHome();  // whoever has changed his mind on the way to a friend

  template <class Fields>
  void Describe(Fields& f) {
    LoaderBehaviour::Describe(f);
    f("destinationField", destinationField, Required);
    f("host", host, Required);
    f("home", homeButton, Required);
  }

 private:
  Ref<LocalizationComponent> destinationField;
  Ref<HostPlate> host;
  Ref<SceneObject> homeButton;
};
