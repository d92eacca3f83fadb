#include "game/shell/WindowForceUpdate.h"

#include "game/assets/Templates.h"

WindowForceUpdate& WindowForceUpdate::Show() { return Templates::Instantiate<WindowForceUpdate>("Prefabs/UI/WindowForceUpdate"); }

void WindowForceUpdate::OnCreate() {
  Object().SurviveLoads();
  Templates::Instantiate("Prefabs/UI/Loaders/content/Preloader", preloaderPlaceHolder.Get());
}
