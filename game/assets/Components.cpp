#include "game/assets/Components.h"

#include "engine/scene/Template.h"
#include "game/assets/AmbientSound.h"
#include "game/assets/AudioController.h"
#include "game/assets/AudioEmitter.h"
#include "game/assets/MaterialAssigner.h"
#include "game/assets/ResourcesManager.h"
#include "game/ui/ColorEffects.h"
#include "game/ui/ColorMatrixUtils.h"

void RegisterAssetComponents() {
  ComponentClass::Register<ResourcesManager>("ResourcesManager");
  ComponentClass::Register<AudioSource>("AudioSource");
  ComponentClass::Register<AmbientSound>("AmbientSound");
  ComponentClass::Register<AudioEmitter>("AudioEmitter");
  ComponentClass::Register<AudioController>("AudioController");
  ComponentClass::Register<MaterialAssigner>("MaterialAssigner");
  ComponentClass::Register<FrameAnimCanvasHelper>("FrameAnimCanvasHelper");
  ComponentClass::Register<ColorMatrixHelper>("ColorMatrixHelper");
  ComponentClass::Register<DissolveHelper>("DissolveHelper");
  ComponentClass::Register<IgnoreParentColorMatrix>("IgnoreParentColorMatrix");
}
