/*
 * Switches a value on a tap, shows the objects that go with it, and lets toggles of one group turn
 * each other off through the list that the group holds.
 */
#include "engine/ui/Toggle.h"

#include "engine/input/EventSystem.h"

void Toggle::OnCreate() {
  Selectable::OnCreate();
  ShowValue();
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  SetGroup(group.Get());
}

void Toggle::OnDisable() {
  Selectable::OnDisable();
  if (group) std::erase(group->toggles, this);
}

void Toggle::SetGroup(ToggleGroup* to) {
  if (group) std::erase(group->toggles, this);
  group = to;
  if (!group || !IsOn()) return;
  group->toggles.push_back(this);
  // This toggle is in the list by now, so more than one means that another was on before; the
  // newcomer yields.
  if (value && group->ActiveToggles().size() > 1) Set(false, true);
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (!IsOn() || !IsInteractable()) return;
  EventSystem::IgnoreSecondTap();  // it would switch back
  Set(!value, true);
}

void Toggle::Set(bool to, bool withEvent) {
  if (to == value) return;
  bool isListed = group && IsOn();
  if (!to && isListed && !group->AllowSwitchOff() && group->ActiveToggles() == std::vector{this}) return;
  value = to;
  ShowValue();
  Ref<Toggle> self = this;
  if (to && isListed) {
    // The value is set already, so the others no longer count as the sole active one and Set lets
    // them go off.
    for (auto* other : group->ActiveToggles()) {
      if (other != this) other->Set(false, withEvent);
    }
  }
  // A listener of another toggle may have destroyed this one meanwhile.
  if (self && withEvent) OnValueChanged.Raise(value);
}

void Toggle::ShowValue() {
  for (auto& object : whenOn) {
    if (object) object->SetActive(value);
  }
  for (auto& object : whenOff) {
    if (object) object->SetActive(!value);
  }
}

std::vector<Toggle*> ToggleGroup::ActiveToggles() const {
  std::vector<Toggle*> all;
  for (auto& toggle : toggles) {
    if (toggle && toggle->IsToggledOn()) all.push_back(toggle.Get());
  }
  return all;
}

void ToggleGroup::SetAllTogglesOff(bool withEvent) {
  // Without this the last toggle that is on would refuse in Set.
  bool before = std::exchange(allowSwitchOff, true);
  for (auto* toggle : ActiveToggles()) withEvent ? toggle->SetToggledOn(false) : toggle->SetWithoutEvent(false);
  allowSwitchOff = before;
}
