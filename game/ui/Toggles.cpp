#include "game/ui/Toggles.h"

#include "engine/ui/Image.h"

void SetActive(const std::vector<Ref<SceneObject>>& objects, bool isActive) {
  for (auto& object : objects) {
    if (object) object->SetActive(isActive);
  }
}

void ToggleHider::OnCreate() {
  toggle = FindToggle();
  Show(toggle->IsToggledOn());
  toggle->OnValueChanged.On(this, &ToggleHider::Show);
}

void ToggleHider::Show(bool isOn) {
  SetActive(activeElements, isOn);
  SetActive(inactiveElements, !isOn);
}

void ToggleChildrenHider::OnCreate() {
  toggle = FindToggle();
  toggle->OnValueChanged.On(this, &ToggleChildrenHider::Show);
}

void SwapImageToggle::OnCreate() {
  toggle = Object().Find<Toggle>();
  Show(toggle->IsToggledOn());
  toggle->OnValueChanged.On(this, &SwapImageToggle::Show);
}

void SwapImageToggle::Show(bool isOn) {
  if (auto* image = dynamic_cast<Image*>(toggle->TargetGraphic())) image->SetSprite(isOn ? OnSprite : OffSprite);
}

void ToggleEnum::OnCreate() {
  Object().Find<Toggle>()->OnValueChanged.On(this, [this](bool isOn) {
    if (isOn && callBack) callBack(value);
  });
}

void ToggleGroupAssister::OnCreate() {
  for (auto* toggle : Object().FindAllInChildren<ToggleEnum>()) {
    toggle->SetListener([self = Ref(this)](int value) {
      if (self && self->callback) self->callback(value);
    });
  }
}
