#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Callback.h"
#include "game/city/hud/AwardElement.h"
#include "game/profile/Energy.h"

class BaseWindow;

// Awards on their way to the player: parts that hop out of a place on the map, or out of a window, one after the other and fly to
// the HUD. Each counts when it lands. Whatever interrupts the flight collects the rest at once; nothing counts twice.
class Award : public Living {
 public:
  using Destination = std::function<std::optional<Vector2>(const Resource&)>;  // on the canvas; none means the HUD
  using Picture = std::function<SceneObject*(const Resource&)>;

  struct Start {
    Vector2 place{0};  // in map pixels, or on the canvas if it comes out of a window
    Ref<BaseWindow> window{};
    Destination destination{};
    Picture picture{};      // what the window shows of it already; a copy of that flies
    Callback<> onLanded{};  // all of it counts
  };

  explicit Award(Start start) : start(std::move(start)) {}

  void Add(const std::vector<Resource>& awards);  // in parts
  void AddSingle(const Resource& resource);       // as one part, which starts at the very place

  // The callback runs when the last part has started. What has to wait for the windows over the map forgets it.
  void Release(Callback<> onAllPartsReleased = {});
  void FakeRelease(Callback<> onFirstPartReleased);  // what flies has been counted before
  void CompleteRelease();
  double SecondsToStart() const;  // until the last part has
  bool IsOver() const { return isReleased && collected == parts.size(); }

 private:
  struct Part {
    Resource resource;
    bool isExact = false;
    EnergyToCome energy{};
    Ref<AwardElement> element{};
    bool isCollected = false;
  };

  void StartRelease();
  void ReleaseNextPart();
  void InitElement(size_t index);
  void Tell(const Part& part);
  void ShowMessage(const Resource& resource, float below) const;
  Vector2 PlaceOf(size_t index) const;
  Vector2 DestinationOf(const Resource& resource, Vector2 from) const;
  void Collect(size_t index);

  std::vector<Part> parts;
  std::vector<ResourceType> told;
  Start start;
  size_t next = 0, collected = 0;
  bool isReleased = false, isFake = false;
  Callback<> onFirstPartReleased, onAllPartsReleased;
  Subscription interruption;
};
