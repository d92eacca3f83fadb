#pragma once
#include "engine/ui/Image.h"
#include "game/ui/GreatMoment.h"

class Entity;

// While an award stands in golden rays, nothing opens by itself. A building then sinks onto its own place in the city, and a star rises
// from it.
class SinkingAward : public Component {
 public:
  void OnEnable() override { moment.emplace(); }
  void OnDisable() override { moment.reset(); }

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
  std::optional<GreatMoment> moment;  // only while it is seen: its template is a component too
};
