/*
 * Registers LocalizationComponent at start under the name that templates use.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/config/LocalizationComponent.h"

static const AtStart components([] { ComponentClass::Register<LocalizationComponent>("LocalizationComponent"); });
