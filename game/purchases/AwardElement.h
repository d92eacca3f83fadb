#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/Image.h"
#include "game/rules/Resource.h"

// The picture of a part of an award: it hops, and then flies to its counter along an arc.
class AwardElement : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Elements/AwardElement";

  void Init(const Resource& resource, Vector2 place, bool isOnMap);
  void StartRelease(std::function<Vector2()> destination, std::function<void()> onStartFly, std::function<void()> onEndFly);

  void OnUpdate() override { Place(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
  }

 private:
  Routine Fly(std::function<void()> onStartFly, std::function<void()> onEndFly);
  Vector2 Origin() const;
  void Place();

  Ref<Image> icon;
  Vector2 place{0};
  bool isOnMap = false;
  std::function<Vector2()> destination;
  float height = 0;  // of the hop
  float way = 0;     // 0 at the start, 1 at the destination
};
