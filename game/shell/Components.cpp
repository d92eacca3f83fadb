/*
 * Binds the shell's component types to string names in the ComponentClass registry, all in one
 * call. The names are literals kept apart from the types, so renaming a class leaves its entry
 * under the old name until the literal is changed too.
 */
#include "game/shell/Components.h"

#include "engine/scene/ComponentClass.h"
#include "game/config/HaulProgressor.h"
#include "game/locations/LocationLoader.h"
#include "game/net/NetworkController.h"
#include "game/shell/BaseTimer.h"
#include "game/shell/ErrorScreen.h"
#include "game/shell/GrowingCity.h"
#include "game/shell/HaulProgressUi.h"
#include "game/shell/HideApplicationController.h"
#include "game/shell/LoaderBehaviour.h"
#include "game/shell/Logger.h"
#include "game/shell/MainController.h"
#include "game/shell/PingCanvas.h"
#include "game/shell/StartController.h"
#include "game/shell/TechWorkScreen.h"
#include "game/shell/WindowForceUpdate.h"

void RegisterShellComponents() {
  ComponentClass::Register<StartController>("StartController");
  ComponentClass::Register<Logger>("Logger");
  ComponentClass::Register<MainController>("MainController");
  ComponentClass::Register<NetworkController>("NetworkController");
  ComponentClass::Register<HaulProgressor>("HaulProgressor");
  ComponentClass::Register<HideApplicationController>("HideApplicationController");
  ComponentClass::Register<PingCanvas>("PingCanvas");
  ComponentClass::Register<ErrorScreen>("ErrorScreen");
  ComponentClass::Register<TechWorkScreen>("TechWorkScreen");
  // The one entry here that also names an operation: the text "OnButton" is tied to the member
  // function, and it has to be kept in step by hand if that function is renamed.
  ComponentClass::Register<WindowForceUpdate>("WindowForceUpdate").Operation("OnButton", &WindowForceUpdate::OnButton);
  ComponentClass::Register<LoaderBehaviour>("LoaderBehaviour");
  ComponentClass::Register<LocationLoader>("LocationLoader");
  ComponentClass::Register<GrowingCity>("GrowingCity");
  // This type, DownloadDataBinder and TimerBehaviour have no include of their own name above. They
  // come in through other headers, so removing an include that looks unused can break these lines.
  ComponentClass::Register<LoadingTipsView>("LoadingTipsView");
  ComponentClass::Register<DownloadDataBinder>("DownloadDataBinder");
  ComponentClass::Register<HaulProgressUi>("HaulProgressUi");
  ComponentClass::Register<TimerBehaviour>("TimerBehaviour");
}
