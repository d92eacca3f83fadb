#pragma once
#include "engine/draw/Renderer.h"

// Many small pictures that fly about in the world, such as snow and clouds. They stay in a box around their object: who leaves it on
// one side comes back on the other. With a time they are a burst instead: they fly apart out of the box, fade, and are gone.
class ParticleSystem : public Renderer {
 public:
  struct Particle {
    Vector3 position{0};  // in the world
    Vector3 velocity{0};  // units a second
    float scale = 1;
    int sprite = 0;
  };

  void Play();          // from the beginning, where the object is now
  void Emit(int more);  // anywhere in the box
  void Clear() { particles.clear(); }
  std::vector<Particle>& Particles() { return particles; }

  void SetBox(Vector2 size);
  bool IsPlaying() const { return seconds == 0 || age < seconds; }

  void OnEnable() override;
  void OnLateUpdate() override;
  void Draw(DrawList& list) override;

  template <class Fields>
  void Describe(Fields& f) {
    Renderer::Describe(f);
    f("sprites", sprites, Required);
    f("box", box);
    f("count", count);
    f("scale", scale);
    f("slowest", slowest);
    f("fastest", fastest);
    f("seconds", seconds);
    f("weight", weight);
  }

 protected:
  Rect LocalBounds() const override;

 private:
  std::vector<SpriteHandle> sprites;  // each particle shows one of them
  Vector2 box{0};
  int count = 0;     // are there whenever the system is switched on
  Vector2 scale{1};  // the least and the most
  Vector2 slowest{0}, fastest{0};
  float seconds = 0, age = 0;  // of a burst
  float weight = 0;            // pulls them down, in units a second every second

  std::vector<Particle> particles;
};
