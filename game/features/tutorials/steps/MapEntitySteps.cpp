/*
 * Leads the player to entities on the map and to the panels over them. MapEntityTutorialStep sets
 * the course for most steps here: it gets the entity, validates it, listens for its removal and
 * then hands it to the Start of the derived step, which attaches handlers and moves the camera.
 * Holes are usually created when the camera arrives, so those callbacks have to test again what
 * may have changed on the way. Steps that disable an entity's place or lock the interface keep a
 * record of it and undo it in OnEndStep.
 */
#include "game/features/tutorials/steps/MapEntitySteps.h"

#include "engine/scene/Frame.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/entities/states/BuildingState.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/placement/MapActionTooltip.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/FeedingTooltips.h"
#include "game/city/tooltips/SpeedUpTooltips.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/city/views/IMovingView.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"

namespace {

using Player::City;
using Player::Events;

// A state that isn't a BuildingState at all counts as not cooled down.
bool IsCooledDown(const EntityState& state) {
  auto* building = dynamic_cast<const BuildingState*>(&state);
  return building && building->BuildingStateType() == BuildingStateType::CooldownComplete;
}

// The panel that is open over something now.
template <class T>
T* OpenTooltip() {
  // Null when nothing is open, and also when the open panel is of another type.
  return dynamic_cast<T*>(TooltipController::Instance()->ActionTooltipController->Tooltip());
}

// With all the ground that it stands on. Screens are narrow, too.
bool IsWhollyInView(const ::Entity& entity) {
  Rect ground = entity.IsometricData->GetBounds(), view = MapController::Instance()->CameraBehaviour->View();
  // Two opposite corners are enough for upright rectangles. Ground from (2, 2) to (5, 5) in a view
  // from (0, 0) to (4, 9) fails, because its far corner lies outside.
  return view.Contains(ground.Min()) && view.Contains(ground.Max());
}

void WhenOpened(AnimatedTooltip& tooltip, const Living* owner, std::function<void()> call) {
  // A panel that is already open may not raise OnOpened again, so the call is made at once.
  // Otherwise it waits, no longer than its owner lives.
  if (tooltip.Opened()) call();
  else tooltip.OnOpened.On(owner, [call](AnimatedTooltip*) { call(); });
}

}  // namespace

// ---- What they share

Entity* MapEntityTutorialStep::FindEntityById(int entityId) {
  auto* map = MapController::Instance()->Map.Get();
  // On a friend's map the friend's entities are searched, elsewhere the player's own. Of several
  // with the same id the first that isn't stored is taken.
  auto& registry = map->IsFriend ? *FriendProfileController::Instance()->EntityController : City();
  return registry.Entities.FirstOrDefault([&](const ::Entity& one) { return one.Data->id == entityId && !one.Stored(); });
}

MapEntityTutorialStep::EntityGetter MapEntityTutorialStep::WithSceneId(int sceneId) {
  // Looked up when the step starts, and in the player's own city even while a friend's map is
  // shown.
  return [sceneId] { return City().Entities.TryGetEntityBySceneId(sceneId); };
}

void MapEntityTutorialStep::OnStartStep() {
  MapTutorialStep::OnStartStep();
  entity = entityGetter();
  // From here on Start may rely on the entity and, unless a derived step validates otherwise, on
  // its EntityBehaviour.
  if (!Validate()) return OnValidationFailed();
  EntityBeh = entity->EntityBehaviour;
  // An entity that disappears during the step is treated like one that was missing from the start.
  City().OnEntityRemoved.On(Life(), [this](const Ref<::Entity>& removed) {
    if (removed == entity && !IsFinished()) OnValidationFailed();
  });
  Start(*entity);
}

bool MapEntityTutorialStep::ValidateEntity(const ::Entity* found) const { return found && found->EntityBehaviour; }

void MapEntityTutorialStep::PointAtEntity(float side) {
  // Often called on the camera's arrival, when the step may be over or the view gone.
  if (!IsFinished() && EntityBeh) CreateHole().SetTo(*EntityBeh, side, CanPass);
}

// The result is kept so that OnEndStep enables only a place that this call has disabled.
void MapEntityTutorialStep::DisablePlace() { isPlaceDisabled = entity->IsometricData->Disable(); }

