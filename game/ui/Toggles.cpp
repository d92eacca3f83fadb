/*
 * Ties two lists of objects to a toggle: one is active while it is on, the other while it is off.
 */
#include "game/ui/Toggles.h"

void SetActive(const std::vector<Ref<SceneObject>>& objects, bool isActive) {
  for (auto& object : objects) {
    if (object) object->SetActive(isActive);
  }
}

void ToggleHider::OnCreate() {
  toggle = FindToggle();
  // Applied by hand, so that the lists match the toggle before its first change.
  Show(toggle->IsToggledOn());
  toggle->OnValueChanged.On(this, &ToggleHider::Show);
}

void ToggleHider::Show(bool isOn) {
  SetActive(activeElements, isOn);
  SetActive(inactiveElements, !isOn);
}
