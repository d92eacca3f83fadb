/*
 * Registers the components of the start scene and of the windows that end a session, by name,
 * through a static AtStart object. EndWindow, defined here, scales its object to its parent's
 * width, once on creation and again on every resize, so the object needs a parent by then.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/start/ErrorScreen.h"
#include "game/start/HideApplicationController.h"
#include "game/start/PingCanvas.h"
#include "game/start/Session.h"
#include "game/start/StartController.h"
#include "game/start/TechWorkScreen.h"
#include "game/start/WindowForceUpdate.h"
#include "game/ui/WindowPlace.h"

namespace {

// What a session ends with is as wide as all other windows on an upright screen.
class EndWindow : public Component {
 public:
  void OnCreate() override {
    RectTransform::Of(Object()).Parent()->OnResized.On(this, &EndWindow::Fit);
    Fit();
  }

 private:
  void Fit() {
    constexpr float edge = 80;
    auto& frame = RectTransform::Of(Object());
    // The edge is in the window's own units and shrinks with it. A window 1000 wide in a parent of
    // 810 gets at most 810 / 1080 = 0.75, so it takes 750 and leaves 60 over.
    Object().transform.SetLocalScale(std::min(WindowPlace::ScaleOfPanels(), frame.Parent()->Size().x / (frame.Size().x + edge)));
  }
};

}  // namespace

static const AtStart components([] {
  ComponentClass::Register<StartController>("StartController");
  ComponentClass::Register<Session>("Session");
  ComponentClass::Register<HideApplicationController>("HideApplicationController");
  ComponentClass::Register<PingCanvas>("PingCanvas");
  ComponentClass::Register<EndWindow>("EndWindow");
  ComponentClass::Register<ErrorScreen>("ErrorScreen");
  ComponentClass::Register<TechWorkScreen>("TechWorkScreen");
  ComponentClass::Register<WindowForceUpdate>("WindowForceUpdate").Operation("OnButton", &WindowForceUpdate::OnButton);
});
