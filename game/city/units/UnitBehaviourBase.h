#pragma once
#include <limits>
#include <optional>

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Template.h"
#include "game/city/placement/IMapObject.h"
#include "game/city/placement/InputHandlers.h"
#include "game/city/units/PathMapAI.h"

class AnimationStates;

// Shows a unit where its mind says, and passes on what a finger does to it. Templates lie in Prefabs/Map/Characters.
class UnitBehaviourBase : public Component, public IMapObject, public IUnitBehaviourBase {
 public:
  static constexpr const char* PATH = "Prefabs/Map/Characters/";

  Event<Ref<UnitBehaviourBase>> OnDestroyed;

  PathMapAI* AI() const { return ai.get(); }  // none once it has to go
  BaseInputHandler* InputHandler() const override { return inputHandler.get(); }
  // A finger that means a house finds it, whoever passes before it. Only the street lies below a unit.
  SortingLayer SortingLayerName() const override { return SortingLayer::Road; }
  int SortingOrder() const override { return std::numeric_limits<int>::max(); }
  virtual AnimationStates* UnitAnimator() const { return nullptr; }

  virtual void CellChanged(Vector2i cell, int moveDirection);  // of the path map
  virtual void SetAlpha(float alpha);
  void SetEnabled(bool value) { isEnabled = value; }  // or it stands still
  void SpeedUp() override;
  void Despawn();

  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 protected:
  virtual std::unique_ptr<PathMapAI> CreateAI(std::shared_ptr<PathMap> paths) = 0;
  virtual void Show(float progress) = 0;  // of what it is drawn with
  virtual void ShowIdle() {}

 private:
  void SetPosAndSort();

  std::vector<Ref<Renderer>> renderers;
  std::unique_ptr<PathMapAI> ai;
  std::unique_ptr<BaseInputHandler> inputHandler;
  bool isEnabled = true;
};

// Drawn frame by frame.
class UnitBehaviourBase2D : public UnitBehaviourBase {
 protected:
  using Frames = std::vector<SpriteHandle>;
  static void ReadFrames(const std::vector<std::string>& names, Frames& frames);

  void SetCurrentAnim(const Frames& frames, bool isMirrored);
  void Show(float progress) override;

 private:
  const Frames* currentAnim = nullptr;
};

// Put together of parts, which its animations move. What a state of them calls, its mind hears.
class UnitBehaviourBase3D : public UnitBehaviourBase {
 public:
  AnimationStates* UnitAnimator() const override;
  void CellChanged(Vector2i cell, int moveDirection) override;

  void AnimationMiddle();
  void AnimationComplete();
  void Interrupt();  // the same, if the state "Interruptor" has taken its place

  template <class Fields>
  void Describe(Fields& f) {
    f("front", front);
    f("back", back);
  }

 protected:
  void Show(float progress) override;

 private:
  static constexpr float TURN_SPEED = 5;

  Ref<SceneObject> front, back;  // without them it looks the same from all sides
  std::optional<float> heading;  // in quarter turns: it passes the directions that lie between
  float wantedHeading = 0;
};

class CarBehaviour : public UnitBehaviourBase2D {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    f("rotationAnim", rotationAnim, Required);
  }

 protected:
  std::unique_ptr<PathMapAI> CreateAI(std::shared_ptr<PathMap> paths) override;

 private:
  std::vector<std::string> rotationAnim;  // once around
  Frames turned;
};

class PedestrianBehaviour : public UnitBehaviourBase2D {
 public:
  struct AnimPair {
    std::vector<std::string> north, south, idle;

    template <class Fields>
    void Describe(Fields& f) {
      f("north", north);
      f("south", south);
      f("idle", idle);
    }
  };

  void CellChanged(Vector2i cell, int moveDirection) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("walk", walk, Required);
    f("allowCrossingRoad", allowCrossingRoad);
    f("allowEnteringBuildings", allowEnteringBuildings);
    f("allowOffRoadMovement", allowOffRoadMovement);
  }

 protected:
  std::unique_ptr<PathMapAI> CreateAI(std::shared_ptr<PathMap> paths) override;
  void ShowIdle() override;

 private:
  AnimPair walk;
  Frames north, south, idle;
  bool allowCrossingRoad = true, allowEnteringBuildings = true, allowOffRoadMovement = true;
};
