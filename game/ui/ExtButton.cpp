/*
 * Makes buttons show their state, be heard and report their clicks. ExtButton prepares its label
 * in OnCreate and its analytics in OnStart; from then on DoStateTransition recolours it and all
 * below it through ColorMatrixUtils. The sound components hook onto the Button or Toggle of their
 * own object at start.
 */
#include "game/ui/ExtButton.h"

#include "game/assets/AudioController.h"
#include "game/base/Exceptions.h"
#include "game/base/Report.h"
#include "game/config/LocalizationComponent.h"
#include "game/ui/Analytics.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ImageEffects.h"
#include "game/ui/UIController.h"

void ExtButton::OnCreate() {
  // DoStateTransition does the colouring instead.
  SetTransition(Transition::None);
  // Without a text no ButtonSound is added here either.
  if (textKey.empty()) return;
  auto* label = Object().FindInChildren<Label>();
  if (!label) throw UiException("A button has a text but no label: " + Object().PathInScene());
  label->Object().GetOrAdd<LocalizationComponent>().SetAsLangKey(textKey);
  Object().GetOrAdd<ButtonSound>();
}

void ExtButton::OnStart() {
  if (!Interactable()) GreyScale::SetGrayScale(Object(), greyOnDisabled);
  if (analyticsEnabled) StartAnalytics();
}

void ExtButton::SetGreyOnDisabled(bool to) {
  if (to == greyOnDisabled) return;
  greyOnDisabled = to;
  // While the button is off, the new value just waits in the field, where OnStart and
  // DoStateTransition read it.
  if (IsOn() && !Interactable()) GreyScale::SetGrayScale(Object(), to);
}

// What is locked together with everything around it, as in a lesson, keeps its colours.
void ExtButton::DoStateTransition(State state, bool) {
  // In Disabled neither of the first two lines runs, so the colours stay as they were if
  // greyOnDisabled is off or the button itself is still interactable.
  if (state != State::Pressed && state != State::Disabled) ColorMatrixUtils::SetDefColor(Object());
  if (state == State::Pressed) ColorMatrixUtils::SetColor(Object(), Vector4(0.1f, 0.1f, 0.1f, 0));
  if (state == State::Disabled && greyOnDisabled && !Interactable()) ColorMatrixUtils::SetGray(Object());
}

void ExtButton::StartAnalytics() {
  auto* window = Object().FindInParents<BaseWindow>();
  // A parent given by hand wins over the window around the button.
  Ref<SceneObject> shownIn = parentForAnalytics ? &parentForAnalytics->Object() : window ? &window->Object() : nullptr;
  if (!shownIn) {
    return Report::Error(std::make_exception_ptr(
        UiException("Analytics enabled, but will not work. Analytics will work if inside window or if parent specified manually (see "
                    "parentForAnalytics field on prefab)")));
  }
  // Put together once, at start: the name "Buy" with the payload "12" reports "Buy_12", and a
  // later change of the payload isn't noticed.
  std::string button = AnalyticsPayload.empty() ? Name() : Name() + "_" + AnalyticsPayload;
  OnClick.OnAlways(this, [shownIn, button] {
    // The parent may be gone by the time of a click, so it is asked for again; its name is read
    // only now.
    if (shownIn) Analytics::TrackClickButton(shownIn->name, button);
  });
}

void ButtonSound::OnStart() {
  // Needs a Button on the same object. ClickSound is read at each click, so it can still be
  // changed later.
  Object().Find<Button>()->OnClick.OnAlways(this, [this] { AudioController::Instance()->PlaySound(ClickSound); });
}

void ToggleSound::OnStart() {
  Object().Find<Toggle>()->OnValueChanged.OnAlways(
      this, [this](bool isOn) { AudioController::Instance()->PlaySoundForced(isOn ? CheckSound : UncheckSound); });
}

void WaitingSpinner::SetWaiting(bool isWaiting) {
  button->SetInteractable(!isWaiting);
  SetActive(buttonContent, !isWaiting);
  spinner->SetActive(isWaiting);
}

bool ColliderButtonBehaviour::IsRaycastLocationValid(Vector2 screenPoint) const {
  auto* outline = Object().Find<Collider>();
  // Without a collider every point is refused.
  return outline && outline->Contains(UIController::Instance()->MakeRectTransformFromMousePosition(screenPoint));
}
