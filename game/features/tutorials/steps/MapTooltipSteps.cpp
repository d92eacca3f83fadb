/*
 * Leads the player to a button on the panel over an entity, to turn or set down an object or to
 * speed up a timer or a site's rest. Validate fetches the panel and checks its kind before Start,
 * which relies on it. The Start methods block input and bring the camera to the entity; on arrival
 * SetHoleToTooltipButton unlocks the button and makes the hole over it, but not before the panel
 * has opened. The steps finish on events of the entity, the panel or its button, not on the hole.
 */
#include "game/features/tutorials/steps/MapTooltipSteps.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/MapActionTooltip.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/SpeedUpTooltips.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/tutorials/Hole.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"

namespace {

using Player::Events;

// An opening that is already over would not reach a new subscriber, so that case calls at once.
void WhenOpened(AnimatedTooltip& tooltip, const Living* owner, std::function<void()> call) {
  if (tooltip.Opened()) call();
  else tooltip.OnOpened.On(owner, [call](AnimatedTooltip*) { call(); });
}

}  // namespace

template <class T>
bool MapTooltipTutorialStep<T>::Validate() {
  tooltip = dynamic_cast<T*>(TooltipController::Instance()->ActionTooltipController->Tooltip());
  return tooltip && ValidateEntity(entity.Get());
}

template <class T>
void MapTooltipTutorialStep<T>::Start(::Entity&) {
  SetBlockInput(true);
  SetTooltipInteractable(true);
}

template <class T>
Vector2i MapTooltipTutorialStep<T>::CameraPlace() const {
  // An entity at (20, 30) puts the camera at (14, 24).
  return entity->IsometricData->Position() + Vector2i(-6, -6);
}

template <class T>
void MapTooltipTutorialStep<T>::SetHoleToTooltipButton(Component& button, float holeViewAngle, SceneObject* lit) {
  if (!tooltip) return;
  WhenOpened(*tooltip, Life(), [this, button = Ref(&button), holeViewAngle, lit = Ref(lit)] {
    if (IsFinished() || !button) return;
    UILock->UnlockChild(button->Object());
    CreateHole().SetTo(button->Object(), {.side = holeViewAngle,
                                          .canPass = CanPass,
                                          .shakes = true,
                                          .below = entity ? entity->EntityBehaviour.Get() : nullptr,
                                          .panel = lit ? &RectTransform::Of(*lit) : nullptr});
  });
}

void TStepActionWithObject::Start(::Entity& found) {
  MapTooltipTutorialStep::Start(found);
  // The listeners are added on arrival, so a turn or a placement while the camera still moves
  // doesn't finish the step.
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
    SetHoleToTooltipButton(tooltip->OkButton(), 0, tooltip->Object().Child("Cost"));
  };
  cameraPlace = cameraPlace.value_or(CameraPlace());
  if (!immediateMoveCamera) return ScrollTo(*cameraPlace, {this, arrive});
  // Takes pixels, so the cell is converted here, which ScrollTo does by itself.
  MapController::Instance()->CameraBehaviour->SetLocalPosition(Vector2(MapUtils::MakePixelsFromIsometric(*cameraPlace)));
  arrive();
}

void ClickSpeedUpStep::Start(::Entity& found) {
  MapTooltipTutorialStep::Start(found);
  if (!found.HasState(EntityStateType::Timer)) return Finish();
  tooltip->StandAbove(true);  // the camera goes where its building is near the lower edge
  // A tap may also close the panel, so the second call has to find the step finished and do
  // nothing.
  auto finish = [this] {
    if (!IsFinished()) Finish();
  };
  auto& button = tooltip->SpeedUpButton();
  tooltip->OnClosed.On(Life(), finish);
  button.OnClick.On(Life(), finish);  // where it costs gems, this tap only asks, and the player decides without a hint
  uiLockRaycast = std::make_unique<TutorialLock>(UIController::Instance()->Canvas().Object(), TutorialLock::Type::Raycast);
  // The panel hears no tap before it is open.
  WhenOpened(*tooltip, Life(), [this, &button] { uiLockRaycast->UnlockChild(button.Object()); });
  auto point = [this, button = Ref(&button)] {
    if (button) SetHoleToTooltipButton(*button, 90, &tooltip->Object());
  };
  ScrollTo(CameraPlace(), {this, point});
}

void ClickSpeedUpStep::OnEndStep() {
  // Lifts the lock with the end of the step; the member alone would keep it as long as the step
  // object lives.
  uiLockRaycast = nullptr;
  MapTooltipTutorialStep::OnEndStep();
}

void CooldownSpeedUpStep::Start(::Entity& found) {
  MapTooltipTutorialStep::Start(found);
  auto& button = tooltip->SpeedUpButton();
  // The tap doesn't finish the step yet. It only decides what happens when the rest is over.
  button.OnClick.On(Life(), [this] { isPressed = true; });
  auto point = [this, button = Ref(&button)] {
    if (tooltip && tooltip->IsOn() && button) SetHoleToTooltipButton(*button, 90, &tooltip->Object());
  };
  ScrollTo(entity->IsometricData->Position(), {this, point});
  found.OnEntityStateChanged.On(Life(), [this](const Ref<EntityState>& state) {
    if (!state || IsFinished() || !IsCooledDown(*state)) return;
    // After a tap, the finished rest is all that was wanted. If the rest ran out by itself, input
    // is opened again and the step lasts until the player taps this entity.
    if (isPressed) return Finish();
    SetBlockInput(false);
    PointAtEntity();
    Events().OnInteract.On(Life(), [this](const Ref<::Entity>& tapped, bool) {
      if (tapped == entity && !IsFinished()) Finish();
    });
  });
}
