#pragma once
#include <limits>

#include "engine/draw/SpriteRenderer.h"
#include "game/city/placement/IMapObject.h"
#include "game/city/placement/InputHandlers.h"
#include "game/city/units/PathMapAI.h"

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

  virtual void CellChanged(Vector2i cell, int moveDirection);  // of the path map
  void SetAlpha(float alpha) { spriteRenderer->SetColor(Color::White.WithAlpha(alpha)); }
  void SpeedUp() override;
  void Despawn();

  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 protected:
  using Frames = std::vector<SpriteHandle>;
  static void ReadFrames(const std::vector<std::string>& names, Frames& frames);

  virtual std::unique_ptr<PathMapAI> CreateAI(std::shared_ptr<PathMap> paths) = 0;
  void SetCurrentAnim(const Frames& frames, bool isMirrored);

 private:
  void SetPosAndSort();

  Ref<SpriteRenderer> spriteRenderer;
  std::unique_ptr<PathMapAI> ai;
  std::unique_ptr<BaseInputHandler> inputHandler;
  const Frames* currentAnim = nullptr;
};

class CarBehaviour : public UnitBehaviourBase {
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

class PedestrianBehaviour : public UnitBehaviourBase {
 public:
  struct AnimPair {
    std::vector<std::string> north, south;

    template <class Fields>
    void Describe(Fields& f) {
      f("north", north);
      f("south", south);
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

 private:
  AnimPair walk;
  Frames north, south;
  bool allowCrossingRoad = true, allowEnteringBuildings = true, allowOffRoadMovement = true;
};
