#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/start/ErrorScreen.h"
#include "game/start/HideApplicationController.h"
#include "game/start/PingCanvas.h"
#include "game/start/Session.h"
#include "game/start/StartController.h"
#include "game/start/TechWorkScreen.h"
#include "game/start/WindowForceUpdate.h"

static const AtStart components([] {
  ComponentClass::Register<StartController>("StartController");
  ComponentClass::Register<Session>("Session");
  ComponentClass::Register<HideApplicationController>("HideApplicationController");
  ComponentClass::Register<PingCanvas>("PingCanvas");
  ComponentClass::Register<ErrorScreen>("ErrorScreen");
  ComponentClass::Register<TechWorkScreen>("TechWorkScreen");
  ComponentClass::Register<WindowForceUpdate>("WindowForceUpdate").Operation("OnButton", &WindowForceUpdate::OnButton);
});
