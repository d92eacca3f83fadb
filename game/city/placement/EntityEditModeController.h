#pragma once
#include <unordered_map>

#include "engine/base/Routine.h"
#include "game/base/TimerManager.h"
#include "game/city/placement/EditMode.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/EntityData.h"

// Keeps in sight what the player carries: whatever stands before it turns transparent. He can also see the whole city as a plan, on which
// each house and each piece of decor lies flat on its ground.
class EntityEditModeController : public Living {
 public:
  static constexpr const char* PLACEMENTS_KEY = "Placements";  // the root of the plan

  EntityEditModeController();  // for the location that has just been loaded
  ~EntityEditModeController();
  Routine InitHideAllMode();  // draws the plan, which nobody sees yet

  // Who takes part. Roads, obstacles and what lies flat are seen anyway.
  static bool RequirementsMet(const EntityData& data);

  static std::vector<Ref<Component>> QueryCollidingEntities(EntityBehaviour& moved);  // what stands before it

  bool IsAlphaModeActivated() const { return isAlphaModeActivated; }
  void ActivateAlphaMode(bool enable);

 private:
  void OnMoveStart(const EntityMoveData& move);
  void OnMoveEnd(const EntityFinishMoveData& move);
  void Track();
  void StopTracking();
  void OnEntityAdd(const Ref<Entity>& entity);
  void OnEntityRemove(const Ref<Entity>& entity);

  bool isAlphaModeActivated = false;
  Ref<SceneObject> placementsRoot;
  std::unordered_map<const Entity*, Ref<SceneObject>> placements;  // the pieces of the plan
  TimerPtr tracking;
  std::vector<Ref<Component>> overlapped;  // transparent right now
};

// As long as this lasts, the player sees something through whatever stands before it.
class SeeThrough {
 public:
  explicit SeeThrough(EntityBehaviour& hidden);
  SeeThrough(const SeeThrough&) = delete;
  ~SeeThrough();

 private:
  std::vector<Ref<Component>> before;
};
