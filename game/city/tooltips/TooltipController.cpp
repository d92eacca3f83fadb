/*
 * Keeps the right sign over each entity as the city changes. Init makes the helper controllers and
 * subscribes to events of the map, the player and the population; these lead to UpdateTooltip,
 * which drops the old sign, asks TypeFor for a kind and makes a new one. Work in progress gets a
 * bar instead, held apart from the sign, so that it can outlive the state that began it.
 * WatchActions hides signs while a building is handled, and OnUpdate hides those that lie under
 * HUD buttons while the camera rests.
 */
#include "game/city/tooltips/TooltipController.h"

#include "engine/ui/RoundTarget.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/entities/BusinessEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/entities/ProductionEntity.h"
#include "game/city/entities/states/ResolvingDisasterState.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/IQuests.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/BuildingTooltipControllers.h"
#include "game/city/tooltips/DecorBonusTooltips.h"
#include "game/city/tooltips/FeedingTooltips.h"
#include "game/city/tooltips/SelectDirectors.h"
#include "game/city/tooltips/StateTooltips.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/net/NetworkRequest.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbDisasters.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/HudBase.h"
#include "game/ui/UIController.h"

namespace {

constexpr float barAppears = 0.297f;

Map& TheMap() { return *MapController::Instance()->Map; }

// Others like it that could start right now.
template <class Kind>
std::vector<Kind*> AllWaiting(std::function<bool(const Kind&)> test) {
  std::vector<Kind*> waiting;
  for (auto& entity : TheMap().Entities()) {
    auto* one = dynamic_cast<Kind*>(entity.Get());
    // Stored, disabled or working entities are left out, and so are those with a skin offer, since
    // the offer takes the place of their usual sign.
    bool isReady = one && one->Enabled() && !one->HaveNewSkinOffer && !one->Stored() && one->HasState(EntityStateType::Waiting);
    if (isReady && test(*one)) waiting.push_back(one);
  }
  return waiting;
}

// In a friend's city only help shows, whatever it brings there.
std::optional<TooltipType> TypeForFriend(const Entity& entity) {
  // Help already under way shows its bar. Otherwise a heart appears if the building can be helped,
  // and nothing if not.
  auto* preparing = dynamic_cast<PreparingState*>(entity.State());
  if (preparing && preparing->PreparingType() == PreparingType::Helping) return TooltipType::slider;
  return FriendProfileController::CanHelpFriendBuilding(entity) ? std::optional(TooltipType::heart) : std::nullopt;
}

// Some buildings have words of their own while they are built, and some of those have them for each step.
std::string ProgressKey(const EntityBehaviour& holder, const PreparingState& state) {
  auto& entity = *holder.Entity;
  auto* data = entity.Data->buildingData ? &*entity.Data->buildingData : nullptr;
  std::string key = state.ProgressText();
  auto* resolving = dynamic_cast<const ResolvingDisasterState*>(&state);
  // A flood has one key whatever it has struck, so it is settled before the entity's building data
  // matters.
  if (resolving && resolving->DisasterType() == DisasterType::flood) return "#PROGRESS_BAR_BUILDING_3026_1";
  bool isLooting = state.PreparingType() == PreparingType::Looting;
  if (data && isLooting && IQuests::Current().CheckOnTicketExercise(data->productions)) return "#PROGRESS_BAR_DELIVERING";
  if (!data || state.PreparingType() != PreparingType::Building) return key;
  // At 1 the key gets the entity's id, at 2 or more the step as well. For entity 12 with 3 steps
  // done, the key ends in _12 or in _12_4. An unset value compares as less than 1 and adds
  // nothing.
  if (data->customBuildKey >= 1) key += fmt::format("_{}", entity.Data->id);
  if (data->customBuildKey >= 2) key += fmt::format("_{}", dynamic_cast<const BuildingEntity&>(entity).CurrentBuildStepNumber() + 1);
  return key;
}

// The tables have a time of its own for the bar over a fire or a flood.
Duration BarTime(const PreparingState& state) {
  auto* resolving = dynamic_cast<const ResolvingDisasterState*>(&state);
  // Here the state must have a timer; ShowSlider has checked that before it asks. A disaster takes
  // its time from the tables instead, and whatever isn't a fire uses the one for flooding.
  if (!resolving) return state.Timer()->Duration();
  auto& kinds = DataBaseController::Instance().disasterDB->db.differentRestorations;
  auto& kind = resolving->DisasterType() == DisasterType::fire ? kinds.fires : kinds.flooding;
  return std::chrono::seconds(kind.options.progressTime);
}

// What the player can't build yet says nothing.
std::optional<TooltipType> TypeFor(const EntityBehaviour& holder) {
  auto& entity = *holder.Entity;
  // The first answer wins. Friend, disabled and skin offer come before the building's own
  // controller, and that comes before the state.
  if (entity.IsFriend) return TypeForFriend(entity);
  if (!entity.Enabled()) return TooltipType::disabled;
  if (entity.HaveNewSkinOffer) return TooltipType::reskin;
  if (holder.TooltipController && holder.TooltipController->Tooltip()) return holder.TooltipController->Tooltip();
  auto own = entity.State() ? entity.State()->Tooltip(entity) : std::nullopt;
  bool isSilent = entity.Data->viewData.noBuildingStepsTooltip || !Player::City().IsSceneEntityUnlocked(entity, true);
  // Silence touches only the state's own sign on a building site. Disabled, reskin and the
  // controller's signs have been returned above and show even there.
  return entity.HasState(EntityStateType::Building) && isSilent ? std::nullopt : own;
}

}  // namespace

