/*
 * Makes three windows known by name when the program starts, and ties the names of their
 * operations to methods. These names are plain text: if a method is renamed, its operation keeps
 * the old name, and the compiler doesn't compare them.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/entities/BuildWithResourcesWindow.h"
#include "game/city/entities/RemoveObstaclesWindow.h"
#include "game/city/entities/UnlockMapObjectWindow.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  RegisterWindow<BuildWithResourcesWindow>("BuildWithResourcesWindow")
      .Operation("OnClickBuild", &BuildWithResourcesWindow::OnClickBuild)
      .Operation("OnClickBuyAll", &BuildWithResourcesWindow::OnClickBuyAll);
  RegisterWindow<RemoveObstaclesWindow>("RemoveObstaclesWindow").Operation("OnClickRemove", &RemoveObstaclesWindow::OnClickRemove);
  RegisterWindow<UnlockMapObjectWindow>("UnlockMapObjectWindow")
      .Operation("Unlock", &UnlockMapObjectWindow::Unlock)
      .Operation("Show", &UnlockMapObjectWindow::Show);
});
