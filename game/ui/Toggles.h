#pragma once
#include "engine/ui/Toggle.h"

// Switches what a template has listed.
void SetActive(const std::vector<Ref<SceneObject>>& objects, bool isActive);

// Shows some objects while the toggle beside it is on, and others while it is off.
class ToggleHider : public Component {
 public:
  ::Toggle* Toggle() const { return toggle.Get(); }

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("active", activeElements);
    f("inactive", inactiveElements);
  }

 protected:
  virtual ::Toggle* FindToggle() const { return Object().Find<::Toggle>(); }
  void Show(bool isOn);

  Ref<::Toggle> toggle;

 private:
  std::vector<Ref<SceneObject>> activeElements, inactiveElements;
};

// The same for a toggle somewhere inside.
class Tab : public ToggleHider {
 protected:
  ::Toggle* FindToggle() const override { return Object().FindInChildren<::Toggle>(); }
};
