#pragma once
#include "engine/base/Living.h"

// Where the skins go that the player is given.
class IWardrobe {
 public:
  virtual void AddNewSkin(int skinId, int count) = 0;
  virtual Living::Handle GetHandle() const = 0;  // of who implements this

  static inline Ref<IWardrobe> current;

 protected:
  ~IWardrobe() = default;
};