void MapEntityTutorialStep::OnEndStep() {
  if (std::exchange(isPlaceDisabled, false) && entity) entity->IsometricData->Enable();
  MapTutorialStep::OnEndStep();
}

// ---- A tap

void TStepToClickBuilding::Start(::Entity& found) {
  using enum TriggerType;
  // Attached for every trigger type, since changeBuildingStage can finish the step whatever the
  // type is. OnState decides what counts.
  found.OnEntityStateChanged.On(Life(), [this](const Ref<EntityState>& state) {
    if (state && !IsFinished()) OnState(*state);
  });
  if (triggerType == Click || triggerType == Any) {
    Events().OnInteract.On(Life(), [this](const Ref<::Entity>& tapped, bool) {
      if (tapped == entity && !IsFinished()) Finish();
    });
  }
  DisablePlace();
  auto point = [this] {
    PointAtEntity();
    // The hole has to exist first, so this follows PointAtEntity. With AnyClick it is the hole
    // that takes the tap, and OnInteract isn't listened to.
    if (triggerType == AnyClick) hole->SkipByAnyClick(true);
  };
  bool movesByItself = dynamic_cast<IMovingView*>(EntityBeh->EntityView.get());
  // The camera moves if it is told to or if part of the ground is out of view. Something that
  // moves by itself is pointed at without a scroll, as it could have left the place before the
  // camera got there.
  if ((cameraMoveEnabled || !IsWhollyInView(found)) && !movesByItself) ScrollTo(found.IsometricData->Position() + offsetCam, {this, point});
  else point();
}

void TStepToClickBuilding::OnState(const EntityState& state) {
  bool counts = triggerType == TriggerType::StateChange || triggerType == TriggerType::Any;
  // With type Click and changeBuildingStage, only CooldownComplete finishes. With Any, a change to
  // Timer finishes too, but one to Preparing doesn't.
  if ((changeBuildingStage && IsCooledDown(state)) || (counts && state.StateType() != EntityStateType::Preparing)) Finish();
}

// Holds its changes for as long as it exists, and the destructor takes back the blinking and the
// disabled place. The entity must have an EntityBehaviour, which the callers check. Holders are
// kept by pointer, so a growing vector moves the pointers and doesn't end a holder early.
StepToClickAnyEntity::EntityAdjustmentsHolder::EntityAdjustmentsHolder(::Entity& adjusted) : entity(&adjusted) {
  clickableHighlight.SetHighlightIfNeeded(adjusted);
  adjusted.EntityBehaviour->EntityView->MakeBlinking(EntityHighlighter::BRIGHTNESS);
  adjusted.IsometricData->Disable();
}

StepToClickAnyEntity::EntityAdjustmentsHolder::~EntityAdjustmentsHolder() {
  if (!entity) return;
  entity->IsometricData->Enable();
  if (entity->EntityBehaviour) entity->EntityBehaviour->EntityView->StopBlinking();
}

void StepToClickAnyEntity::OnStartStep() {
  MapTutorialStep::OnStartStep();
  Events().OnInteract.On(Life(), [this](const Ref<Entity>& tapped, bool isBuildingMode) {
    if (!isBuildingMode) OnTapped(tapped.Get());
  });
  if (othersMayJoin) {
    // The set is compared again each frame, and once right now so that the first ones light up
    // without a delay.
    Frame::At(Frame::Phase::Timers).On(Life(), [this] { LookAgain(); });
    return LookAgain();
  }
  auto entities = entitiesGetter();
  // A fixed set has to be complete. One missing entity ends the tutorial instead of leaving a
  // shorter task.
  if (entities.empty() || std::ranges::count(entities, nullptr)) return EndCurrentTutorial();
  for (auto* entity : entities) {
    if (!entity->EntityBehaviour) return AssertAndEnd(fmt::format("entity with id {} has EntityBehavior == null", entity->Data->id));
    entityAdjustments.push_back(std::make_unique<EntityAdjustmentsHolder>(*entity));
  }
}

