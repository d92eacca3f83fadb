#include "game/start/Components.h"

#include "engine/scene/ComponentClass.h"
#include "game/assets/HaulProgressor.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/city/loading/GrowingCity.h"
#include "game/city/loading/HaulProgressUi.h"
#include "game/city/loading/LoaderBehaviour.h"
#include "game/city/loading/LocationLoader.h"
#include "game/net/NetworkController.h"
#include "game/start/ErrorScreen.h"
#include "game/start/HideApplicationController.h"
#include "game/start/PingCanvas.h"
#include "game/start/StartController.h"
#include "game/start/TechWorkScreen.h"
#include "game/start/WindowForceUpdate.h"
#include "game/ui/BaseTimer.h"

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
  ComponentClass::Register<WindowForceUpdate>("WindowForceUpdate").Operation("OnButton", &WindowForceUpdate::OnButton);
  ComponentClass::Register<LoaderBehaviour>("LoaderBehaviour");
  ComponentClass::Register<LocationLoader>("LocationLoader");
  ComponentClass::Register<GrowingCity>("GrowingCity");
  ComponentClass::Register<LoadingTipsView>("LoadingTipsView");
  ComponentClass::Register<DownloadDataBinder>("DownloadDataBinder");
  ComponentClass::Register<HaulProgressUi>("HaulProgressUi");
  ComponentClass::Register<TimerBehaviour>("TimerBehaviour");
}
