/*
 * Creates the forced-update window from its prefab, keeps it across scene loads and puts a
 * preloader into its placeholder.
 */
#include "game/shell/WindowForceUpdate.h"

#include "engine/scene/Template.h"

WindowForceUpdate& WindowForceUpdate::Show() { return Templates::Instantiate<WindowForceUpdate>("Prefabs/UI/WindowForceUpdate"); }

void WindowForceUpdate::OnCreate() {
  Object().SurviveLoads();
  Templates::Instantiate("Prefabs/UI/Loaders/content/Preloader", preloaderPlaceHolder.Get());
}
