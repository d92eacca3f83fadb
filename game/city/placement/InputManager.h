#pragma once
#include "engine/input/Input.h"
#include "game/city/placement/IMapObject.h"
#include "game/city/placement/InputManagerMiddleMan.h"

class CameraBehaviour;
class Collider;
class Entity;
enum class MapStepAbility;

// An element on the map that answers every press, however long.
class IClickableObject {
 public:
  virtual void Click() = 0;

 protected:
  ~IClickableObject() = default;
};

// Turns what fingers do on a location into taps, long presses, drags and pinches, and hands them to the object they meet or to the
// camera.
class InputManager : public Component {
 public:
  static constexpr double SHORT_CLICK_TIME = 0.25;
  static constexpr double LONG_CLICK_TIME = 0.32;
  static constexpr float AutoScrollMinSpeed = 500, AutoScrollMaxSpeed = 2500;  // map pixels a second
  static constexpr float AutoScrollField = 0.2f;                               // of the screen, along each edge

  Event<> OnZoomFinish, OnZoomStart;
  Event<> OnAnyClick;
  Event<Ref<Component>, Vector2i> OnMapClick;
  Event<Vector2i> OnBackgroundClick;
  Event<Ref<Component>, float> OnLongClick;
  Event<::InputMode> OnInputModeChanged;  // by every write, changed or not
  Event<Ref<Component>> OnMouseUp;
  Event<Ref<Component>> OnLongClickBeginEvent, OnLongClickCancelEvent;
  Event<> OnBackButtonEvent;

  bool BlockInput = false;  // all but the back key

  void Init();  // the location has its camera; nothing is heard before
  void OnCreate() override;

  ::InputMode InputMode() const { return inputMode; }
  void SetInputMode(::InputMode to);
  void FeedingModeOn() { SetInputMode(::InputMode::Feeding); }
  virtual void OnBuildingModeOn();
  virtual void OnBuildingModeOff();

  void SelectObject(ISelectable* selectable);  // null chooses nothing
  void UnselectObject(UnselectReason reason);
  bool HaveSomethingInHand() const;

 protected:
  virtual void OnClearSelection() {}  // a press begins
  virtual bool CanClickOnMapObject(const Entity&) const { return true; }
  virtual bool CheckBackgroundClick() { return true; }  // whether a tap on nothing is a tap on the map

 private:
  struct Hit {
    Ref<Component> object, clickable;
  };

  void Step();
  void TurnWheel();
  void OnePointer(bool isOverInterface);
  void Press(Vector2 pointer);
  void Hold(Vector2 pointer);
  bool HasSetOut(Vector2 pointer);
  void BeginDrag();
  void Drag(Vector2 pointer);
  void DragEntity(Vector2 pointer);
  void LongPress();
  void PressBelow();
  void CancelLongPress();
  void GiveUpPress();
  void Release();
  void Tap();
  bool TapObject();
  void ClickMap();
  void ClearSelectionElsewhere(Vector2 pointer);
  void Pinch(const Touch& first, const Touch& second);
  void EndPinch();

  Hit HitTest(Vector2 pointer, bool isLongPress = false) const;
  Component* Front(std::vector<std::pair<Component*, Collider*>> candidates) const;
  bool IsClickable(const Component* object) const;
  bool IsSign(const Component* object) const;
  bool HaveAbility(MapStepAbility ability) const;
  BaseInputHandler* Pressed() const;
  Vector2 WorldUnder(Vector2 pointer) const;
  void OnEntityRemove(const Ref<Entity>& entity);

  Ref<CameraBehaviour> cameraBehaviour;
  Hit pressedOn;
  Hit tapped;                    // last, if another tap there means it again
  bool hasScrolledAway = false;  // by the tap on it, which has shown its price
  bool pressed = false, pressedOverUI = false;
  bool isLeftOver = false;  // of a pinch: it can drag the city, and means nothing else
  bool dragging = false, isDragEntity = false;
  bool longClickBegun = false, longClick = false;  // completed
  double lastPressTime = 0;
  Vector2 oldWorld{0};
  struct Waypoint {
    double time;
    Vector2 place;
  };
  Vector2 pressedAt{0};
  std::vector<Waypoint> trail;  // the last steps of a finger that doesn't drag yet
  float tapThreshold = 0;
  bool fingerZoom = false, overZoomed = false, overZoomedInProgress = false;
  float zoomFactor = 0;
  Vector2 zoomDeltaCenter{0};
  double wheelUntil = 0;
  ::InputMode inputMode = ::InputMode::Standard;
  Ref<ISelectable> selected;
  bool selectionProcessedByCode = false;
};
