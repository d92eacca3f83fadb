#pragma once
#include "engine/base/Callback.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/HudAnimElement.h"

struct ResourceType;

// What every HUD shares: its panels follow the window on top, and two groups of elements take turns with building mode.
class HudBase : public Component {
 public:
  virtual void Init();
  virtual void OnClose();  // replaced, and again when destroyed
  virtual void OnStateChange(HudState newHudState);

  HudState State() const { return hudState; }
  void SetState(HudState to);
  void OpenWarehouse();
  static void OpenWindow(const std::string& path, bool onTop = false);  // or says that this part of the city isn't open yet

  // Where on the canvas a sign stands that belongs to this place, with its frame around it. It can be seen whole, below the counters and
  // between the columns of buttons, until the place leaves the screen and takes it along.
  Vector2 PlaceForSign(Vector2 place, const Rect& frame, float columns = 172) const;

  // Where an award of this kind flies to; null if it has no place here.
  virtual RectTransform* FlightTarget(const ResourceType&) const { return nullptr; }

  void OnDestroy() override { OnClose(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("topPanel", TopPanel, Required);
    f("bottomPanel", BottomPanel, Required);
    f("animationElements", AnimationElements);
    f("animationElementsClose", AnimationElementsClose);
  }

 protected:
  using Elements = std::vector<Ref<HUDAnimElement>>;

  static void Appear(const Elements& elements, bool isAppear, Callback<> endCallback);
  Ref<RectTransform> TopPanel, BottomPanel;
  Elements AnimationElements;       // leave when building mode begins
  Elements AnimationElementsClose;  // are only seen in it

 private:
  float EdgeOfTopPanel(float left, float right) const;
  void OnActiveWindowChanged(BaseWindow* window) { SetState(window ? window->HudState : ::HudState::Show); }

  ::HudState hudState = ::HudState::Show;
  Subscription activeWindow;
};
