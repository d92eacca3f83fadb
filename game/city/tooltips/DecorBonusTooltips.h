#pragma once
#include <array>
#include <map>

#include "engine/animate/Tween.h"
#include "engine/ui/Label.h"

class DecorEntity;
class Entity;
class EntityBehaviour;
class SimpleEntity;

// "Rent +10%", over a house: what the piece of decor in hand would bring to it.
class DecorBonusTooltip : public Component {
 public:
  static std::string TextOf(int bonus);
  void Init(int bonus);

  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("label", label, Required);
  }

 private:
  Ref<Label> label;
};

// While a piece of decor is in the player's hand, the houses around it show what this place would bring; of a house in his hand its panel
// tells. What has to keep its distance lets those blink that are too close. The signs of all other buildings are quiet meanwhile: they would
// hide the place that he looks for.
class DecorBonusTooltipController : public Living {
 public:
  static constexpr const char* DecorBonusTooltipPath = "Prefabs/Tooltips/DecorBonusTooltip";

  Event<> OnSignsChanged;  // they have become quiet, or speak again

  DecorBonusTooltipController();  // the map is there
  bool IsHandFull() const { return !hushing.IsOver(); }

 private:
  Routine HushSigns();
  void OnStart(EntityBehaviour& held);
  void OnFinish();
  void Update(Entity& held);
  void UpdateAffectedBy(const DecorEntity& decor);
  void UpdateBonusTooltip(const SimpleEntity& house, int bonus);
  void UpdateBlinking(const Entity& held);
  void StopBlinking();
  void ClearAll();

  std::map<const Entity*, Ref<DecorBonusTooltip>> tooltipByEntity;
  std::vector<std::shared_ptr<std::array<Tween, 2>>> blinkingTweens;
  Subscription moves;  // of what is in hand
  Running hushing;
};
