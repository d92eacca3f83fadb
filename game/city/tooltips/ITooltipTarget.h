#pragma once
#include "engine/base/Living.h"

class ActionTooltip;
enum class ActionTooltipType;

// What an action tooltip can stand over: an entity, or a piece of land.
class ITooltipTarget {
 public:
  virtual ActionTooltip* CreateTooltip(ActionTooltipType type) = 0;  // null if there is none for it
  virtual void OnTooltipStartClose() {}
  virtual Living::Handle GetHandle() const = 0;  // of who implements this

 protected:
  ~ITooltipTarget() = default;
};
