#pragma once
#include "game/rules/Resource.h"
#include "game/ui/BaseWindow.h"

// The captain's boat on the sea map. It follows the dots to an island, and brings the gifts home over its mast.
class SeaBoat : public Component {
 public:
  void Sail(size_t place, std::vector<Resource> gifts, std::function<void()> onHome);  // the voyage before is over
  SceneObject* ShownGift(const Resource& gift) const;                                  // null before it has them

  void OnCreate() override;
  void OnDisable() override { ComeHome(); }  // another window covers the sea

  template <class Fields>
  void Describe(Fields& f) {
    f("hull", hull, Required);
    f("splash", splash, Required);
    f("gifts", giftsLayout, Required);
    f("gift", giftTemplate, Required);
    f("ways", ways, Required);
  }

 private:
  using Way = std::vector<Vector2>;  // a curve: where it begins, two points that draw it to their side, where it ends

  Routine Go(Way way);
  Tween Follow(const Way& way, bool isBack);
  void Load();
  void ComeHome();

  Ref<SceneObject> hull, splash, giftsLayout;
  std::string giftTemplate;
  std::vector<Way> ways;  // to each place, on the sea map from its upper left corner
  std::vector<Resource> gifts;
  std::vector<std::pair<ResourceType, Ref<SceneObject>>> shownGifts;
  std::function<void()> onHome;
  std::optional<Vector2> harbour;
  Running voyage;
};