void StepToClickAnyEntity::LookAgain() {
  if (IsFinished()) return;
  auto entities = entitiesGetter();
  // Where others may join, only an empty answer of the getter finishes the step, not the last tap.
  if (entities.empty()) return Finish();
  // Matches the holders to the new answer. With holders for A and B and an answer of B and C, A's
  // holder is destroyed and its changes end, B's stays as it is, and C gets a new one.
  std::erase_if(entityAdjustments, [&](auto& holder) { return !std::ranges::count(entities, holder->entity.Get()); });
  for (auto* entity : entities) {
    bool isNew = std::ranges::none_of(entityAdjustments, [&](auto& holder) { return holder->entity == entity; });
    // An entity that has no view yet is passed over now and tried again at the next look.
    if (isNew && entity->EntityBehaviour) entityAdjustments.push_back(std::make_unique<EntityAdjustmentsHolder>(*entity));
  }
  LeadToThem();
}

// On a tall screen not all of them are in view at once, and the player can't move the map.
void StepToClickAnyEntity::LeadToThem() {
  auto& camera = *MapController::Instance()->CameraBehaviour;
  // This runs every frame, so a scroll under way must be left to finish and not be started over.
  if (entityAdjustments.empty() || camera.IsScrolling()) return;
  auto cellOf = [](auto& holder) { return holder->entity->IsometricData->Position(); };
  // One entity in view is enough to leave the camera where it is. Only when none can be seen does
  // it go to the first.
  if (std::ranges::any_of(entityAdjustments, [&](auto& holder) { return holder->entity && camera.IsVisibleByCam(cellOf(holder)); })) return;
  if (entityAdjustments.front()->entity) ScrollTo(cellOf(entityAdjustments.front()), {});
}

void StepToClickAnyEntity::OnTapped(const Entity* tapped) {
  auto one = std::ranges::find_if(entityAdjustments, [&](auto& holder) { return holder->entity == tapped; });
  if (one == entityAdjustments.end()) return;
  // Taken out before the event is raised, so its changes are already undone when listeners hear of
  // the tap. With two waiting in a fixed set, the first tap leaves one and the second finishes the
  // step.
  entityAdjustments.erase(one);
  OnClickedEntity.Raise();
  if (entityAdjustments.empty() && !othersMayJoin) Finish();
}

bool StepToClickAnyEntity::CanPassClick(const Component* mapObject) const {
  auto* tapped = dynamic_cast<const EntityBehaviour*>(mapObject);
  // Only entities that are still waiting take a tap, so one that has been tapped already, or bare
  // land, doesn't pass. The rules of the base step apply on top.
  bool isWaiting = tapped && std::ranges::any_of(entityAdjustments, [&](auto& holder) { return holder->entity == tapped->Entity; });
  return isWaiting && MapTutorialStep::CanPassClick(mapObject);
}

void StepToClickAnyEntity::OnEndStep() {
  // Destroying the holders stops the blinking and enables the places of those that were never
  // tapped.
  entityAdjustments.clear();
  MapTutorialStep::OnEndStep();
}

EntityLongClickTutorialStep::EntityLongClickTutorialStep(EntityGetter entityGetter, std::optional<Vector2i> placeCam)
    : MapEntityTutorialStep(std::move(entityGetter)), placeCam(placeCam) {
  // No gesture is allowed until the camera has arrived. Then Start switches to LongClickEntity.
  ability = MapStepAbility::None;
  AssitData = TutorialAssistData::HoleOnly(HoleType::HandLongClick);
}

// The words step aside while the finger is down.
void EntityLongClickTutorialStep::Start(::Entity& found) {
  auto ask = [this] {
    ability = MapStepAbility::LongClickEntity;
    if (EntityBeh) CreateHole().SetTo(*EntityBeh, 0, false);
    ShowUserAssist(true);
    auto& handler = *EntityBeh->InputHandler();
    // Pressing hides the words, letting go too early brings them back, and holding long enough
    // finishes the step.
    handler.OnDown.On(Life(), [this] { ShowUserAssist(false); });
    handler.OnLongClickCancelEvent.On(Life(), [this] { ShowUserAssist(true); });
    handler.OnLongClickSuccess.On(Life(), [this] { Finish(); });
  };
  ScrollTo(placeCam.value_or(found.IsometricData->Position()), {this, ask});
}

// ---- A building is put up, or gets on with its work

