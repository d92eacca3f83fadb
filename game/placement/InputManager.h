#pragma once
#include "engine/input/Input.h"
#include "game/map/Vector2i.h"
#include "game/placement/IMapObject.h"
#include "game/shell/Singleton.h"

class CameraBehaviour;

enum class InputMode { Standard, Building, Feeding };

// Turns what fingers do on the city into taps, long presses, drags and pinches, and hands them to the object they meet or to the camera.
class InputManager : public SingletonBehaviour<InputManager> {
 public:
  static constexpr double SHORT_CLICK_TIME = 0.25;
  static constexpr double LONG_CLICK_TIME = 0.32;

  Event<> OnZoomStart;
  Event<> OnZoomFinish;
  Event<> OnAnyClick;
  Event<Ref<Component>, Vector2i> OnMapClick;  // the object, if there was one, and the cell
  Event<Vector2i> OnBackgroundClick;           // where, in map pixels
  Event<InputMode> OnInputModeChanged;
  Event<Ref<Component>> OnLongClickBeginEvent;
  Event<Ref<Component>> OnLongClickCancelEvent;

  bool BlockInput = false;

  InputMode Mode() const { return inputMode; }
  void SetMode(InputMode to);
  void OnBuildingModeOn();
  void OnBuildingModeOff();

  void OnCreate() override;

 private:
  void Step();
  void TurnWheel();
  void OnePointer(bool isOverInterface);
  void Press(Vector2 pointer);
  void Hold(Vector2 pointer);
  void BeginDrag();
  void Drag(Vector2 pointer);
  void Release();
  void Tap();
  bool TapObject();
  void LongPress();
  void ClickMap();
  void Pinch(const Touch& first, const Touch& second);
  void EndPinch();
  Component* HitTest(Vector2 pointer) const;
  BaseInputHandler* Pressed() const;
  CameraBehaviour& TheCamera() const;

  Ref<Component> pressedObject;
  bool pressed = false, pressedOverUI = false;
  bool dragging = false, isDragEntity = false, longClick = false;
  double lastPressTime = 0;
  Vector2 oldPointer{0}, oldWorld{0};
  bool fingerZoom = false, overZoomed = false, overZoomedInProgress = false;
  float zoomFactor = 0;
  Vector2 zoomDeltaCenter{0};
  double wheelUntil = 0;
  InputMode inputMode = InputMode::Standard;
};
