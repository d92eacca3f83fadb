/*
 * Waits for the player to tap or hold entities on the map, and shows which ones are meant. The
 * steps for one entity get it through Start, bring the camera there if needed, and point at it on
 * arrival. The step for several keeps one holder per waiting entity; the holder's constructor
 * marks the entity and its destructor takes the marks back, so the list of holders is both the
 * state of the step and what is seen on the map. Taps arrive through the player's OnInteract
 * event, while CanPassClick decides which objects may be tapped.
 */
#include "game/features/tutorials/steps/TapSteps.h"

#include "engine/scene/Frame.h"
#include "game/city/entities/Entity.h"
#include "game/city/hud/DefHud.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/city/views/IMovingView.h"
#include "game/features/tutorials/Hole.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"

namespace {

using Player::Events;

// With all the ground that it stands on. Screens are narrow, too.
bool IsWhollyInView(const ::Entity& entity) {
  // Two opposite corners are enough: a rectangle that contains both contains the whole ground.
  Rect ground = entity.IsometricData->GetBounds(), view = MapController::Instance()->CameraBehaviour->View();
  return view.Contains(ground.Min()) && view.Contains(ground.Max());
}

}  // namespace

void TStepToClickBuilding::Start(::Entity& found) {
  using enum TriggerType;
  // While the player arranges his city, a tap only lifts what it hits.
  if (auto* hud = dynamic_cast<DefHud*>(UIController::Instance()->Hud())) hud->BuildingModeOff();
  found.OnEntityStateChanged.On(Life(), [this](const Ref<EntityState>& state) {
    if (state && !IsFinished()) OnState(*state);
  });
  // With StateChange a tap doesn't finish the step, and with AnyClick the hole takes care of it.
  if (triggerType == Click || triggerType == Any) {
    Events().OnInteract.On(Life(), [this](const Ref<::Entity>& tapped, bool) {
      if (tapped == entity && !IsFinished()) Finish();
    });
  }
  DisablePlace();
  auto point = [this] {
    PointAtEntity();
    // The hole is there only after PointAtEntity, so this order matters.
    if (triggerType == AnyClick) hole->SkipByAnyClick(true);
  };
  bool movesByItself = dynamic_cast<IMovingView*>(EntityBeh->EntityView.get());
  // Turning cameraMoveEnabled off spares the player a needless move, but an entity partly out of
  // view still brings the camera. The offset is in cells: an entity at (10, 12) with offsetCam (2,
  // 0) puts the camera at (12, 12). An entity that moves by itself is pointed at right away,
  // without a scroll to a place it may have left.
  if ((cameraMoveEnabled || !IsWhollyInView(found)) && !movesByItself) ScrollTo(found.IsometricData->Position() + offsetCam, {this, point});
  else point();
}

void TStepToClickBuilding::OnState(const EntityState& state) {
  // A change to Preparing doesn't count by itself, so StateChange waits for the next state after
  // it. With Click, state changes matter only if changeBuildingStage is set and the new state is
  // cooled down.
  bool counts = triggerType == TriggerType::StateChange || triggerType == TriggerType::Any;
  if ((changeBuildingStage && IsCooledDown(state)) || (counts && state.StateType() != EntityStateType::Preparing)) Finish();
}

StepToClickAnyEntity::EntityAdjustmentsHolder::EntityAdjustmentsHolder(::Entity& adjusted) : entity(&adjusted) {
  clickableHighlight.SetHighlightIfNeeded(adjusted);
  adjusted.EntityBehaviour->EntityView->MakeBlinking(EntityHighlighter::BRIGHTNESS);
  adjusted.IsometricData->Disable();
}

