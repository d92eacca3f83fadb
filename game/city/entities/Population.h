#pragma once
#include "engine/base/Event.h"
#include "game/profile/OfPlayer.h"

class BuildingEntity;
struct EntityData;

// How many people live in the city, and for how many it provides. Homes bring people; schools, hospitals and the like let it take more.
// What lies in the warehouse counts for nothing, and an upgrade keeps the people of the old building until it is finished.
class Population : public OfPlayer<Population> {
 public:
  Event<int> OnCurrentPopulationChange, OnMaxPopulationChange;

  explicit Population(int maxPopulation);  // as the server has counted it

  int Count() const;
  int CurrentAndUnfinished() const;  // with all who wait for their home
  int Max() const;
  int Delta() const { return Max() - Count(); }

  // Is there room for one more of these? `need` is the room that the city would have to offer.
  bool CheckMaxPopulationIsEnoughFor(const EntityData& data) const;
  bool CheckMaxPopulationIsEnoughFor(const EntityData& data, int& need) const;
  static int GetNeedLimit(const EntityData& data);

  // Do enough people live here for it?
  bool HavePopulation(int count) const { return Count() >= count; }
  bool CheckPopulationIsEnoughFor(const EntityData& data, int& need) const;

 private:
  void Tell();

  int maxWithoutBuildings = 0;
  int toldCurrent = 0, toldMax = 0;
};
