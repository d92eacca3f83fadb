#pragma once
#include "game/city/loading/LoaderBehaviour.h"

// The loading screen on the way to another location. It names where the journey goes.
class LocationLoader : public LoaderBehaviour {
 public:
  void SetLocation(const std::string& locationId, bool isFriend);

  template <class Fields>
  void Describe(Fields& f) {
    LoaderBehaviour::Describe(f);
    f("destinationField", destinationField, Required);
  }

 private:
  Ref<LocalizationComponent> destinationField;
};
