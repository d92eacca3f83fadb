#pragma once
#include "engine/draw/Renderer.h"

// Many small pictures that fly about in the world, such as snow and clouds. They stay in a box around their object: who leaves it on
// one side comes back on the other.
class ParticleSystem : public Renderer {
 public:
  struct Particle {
    Vector3 position{0};  // in the world
    Vector3 velocity{0};  // units a second
    float scale = 1;
    int sprite = 0;
  };

  void Emit(int more);  // anywhere in the box
  void Clear() { particles.clear(); }
  std::vector<Particle>& Particles() { return particles; }

  void SetBox(Vector2 size);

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
  }

 protected:
  Rect LocalBounds() const override;

 private:
  std::vector<SpriteHandle> sprites;  // each particle shows one of them
  Vector2 box{0};
  int count = 0;  // are there whenever the system is switched on
  Vector2 scale{1};  // the least and the most
  Vector2 slowest{0}, fastest{0};

  std::vector<Particle> particles;
};