BuildingEntity* TStepBuild::FindSite(int entityId) {
  return dynamic_cast<BuildingEntity*>(City().Entities.FirstOrDefault([entityId](const Entity& one) {
    auto* building = dynamic_cast<const BuildingEntity*>(&one);
    // The cast inside the search already limits it to buildings. The outer one only turns the
    // result into the right type.
    return building && one.Data->id == entityId && !one.Stored() && !building->IsBuildingFinished();
  }));
}

void TStepBuild::OnStartStep() {
  MapTutorialStep::OnStartStep();
  entity = FindSite(entityId);
  // Without an open site there is nothing to build, so the step counts as done and the tutorial
  // goes on.
  if (!entity || !entity->EntityBehaviour) return Finish();
  EntityBeh = entity->EntityBehaviour;
  Events().OnBuildingFinished.On(Life(), [this](const Ref<BuildingEntity>& building) {
    if (building && building->Data->id == entityId && !IsFinished()) Finish();
  });
  entity->OnStartBuildNextStep.On(Life(), [this] {
    if (IsFinished()) return;
    // Listeners are told first, while the hole and the words are still in place.
    OnBuildNextStep.Raise();
    ShowUserAssist(false);
    DeactivateHole();
    SetBlockInput(true);  // what happens there plays untouched
  });
  entity->OnBuildStepFinished.On(Life(), [this] {
    if (entity && !entity->IsBuildingFinished()) PointAtSite();
  });
  SetBlockInput(true);
  if (scrollCamera) ScrollTo(entity->IsometricData->Position() + cameraOffset, {this, &TStepBuild::PointAtSite});
  else PointAtSite();
}

void TStepBuild::PointAtSite() {
  // Reached from the camera's arrival as well as from the end of a stage, and either may come
  // late.
  if (IsFinished() || !EntityBeh) return;
  CreateHole().SetTo(*EntityBeh, 0, CanPass);
  SetBlockInput(false);
  ShowUserAssist(true);
}

void TStepBuildingWaitState::Start(::Entity& found) {
  if (found.State() && statePredicate(*found.State())) return Finish();
  found.OnEntityStateChanged.On(Life(), [this](const Ref<EntityState>& state) {
    if (!state || IsFinished()) return;
    // The predicate goes before the test for Preparing, so a step may also wait for Preparing
    // itself.
    if (statePredicate(*state)) return Finish();
    bool isBusy = state->StateType() == EntityStateType::Preparing;  // that plays untouched
    ShowUserAssist(!isBusy);
    if (isBusy) DeactivateHole();
    else OnCamArrived();
  });
  // Comes after the early finish above, so a step that had nothing to wait for leaves the place as
  // it was.
  DisablePlace();
  if (moveCamera) ScrollTo(camPosition.value_or(found.IsometricData->Position()), {this, &TStepBuildingWaitState::OnCamArrived});
  else OnCamArrived();
}

FillBusinessStep::FillBusinessStep(int entityId, bool moveCamera, std::optional<Vector2i> camPosition)
    : TStepBuildingWaitState([entityId] { return City().GetEntityByEntityId(entityId, false); },
                             [](const EntityState& state) { return state.StateType() == EntityStateType::Timer; }, moveCamera,
                             camPosition) {}

void FillBusinessStep::Start(::Entity& found) {
  auto* tooltip = TooltipController::Instance()->FeedingTooltipController->GetTooltip(&found);
  // Without this the lock on the interface would also cover the feeding tooltip. It comes before
  // the base part, which may finish the step at once.
  if (tooltip) UILock->UnlockChild(tooltip->Object());
  TStepBuildingWaitState::Start(found);
}

// ---- The panel over it

template <class T>
bool MapTooltipTutorialStep<T>::Validate() {
  // The panel has to be open before the step starts, because it is only looked up and not opened
  // here. Start and the derived steps use the field without looking again.
  tooltip = OpenTooltip<T>();
  return tooltip && ValidateEntity(entity.Get());
}

template <class T>
void MapTooltipTutorialStep<T>::Start(::Entity&) {
  SetBlockInput(true);
  SetTooltipInteractable(true);
}

