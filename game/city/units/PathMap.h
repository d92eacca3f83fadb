#pragma once
#include "game/city/map/Grid.h"

class Map;
class PathFind;
class PathMapAI;

// Where units may go. Directions are 0 = +x, 1 = +y, 2 = -x, 3 = -y, cells are those of arrays and begin at 0.
//
// It is made anew from the grid whenever something there has changed and a unit asks, so that nothing that has gone leaves a trace.
class PathMap : public Living {
 public:
  // Groups of four bits in the field of a cell, one for each direction.
  enum Group { Pedestrian = 0, RoadAside = 4, RemotePath = 8, Attractor = 12, WalkAround = 16, Block = 20, Car = 24, Passability = 28 };

  int MAP_SIZE = 0, X_INDENT = 0;

  const std::unique_ptr<::PathFind> PathFind;

  explicit PathMap(Map& owner);
  ~PathMap();
  void Init();  // for the location on show

  const std::vector<Entity*>& PedestrianRoads() { return Fresh().pedestrianRoads; }
  const std::vector<Entity*>& CarRoads() { return Fresh().carRoads; }
  const std::vector<Entity*>& Buildings() { return Fresh().buildings; }  // with a door

  uint32_t Item(Vector2i cell);
  int Allowed(Vector2i cell, Group group) { return int(Item(cell) >> group & 15); }
  Vector2 CenterShift() const { return Vector2(0.5f - float(X_INDENT)); }  // from an array cell to the middle of the logical one

  struct Door {
    Vector2i cell;  // a logical one, within the building
    int direction;  // out of it
  };
  std::optional<Door> GetEntityDoorPosition(const Entity& entity);  // none if no path leads there

  // Cars have a cell to themselves, people who cross a road share it.
  bool TryLockCar(Vector2i cell);
  void UnlockCar(Vector2i cell);
  bool TryLockPedestrian(Vector2i first, Vector2i second);
  void UnlockPedestrian(Vector2i first, Vector2i second);
  int GetReservation(Vector2i cell) const { return Contains(cell) ? reservations[Index(cell)] : 0; }

  // Who is on the way into a cell.
  void SetInteraction(Vector2i cell, PathMapAI& unit);
  void ClearInteraction(Vector2i cell, PathMapAI& unit);
  PathMapAI* GetInteraction(Vector2i cell) const;

 private:
  PathMap& Fresh();
  void Rebuild();
  void Add(Entity& entity);
  void AddDoor(const Entity& building, const IntRect& rect);
  void AddRoadPath(const IntRect& rect);
  void AddPedestrianRoadPath(Vector2i cell);
  void AddPedestrianWalkAroundPath(const IntRect& rect);
  void FillPassability(const std::vector<char>& isTaken);
  void Set(const IntRect& rect, uint32_t bits);  // of logical cells; what lies outside the map is left out
  void Set(Vector2i cell, uint32_t bits) { Set(IntRect{cell.x, cell.y, cell.x, cell.y}, bits); }
  bool Contains(Vector2i cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x < MAP_SIZE && cell.y < MAP_SIZE; }
  size_t Index(Vector2i cell) const { return size_t(cell.y) * size_t(MAP_SIZE) + size_t(cell.x); }

  Map& owner;
  bool isStale = true;
  std::vector<uint32_t> path;
  std::vector<int> reservations;
  std::vector<PathMapAI*> interactions;
  std::vector<Entity*> pedestrianRoads, carRoads, buildings;
};
