#pragma once
#include "engine/ui/Image.h"

class Entity;

// When its award has stood in golden rays, a building sinks onto its own place in the city, and a star rises from it.
class SinkingAward : public Component {
 public:
  void ShowSticker(int stickerId);
  bool Sink(std::function<void()> onEnd);  // false: it has no place here

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", picture, Required);
    f("star", star, Required);
  }

 private:
  Routine Fall(std::function<void()> onEnd);

  Ref<Image> picture;
  Ref<SceneObject> star;
  Ref<Entity> home;
};