template <class T>
Vector2i MapTooltipTutorialStep<T>::CameraPlace() const {
  // Six cells less on both axes moves the camera straight up on the screen, so the entity appears
  // below the middle. From (20, 30) this gives (14, 24).
  return entity->IsometricData->Position() + Vector2i(-6, -6);
}

template <class T>
void MapTooltipTutorialStep<T>::SetHoleToTooltipButton(Component& button, float holeViewAngle) {
  if (!tooltip) return;
  // A button of a panel that is still opening may not be in its final place, so the hole waits for
  // the end of that. By then the step may be over or the button gone, hence the tests inside.
  WhenOpened(*tooltip, Life(), [this, button = Ref(&button), holeViewAngle] {
    if (IsFinished() || !button) return;
    UILock->UnlockChild(button->Object());
    CreateHole().SetTo(
        button->Object(),
        {.side = holeViewAngle, .canPass = CanPass, .shakes = true, .below = entity ? entity->EntityBehaviour.Get() : nullptr});
  });
}

void TStepActionWithObject::Start(::Entity& found) {
  MapTooltipTutorialStep::Start(found);
  // The handlers are attached on arrival, so a turn or a move made before that doesn't finish the
  // step.
  auto arrive = [this] {
    auto& place = *entity->IsometricData;
    if (moveAction == MoveActionTutorialType::rotate) {
      place.OnDirectionChanged.On(Life(), [this](Direction, bool) {
        if (!IsFinished()) Finish();
      });
      return SetHoleToTooltipButton(tooltip->RotateButton(), 0);
    }
    place.OnMoveActionFinish.On(Life(), [this](bool, MoveEntityAction, const Ref<EntityBehaviour>&) {
      if (!IsFinished()) Finish();
    });
    SetHoleToTooltipButton(tooltip->OkButton(), 0);
  };
  cameraPlace = cameraPlace.value_or(CameraPlace());
  if (!immediateMoveCamera) return ScrollTo(*cameraPlace, {this, arrive});
  // The camera is set directly, in pixels and not in cells, so there is no arrival to wait for and
  // arrive is called by hand.
  MapController::Instance()->CameraBehaviour->SetLocalPosition(Vector2(MapUtils::MakePixelsFromIsometric(*cameraPlace)));
  arrive();
}

void ClickSpeedUpStep::Start(::Entity& found) {
  MapTooltipTutorialStep::Start(found);
  // With no timer running there is nothing to speed up.
  if (!found.HasState(EntityStateType::Timer)) return Finish();
  // The panel closes when the time is paid for. Where that costs gems, the first tap only asks.
  tooltip->OnClosed.On(Life(), [this] {
    if (!IsFinished()) Finish();
  });
  auto& button = tooltip->SpeedUpButton();
  // A second lock over the whole canvas, of type Raycast, with only the speed-up button let
  // through. The field keeps it in force until OnEndStep drops it.
  uiLockRaycast = std::make_unique<TutorialLock>(UIController::Instance()->Canvas().Object(), TutorialLock::Type::Raycast);
  uiLockRaycast->UnlockChild(button.Object());
  auto point = [this, button = Ref(&button)] {
    if (button) SetHoleToTooltipButton(*button, -90);
  };
  ScrollTo(CameraPlace(), {this, point});
}

void ClickSpeedUpStep::OnEndStep() {
  // Released before the base part ends the step, so this lock can't stay on into the next one.
  uiLockRaycast = nullptr;
  MapTooltipTutorialStep::OnEndStep();
}

void CooldownSpeedUpStep::Start(::Entity& found) {
  MapTooltipTutorialStep::Start(found);
  auto& button = tooltip->SpeedUpButton();
  // Remembers the tap only. The step goes on until the state says that the cooldown is complete.
  button.OnClick.On(Life(), [this] { isPressed = true; });
  auto point = [this, button = Ref(&button)] {
    // The cooldown may end while the camera is moving and take the panel with it, so the panel is
    // tested as well as the button.
    if (tooltip && tooltip->IsOn() && button) SetHoleToTooltipButton(*button, -90);
  };
  ScrollTo(entity->IsometricData->Position(), {this, point});
  found.OnEntityStateChanged.On(Life(), [this](const Ref<EntityState>& state) {
    if (!state || IsFinished() || !IsCooledDown(*state)) return;
    // A cooldown that ends after the tap finishes the step. If the time ran out by itself, the map
    // is opened again and a tap on the entity takes the place of the speed-up.
    if (isPressed) return Finish();
    SetBlockInput(false);
    PointAtEntity();
    Events().OnInteract.On(Life(), [this](const Ref<::Entity>& tapped, bool) {
      if (tapped == entity && !IsFinished()) Finish();
    });
  });
}

