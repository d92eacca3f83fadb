#pragma once
#include "engine/input/Input.h"
#include "engine/ui/BoundEvent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

// A line, or several, that the player types. While it is selected it owns the keyboard and the system's input method.
class InputField : public Selectable, public DragHandler {
 public:
  enum class Content { Standard, Whole, Decimal, Letters, Password };

  BoundEvent<std::string> OnValueChanged;
  BoundEvent<std::string> OnEndEdit;  // confirmed, or left

  const std::string& GetText() const { return text; }
  void SetText(std::string to) { Set(std::move(to), true); }
  void SetWithoutEvent(std::string to) { Set(std::move(to), false); }

  // Between characters: 0 is before the first one.
  size_t CaretPosition() const { return caret; }
  void SetCaretPosition(size_t to);
  void SelectAll();
  std::string SelectedText() const;

  bool IsFocused() const { return isFocused; }
  void Activate();
  void Deactivate();

  void OnCreate() override;
  void OnDisable() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnSelected() override;
  void OnDeselected() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    Selectable::Describe(f);
    f("text", text);
    f("label", label);
    f("placeholder", placeholder);
    f("content", content);
    f("characterLimit", characterLimit);
    f("multiLine", isMultiLine);
    f("readOnly", isReadOnly);
    f("onValueChanged", OnValueChanged);
    f("onEndEdit", OnEndEdit);
  }

 private:
  class Cursor;

  void Set(std::string to, bool withEvent);
  void Insert(const std::string& typed);
  void Erase(size_t from, size_t to);
  bool EraseSelection();
  bool Accepts(char32_t character) const;
  void Take(KeyPress press);
  void MoveCaret(size_t to, bool selecting = false);
  size_t CharacterAt(Vector2 screen) const;
  size_t CaretBeside(bool right) const;
  size_t LineAbove(int lines) const;
  std::string ShownText() const;
  void Show();
  size_t ShownCaret() const;  // after what is being composed
  void ScrollToCaret();

  std::string text;
  Ref<Label> label;
  Ref<SceneObject> placeholder;  // shown while there is no text
  Content content = Content::Standard;
  int characterLimit = 0;  // 0: none
  bool isMultiLine = false, isReadOnly = false, isFocused = false;
  int64_t focusedAt = 0;         // the frame
  size_t caret = 0, anchor = 0;  // the selection lies between them
  std::string textBefore;        // the back key brings it back
  Vector2 labelPlace{0};         // where the label stands until it scrolls
};
constexpr auto NamesOf(InputField::Content) {
  using enum InputField::Content;
  return Names<InputField::Content>(
      {{"standard", Standard}, {"whole", Whole}, {"decimal", Decimal}, {"letters", Letters}, {"password", Password}});
}
