#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/entities/BuildWithResourcesWindow.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  RegisterWindow<BuildWithResourcesWindow>("BuildWithResourcesWindow").Operation("OnClickBuild", &BuildWithResourcesWindow::OnClickBuild);
});
