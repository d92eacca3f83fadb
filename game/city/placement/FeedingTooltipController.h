#pragma once
#include "engine/base/Living.h"

class Component;
class Entity;

// The tooltips over all that can be started with one tap, after the first of them was tapped. Without any, nothing is started that way.
class FeedingTooltipController : public Living {
 public:
  virtual ~FeedingTooltipController() = default;

  virtual bool ContainsEntity(const Component*) const { return false; }
  virtual bool RemoveTooltip(Entity&) { return false; }  // whether it had one
  virtual void ClearAll() {}
  virtual bool ChargingModeOn(Entity&) { return false; }  // shows them, if there is anything to charge

  static FeedingTooltipController& Current() {
    static FeedingTooltipController none;
    return current ? *current : none;
  }
  static inline Ref<FeedingTooltipController> current;
};
