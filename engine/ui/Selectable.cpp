/*
 * Turns pointer, selection and interactable flags into one state and shows it as a sprite or a
 * colour. The pointer and selection handlers set a flag and call RefreshState, which raises
 * OnStateChanged once the new look is under way. SinkingFace listens to that event and shifts its
 * element while the control is pressed.
 */
#include "engine/ui/Selectable.h"

#include "engine/input/EventSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

void Selectable::SetInteractable(bool to) {
  interactable = to;
  RefreshState();
}

bool Selectable::IsInteractable() const { return interactable && CanvasGroup::IsInteractable(Object()); }

void Selectable::Select() { EventSystem::Select(&Object()); }

Graphic* Selectable::TargetGraphic() const { return targetGraphic ? targetGraphic.Get() : Object().Find<Graphic>(); }

Selectable::State Selectable::StateNow() const {
  // The first match wins, so a press hides the highlight, and selection shows only without the
  // pointer.
  if (!IsInteractable()) return State::Disabled;
  if (isPressed) return State::Pressed;
  if (isPointerInside) return State::Highlighted;
  return isSelected ? State::Selected : State::Normal;
}

void Selectable::RefreshState(bool instant) {
  // While switched off nothing is shown or raised; OnEnable catches up with an instant refresh,
  // which goes through even if the state is the same.
  if (!IsOn()) return;
  State now = StateNow();
  if (now == state && !instant) return;
  state = now;
  DoStateTransition(now, instant);
  OnStateChanged.Raise(now);
}

void Selectable::DoStateTransition(State to, bool instant) {
  Graphic* graphic = TargetGraphic();
  if (!graphic || transition == Transition::None) return;
  if (transition == Transition::Sprite) {
    // `to` is the index, so this table and the one of colours must keep the order of State. A
    // missing sprite falls back to the normal one.
    const SpriteHandle* all[] = {&sprites.normal, &sprites.highlighted, &sprites.pressed, &sprites.selected, &sprites.disabled};
    auto* image = dynamic_cast<Image*>(graphic);
    const SpriteHandle& wanted = *all[size_t(to)] ? *all[size_t(to)] : sprites.normal;
    if (image && wanted) image->SetSprite(wanted);
    return;
  }
  const Color* all[] = {&colors.normal, &colors.highlighted, &colors.pressed, &colors.selected, &colors.disabled};
  Color wanted = *all[size_t(to)];
  // Ends the running fade first, or it would go on writing its own colour; the next one starts
  // from the colour now shown.
  fading.Kill();
  if (instant || colors.fade <= 0) return graphic->SetStateColor(wanted);
  if (wanted == graphic->StateColor()) return;
  fading = Tween::Value<Color>(graphic->StateColor(), wanted, colors.fade, [graphic](Color color) { graphic->SetStateColor(color); })
               .SetUnscaled()
               .BindTo(graphic);
}

void Selectable::OnEnable() { RefreshState(true); }

void Selectable::OnDisable() { isPressed = isPointerInside = false; }

void Selectable::OnPointerDown(const PointerEvent&) {
  isPressed = true;
  RefreshState();
}

void Selectable::OnPointerUp(const PointerEvent&) {
  isPressed = false;
  RefreshState();
}

void Selectable::OnPointerEnter(const PointerEvent&) {
  isPointerInside = true;
  RefreshState();
}

void Selectable::OnPointerExit(const PointerEvent&) {
  isPointerInside = false;
  RefreshState();
}

void Selectable::OnSelected() {
  isSelected = true;
  RefreshState();
}

void Selectable::OnDeselected() {
  isSelected = false;
  RefreshState();
}

void SinkingFace::OnCreate() {
  if (!control) control = Object().FindInParents<Selectable>();
  if (control) control->OnStateChanged.On(this, &SinkingFace::Follow);
}

void SinkingFace::Follow(Selectable::State state) {
  bool down = state == Selectable::State::Pressed;
  // The shift is added to the present position, so it must happen once per press and once back:
  // with depth 4, y goes from 10 to 6 to 10.
  if (std::exchange(isDown, down) == down) return;
  auto& frame = RectTransform::Of(Object());
  frame.SetAnchoredPosition(frame.AnchoredPosition() + Vector2(0, down ? -depth : depth));
}
