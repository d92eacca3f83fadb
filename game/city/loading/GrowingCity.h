#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/Slider.h"

// The small city on the loading screen. One building after the other goes up while the bar fills.
class GrowingCity : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("progressBar", progressBar, Required);
    f("ground", ground);
    f("buildings", buildings, Required);
  }

 private:
  struct Building {
    SpriteHandle sprite;
    Vector2 cell{0};  // from the middle, to the lower right and to the lower left

    template <class Fields>
    void Describe(Fields& f) {
      f("sprite", sprite, Required);
      f("cell", cell, Required);
    }
  };

  SceneObject& Place(const Building& piece);
  void OnProgress(float progress);

  Ref<Slider> progressBar;
  std::vector<SpriteHandle> ground;
  std::vector<Building> buildings;  // back to front
  std::vector<Ref<SceneObject>> standing;
  size_t finished = 0;
};
