#pragma once
#include "engine/draw/ParticleSystem.h"
#include "game/assets/AudioClipType.h"
#include "game/base/Singleton.h"
#include "game/base/Vector2i.h"

// Short bursts of particles on the map, such as what flies up where the player taps the ground. Their templates carry their names.
class ParticleController : public SingletonBehaviour<ParticleController> {
 public:
  static constexpr const char* FOLDER = "Prefabs/Particles/";
  static constexpr int MOST_OF_ONE_KIND = 3;  // at once

  void Init();
  void Spawn(const std::string& name, Vector2i mapPixels);  // nothing if there is no such effect

  void OnUpdate() override;

 private:
  void OnBackgroundClick(Vector2i mapPixels);

  std::vector<Ref<SceneObject>> alive;
};

// What is heard when the effect begins.
class ParticleSound : public Component {
 public:
  AudioClipType soundType = AudioClipType::None;

  template <class Fields>
  void Describe(Fields& f) {
    f("sound", soundType);
  }
};