TooltipController::TooltipController() = default;
TooltipController::~TooltipController() = default;

void TooltipController::Init() {
  // Must exist before WatchActions runs at the end, because that subscribes to its panels.
  ActionTooltipController = std::make_unique<::ActionTooltipController>();
  FeedingTooltipController = std::make_unique<::FeedingTooltipController>();
  TheMap().OnLocationStartLoad.On(this, [](const std::string& location, bool) {
    // The director is replaced at the start of each location load: an expedition lets several
    // obstacles be selected, other places one.
    auto& director = TheMap().SelectObstacleDirector;
    if (DataBaseController::Instance().GetLocationData(location).isExpedition) director = std::make_unique<MultipleSelectDirector>();
    else director = std::make_unique<SingleSelectDirector>();
  });
  DecorBonusTooltipController = std::make_unique<::DecorBonusTooltipController>();
  TheMap().OnEntityAdd.On(this, &TooltipController::OnAdd);
  Player::Events().OnEntityStateChanged.On(this, [this](const Ref<Entity>& entity, const Ref<EntityState>&) {
    // An entity can change its state while it has no behaviour on the map. There is nothing to
    // hang a sign on then.
    if (entity && entity->EntityBehaviour) UpdateTooltip(*entity->EntityBehaviour);
  });
  Player::City().OnEntityUnlocked.On(this, [this](int entityId) {
    for (auto* entity : Player::City().Entities.GetEntitiesById(entityId)) {
      if (entity->EntityBehaviour) UpdateTooltip(*entity->EntityBehaviour);
    }
  });
  // The choice of these signs also rests on things outside the entity, so no state change would
  // announce it. They are chosen anew when a ticket search starts or the population changes.
  Player::Events().OnFindTicketStarts.On(this, [this](int) { UpdateAllIn(EntityStateType::Loot); });
  Population::Current()->OnCurrentPopulationChange.On(this, [this](int) { UpdateAllIn(EntityStateType::Building); });
  WatchActions();
}

void TooltipController::OnAdd(const Ref<EntityBehaviour>& behaviour) {
  // Entities without building data get no subscriptions here. Their later changes of state still
  // arrive through the player's event in Init.
  if (!behaviour->Entity->Data->buildingData) {
    if (behaviour->Entity->State()) UpdateTooltip(*behaviour);  // most decor has nothing to say
    return;
  }
  // Bound to the behaviour and not to this controller, since the handler is about that one
  // building.
  behaviour->Entity->OnEnableChange.On(behaviour.Get(), [this, behaviour](const Ref<Entity>&) { UpdateTooltip(*behaviour); });
  if (auto* own = behaviour->TooltipController.get()) {
    // The building's controller is set up before the first UpdateTooltip below, because TypeFor
    // asks it for a sign.
    own->Init(dynamic_cast<BuildingEntity&>(*behaviour->Entity));
    own->OnSetTooltip.On(behaviour.Get(), [this, behaviour] { UpdateTooltip(*behaviour); });
  }
  UpdateTooltip(*behaviour);
}

