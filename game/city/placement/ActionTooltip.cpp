/*
 * Shows one panel for a tapped entity and keeps its position and timer up to date. Open replaces
 * the panel in `current`, and Init fills the new one and subscribes to whatever should end it. All
 * these events lead to Close, while OnLateUpdate moves the panel and counts down as long as the
 * entity exists.
 */
#include "game/city/placement/ActionTooltip.h"

#include "engine/animate/Tween.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildWithResourcesWindow.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

void ActionTooltip::Open(ActionTooltipType type, Entity& entity) {
  // The same question about the same entity leaves the open panel as it is, without a second sound
  // or animation.
  if (current && current->entity == &entity && current->type == type) return;
  CloseCurrent();
  SceneObject& layer = UIController::Instance()->ActionTooltips().Object();
  auto path = PATH_TEMPLATE + std::string(NameOf(type));
  current = ResourcesManager::Instance()->InstantiateTemplate<ActionTooltip>(path, &layer);
  current->Init(type, entity);
}

void ActionTooltip::CloseCurrent() {
  if (current) current->Close();
}

void ActionTooltip::Init(ActionTooltipType shown, Entity& over) {
  type = shown;
  entity = &over;
  nameField->SetText(Localization::GetEntityName(over.Data->id));
  auto* building = dynamic_cast<BuildingEntity*>(&over);
  // The steps are filled in when the template has a field for them and the entity is a building.
  if (stepsField && building) stepsField->SetText(BuildWithResourcesWindow::StepText(*building));
  AudioController::Instance()->PlaySound(AudioClipType::PopUpSmallOpen);
  Object().transform.SetLocalScale(0.6f);
  Tween::Scale(Object(), 1.f, 0.2f).SetEase(Ease::OutBack);

  over.OnEntityStateChanged.On(this, [this](const Ref<EntityState>&) { Close(); });
  over.OnDestroyEventView.On(this, [this](const Ref<Entity>&) { Close(); });
  over.IsometricData->OnMoveActionStart.On(this, [this](MoveEntityAction, const Ref<EntityBehaviour>&) { Close(); });
  UIController::Instance()->WindowManager().OnWindowOpened.On(this, [this](BaseWindow*) { Close(); });
  MainController::Instance()->InputManager->OnMapClick.On(this, [this](const Ref<Component>& tapped, Vector2i) {
    // A tap on the panel's own entity doesn't close it. That tap may ask for the same panel, which
    // Open then leaves standing.
    if (!entity || tapped.Get() != entity->EntityBehaviour.Get()) Close();
  });
  // Called at once, so that the panel has its place and its time before the next update.
  OnLateUpdate();
}

void ActionTooltip::Close() {
  // Cleared only if it is this panel, so that closing an older one can't forget its successor.
  if (current == this) current = nullptr;
  // One act of the player can raise several of the events above. Later calls end here, before a
  // second sound.
  if (Object().IsDestroyed()) return;
  AudioController::Instance()->PlaySound(AudioClipType::PopUpSmallClose);
  Object().Destroy();
}

const IReadOnlyTimer* ActionTooltip::Timer() const {
  // A decor has a timer of its own. Other entities have one only while their state is a timed one,
  // and null means there is nothing to count.
  if (auto* decor = dynamic_cast<DecorEntity*>(entity.Get())) return decor->Timer();
  auto* timed = dynamic_cast<TimerState*>(entity->State());
  return timed ? timed->Timer().get() : nullptr;
}

void ActionTooltip::OnLateUpdate() {
  if (!entity) return Close();
  UpdatePosition();
  auto* timer = timerField ? Timer() : nullptr;
  if (!timer) return;
  // A timer past its end shows zero rather than a negative time.
  Duration left = std::max(timer->TimeLeft(), Duration(0));
  timerField->SetText(TimeFormatter::RunningTimeToString(left, RunningTimeFormat::HHMMSS, StaticTimeFormat::SHORT));
  Duration whole = timer->Duration();
  // Grows from 0 to 1: with 30 of 120 seconds left it stands at 0.75. A length of zero is skipped,
  // as it would divide by zero.
  if (slider && whole > Duration(0)) slider->SetWithoutEvent(1 - float(left.count()) / float(whole.count()));
}

// Below the ground that its entity stands on, or above it near the lower edge of the screen.
void ActionTooltip::UpdatePosition() {
  constexpr float distance = 20;
  auto& ui = *UIController::Instance();
  auto& frame = *Object().Find<RectTransform>();
  float half = frame.LocalRect().height / 2;
  Rect ground = entity->IsometricData->GetBounds();
  Vector2 top = ui.MakeCanvasFromMap({ground.Center().x, ground.Max().y});
  Vector2 bottom = ui.MakeCanvasFromMap({ground.Center().x, ground.Min().y});
  // On a canvas 800 high the limit is -300. Ground that ends at -220 with a panel 100 high gives
  // -320, so the panel goes above.
  if (!isUp) isUp = bottom.y - 2 * half < -0.375f * ui.UI().LocalRect().height;
  Vector2 place = *isUp ? top + Vector2(0, half + distance) : bottom - Vector2(0, half);
  // A canvas 1000 wide and a panel of 300 allow -350 to 350. A panel wider than the canvas gets 0
  // and is centred, since clamp needs a lower bound that isn't above the upper one.
  float widest = std::max(0.f, (ui.UI().LocalRect().width - frame.LocalRect().width) / 2);
  Object().transform.SetPosition(Vector2(std::clamp(place.x, -widest, widest), place.y));
}
