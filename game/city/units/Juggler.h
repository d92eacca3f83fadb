#pragma once
#include "game/city/units/PathMapAIPedestrian.h"
#include "game/city/units/UnitBehaviourBase.h"

// Wanders through the city and juggles now and then. Whoever is near comes to look.
class PathMapAIJuggler : public PathMapAIPedestrian {
 public:
  explicit PathMapAIJuggler(std::shared_ptr<PathMap> paths) : PathMapAIPedestrian(std::move(paths)) { allowEnteringBuildings = false; }

 protected:
  UnitTask Decide(UnitTask stop) override;

 private:
  void CallOthers();
};

class JugglerBehaviour : public UnitBehaviourBase3D {
 protected:
  std::unique_ptr<PathMapAI> CreateAI(std::shared_ptr<PathMap> paths) override {
    return std::make_unique<PathMapAIJuggler>(std::move(paths));
  }
};
