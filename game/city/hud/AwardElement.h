#pragma once
#include "engine/animate/Tween.h"
#include "engine/base/Callback.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/rules/Resource.h"

// The picture of a part of an award: it hops, and then flies to its counter along an arc. One that starts on the map is as large as
// things are there, and takes on the size of the interface on its way.
class AwardElement : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Elements/AwardElement";
  static constexpr float WaitSeconds = 0.099f;  // from its appearance until it hops, and the next one appears

  void Init(const Resource& resource, Vector2 place, bool isOnMap);
  // Of something that a window shows. It flies slowly.
  static AwardElement& MakeCopyOf(const SceneObject& shown, SceneObject& layer);

  Vector2 Spot() const { return Origin(); }
  void StartRelease(std::function<Vector2()> destination, Callback<> onStartFly, Callback<> onEndFly);

  void OnUpdate() override { Follow(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
  }

 private:
  Routine Fly(Callback<> onStartFly, Callback<> onEndFly);
  Vector2 Origin() const;
  float ScaleOnMap() const;
  void Follow();

  Ref<Image> icon;
  Vector2 place{0};
  bool isOnMap = false, isSlow = false;
  std::function<Vector2()> destination;
  float height = 0;  // of the hop
  float way = 0;     // 0 at the start, 1 at the destination
};

enum class RewardTemplateType { Promotion, Horizontal, Simple };

// An award in the list of a reward window, which doesn't fly.
class PartAwardElement : public Component {
 public:
  static PartAwardElement& Create(RewardTemplateType type, const Resource& award, SceneObject& list);

  void Init(const Resource& award);

  template <class Fields>
  void Describe(Fields& f) {
    f("count", count, Required);
    f("image", img, Required);
  }

 private:
  Ref<Label> count;
  Ref<Image> img;
};
constexpr auto NamesOf(RewardTemplateType) {
  using enum RewardTemplateType;
  return Names<RewardTemplateType>({{"promotion", Promotion}, {"horizontal", Horizontal}, {"simple", Simple}});
}
