#pragma once
#include "engine/scene/Component.h"
#include "game/base/Vector2i.h"
#include "game/city/placement/ISelectable.h"

class InputManager;

enum class InputMode {
  Standard,
  Building,  // a tap lifts what it meets
  Feeding    // a tap starts what waits, and one elsewhere ends the mode
};

// The input of the map, for the rest of the game. Every location has an InputManager of its own; who subscribes here hears them all.
//
// Until the first location loads, the calls do nothing and the mode reads Standard.
class InputManagerMiddleMan : public Living {
 public:
  Event<> OnZoomFinish, OnZoomStart;
  Event<> OnAnyClick;
  Event<Ref<Component>, Vector2i> OnMapClick;  // the object, if there was one, and the cell
  Event<Vector2i> OnBackgroundClick;           // where, in map pixels
  Event<::InputMode> OnInputModeChanged;
  Event<Ref<Component>> OnLongClickBeginEvent, OnLongClickCancelEvent;
  Event<> OnBackButtonEvent;

  void Setup(InputManager& next);

  ::InputMode InputMode() const;
  bool BlockInput() const;
  void SetBlockInput(bool isBlocked);
  bool HaveSomethingInHand() const;
  void FeedingModeOn();
  void OnBuildingModeOn();
  void OnBuildingModeOff();
  void SelectObject(ISelectable* selectable);
  void UnselectObject(UnselectReason reason);

 private:
  Ref<InputManager> inputManager;
};
