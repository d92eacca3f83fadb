#pragma once
#include <map>

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "game/city/placement/EntityPlacementUtil.h"
#include "game/rules/EntityKinds.h"

// The pictures of the plan.
enum class SchematicKind { house, fence, flower };
constexpr auto NamesOf(SchematicKind) {
  using enum SchematicKind;
  return Names<SchematicKind>({{"house", house}, {"fence", fence}, {"flower", flower}});
}

// The picture in the middle of a piece of the plan.
class StampViewModel : public Component {
 public:
  static constexpr const char* CONTENT_PATH = "Prefabs/Map/Schematic/Content/";

  void Init(const Entity& entity);

  static float GetScale(const Entity& entity);
  static SchematicKind KindOf(const Entity& entity);
};

// One piece of the plan. It lies on the ground in place of its entity, whose picture hides while the piece is on show.
class PlacementViewModel : public Component {
 public:
  static constexpr const char* PLACEMENT_TEMPLATE_PATH = "Prefabs/Map/Schematic/Placement";
  static constexpr const char* BORDER_TEMPLATE_PATH = "Prefabs/Map/Schematic/Border";
  static constexpr const char* STAMP_TEMPLATE_PATH = "Prefabs/Map/Schematic/Stamp";

  // One report if the content lacks something that the plan is made of.
  static bool HasTemplates();
  static PlacementViewModel& Create(Entity& entity, SceneObject& parent);

  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("colors", colors, Required);
    f("fenceColor", fenceColor);
  }

 private:
  void Init(Entity& shown);
  void Enable(bool enable);
  void UpdateShape();
  Color ColorOf(const Entity& shown) const;

  std::map<ShopPage, Color> colors;  // by where the shop has them
  Color fenceColor;
  Ref<Entity> entity;
  std::optional<PlacementData> drawn;
  std::vector<Ref<SceneObject>> borders;
};
