#pragma once
#include "game/base/TimerManager.h"
#include "game/city/placement/EditMode.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/EntityData.h"

// Keeps in sight what the player carries: whatever stands before it turns transparent. He can also hide all houses and see only the
// ground they stand on.
class EntityEditModeController : public Living {
 public:
  EntityEditModeController();  // for the location that has just been loaded
  ~EntityEditModeController();

  // Who takes part. Roads, obstacles and what lies flat are seen anyway.
  static bool RequirementsMet(const EntityData& data);

  bool IsAlphaModeActivated() const { return isAlphaModeActivated; }
  void ActivateAlphaMode(bool enable);

 private:
  void OnMoveStart(const EntityMoveData& move);
  void OnMoveEnd(const EntityFinishMoveData& move);
  void Track();
  void StopTracking();
  std::vector<Ref<Component>> QueryCollidingEntities(EntityBehaviour& moved) const;

  bool isAlphaModeActivated = false;
  TimerPtr tracking;
  std::vector<Ref<Component>> overlapped;  // transparent right now
};
