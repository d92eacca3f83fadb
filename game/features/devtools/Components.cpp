#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/devtools/CommonLookWindow.h"

static const AtStart components([] {
  ComponentClass::Register<CommonLookWindow>("CommonLookWindow")
      .Operation("RestartTimers", &CommonLookWindow::RestartTimers)
      .Operation("RevealText", &CommonLookWindow::RevealText)
      .Operation("JumpInList", &CommonLookWindow::JumpInList);
});