// Undoes what the constructor did to the entity. The entity may have gone, or lost its behaviour,
// while it waited, so both are checked.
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
  // There are two modes. If others may join, the list is renewed at every frame, and at once for
  // the first time; otherwise it is read once and only shrinks.
  if (othersMayJoin) {
    Frame::At(Frame::Phase::Timers).On(Life(), [this] { LookAgain(); });
    return LookAgain();
  }
  auto entities = entitiesGetter();
  // Here an empty list ends the tutorial, whereas LookAgain takes it as success.
  if (entities.empty() || std::ranges::count(entities, nullptr)) return EndCurrentTutorial();
  for (auto* entity : entities) {
    if (!entity->EntityBehaviour) return AssertAndEnd(fmt::format("entity with id {} has EntityBehavior == null", entity->Data->id));
    // Holders are kept by pointer so that the vector can grow and shift without running their
    // destructors, which would unmark entities that still wait.
    entityAdjustments.push_back(std::make_unique<EntityAdjustmentsHolder>(*entity));
  }
}

void StepToClickAnyEntity::LookAgain() {
  if (IsFinished()) return;
  auto entities = entitiesGetter();
  if (entities.empty()) return Finish();
  // Only the difference is touched, so that those who stay keep blinking undisturbed. If A and B
  // wait and the getter now gives B and C, A loses its holder, B keeps it and C gets a new one.
  std::erase_if(entityAdjustments, [&](auto& holder) { return !std::ranges::count(entities, holder->entity.Get()); });
  for (auto* entity : entities) {
    bool isNew = std::ranges::none_of(entityAdjustments, [&](auto& holder) { return holder->entity == entity; });
    // An entity without a behaviour is left for now and tried again at the next look.
    if (isNew && entity->EntityBehaviour) entityAdjustments.push_back(std::make_unique<EntityAdjustmentsHolder>(*entity));
  }
  LeadToThem();
}

// On a tall screen not all of them are in view at once, and the player can't move the map.
void StepToClickAnyEntity::LeadToThem() {
  auto& camera = *MapController::Instance()->CameraBehaviour;
  // This runs at every frame, so a scroll under way has to be left alone or it would start anew
  // each time.
  if (entityAdjustments.empty() || camera.IsScrolling()) return;
  auto cellOf = [](auto& holder) { return holder->entity->IsometricData->Position(); };
  if (std::ranges::any_of(entityAdjustments, [&](auto& holder) { return holder->entity && camera.IsVisibleByCam(cellOf(holder)); })) return;
  if (entityAdjustments.front()->entity) ScrollTo(cellOf(entityAdjustments.front()), {});
}

void StepToClickAnyEntity::OnTapped(const Entity* tapped) {
  auto one = std::ranges::find_if(entityAdjustments, [&](auto& holder) { return holder->entity == tapped; });
  if (one == entityAdjustments.end()) return;
  // Once its holder is gone, a second tap on the same entity isn't counted in the fixed list. If
  // others may join, the next look adds the entity again as long as the getter still names it, and
  // finishing is left to LookAgain.
  entityAdjustments.erase(one);
  OnClickedEntity.Raise();
  if (entityAdjustments.empty() && !othersMayJoin) Finish();
}

bool StepToClickAnyEntity::CanPassClick(const Component* mapObject) const {
  auto* tapped = dynamic_cast<const EntityBehaviour*>(mapObject);
  bool isWaiting = tapped && std::ranges::any_of(entityAdjustments, [&](auto& holder) { return holder->entity == tapped->Entity; });
  return isWaiting && MapTutorialStep::CanPassClick(mapObject);
}

void StepToClickAnyEntity::OnEndStep() {
  // Destroying the holders unmarks the entities that were not tapped.
  entityAdjustments.clear();
  MapTutorialStep::OnEndStep();
}

EntityLongClickTutorialStep::EntityLongClickTutorialStep(EntityGetter entityGetter, std::optional<Vector2i> placeCam)
    : MapEntityTutorialStep(std::move(entityGetter)), placeCam(placeCam) {
  // No press is accepted while the camera is still on its way; Start allows it on arrival.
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
    handler.OnDown.On(Life(), [this] { ShowUserAssist(false); });
    handler.OnLongClickCancelEvent.On(Life(), [this] { ShowUserAssist(true); });
    handler.OnUp.On(Life(), [this](bool) { ShowUserAssist(true); });  // a fire may have begun, and nothing lifts a burning house
    handler.OnLongClickSuccess.On(Life(), [this] { Finish(); });
  };
  ScrollTo(placeCam.value_or(found.IsometricData->Position()), {this, ask});
}
