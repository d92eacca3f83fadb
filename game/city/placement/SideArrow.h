#pragma once
#include <array>

#include "game/city/placement/ContinuousSelecting.h"
#include "game/city/placement/InputManager.h"
#include "game/city/views/EntityRenderer.h"
#include "game/ui/SmallWidgets.h"

// A button on one side of a road or fence: it lays or selects one more piece there, or takes the last one back.
class ContinuousSideElement : public Component, public IClickableObject {
 public:
  void Init(Entity& entity, EntitySide side);
  void Click() override;
  void Show(bool isVisible, bool isPlus);
  EntitySide Side() const { return side; }

  template <class Fields>
  void Describe(Fields& f) {
    f("plus", plus, Required);
    f("minus", minus, Required);
    f("preview", preview, Required);
  }

 private:
  Ref<Entity> entity;
  EntitySide side{};
  Ref<SceneObject> plus, minus;
  Ref<SceneObject> preview;  // of the piece that would come
  std::unique_ptr<EntityRenderer> previewRenderer;
};

// The four buttons around the piece in hand, while a row is laid or selected.
class ContinuousSideHelper : public Component {
 public:
  static constexpr const char* TEMPLATE = "Prefabs/Other/ContinuousSideHelper";

  void Init(Entity& around);

  template <class Fields>
  void Describe(Fields& f) {
    f("sides", sides, Required);
  }

 private:
  bool IsPlacing() const;
  void SetPosition();
  void OnPlacingChange();
  void OnSelectionChange(const Ref<Entity>& last);
  void UpdateForSelection();

  std::vector<Ref<ContinuousSideElement>> sides;  // in the order of EntitySide
  Ref<Entity> entity;
};

// Four arrows around what the player has in hand. On a road or fence they make way for buttons when a row begins.
class SideArrow : public Component {
 public:
  static constexpr const char* TEMPLATE = "Prefabs/Other/SideArrow";

  static SideArrow* Create(Entity& entity);
  void Init(Entity& around);
  void OnDestroy() override { RemoveHelper(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("lt", LT, Required);
    f("rt", RT, Required);
    f("rb", RB, Required);
    f("lb", LB, Required);
  }

 private:
  void SetPosition();
  void ShowHelper();
  void RemoveHelper();

  Ref<PlusMinusArrow> LT, RT, RB, LB;
  Ref<Entity> entity;
  Ref<ContinuousSideHelper> helper;
};
