#pragma once
#include "game/city/tooltips/ActionTooltip.h"
#include "game/city/tooltips/ITooltipTarget.h"

class EntityBehaviour;

// Lets one tooltip stand at a time. The same target waits until its old one has gone; another one takes its place at once, and in silence.
class ActionTooltipHolder : public Living {
 public:
  Event<> OnTooltipStartOpening, OnTooltipClosing;
  Event<ActionTooltip*> OnTooltipOpened;

  void CreateTooltip(ActionTooltipType type, ITooltipTarget& target);
  void OnMoveActionStart(EntityBehaviour& held, bool isMoving);  // or it is placed
  ActionTooltip* Tooltip() const { return tooltip.Get(); }
  std::optional<ActionTooltipType> CurrentTooltipType() const { return tooltip ? std::optional(type) : std::nullopt; }

 private:
  struct Wish {
    ActionTooltipType type;
    Ref<ITooltipTarget> target;
  };

  void OnStartClose(AnimatedTooltip* closing);
  void OnClosed(const Ref<ITooltipTarget>& from);
  bool IsClosing(const ITooltipTarget& over) const;

  Ref<ActionTooltip> tooltip;
  Ref<ITooltipTarget> target;
  ActionTooltipType type{};
  std::optional<Wish> next;  // once the target's old one has gone
  std::vector<std::pair<Ref<ITooltipTarget>, Ref<ActionTooltip>>> closing;
};

// One panel for what can be done with an entity, and beside it one that sells land.
class ActionTooltipController : public Living {
 public:
  ActionTooltipHolder Actions, Expansions;

  ActionTooltipController();  // the map and the profile are there

  void CreateTooltip(ActionTooltipType type, ITooltipTarget& target);
  static void Open(ActionTooltipType type, Entity& entity);  // if it has a view
  ActionTooltip* Tooltip() const { return Actions.Tooltip(); }

 private:
  bool IsNobodyBusy() const;
};
