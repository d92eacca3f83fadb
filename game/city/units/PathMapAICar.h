#pragma once
#include <span>

#include "game/city/units/PathMapAI.h"

// Keeps its lane on roads that are two cells wide, and takes turns in a curve.
class PathMapAICar : public PathMapAI {
 public:
  explicit PathMapAICar(std::shared_ptr<PathMap> paths) : PathMapAI(std::move(paths)), locker(map) {}
  ~PathMapAICar() override { locker.Reset(); }

  Precise GetPrecisePosition() const override;

 protected:
  bool Spawn(bool initial) override;
  UnitTask Decide(UnitTask stop) override;

  // What each turn takes: before every cell it turns by so much.
  static std::span<const int> ManueverOf(int turn);
  virtual int Ways(Vector2i cell) const { return map.Allowed(cell, PathMap::Car); }
  bool IsPassable(std::span<const int> turns) const;
  UnitTask PerformManuever(std::span<const int> turns, UnitTask stop);

 private:
  // Holds the cell that the car drives into and the one before.
  class CarCellLocker : public ICellLocker {
   public:
    explicit CarCellLocker(PathMap& map) : map(map) {}
    bool Lock(Vector2i cell) override;
    void Reset();

   private:
    PathMap& map;
    std::optional<Vector2i> last, before;
  };

  CarCellLocker locker;
  int currentTurn = 0;      // that this move makes
  int directionBefore = 0;  // that turn
};
