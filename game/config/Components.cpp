#include "game/config/Components.h"

#include "engine/scene/ComponentClass.h"
#include "game/config/LocalizationComponent.h"

void RegisterConfigComponents() { ComponentClass::Register<LocalizationComponent>("LocalizationComponent"); }
