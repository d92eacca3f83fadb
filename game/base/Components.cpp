/*
 * Registers two components under their names once AtStart::CallAll runs, not during static
 * initialization.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"

static const AtStart components([] {
  ComponentClass::Register<Logger>("Logger");
  ComponentClass::Register<MainController>("MainController");
});
