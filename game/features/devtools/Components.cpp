#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/devtools/CommonLookWindow.h"
#include "game/features/devtools/ListsWindow.h"

static const AtStart components([] {
  ComponentClass::Register<CommonLookWindow>("CommonLookWindow")
      .Operation("RestartTimers", &CommonLookWindow::RestartTimers)
      .Operation("RevealText", &CommonLookWindow::RevealText)
      .Operation("JumpInList", &CommonLookWindow::JumpInList);
  ComponentClass::Register<NumberedRow>("NumberedRow");
  ComponentClass::Register<LayoutItemPair<NumberedRow, int>>("NumberedRowPair");
  ComponentClass::Register<ListsWindow>("ListsWindow")
      .Operation("InsertAbove", &ListsWindow::InsertAbove)
      .Operation("CloseOrReopen", &ListsWindow::CloseOrReopen)
      .Operation("OpenHint", &ListsWindow::OpenHint);
});
