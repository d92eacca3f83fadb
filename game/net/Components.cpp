/*
 * Registers NetworkController under its name at program start, through a static object.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/net/NetworkController.h"

static const AtStart components([] { ComponentClass::Register<NetworkController>("NetworkController"); });
