#pragma once
#include <deque>

#include "engine/draw/LineRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "game/city/units/PathMapAICar.h"
#include "game/city/units/UnitBehaviourBase.h"

// The mind of a small saucer. It flies along the roads and out of the way of cars, if need be over the grass, and now and then it is
// somewhere else at once.
class PathMapAIUfoCar : public PathMapAICar {
 public:
  using PathMapAICar::PathMapAICar;

 protected:
  UnitTask Decide(UnitTask stop) override;
  int Ways(Vector2i cell) const override { return PathMapAICar::Ways(cell) | map.Allowed(cell, PathMap::Passability); }

 private:
  int ChooseTurn(int unlocked);
  UnitTask Jump();

  double lastRespawnTime = 0;
};

// It leaves a trail, and glows in a shower of sparks when it comes and goes.
class UfoCarBehaviour : public UnitBehaviourBase3D {
 public:
  void SetAlpha(float alpha) override;
  void CellChanged(Vector2i cell, int moveDirection) override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("trail", trail, Required);
    f("glow", glow, Required);
    f("sparks", sparks, Required);
  }

 protected:
  std::unique_ptr<PathMapAI> CreateAI(std::shared_ptr<PathMap> paths) override {
    return std::make_unique<PathMapAIUfoCar>(std::move(paths));
  }
  void Show(float progress) override;
  void ShowIdle() override;

 private:
  void DrawTrail();

  Ref<LineRenderer> trail;
  Ref<Renderer> glow;
  Ref<ParticleSystem> sparks;
  std::deque<Vector2> places;  // where it was last, in the world
  double nextPlace = 0;
  float alpha = 1;
};
