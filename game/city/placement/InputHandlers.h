#pragma once
#include "engine/base/Event.h"
#include "engine/base/Vectors.h"
#include "game/city/placement/ISelectable.h"

class DecorEntity;
class Entity;
class ISelectDirector;

// What the gestures on one object of the map do. The base only tells who listens.
class BaseInputHandler : public Living {
 public:
  Event<float> OnLongClickProgressEvent;
  Event<> OnLongClickSuccess;
  Event<> OnLongClickCancelEvent;
  Event<> OnDown;
  Event<bool> OnUp;

  virtual ~BaseInputHandler() = default;

  virtual void Down() { OnDown.Raise(); }
  virtual void Up(bool isDragging) { OnUp.Raise(isDragging); }
  virtual void OnClick() {}
  virtual void OnBuildingModeClick() {}
  virtual bool OnDragBegin() { return false; }  // true takes the drag from the camera
  virtual void OnDrag(Vector2) {}               // in map pixels, from the finger to where it was
  virtual void OnDragEnd() {}
  virtual void OnLongClickBegin() {}
  virtual void OnLongClick(float progress);
  virtual void OnLongClickCancel() { OnLongClickCancelEvent.Raise(); }
  virtual bool Interact() { return false; }
  virtual bool PassesBy() const { return false; }  // and lets through what is meant for the ground
};

// A long press, or a tap in edit mode, lifts an entity; a drag then carries it.
class EntityInputHandler : public BaseInputHandler {
 public:
  static std::unique_ptr<EntityInputHandler> Create(Entity& entity);  // the right one for its kind

  explicit EntityInputHandler(Entity& entity) : entity(entity) {}

  void Up(bool isDragging) override;
  void OnClick() override;
  void OnBuildingModeClick() override;
  bool OnDragBegin() override;
  void OnDrag(Vector2 delta) override;
  void OnLongClickBegin() override;
  void OnLongClick(float progress) override;
  bool Interact() override;

 protected:
  bool IsFree() const;  // nothing is being done with its place
  bool CanMove() const;
  void ShowMessage(const char* textKey) const;

  Entity& entity;

 private:
  bool isSelectionDrag = false;  // it selects a row
};

class DecorInputHandler : public EntityInputHandler {
 public:
  explicit DecorInputHandler(DecorEntity& decor);

  void Up(bool isDragging) override;
  bool Interact() override;

 private:
  DecorEntity& decor;
};

// Somebody who walks through the city.
class IUnitBehaviourBase {
 public:
  virtual void SpeedUp() = 0;  // for a while

 protected:
  ~IUnitBehaviourBase() = default;
};

class UnitInputHandler : public BaseInputHandler {
 public:
  explicit UnitInputHandler(IUnitBehaviourBase& unit) : unit(unit) {}
  void OnClick() override { unit.SpeedUp(); }
  bool PassesBy() const override { return true; }

 private:
  IUnitBehaviourBase& unit;
};

// A tap chooses an obstacle, a second one clears it away.
class ObstacleInputHandler : public EntityInputHandler, public ISelectable {
 public:
  explicit ObstacleInputHandler(Entity& obstacle);

  bool CanBeSelected() const override;
  void Select() override;
  void SelectAgain() override;
  void UnSelect(UnselectReason reason) override;
  Living::Handle GetHandle() const override { return Living::GetHandle(); }

 private:
  Ref<ISelectDirector> director;  // of the location it stands in
};
