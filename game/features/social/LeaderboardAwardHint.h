/*
 * Declares the award tooltip and the two kinds of element it is filled with. Init creates them
 * from the two template strings and puts them under layout, while each Describe pairs the fields
 * with the names by which they are set.
 */
#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/profile/ResourceElement.h"

struct EntityData;

// What a place in a league brings. Buildings say what they will bring in their turn.
class LeaderboardAwardHint : public TooltipPanel {
 public:
  class Item : public Component {
   public:
    void Init(const Resource& award);

    template <class Fields>
    void Describe(Fields& f) {
      f("icon", image, Required);
      f("count", count, Required);
    }

   private:
    Ref<Image> image;
    Ref<Label> count;
  };

  // The loot's icon, count and date are filled only when datedLoot is switched on; otherwise they
  // keep what the template holds.
  class EntityItem : public Component {
   public:
    void Init(const EntityData& entity);

    template <class Fields>
    void Describe(Fields& f) {
      f("icon", image, Required);
      f("time", productionTime, Required);
      f("dated", datedLoot, Required);
      f("loot", lootImage, Required);
      f("lootCount", lootCount, Required);
      f("till", lootDate, Required);
    }

   private:
    Ref<Image> image, lootImage;
    Ref<LocalizationComponent> productionTime;
    Ref<SceneObject> datedLoot;  // all that is said of it
    Ref<Label> lootCount, lootDate;
  };

  using TooltipPanel::Init;
  // An own Init would hide the inherited ones, hence the using above. It adds elements without
  // clearing earlier ones, so it is meant for a fresh tooltip.
  void Init(const std::vector<Resource>& resources, const std::vector<Button*>& openButtons);

  template <class Fields>
  void Describe(Fields& f) {
    f("item", itemTemplate, Required);
    f("entityItem", entityItemTemplate, Required);
    f("layout", layout, Required);
  }

 private:
  std::string itemTemplate, entityItemTemplate;
  Ref<SceneObject> layout;
};
