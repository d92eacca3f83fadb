#pragma once
#include "engine/base/Routine.h"
#include "game/map/Map.h"
#include "game/rules/records/DbLocations.h"

// One load of a location. Its steps stand in one table in the .cpp, in an order on which other features rely.
class LocationLoad : public Living {
 public:
  LocationLoad(Map& map, const DbLocation& location, bool isFriend) : map(map), location(location), isFriend(isFriend) {}

  Routine Run();
  void Cancel();  // before its routine is stopped

  static std::vector<std::string> EmptySteps();  // those whose features don't exist yet

 private:
  struct Step;
  static const std::vector<Step>& Steps();

  Routine Tag(std::string tag);
  void Begin();
  void HideOld();
  Routine UpdateBackground();
  void SetCurrent();
  Routine LoadScenery();
  Routine ClearOld();
  void PrepareCamera();
  void MakeHighWay();
  void CenterCamera();
  void TakeEntities();
  Routine PrepareBundles();
  Routine PlaceAllEntities();
  Routine ShowEntities(std::vector<Ref<Entity>> entities, bool visible);
  Routine AwaitEntities();
  Routine Reveal();
  void StartLife();
  void PrepareInput();
  Routine LoadHud();
  void Finish();

  Map& map;
  const DbLocation& location;
  bool isFriend;
  std::vector<Entity*> entities;
};
