#pragma once
#include "engine/draw/Renderer.h"
#include "game/city/placement/IPlacementActions.h"

class BuildingEntity;

// The veil over the valley, as its template has it.
class ValleyCurseObject : public Component {
 public:
  Ref<SceneObject> pivot;  // the opening in it, around the keeper
  std::vector<Ref<Renderer>> mist;

  template <class Fields>
  void Describe(Fields& f) {
    f("pivot", pivot, Required);
    f("mist", mist, Required);
  }
};

// A location may lie under a veil. Nothing there can be touched but the building that lifts it.
class Curse : public Living {
 public:
  virtual ~Curse() = default;

  int CurseBuilding = 0;
};

class ValleyCurse : public Curse {
 public:
  Event<> OnNeedRemove;

  ValleyCurse(SceneObject& parent, bool isFriend);
  ~ValleyCurse() override;
  static bool NeedCurse(bool isFriend);

 private:
  static constexpr float RemovalAnimLength = 10;

  void OnBuildStepFinished();
  static Routine Remove(Ref<ValleyCurse> curse);

  Ref<SceneObject> CurseSceneObject;
  Ref<BuildingEntity> valleyKeeperEntity;
};

class LocationCurseController : public ILockController {
 public:
  LocationCurseController();

  void Init(SceneObject& parent, const std::string& location, bool isFriend);
  bool IsLocked(int entityId) const override { return curse && entityId != curse->CurseBuilding; }
  bool NeedClouds() const override { return needClouds; }

 private:
  void CleanUp();
  void ShowSigns();
  void ShowGround();

  std::unique_ptr<Curse> curse;
  bool needClouds = true;
};
