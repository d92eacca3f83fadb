#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

// Shows the option that is chosen, and opens a list of all of them.
//
// The list is a part of the template that is off. Its first toggle stands for an option; there is a copy of it for each.
class Dropdown : public Selectable, public ClickHandler {
 public:
  BoundEvent<int> OnValueChanged;

  const std::vector<std::string>& Options() const { return options; }
  int Value() const { return value; }
  void SetValue(int to);
  void SetWithoutEvent(int to);

  bool IsOpen() const { return bool(opened); }
  void Show();
  void Hide();

  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override;
  void OnPointerClick(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    Selectable::Describe(f);
    f("caption", caption, Required);
    f("list", list, Required);
    f("options", options);
    f("value", value);
    f("onValueChanged", OnValueChanged);
  }

 protected:
  virtual SceneObject& CreateList(SceneObject& of) { return of.CloneInto(of.Parent()); }

 private:
  void Choose(int index);

  Ref<Label> caption;
  Ref<SceneObject> list;
  std::vector<std::string> options;
  int value = 0;
  Ref<SceneObject> opened;
};
