/*
 * Declares a component that builds its glow in OnCreate, from a texture that Describe marks as
 * required.
 */
#pragma once
#include "engine/draw/Sprite.h"
#include "engine/scene/ComponentClass.h"

// A piece of land that glows.
class ExpansionSelectedView : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("backgroundTexture", backgroundTexture, Required);
  }

 private:
  SpriteHandle backgroundTexture;
};
