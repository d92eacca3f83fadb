/*
 * Builds a window that survives scene loads and whose button opens this app's own store page: Show
 * creates it and gives Init the action that OnButton runs.
 */
#include "game/start/WindowForceUpdate.h"

#include "engine/scene/Template.h"
#include "game/base/DeviceUtils.h"
#include "platform/Browser.h"

WindowForceUpdate& WindowForceUpdate::Show() {
  auto& window = Templates::Instantiate<WindowForceUpdate>("Prefabs/UI/WindowForceUpdate");
  window.Init({&window, [] { Browser::Instance().Open("market://details?id=" + SystemInfoWrapper::APP_ID()); }});
  return window;
}

void WindowForceUpdate::OnCreate() {
  Object().SurviveLoads();
  Templates::Instantiate("Prefabs/UI/Loaders/content/Preloader", preloaderPlaceHolder.Get());
}
