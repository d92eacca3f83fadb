/*
 * Registers the reminder controller as a component and adds the console command fsp, which plans
 * the reminders at once, without the checks made on leaving.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/features/notifications/LocalNotificationsController.h"

static const AtStart components([] {
  ComponentClass::Register<LocalNotificationsController>("LocalNotificationsController");
  DeveloperConsole::Register("fsp", "plans the reminders as if the player left", [](const std::string&) {
    LocalNotificationsController::Instance()->ScheduleLocalNotifications();
    return std::string();
  });
});