// ---- What stands in the way

void RemoveObstacleStep::OnStartStep() {
  MapTutorialStep::OnStartStep();
  EntityBeh = entityBehaviourGetter();
  if (!EntityBeh) return Finish();
  // Selection ends when the obstacle is dealt with or the player turns away from it, and both
  // finish the step. A handler that can't be selected has no such end.
  if (auto* selectable = dynamic_cast<ISelectable*>(EntityBeh->InputHandler())) {
    selectable->OnUnSelected.On(Life(), [this] {
      if (!IsFinished()) Finish();
    });
  }
  float height = EntityBeh->EntityView->Renderer().CullingBounds().height;
  Vector2 ground(MapUtils::MakePixelsFromIsometric(EntityBeh->Entity->IsometricData->Position()));
  // Aims at the middle of the picture and not at its foot on the ground. A height of 75 puts the
  // camera 37 pixels higher, as the half is cut to a whole number.
  ScrollTo(ground + Vector2(0, int(height / 2)), {this, &RemoveObstacleStep::OnArrival}, 0.f);
}

void RemoveObstacleStep::OnArrival() {
  // Without a getter the panel is shown. Only a getter that says false leads to a plain hole over
  // the obstacle.
  if (showTooltipGetter && !showTooltipGetter()) {
    CreateHole().SetTo(*EntityBeh, 0, CanPass);
  } else {
    // Selecting has to come first, since the panel that is looked up next belongs to the selected
    // object.
    MainController::Instance()->InputManager->SelectObject(dynamic_cast<ISelectable*>(EntityBeh->InputHandler()));
    auto* tooltip = OpenTooltip<ActionTooltip>();
    auto* button = tooltip ? tooltip->Object().FindInChildren<Button>() : nullptr;
    if (!button) return EndCurrentTutorial();
    UILock->UnlockChild(tooltip->Object());
    CreateHole().SetTo(button->Object(), {.canPass = CanPass, .shakes = true, .below = EntityBeh.Get(), .tapsBelow = true});
  }
  // Both branches have created a hole by now, and this needs one.
  if (skipByAnyClick) hole->SkipByAnyClick(true);
}

void RemoveObstacleStep::AddRemoveObstacleStep(std::vector<std::shared_ptr<TutorialStep>>& steps, Entity& wanted, bool showTooltip) {
  std::shared_ptr<TutorialStep> step;
  // With the panel wanted, the step goes to the given entity itself. Otherwise it goes to whatever
  // comes next on the explorer's way there, if there is anything.
  auto* nearer = showTooltip ? nullptr : IExplorer::Current().NextOnTheWayTo(wanted);  // what lies under clouds can't be seen
  Entity& entity = nearer ? *nearer : wanted;
  if (dynamic_cast<ObstacleEntity*>(&entity)) {
    // The step may start much later than it is made, so the entity is held by a Ref. If it is gone
    // by then, the getter gives null and the step finishes.
    auto view = [obstacle = Ref(&entity)]() -> EntityBehaviour* { return obstacle ? obstacle->EntityBehaviour.Get() : nullptr; };
    step = std::make_shared<RemoveObstacleStep>(
        view, [showTooltip] { return showTooltip; }, !showTooltip);
  } else {
    // What isn't an obstacle can't be cleared away, so a tap on it is asked for instead.
    step = std::make_shared<TStepToClickBuilding>([target = Ref(&entity)] { return target.Get(); });
  }
  if (!showTooltip) {
    step->AssitData = TutorialAssistData::Says("#MOBILE_EXPLORER_DIRECTION_HINT", AssistDataPosition::TopRight, HoleType::Arrow);
    step->AssitData->Portrait = IExplorer::Current().CharacterId();
  }
  steps.push_back(std::move(step));
}
