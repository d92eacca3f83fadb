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
  void OnPointerClick(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    Selectable::Describe(f);
    f("on", value);
    f("mark", mark);
    f("group", group);
    f("onValueChanged", OnValueChanged);
  }

 private:
  friend ToggleGroup;
  void Set(bool to, bool withEvent);
  void ShowValue();

  bool value = false;
  Ref<SceneObject> mark;  // shown while it is on
  Ref<ToggleGroup> group;
};

// Of its toggles only one is on.
class ToggleGroup : public Component {
 public:
  bool AllowsSwitchOff() const { return allowSwitchOff; }
  void SetAllowSwitchOff(bool to) { allowSwitchOff = to; }
  std::vector<Toggle*> ActiveToggles() const;  // those that are on
  bool AnyTogglesOn() const { return !ActiveToggles().empty(); }
  void SetAllTogglesOff(bool withEvent = true);

  template <class Fields>
  void Describe(Fields& f) { f("allowSwitchOff", allowSwitchOff); }

 private:
  friend Toggle;
  void TurnedOn(Toggle& toggle, bool withEvent);
  void Add(Toggle& toggle);
  void Remove(Toggle& toggle);

  std::vector<Ref<Toggle>> toggles;
  bool allowSwitchOff = false;
};
