#pragma once
#include "engine/base/Event.h"
#include "game/base/Direction.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/MoveEntityAction.h"

class Entity;
class EntityBehaviour;

// Where an entity stands, which way it faces, and what is being done with its place.
class EntityIsometricData : public Living {
 public:
  Event<::Direction, bool> OnDirectionChanged;  // and whether it may stand there
  Event<bool> OnPositionChanged;                // whether it may stand there
  Event<MoveEntityAction, Ref<EntityBehaviour>> OnMoveActionStart;
  Event<bool, MoveEntityAction, Ref<EntityBehaviour>> OnMoveActionFinish;  // whether it was applied
  Event<> OnRowStays;                                                      // the row that begins here was not built after all, and goes on

  bool Enabled = false;
  bool AllowWindows = false;  // while an action is being applied, windows don't cancel it
  MoveEntityAction Action = MoveEntityAction::None;
  Vector2i OldPosition;  // before the running action
  ::Direction OldDirection = ::Direction::none;

  EntityIsometricData(Entity& entity, Vector2i size) : entity(entity), size(size) {}
  virtual ~EntityIsometricData() = default;
  void Init(Vector2i position, ::Direction direction);

  virtual Vector2i Position() const { return position; }
  void SetPosition(Vector2i to);
  ::Direction Direction() const { return direction; }
  void SetDirection(::Direction to);
  void SwapDirection() { SetDirection(direction == ::Direction::se ? ::Direction::sw : ::Direction::se); }
  Vector2i Size() const { return direction == ::Direction::se ? size : Vector2i(size.y, size.x); }

  virtual bool CanBePlaced() const;
  virtual void SetPixelsPosition();
  void ResetPixelsPosition();  // a finger takes it
  virtual bool Enable() { return !std::exchange(Enabled, true); }
  virtual bool Disable() { return std::exchange(Enabled, false); }

  void StartAction(MoveEntityAction newAction);
  void StartMoving() { StartAction(MoveEntityAction::Moving); }
  void StartSelecting();
  void StartContinuousPlacing();
  bool CanUseContiniousPlacing() const;  // roads, fences and the like
  void ApplyAction();                    // the player confirms it
  void FinishAction();                   // it has been applied
  void CancelAction();
  void EndAction();  // its entity is leaving the city

  void MoveWithCam(Vector2i newPos, bool softCamMove);  // the camera follows over a long way
  void Move(Vector2i newPos, bool recalcPosPixels);
  void Move(Vector2 pixelsDelta);              // a step of a drag
  Vector2i MoveToVector(Vector2 pixelsDelta);  // the cell it leads to; the entity stays
  Vector2i MoveToVectorRestriction(Vector2 pixelsDelta, AxisToMove axis);
  Rect GetBounds() const;  // in map pixels

 protected:
  virtual Vector2i NearestPlace(Vector2i cell) const { return cell; }
  virtual Vector2 GripInCell() const { return Vector2(0.5f); }  // the middle: a tremor must not reach the next place

  Entity& entity;

 private:
  Ref<EntityBehaviour> View() const;

  ::Direction direction = ::Direction::none;
  Vector2 pixelsPosition{0, 0};  // follows the finger, not the cells
  Vector2i position;
  Vector2i size;  // facing south-east
};

// Roads are two cells wide and always stand on odd cells, so that they meet.
class RoadIsometricData : public EntityIsometricData {
 public:
  using EntityIsometricData::EntityIsometricData;

 protected:
  Vector2i NearestPlace(Vector2i cell) const override { return {cell.x | 1, cell.y | 1}; }
  Vector2 GripInCell() const override { return Vector2(0); }
};

// The few landmarks that have one fixed place.
class SpecZoneIsometricData : public EntityIsometricData {
 public:
  SpecZoneIsometricData(Entity& entity, Vector2i size);

  static bool IsSpecial(int entityId);
  bool CanBePlaced() const override;
  void MoveToTarget() { MoveWithCam(zone.target, true); }

 private:
  struct Zone {
    std::string_view location = "def";
    int radius = 0;
    Vector2i target;
  };
  static const std::map<int, Zone>& Zones();

  Zone zone;
};
