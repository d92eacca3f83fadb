/*
 * Loads a decor scene by model, build step and direction, falls back to one without a direction,
 * and hands its renderers, tint setting and click area to the base renderer.
 */
#include "game/city/views/Entity3DRenderer.h"

#include "game/city/entities/Entity.h"

void Entity3DRenderer::UpdateView(const std::string& wanted, std::optional<BuildStepNumber> buildStepNumber, bool visible) {
  // A picture that failed to load is tried again, even if nothing else has changed.
  if (model == wanted && step == buildStepNumber && direction == Entity.Direction() && !hasFailed) return;
  model = wanted;
  step = buildStepNumber;
  direction = Entity.Direction();
  Load(visible);
}

void Entity3DRenderer::SetDirection(Direction to) {
  PlacementRenderer.UpdateSize();
  // The exchange yields the old direction, so only a real turn loads again.
  if (std::exchange(direction, to) != to) Load(true);
}

// One that looks the same from all sides has only one template.
void Entity3DRenderer::Load(bool isVisible) {
  std::optional<int> stage;
  if (step) stage = step->CurrentBuildStep;
  auto showPlain = [this](SceneObject* plain) {
    if (plain) Show(*plain);
    else LoadingFailed(model + "_pref");
  };
  auto show = [this, isVisible, showPlain](SceneObject* made) {
    if (made) Show(*made);
    else Fetch(model + "_pref", isVisible, {this, showPlain});
  };
  // The name with stage and direction is tried first; showPlain gets its turn only when that
  // yields nothing.
  Fetch(model + ResMapping::GetBuildingStepDirection(model, stage, direction) + "_pref", isVisible, {this, show});
}

void Entity3DRenderer::Show(SceneObject& made) {
  auto* helper = made.Find<CustomMapobjectHelper>();
  // Without the helper there is no click area to pass on.
  if (!helper) return Refuse(made);
  if (helper->DisablePositionUpdate) made.transform.SetPosition(Vector2(made.transform.LocalPosition()));
  LiftFence(made);
  Take(made, made.FindAllInChildren<Renderer>(), helper->TintEnable, helper->ClickArea.Get());
}
