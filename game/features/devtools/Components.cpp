#include "game/features/devtools/Components.h"

#include "engine/scene/ComponentClass.h"
#include "game/features/devtools/CommonLookWindow.h"

void RegisterDevtoolsComponents() {
  ComponentClass::Register<CommonLookWindow>("CommonLookWindow")
      .Operation("RestartTimers", &CommonLookWindow::RestartTimers)
      .Operation("RevealText", &CommonLookWindow::RevealText)
      .Operation("JumpInList", &CommonLookWindow::JumpInList);
}
