/*
 * Decides which panel may stand over a target and when the next one may open. A holder keeps the
 * current tooltip, a list of those still closing and at most one wish; closing moves a tooltip to
 * the list, and the end of its closing fulfils the wish for that target. The controller feeds one
 * holder from placing, moving and cooldown events and keeps a second for land, so both can have a
 * tooltip open together. Its constructor reads the map, which has to exist by then.
 */
#include "game/city/tooltips/ActionTooltipController.h"

#include "game/base/MainController.h"
#include "game/city/entities/states/CooldownState.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

void ActionTooltipHolder::CreateTooltip(ActionTooltipType wanted, ITooltipTarget& over) {
  bool isSame = tooltip && target == &over;
  if (isSame && type == wanted) return;
  if (tooltip && (isSame || IsClosing(over))) {
    // The wish is stored before Close(), because a tooltip without animation finishes closing
    // inside that call, and OnClosed already looks for the wish.
    next = Wish{wanted, &over};
    if (isSame) tooltip->Close();
    return;
  }
  next.reset();
  if (tooltip) {
    tooltip->CloseSound = AudioClipType::None;
    tooltip->Close();
    // Close() on a tooltip that still opens only marks it and raises no event. Retiring it by hand
    // frees the place for the new one; when its own OnStartClose comes later, it is no longer the
    // current one and is ignored.
    if (tooltip) OnStartClose(tooltip.Get());  // it has yet to open before it can close
  }
  tooltip = over.CreateTooltip(wanted);
  if (!tooltip) return;
  // Target and type are set before the event, so its listeners already read the new state.
  target = &over;
  type = wanted;
  OnTooltipStartOpening.Raise();
  tooltip->OnOpened.On(this, [this](AnimatedTooltip* opened) {
    if (opened == tooltip.Get()) OnTooltipOpened.Raise(tooltip.Get());
  });
  tooltip->OnStartClose.On(this, &ActionTooltipHolder::OnStartClose);
  // The target is captured here because the field is cleared when closing starts, long before
  // OnClosed needs it.
  tooltip->OnClosed.On(this, [this, from = target] { OnClosed(from); });
}

void ActionTooltipHolder::OnMoveActionStart(EntityBehaviour& held, bool isMoving) {
  using enum ActionTooltipType;
  auto& map = held.Entity->Data->mapData;
  // A storable building that rotates gets DeleteRotate while moved and PlaceRotate when placed;
  // one that can't be stored gets MoveRotate while moved. Whatever has a smartConnectionId skips
  // both choices.
  auto ofMoving = map.isStorable ? (map.isRotatable ? DeleteRotate : Delete) : (map.isRotatable ? MoveRotate : Move);
  auto ofPlacing = map.isRotatable ? PlaceRotate : Place;
  if (map.smartConnectionId) CreateTooltip(isMoving ? DeleteRoads : Place, held);
  else CreateTooltip(isMoving ? ofMoving : ofPlacing, held);
}

bool ActionTooltipHolder::IsClosing(const ITooltipTarget& over) const {
  return std::ranges::any_of(closing, [&](auto& one) { return one.first == &over; });
}

void ActionTooltipHolder::OnStartClose(AnimatedTooltip* gone) {
  if (gone != tooltip.Get()) return;
  if (target) target->OnTooltipStartClose();
  closing.emplace_back(target, tooltip);
  // Listeners are told while Tooltip() still returns the closing one; the place is cleared after
  // that.
  OnTooltipClosing.Raise();
  tooltip = nullptr;
  target = nullptr;
}

void ActionTooltipHolder::OnClosed(const Ref<ITooltipTarget>& from) {
  // Entries whose target has gone are dropped along with those of this target.
  std::erase_if(closing, [&](auto& one) { return !one.first || one.first == from; });
  if (!next || next->target != from) return;
  // The wish is taken out before it is fulfilled, so CreateTooltip starts without one. It is
  // dropped if its target has died meanwhile.
  auto wish = *std::exchange(next, {});
  if (wish.target) CreateTooltip(wish.type, *wish.target);
}

ActionTooltipController::ActionTooltipController() {
  // A pause between two steps offers at once to skip it, unless the player is at something else.
  Player::Events().OnEntityStateChanged.On(this, [this](const Ref<Entity>& entity, const Ref<EntityState>& state) {
    if (dynamic_cast<CooldownState*>(state.Get()) && IsNobodyBusy()) Open(ActionTooltipType::CooldownSpeedUp, *entity);
  });
  // What is placed has its view when the place manager tells of it, and what is moved has had one before.
  auto& maps = *MapController::Instance();
  auto& places = *maps.Map->EntityPlaceManager;
  auto open = [this](const Ref<EntityBehaviour>& placed) { Actions.OnMoveActionStart(*placed, false); };
  places.OnPlaceEntityFromShop.On(this, [open](const Ref<EntityBehaviour>& placed, EntityPlaceShopOfferType) { open(placed); });
  places.OnPlaceEntityFromItem.On(this, open);
  places.OnPlaceEntityFromWarehouse.On(this, open);
  maps.EntityActionManager->EntityStartMoveObservable().On(this, [this](const EntityMoveData& move) {
    if (move.MoveAction == MoveEntityAction::Moving && !move.IsContinuousSelecting) Actions.OnMoveActionStart(*move.EntityBehaviour, true);
  });
}

// Busy means something in hand, an open window or action tooltip, or an input mode other than the
// standard one. An open land tooltip doesn't count, as it lives in the other holder.
bool ActionTooltipController::IsNobodyBusy() const {
  bool isHandFree = MapController::Instance()->EntityActionManager->EntityAction == MoveEntityAction::None;
  bool isFocused = Windows().IsAnyWindowOpen() || Tooltip();
  return isHandFree && !isFocused && MainController::Instance()->InputManager->InputMode() == InputMode::Standard;
}

void ActionTooltipController::CreateTooltip(ActionTooltipType type, ITooltipTarget& target) {
  if (type != ActionTooltipType::BuyExpansion) return Actions.CreateTooltip(type, target);
  Expansions.CreateTooltip(type, target);
  using enum ActionTooltipType;
  auto open = Actions.CurrentTooltipType();
  // A matching type means that a tooltip is there, since CurrentTooltipType() is empty without
  // one. Panels for placing and moving stay open beside the land's.
  if (open == SpeedUp || open == CooldownSpeedUp || open == RemoveObstaclePrice || open == NoRoad) Tooltip()->Close();
}

void ActionTooltipController::Open(ActionTooltipType type, Entity& entity) {
  auto tooltips = TooltipController::Instance();
  // Does nothing while there is no TooltipController or the entity has no view.
  if (tooltips && entity.EntityBehaviour) tooltips->ActionTooltipController->CreateTooltip(type, *entity.EntityBehaviour);
}
