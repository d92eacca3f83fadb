#pragma once
#include "engine/base/Describe.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

class Entity;
class IReadOnlyTimer;

enum class ActionTooltipType { SpeedUp, CooldownSpeedUp, DecorTime, NoRoad, BeaconTooltip };
constexpr auto NamesOf(ActionTooltipType) {
  using enum ActionTooltipType;
  return Names<ActionTooltipType>({{"SpeedUp", SpeedUp}, {"CooldownSpeedUp", CooldownSpeedUp}, {"DecorTime", DecorTime},
                                   {"NoRoad", NoRoad}, {"BeaconTooltip", BeaconTooltip}});
}

// A small panel that answers a tap on an entity: why it does nothing, or how long it still takes. One is open at a time. It
// goes when the player does something else, and when its entity does.
class ActionTooltip : public Component {
 public:
  static constexpr const char* PATH_TEMPLATE = "Prefabs/Tooltips/ActionTooltips/";

  static void Open(ActionTooltipType type, Entity& entity);  // in place of the last one
  static void CloseCurrent();

  void Close();
  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("nameField", nameField, Required);
    f("stepsField", stepsField);
    f("timerField", timerField);
    f("slider", slider);
  }

 private:
  void Init(ActionTooltipType shown, Entity& over);
  void UpdatePosition();
  const IReadOnlyTimer* Timer() const;

  static inline Ref<ActionTooltip> current;

  Ref<Label> nameField, stepsField, timerField;
  Ref<Slider> slider;
  Ref<Entity> entity;
  ActionTooltipType type{};
  std::optional<bool> isUp;  // above its entity: chosen once, since a panel that jumps can't be read
};
