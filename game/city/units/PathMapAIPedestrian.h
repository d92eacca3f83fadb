#pragma once
#include "game/city/units/PathFind.h"
#include "game/city/units/PathMapAI.h"

// Walks along paths and around buildings, crosses roads when no car is there, and lives behind the doors.
class PathMapAIPedestrian : public PathMapAI {
 public:
  bool allowOffRoadMovement = true, allowCrossingRoad = true, allowEnteringBuildings = true;
  float enterBuildingChance = 0.3f;

  explicit PathMapAIPedestrian(std::shared_ptr<PathMap> paths) : PathMapAI(std::move(paths)), locker(map) {}
  ~PathMapAIPedestrian() override { locker.Reset(); }

  // To where the last search of the path map began, instead of the next decision.
  void MoveOnFoundPath(bool respawnAfter, float speedModifier);

 protected:
  bool Spawn(bool initial) override;
  UnitTask Decide(UnitTask stop) override;

 private:
  // Holds both cells of the road that is being crossed.
  class PedestrianCellLocker : public ICellLocker {
   public:
    explicit PedestrianCellLocker(PathMap& map) : map(map) {}
    void Begin(Vector2i first, Vector2i second);
    bool Lock(Vector2i) override;
    void Reset();

   private:
    PathMap& map;
    Vector2i first, second;
    bool isLocked = false;
  };

  bool TrySpawnFromBuilding();
  UnitTask MoveCrossRoad(int direction, UnitTask stop = {});
  UnitTask CheckMove(PathFind::Step step);  // none if no path leads there
  UnitTask MoveOnPath(std::vector<PathFind::Step> path, bool respawnAfter, float speedModifier);

  PedestrianCellLocker locker;
};
