#pragma once
#include <functional>

#include "game/city/placement/InputHandlers.h"

// What stands in another player's city can't be moved. What a tap there is good for, the visitors know.
class FriendEntityInputHandler : public EntityInputHandler {
 public:
  explicit FriendEntityInputHandler(Entity& entity) : EntityInputHandler(entity) {}

  static inline std::function<bool(Entity&)> OnInteract = [](Entity&) { return false; };  // whoever lets friends help sets it

  void OnClick() override { Interact(); }
  bool Interact() override { return OnInteract(entity); }
  void OnBuildingModeClick() override {}
  bool OnDragBegin() override { return false; }
  void OnLongClickBegin() override {}
  void OnLongClick(float) override {}
};
