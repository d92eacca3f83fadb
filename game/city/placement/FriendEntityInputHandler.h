#pragma once
#include "game/city/placement/InputHandlers.h"

// What stands in another player's city can be looked at, but neither used nor moved.
class FriendEntityInputHandler : public EntityInputHandler {
 public:
  explicit FriendEntityInputHandler(Entity& entity) : EntityInputHandler(entity) {}

  void OnClick() override {}
  void OnBuildingModeClick() override {}
  bool OnDragBegin() override { return false; }
  void OnLongClickBegin() override {}
  void OnLongClick(float) override {}
};
