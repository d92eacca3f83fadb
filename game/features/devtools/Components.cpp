/*
 * Registers the window and row classes of the developer tools under the names by which templates
 * refer to them. Operations tie a name to a method in the same way, so renaming either string
 * breaks the templates that use it. The static object does this at the start, without a call.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/devtools/CommonLookWindow.h"
#include "game/features/devtools/ListsWindow.h"
#include "game/features/devtools/PaymentsWindow.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  ComponentClass::Register<CommonLookWindow>("CommonLookWindow")
      .Operation("RestartTimers", &CommonLookWindow::RestartTimers)
      .Operation("RevealText", &CommonLookWindow::RevealText)
      .Operation("JumpInList", &CommonLookWindow::JumpInList);
  RegisterWindow<PaymentsWindow>("PaymentsWindow");
  ComponentClass::Register<NumberedRow>("NumberedRow");
  ComponentClass::Register<LayoutItemPair<NumberedRow, int>>("NumberedRowPair");
  ComponentClass::Register<ListsWindow>("ListsWindow")
      .Operation("InsertAbove", &ListsWindow::InsertAbove)
      .Operation("CloseOrReopen", &ListsWindow::CloseOrReopen)
      .Operation("OpenHint", &ListsWindow::OpenHint);
});