// Nothing hangs over a building that the player holds, carries or has a panel of.
void TooltipController::WatchActions() {
  auto hide = [](const Ref<Component>& object, bool isHidden) {
    auto* behaviour = dynamic_cast<EntityBehaviour*>(object.Get());
    auto* entity = behaviour ? behaviour->Entity.Get() : nullptr;
    // Friends' buildings and those that can't be moved keep their signs under a long press.
    if (entity && !entity->IsFriend && entity->IsMovable()) HideTooltip(*behaviour, isHidden);
  };
  auto& input = *MainController::Instance()->InputManager;
  input.OnLongClickBeginEvent.On(this, [hide](const Ref<Component>& object) { hide(object, true); });
  input.OnLongClickCancelEvent.On(this, [this, hide](const Ref<Component>& object) {
    auto* behaviour = dynamic_cast<EntityBehaviour*>(object.Get());
    // A long press can also be cancelled while the building is being moved or has its panel open.
    // The sign must stay away then, until the move or the panel ends.
    if (!behaviour || !behaviour->Entity || !IsCovered(*behaviour->Entity)) hide(object, false);
  });
  auto& actions = *MapController::Instance()->EntityActionManager;
  actions.EntityStartMoveObservable().On(this, [](const EntityMoveData& move) {
    if (move.EntityBehaviour) HideTooltip(*move.EntityBehaviour, true);
  });
  actions.EntityEndMoveObservable().On(this, [](const EntityFinishMoveData& move) {
    // A building that went into storage at the end of its move has no place on the map, so its
    // sign isn't brought back.
    if (move.EntityBehaviour && !move.EntityBehaviour->Entity->Stored()) HideTooltip(*move.EntityBehaviour, false);
  });
  auto& panels = ActionTooltipController->Actions;
  panels.OnTooltipOpened.On(this, [](ActionTooltip* opened) {
    auto* entity = opened->ShouldHideEntityTooltip() ? opened->Entity() : nullptr;
    if (entity && entity->EntityBehaviour) HideTooltip(*entity->EntityBehaviour, true);
  });
  panels.OnTooltipClosing.On(this, [this] {
    auto* closing = ActionTooltipController->Tooltip();
    auto* entity = closing->ShouldHideEntityTooltip() ? closing->Entity() : nullptr;
    // The closing panel can still be asked for its entity here. If that entity is in the middle of
    // a move action, its sign stays hidden, and the end of the move brings it back.
    bool isFree = entity && entity->EntityBehaviour && entity->IsometricData->Action == MoveEntityAction::None;
    if (isFree) HideTooltip(*entity->EntityBehaviour, false);
  });
}

// UpdateTooltip asks this for a fresh sign, which knows nothing of the panel or the move that had
// hidden the one before.
bool TooltipController::IsCovered(const Entity& entity) const {
  auto* open = ActionTooltipController->Tooltip();
  bool hasPanel = open && open->Entity() == &entity && open->ShouldHideEntityTooltip();
  return hasPanel || entity.IsometricData->Action == MoveEntityAction::Moving;
}

void TooltipController::UpdateAllIn(EntityStateType state) {
  for (auto& entity : TheMap().Entities()) {
    if (entity->HasState(state) && entity->EntityBehaviour) UpdateTooltip(*entity->EntityBehaviour);
  }
}

void TooltipController::UpdateTooltip(EntityBehaviour& holder) {
  if (holder.Tooltip) holder.Tooltip->Object().Destroy();
  // Cleared at once, since several ways out below leave the entity without a sign. The bar in
  // holder.Slider isn't touched here.
  holder.Tooltip = nullptr;
  if (holder.Entity->Stored() || !holder.EntityView) return;
  auto type = TypeFor(holder);
  if (!type) return;
  // An entity at work gets a bar and no sign, so holder.Tooltip stays null until the next update.
  if (type == TooltipType::slider) return ShowSlider(holder, dynamic_cast<PreparingState&>(*holder.Entity->State()));
  holder.Tooltip = TooltipBase::Make(holder, *type);
  if (!holder.Tooltip) return;
  // A new sign starts with no reason to hide, so those that still hold are set again. The one for
  // HUD buttons isn't among them; the next look under the buttons finds it.
  if (IsCovered(*holder.Entity)) HideTooltip(holder, true);
  if (DecorBonusTooltipController && DecorBonusTooltipController->IsHandFull()) holder.Tooltip->SetQuiet(true);
}

// What is getting done shows how far it is, by its own clock: it stays until it is full, whatever becomes of the building.
void TooltipController::ShowSlider(EntityBehaviour& holder, const PreparingState& state) {
  if (!state.Timer()) return;  // its time is over, and only the server's answer is missing
  // There is one bar to an entity: if the next work begins before the last bar is full, the old
  // one goes at once, without a fade.
  if (holder.Slider) holder.Slider->Object().Destroy();
  std::string path = Prefabs_Tooltips + std::string(NameOf(TooltipType::slider));
  holder.Slider = ResourcesManager::Instance()->InstantiateTemplate<SliderTooltip>(path, &holder.Object());
  if (!holder.Slider) return;
  auto& slider = *holder.Slider;
  slider.Init(holder, Localization::Loc(ProgressKey(holder, state)), BarTime(state));
  auto* group = &slider.Object().GetOrAdd<CanvasGroup>();
  group->SetAlpha(0);
  Tween::Fade(*group, 1, barAppears);
  // The handler holds a Ref and tests it, because the bar may have been destroyed by a newer one.
  // Disabling comes first: an enabled bar would raise OnEnd on each update and start the fade over
  // and over.
  slider.OnEnd.On(this, [bar = Ref(&slider)] {
    if (!bar) return;
    bar->SetEnabled(false);
    Tween::Fade(*bar->Object().Find<CanvasGroup>(), 0, barAppears).OnComplete([bar] { bar->Object().Destroy(); });
  });
}

