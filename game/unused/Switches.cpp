/*
 * Small components that switch objects, sprites or other components. Some decide once on creation,
 * from the version; others subscribe to a toggle or a preference and follow it. Values of a group
 * travel from Toggle through ToggleEnum to the callback of ToggleGroupAssister.
 */
#include "game/unused/Switches.h"

#include "engine/ui/Image.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/BuildConfig.h"
#include "game/base/DeviceUtils.h"
#include "game/base/Report.h"

void ActivateWidget::OnCreate() { SetActive(targets, true); }

// The highest version that the program has reached has the last word.
void SimpleRuntimeMigrator::OnCreate() {
  // Ascending, and stable so that entries of the same version keep the order of the template.
  std::ranges::stable_sort(modifications, [](auto& a, auto& b) { return VersionHelper::Compare(a.version, b.version) < 0; });
  for (auto& change : modifications) {
    bool isReached = !VersionHelper::IsGreater(change.version, BuildConfig::Version);
    if (isReached) SetActive(change.deactivate, false);
    // In program 1.5, an entry for 1.2 hides one list and shows the other, while an entry for 2.0
    // just hides what it would activate.
    SetActive(change.activate, isReached);
  }
}

void IPhoneXEnabler::OnEnable() {
  // Pointing at itself, it would switch itself from within its own handler.
  if (component == this) return;
  prevValue = component->IsEnabled();
  component->SetEnabled(DeviceUtils::IsIphoneX);
}

void IPhoneXEnabler::OnDisable() {
  // The component may be gone by now; otherwise it gets back the state it had before OnEnable.
  if (component && component != this) component->SetEnabled(prevValue);
}

SceneObject& ImprovedDropdown::CreateList(SceneObject& of) {
  for (auto* canvas : of.FindAllInChildren<Canvas>()) canvas->SetOverridesSorting(false);
  return Dropdown::CreateList(of);
}

void ToggleChildrenHider::OnCreate() {
  toggle = FindToggle();
  toggle->OnValueChanged.On(this, &ToggleChildrenHider::Show);
}

void SwapImageToggle::OnCreate() {
  toggle = Object().Find<Toggle>();
  // Sets the first picture, as the subscription only tells of later changes.
  Show(toggle->IsToggledOn());
  toggle->OnValueChanged.On(this, &SwapImageToggle::Show);
}

void SwapImageToggle::Show(bool isOn) {
  if (auto* image = dynamic_cast<Image*>(toggle->TargetGraphic())) image->SetSprite(isOn ? OnSprite : OffSprite);
}

void ToggleEnum::OnCreate() {
  Object().Find<Toggle>()->OnValueChanged.On(this, [this](bool isOn) {
    // Turning off is not told, so a move from one value to another reports just the new one.
    if (isOn && callBack) callBack(value);
  });
}

void ToggleGroupAssister::OnCreate() {
  for (auto* toggle : Object().FindAllInChildren<ToggleEnum>()) {
    // The assister is checked at each call because a toggle may outlive it. The callback is read
    // then too, so SetCallback may come after OnCreate.
    toggle->SetListener([self = Ref(this)](int value) {
      if (self && self->callback) self->callback(value);
    });
  }
}

void Notificator::SetData(const ObservablePref<bool>& preference) {
  if (!badgeTemplate.empty()) badge = &ResourcesManager::Instance()->InstantiateTemplate(badgeTemplate, &Object());
  else if (!Object().Children().empty()) badge = Object().Children().front().get();
  if (!badge) return Report::Error("UiException: Notificator: does not have nor prefab, no children. Path: " + Object().PathInScene());
  // Starts with the current value, so the badge is right before the first change. It must be found
  // by then, since ShowNotification uses it unchecked.
  preference.Changes().StartWith(preference.Get()).On(this, &Notificator::ShowNotification);
}

void Notificator::ShowNotification(bool show) { badge->SetActive(show); }
