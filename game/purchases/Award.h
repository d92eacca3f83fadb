#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "game/purchases/AwardElement.h"

class AwardController;
class BaseWindow;

// Awards on their way to the player: parts that hop out of a place on the map, or out of a window, one after the other and fly to
// the HUD. Each counts when it lands. Whatever interrupts the flight collects the rest at once; nothing counts twice.
class Award : public Living {
 public:
  struct Start {
    Vector2 place{0};           // in map pixels, or on the canvas if it comes out of a window
    Ref<BaseWindow> window{};
    bool isExact = false;       // all parts from the very same point
  };

  Award(const std::vector<Resource>& parts, Start start);

  // The callback runs when the last part has started.
  void Release(std::function<void()> onAllPartsReleased = {});
  void CompleteRelease();
  bool IsOver() const { return collected == parts.size(); }
  bool HaveParts() const { return !parts.empty(); }

 private:
  struct Part {
    Resource resource;
    Ref<AwardElement> element;
    bool isCollected = false;
  };

  void ReleaseNextPart();
  Vector2 PlaceOf(size_t index) const;
  void Collect(size_t index);

  std::vector<Part> parts;
  Start start;
  size_t next = 0, collected = 0;
  std::function<void()> onAllPartsReleased;
  Subscription interruption;
};
