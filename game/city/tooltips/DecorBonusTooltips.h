#pragma once
#include <array>
#include <map>

#include "engine/animate/Tween.h"
#include "engine/ui/Label.h"

class DecorEntity;
class Entity;
class EntityBehaviour;
class SimpleEntity;

// "Bonus: +40% (10%)", over a house: what it would get, and what of that comes from the piece of decor in hand.
class DecorBonusTooltip : public Component {
 public:
  void Init(int bonus, int subBonus);

  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("label", label, Required);
  }

 private:
  Ref<Label> label;
};

// While a house or a piece of decor is in the player's hand, the houses around it show what this place would bring. What has to keep its
// distance lets those blink that are too close.
class DecorBonusTooltipController : public Living {
 public:
  static constexpr const char* DecorBonusTooltipPath = "Prefabs/Tooltips/DecorBonusTooltip";

  DecorBonusTooltipController();  // the map is there

 private:
  void OnStart(EntityBehaviour& held);
  void OnFinish();
  void Update(Entity& held);
  void UpdateAffectedBy(const DecorEntity& decor);
  void UpdateBonusTooltip(const SimpleEntity& house, int bonus, int subBonus);
  void UpdateBlinking(const Entity& held);
  void StopBlinking();
  void ClearAll();

  std::map<const Entity*, Ref<DecorBonusTooltip>> tooltipByEntity;
  std::vector<std::shared_ptr<std::array<Tween, 2>>> blinkingTweens;
  Subscription moves;  // of what is in hand
};
