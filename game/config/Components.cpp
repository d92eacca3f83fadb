#include "game/config/Components.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "game/assets/AmbientSound.h"
#include "game/assets/AudioController.h"
#include "game/assets/AudioEmitter.h"
#include "game/config/LocalizationComponent.h"

void RegisterConfigComponents() {
  ComponentClass::Register<LocalizationComponent>("LocalizationComponent");
  ComponentClass::Register<AudioSource>("AudioSource");
  ComponentClass::Register<AudioController>("AudioController");
  ComponentClass::Register<AudioEmitter>("AudioEmitter");
  ComponentClass::Register<AmbientSound>("AmbientSound");
}
