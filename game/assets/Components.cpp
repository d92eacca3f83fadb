/*
 * Registers the component classes for assets and sound under text names, from one static object at
 * start.
 */
#include "engine/audio/AudioSource.h"
#include "engine/scene/Template.h"
#include "game/assets/AmbientSound.h"
#include "game/assets/AudioController.h"
#include "game/assets/AudioEmitter.h"
#include "game/assets/HaulProgressor.h"
#include "game/assets/ResourcesManager.h"
#include "game/assets/SystemSoundController.h"
#include "game/base/AtStart.h"

// Class and text are paired by hand, so a renamed class keeps its old text unless that is changed
// too.
static const AtStart components([] {
  ComponentClass::Register<ResourcesManager>("ResourcesManager");
  ComponentClass::Register<AudioSource>("AudioSource");
  ComponentClass::Register<AmbientSound>("AmbientSound");
  ComponentClass::Register<AudioEmitter>("AudioEmitter");
  ComponentClass::Register<AudioController>("AudioController");
  ComponentClass::Register<SystemSoundController>("SystemSoundController");
  ComponentClass::Register<HaulProgressor>("HaulProgressor");
});
