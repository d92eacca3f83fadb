#pragma once
#include "game/profile/ResourceElement.h"

struct DbSkin;
struct EntityData;

// The card of a building or of decor that is offered somewhere: its picture, what it brings, and until when.
class EntityCard : public Component {
 public:
  void SetData(const EntityData& entity, const DbSkin* skin = nullptr);

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("title", title, Required);
    f("description", description, Required);
    f("production", productionLayout, Required);
    f("tillDate", tillDateText);
    f("bonusItem", bonusItemTemplate, Required);
  }

 private:
  std::string PictureOf(const EntityData& entity, const DbSkin* skin) const;
  void ShowBuilding(const EntityData& entity);
  void AddBonus(const ResourceRate& rate);

  Ref<Image> icon;
  Ref<Label> title, description, tillDateText;
  Ref<SceneObject> productionLayout;
  Ref<ResourceElement> bonusItemTemplate;  // each thing that it brings gets a copy
};
