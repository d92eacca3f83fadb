/*
 * Builds a list of rows from a template, one row for each option, and makes a tap on a row the new
 * value. Show clones the template and Hide destroys the clone, so opened is set while a list
 * stands open. Changes of the value pass through SetWithoutEvent, which keeps the caption in step.
 */
#include "engine/ui/Dropdown.h"

#include "engine/input/EventSystem.h"

void Dropdown::OnCreate() {
  Selectable::OnCreate();
  list->SetActive(false);
  SetWithoutEvent(value);
}

void Dropdown::SetWithoutEvent(int to) {
  // With three options 7 becomes 2; with none the upper bound is held at 0, not -1.
  value = std::clamp(to, 0, std::max(int(options.size()) - 1, 0));
  caption->SetText(options.empty() ? "" : options[size_t(value)]);
}

void Dropdown::SetValue(int to) {
  int before = value;
  SetWithoutEvent(to);
  // Compared after clamping, so a request past the end with the last option chosen raises nothing.
  if (value != before) OnValueChanged.Raise(value);
}

void Dropdown::Show() {
  if (opened || options.empty() || !IsInteractable()) return;
  opened = &CreateList(*list);
  auto* item = opened->FindInChildren<Toggle>();
  if (!item) throw std::logic_error("the list of " + Object().PathInScene() + " has no toggle");
  for (int i = 0; i < int(options.size()); ++i) {
    auto& row = item->Object().CloneInto(item->Object().Parent());
    row.name = options[size_t(i)];
    for (auto* label : row.FindAllInChildren<Label>()) label->SetText(row.name);
    auto* toggle = row.Find<Toggle>();
    toggle->SetWithoutEvent(i == value);
    toggle->OnValueChanged.On(this, [this, i](bool) { Choose(i); });
    row.SetActive(true);
  }
  item->Object().DestroyNow();
  opened->SetActive(true);
}

void Dropdown::Hide() {
  if (opened) opened->Destroy();
  opened = nullptr;
}

void Dropdown::Choose(int index) {
  // Closed first, so a handler of OnValueChanged finds the list shut and may open it again.
  Hide();
  SetValue(index);
}

// A touch anywhere else closes the list.
void Dropdown::OnUpdate() {
  if (!opened) return;
  SceneObject* selected = EventSystem::Selected();
  if (!selected || (!Object().Contains(*selected) && !opened->Contains(*selected))) Hide();
}

void Dropdown::OnDisable() {
  Selectable::OnDisable();
  Hide();
}

void Dropdown::OnPointerClick(const PointerEvent&) {
  if (opened) Hide();
  else Show();
}
