/*
 * Registers the juggler's component with the operations that can be called by name, and decides
 * when it juggles and who is called over.
 */
#include "game/city/units/Juggler.h"

#include "engine/base/Chance.h"
#include "game/base/AtStart.h"

static const AtStart component([] {
  ComponentClass::Register<JugglerBehaviour>("JugglerBehaviour")
      .Operation("AnimationMiddle", &JugglerBehaviour::AnimationMiddle)
      .Operation("AnimationComplete", &JugglerBehaviour::AnimationComplete)
      .Operation("Interrupt", &JugglerBehaviour::Interrupt);
});

UnitTask PathMapAIJuggler::Decide(UnitTask stop) {
  constexpr int cellsBetween = 8;
  // The chance is drawn only once the cooldown is over; then about one decision in four leads to
  // juggling.
  if (interactionCooldown > 0 || Chance::Below(4) > 0) return PathMapAIPedestrian::Decide(std::move(stop));
  interactionCooldown = cellsBetween;
  return PathMapAIPedestrian::Decide(PlayCustomAnim("Juggle", AnimType::Trigger, {this, &PathMapAIJuggler::CallOthers}));
}

void PathMapAIJuggler::CallOthers() {
  constexpr int nearby = 12;
  Vector2i here = nextPosition - Vector2i{map.X_INDENT, map.X_INDENT};
  for (auto* other : map.PathFind->FindPathPoint(here, moveDirection, nearby)) {
    // The juggler itself and those who are busy are left alone.
    if (other != this && other->IsFree()) other->MoveOnFoundPath(false, 1.5f);
  }
}
