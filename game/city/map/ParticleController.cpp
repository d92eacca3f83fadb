/*
 * Answers a click on the map's background with a burst of particles named after the surface there.
 * Spawn makes the effect, plays its sound and lists it in `alive`, and OnUpdate destroys it when
 * its particles have stopped. That list is also what limits how many of one name exist at once.
 */
#include "game/city/map/ParticleController.h"

#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/base/StartUp.h"
#include "game/city/map/Background.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"

void ParticleController::Init() {
  MainController::Instance()->InputManager->OnBackgroundClick.On(this, &ParticleController::OnBackgroundClick);
}

void ParticleController::OnBackgroundClick(Vector2i mapPixels) {
  auto surface = MapController::Instance()->Map->Background().GetSurfaceTypeAtPoint(mapPixels);
  // The surface's name doubles as the name of the template.
  if (surface != SurfaceType::whatever) Spawn(std::string(NameOf(surface)), mapPixels);
}

// The sound of one too many is heard all the same.
void ParticleController::Spawn(const std::string& name, Vector2i mapPixels) {
  auto& resources = *ResourcesManager::Instance();
  std::string path = FOLDER + name;
  SceneObject* effect = resources.IsAssetExist(path) ? resources.TryInstantiateTemplate(path, &Object()) : nullptr;
  if (!effect) return;
  auto* sound = effect->Find<ParticleSound>();
  if (sound && sound->soundType != AudioClipType::None) AudioController::TryPlaySound(sound->soundType);
  // The count below compares names, so the new object must carry this one for later calls to find
  // it.
  effect->name = name;
  int count = int(std::ranges::count_if(alive, [&](auto& other) { return other && other->name == name; }));
  // The new effect isn't in the list yet: with three of its name alive, this fourth one goes
  // before it is placed or played.
  if (count >= MOST_OF_ONE_KIND) return effect->Destroy();
  effect->transform.SetPosition(mapPixels.ToVector2());
  // Looks at direct children, as OnUpdate does. A particle system nested deeper would be neither
  // started here nor waited for there.
  for (auto* part : effect->ChildList()) {
    if (auto* particles = part->Find<ParticleSystem>()) particles->Play();
  }
  alive.push_back(effect);
}

void ParticleController::OnUpdate() {
  std::erase_if(alive, [](const Ref<SceneObject>& effect) {
    // An effect destroyed elsewhere leaves an empty reference, which is dropped.
    if (!effect) return true;
    for (auto* part : effect->ChildList()) {
      auto* particles = part->Find<ParticleSystem>();
      // One part that still plays keeps the whole effect.
      if (particles && particles->IsPlaying()) return false;
    }
    effect->Destroy();
    return true;
  });
}

// The controller is added to the map controller's object, which must exist when this step runs.
static const StepOf<StartUp> particles("ParticleController.Init",
                                       [](StartUp&) { MapController::Instance()->Object().GetOrAdd<ParticleController>().Init(); });

static const AtStart sound([] { ComponentClass::Register<ParticleSound>("ParticleSound"); });
