/*
 * Registers the components of the loading code under string names when the program starts. Each
 * name here equals its class name, and a new component of this folder needs a line of its own in
 * the list.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/loading/DownloadDataBinder.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/GrowingCity.h"
#include "game/city/loading/HaulProgressUi.h"
#include "game/city/loading/HostPlate.h"
#include "game/city/loading/LoaderBehaviour.h"
#include "game/city/loading/LoadingTipsView.h"
#include "game/city/loading/LocationLoader.h"
#include "game/city/loading/OpenedTooltip.h"

static const AtStart components([] {
  ComponentClass::Register<FriendProfileController>("FriendProfileController");
  ComponentClass::Register<LoaderBehaviour>("LoaderBehaviour");
  // The method GoHome is registered by name along with its class.
  ComponentClass::Register<LocationLoader>("LocationLoader").Operation("GoHome", &LocationLoader::GoHome);
  ComponentClass::Register<HostPlate>("HostPlate");
  ComponentClass::Register<GrowingCity>("GrowingCity");
  ComponentClass::Register<LoadingTipsView>("LoadingTipsView");
  ComponentClass::Register<DownloadDataBinder>("DownloadDataBinder");
  ComponentClass::Register<HaulProgressUi>("HaulProgressUi");
  // Declares the base class too, so that OpenedTooltip counts as a TooltipPanel.
  ComponentClass::Register<OpenedTooltip>("OpenedTooltip").Extends<TooltipPanel>();
});
