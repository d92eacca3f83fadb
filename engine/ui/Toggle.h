#pragma once
#include "engine/ui/BoundEvent.h"
#include "engine/ui/Selectable.h"

class ToggleGroup;

class Toggle : public Selectable, public ClickHandler {
 public:
  BoundEvent<bool> OnValueChanged;

  bool IsToggledOn() const { return value; }
  void SetToggledOn(bool to) { Set(to, true); }
  void SetWithoutEvent(bool to) { Set(to, false); }
  ToggleGroup* Group() const { return group.Get(); }
  void SetGroup(ToggleGroup* to);

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnPointerClick(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    Selectable::Describe(f);
    f("on", value);
    f("whenOn", whenOn);
    f("whenOff", whenOff);
    f("group", group);
    f("onValueChanged", OnValueChanged);
  }

 private:
  void Set(bool to, bool withEvent);
  void ShowValue();

  bool value = false;
  std::vector<Ref<SceneObject>> whenOn, whenOff;  // what it shows
  Ref<ToggleGroup> group;
};

// At most one of its toggles is on.
class ToggleGroup : public Component {
 public:
  bool AllowSwitchOff() const { return allowSwitchOff; }  // a tap on the one that is on turns it off
  std::vector<Toggle*> ActiveToggles() const;             // those that are on
  bool AnyTogglesOn() const { return !ActiveToggles().empty(); }
  void SetAllTogglesOff(bool withEvent = true);

  template <class Fields>
  void Describe(Fields& f) {
    f("allowSwitchOff", allowSwitchOff);
  }

 private:
  friend Toggle;
  std::vector<Ref<Toggle>> toggles;  // the active ones
  bool allowSwitchOff = false;
};