// Under a button of the HUD no finger reaches a sign. It is away as long as the camera rests there, and back as soon as it moves.
void TooltipController::OnUpdate() {
  constexpr double rest = 0.4, pause = 1;
  auto maps = MapController::Instance();
  if (!maps || !maps->CameraBehaviour || !UIController::Instance()->Hud()) return;
  Rect view = maps->CameraBehaviour->View();
  double now = FrameTime::Now();
  // Any change of the view puts the look off by another 0.4 seconds. If the camera stops at 10.0,
  // signs are looked at near 10.4 and then about once a second, which also finds signs made in the
  // meantime. While it moves, hidesSome spares a walk through all entities in every frame.
  if (std::exchange(seen, view) != view) {
    nextLook = now + rest;
    if (hidesSome) LookUnderButtons(false);
  } else if (now >= nextLook) {
    nextLook = now + pause;
    LookUnderButtons(true);
  }
}

void TooltipController::LookUnderButtons(bool isResting) {
  std::vector<RoundTarget*> buttons;
  // When the camera moves the list stays empty, so nothing counts as covered and the loop below
  // releases every sign.
  if (isResting) buttons = UIController::Instance()->Hud()->Object().FindAllInChildren<RoundTarget>(false);
  hidesSome = false;
  for (auto& entity : TheMap().Entities()) {
    auto* sign = entity->EntityBehaviour ? entity->EntityBehaviour->Tooltip.Get() : nullptr;
    // At rest, signs out of the camera's sight are passed over; on release they are visited too,
    // so that none stays hidden.
    if (!sign || (isResting && !sign->IsInView())) continue;
    auto isCovered = [&](float aside) {
      Vector2 place = Vector2(sign->Object().transform.Position()) + Vector2(aside, 0);
      Vector2 point = UIController::Instance()->MapCamera()->WorldToScreen(place);
      return std::ranges::any_of(buttons, [point](auto* button) { return button->IsRaycastLocationValid(point); });
    };
    constexpr float side = 26;  // in map pixels
    // A sign is under a button if its middle is, or if both its sides are. One side alone isn't
    // enough: with the middle at 100 and a button over 120 to 140, only the point at 126 is
    // covered and the sign stays.
    bool isUnder = isCovered(0) || (isCovered(-side) && isCovered(side));
    sign->SetUnderButton(isUnder || (isResting && sign->IsUnderButton()));  // it bounces, and would come and go
    hidesSome |= sign->IsUnderButton();
  }
}

std::string TooltipController::GetCustomEntityTooltipPath(int entityId) { return fmt::format("{}entity{}", Prefabs_Tooltips, entityId); }

// The sign goes before the bar when an entity has both, as when a bar is still filling after the
// state has moved on. The result is null if there is neither.
TooltipBase* TooltipController::GetTooltip(const EntityBehaviour& holder) {
  return holder.Tooltip ? holder.Tooltip.Get() : holder.Slider.Get();
}

void TooltipController::HideTooltip(const EntityBehaviour& holder, bool hide) {
  // This reaches the sign but not the bar, which goes on filling over a building that is held or
  // has its panel open.
  if (holder.Tooltip) holder.Tooltip->ShowTooltip(!hide);
}

void TooltipController::FeedingModeOn(ProductionEntity& fed, const ::Production& production) {
  // The same data id means the same kind of building. The one just fed is left out, and if no
  // other is waiting, the mode doesn't start.
  auto others = AllWaiting<ProductionEntity>([&](auto& one) { return &one != &fed && one.Data->id == fed.Data->id; });
  if (others.empty()) return;
  FeedingTooltipController->SetProductionsList(others, production);
  MainController::Instance()->InputManager->FeedingModeOn();
}

void TooltipController::ChargingModeOn(BusinessEntity& tapped) {
  auto all =
      AllWaiting<BusinessEntity>([](auto& one) { return one.Data->buildingData->type != BuildingType::BoatStation && one.Production(); });
  // The list is handed over before the input mode changes. Unlike in FeedingModeOn, the tapped
  // building isn't filtered out, and the mode starts even if the list is empty.
  FeedingTooltipController->SetBusinessList(all, tapped);
  MainController::Instance()->InputManager->FeedingModeOn();
}
