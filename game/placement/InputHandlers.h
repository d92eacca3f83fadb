#pragma once
#include "engine/base/Event.h"
#include "engine/base/Vectors.h"

class BuildingEntity;
class Entity;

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
};

// A long press, or a tap in edit mode, lifts an entity; a drag then carries it.
class EntityInputHandler : public BaseInputHandler {
 public:
  static std::unique_ptr<EntityInputHandler> Create(Entity& entity);  // the right one for its kind

  void OnClick() override;
  void OnBuildingModeClick() override;
  bool OnDragBegin() override;
  void OnDrag(Vector2 delta) override;
  void OnLongClickBegin() override;
  void OnLongClick(float progress) override;

 protected:
  explicit EntityInputHandler(Entity& entity) : entity(entity) {}
  virtual bool Interact() { return false; }
  bool IsFree() const;  // no placement is going on with it
  bool CanMove() const;
  void ShowMessage(const char* textKey) const;

  Entity& entity;
};

// A tap on a building does the one right thing for its state.
class BuildingInputHandler : public EntityInputHandler {
 public:
  explicit BuildingInputHandler(BuildingEntity& building);

 protected:
  bool Interact() override;

 private:
  void InteractBuildingState();

  BuildingEntity& building;
};
