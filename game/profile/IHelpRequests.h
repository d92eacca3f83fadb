#pragma once
#include "engine/base/Living.h"

// Asks friends for an item. As long as this is null, there is nobody to ask.
class IHelpRequests : public Living {
 public:
  virtual ~IHelpRequests() = default;
  virtual void Ask(int itemId, int wanted) = 0;

  static inline Ref<IHelpRequests> current;
};
