/*
 * Edits a text by keys, touches and an input method, and shows it through a label. The caret and
 * the anchor count characters, not bytes; ByteOf turns them into places in the UTF-8 text. While
 * the field is focused, OnUpdate applies typed text and keys, and OnLateUpdate shows and scrolls
 * the result. Edits end in Set, which fits the caret to the new text, refreshes the label and then
 * raises the event. The Cursor uses caret and anchor as indices into the label's layout, so the
 * shown text must keep the same count.
 */
#include "engine/ui/InputField.h"

#include <cwctype>

#include "engine/base/Clock.h"
#include "engine/draw/Fonts.h"
#include "engine/input/EventSystem.h"
#include "engine/ui/Mask.h"

namespace {

// In UTF-8 the later bytes of a character have the form 10xxxxxx.
bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

size_t CountOf(std::string_view text) { return size_t(std::ranges::count_if(text, BeginsCharacter)); }

// Gives the size of the text for a character at or past the end. In "é1" character 1 begins at
// byte 2.
size_t ByteOf(std::string_view text, size_t character) {
  size_t byte = 0;
  for (; byte < text.size(); ++byte) {
    if (BeginsCharacter(text[byte]) && character-- == 0) break;
  }
  return byte;
}

char32_t CodeAt(std::string_view text, size_t byte) {
  unsigned char first = (unsigned char)text[byte];
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
  // Drops the bits that tell the length. For the bytes C3 A9 more is 1, C3 & 1F is 3, and 3 << 6 |
  // 29 gives E9, the é.
  char32_t code = more == 0 ? first : first & (0x3F >> more);
  for (int i = 1; i <= more && byte + size_t(i) < text.size(); ++i) code = code << 6 | ((unsigned char)text[byte + size_t(i)] & 0x3F);
  return code;
}

}  // namespace

// The caret and the selection, over the text.
class InputField::Cursor : public Graphic {
 public:
  Cursor() { SetRaycastTarget(false); }

  InputField* field = nullptr;

  void Draw(DrawList& list) override {
    if (!field || !field->isFocused || !field->label) return;
    auto& layout = field->label->GetLayout();
    Vector2 corner = field->label->LocalRect().Min();
    auto [from, to] = std::minmax(field->caret, field->anchor);
    auto& characters = layout.Characters();
    for (size_t i = from; i < std::min(to, characters.size()); ++i) {
      Rect area = characters[i].area;
      list.Box({area.x + corner.x, area.y + corner.y, area.width, area.height}, {0.35f, 0.65f, 0.84f, 0.4f});
    }
    size_t caret = field->ShownCaret();
    // A move restarts the blinking, so the caret is visible for the half second after it.
    if (std::exchange(lastCaret, caret) != caret) movedAt = FrameTime::Unscaled();
    if (std::fmod(FrameTime::Unscaled() - movedAt, 1.0) > 0.5) return;  // it blinks
    Rect line = layout.Caret(caret);
    list.Box({line.x + corner.x - 1, line.y + corner.y, 2.5f, line.height}, field->label->GetColor());
  }

 private:
  size_t lastCaret = 0;
  double movedAt = 0;
};

void InputField::OnCreate() {
  if (!label) return;
  TextStyle style = label->Style();
  style.hasMarks = false;  // the player types them as they are
  style.wraps = isMultiLine;
  label->SetStyle(style);
  labelPlace = label->Frame().AnchoredPosition();
  auto& over = label->Object().AddChild("Cursor");
  RectTransform::Of(over).SetAnchors({{0, 0}, {1, 1}});
  RectTransform::Of(over).SetSizeDelta({0, 0});
  over.Add<Cursor>().field = this;
  Show();
}

void InputField::OnDisable() {
  Selectable::OnDisable();
  Deactivate();
}

void InputField::OnSelected() {
  Selectable::OnSelected();
  Activate();
}

void InputField::OnDeselected() {
  Selectable::OnDeselected();
  Deactivate();
}

void InputField::Activate() {
  if (isFocused || !IsOn() || !IsInteractable()) return;
  // Set before Select below, so that OnSelected, if it leads back here, returns at once.
  isFocused = true;
  focusedAt = FrameTime::Count();
  textBefore = text;
  MoveCaret(CountOf(text));
  auto& frame = RectTransform::Of(Object());
  Input::StartTyping(Rect::Between(frame.ToScreen(frame.LocalRect().Min()), frame.ToScreen(frame.LocalRect().Max())));
  if (EventSystem::Selected() != &Object()) Select();
}

void InputField::Deactivate() {
  // The flag is cleared first, so handlers of OnEndEdit see the field unfocused and a second call
  // does nothing.
  if (!std::exchange(isFocused, false)) return;
  anchor = caret;
  Input::StopTyping();
  Show();
  OnEndEdit.Raise(text);
}

void InputField::Set(std::string to, bool withEvent) {
  if (to == text) return;
  text = std::move(to);
  caret = std::min(caret, CountOf(text));
  anchor = std::min(anchor, CountOf(text));
  Show();
  if (withEvent) OnValueChanged.Raise(text);
}

void InputField::MoveCaret(size_t to, bool selecting) {
  caret = std::min(to, CountOf(text));
  if (!selecting) anchor = caret;
}

void InputField::SetCaretPosition(size_t to) { anchor = caret = std::min(to, CountOf(text)); }

void InputField::SelectAll() {
  anchor = 0;
  caret = CountOf(text);
}

std::string InputField::SelectedText() const {
  auto [from, to] = std::minmax(caret, anchor);
  return text.substr(ByteOf(text, from), ByteOf(text, to) - ByteOf(text, from));
}

void InputField::Erase(size_t from, size_t to) {
  std::string left = text;
  left.erase(ByteOf(text, from), ByteOf(text, to) - ByteOf(text, from));
  // Placed before Set, so that handlers of the change already see the new caret.
  caret = anchor = from;
  Set(std::move(left), true);
}

bool InputField::EraseSelection() {
  if (caret == anchor) return false;
  Erase(std::min(caret, anchor), std::max(caret, anchor));
  return true;
}

bool InputField::Accepts(char32_t character) const {
  if (character == '\n') return isMultiLine;
  if (character < ' ') return false;
  bool isDigit = character >= '0' && character <= '9';
  switch (content) {
    // Insert moves the caret as it goes, so of "-5-" typed into an empty field just the first dash
    // passes.
    case Content::Whole: return isDigit || (character == '-' && caret == 0);
    case Content::Decimal: return isDigit || (character == '-' && caret == 0) || (character == '.' && text.find('.') == text.npos);
    case Content::Letters: return std::iswalpha(wint_t(character)) || character > 0x7F;
    default: return character < 0x80 || Fonts::CanShow(character);
  }
}

void InputField::Insert(const std::string& typed) {
  // Must come before the text is copied, as it changes the text and raises its own event;
  // replacing a selection can thus raise two.
  EraseSelection();
  std::string longer = text;
  size_t at = ByteOf(text, caret), count = CountOf(text);
  for (size_t byte = 0, next; byte < typed.size(); byte = next) {
    next = byte + 1;
    while (next < typed.size() && !BeginsCharacter(typed[next])) ++next;
    // Characters count, not bytes: with a limit of 5 and 4 present, typing "éa" adds just the é.
    if (characterLimit > 0 && count >= size_t(characterLimit)) break;
    if (!Accepts(CodeAt(typed, byte))) continue;
    longer.insert(at, typed, byte, next - byte);
    at += next - byte;
    ++caret;
    ++count;
  }
  anchor = caret;
  Set(std::move(longer), true);
}

void InputField::OnUpdate() {
  if (!isFocused) return;
  // An edit's handlers may destroy the field or end its focus, so both are checked before each
  // key.
  Ref<InputField> self = this;
  if (!Input::TypedText().empty() && !isReadOnly) Insert(Input::TypedText());
  // A copy, since Take calls UseUp while the loop runs.
  for (KeyPress press : std::vector(Input::Keys())) {
    if (self && isFocused) Take(press);
  }
}

void InputField::Take(KeyPress press) {
  auto [key, selecting] = press;
  size_t end = CountOf(text);
  switch (key) {
    case Key::Left: return MoveCaret(CaretBeside(false), selecting);
    case Key::Right: return MoveCaret(CaretBeside(true), selecting);
    case Key::Up: return MoveCaret(LineAbove(1), selecting);
    case Key::Down: return MoveCaret(LineAbove(-1), selecting);
    case Key::Home: return MoveCaret(0, selecting);
    case Key::End: return MoveCaret(end, selecting);
    case Key::SelectAll: return SelectAll();
    case Key::Copy:
      if (content != Content::Password) Input::SetClipboard(SelectedText());
      return;
    case Key::Back:
      Input::UseUp(Key::Back);  // it leaves the field, not the window around it
      SetText(textBefore);
      return Deactivate();
    case Key::Enter: Input::UseUp(Key::Enter); return isMultiLine ? Insert("\n") : Deactivate();
    default: break;
  }
  // What follows changes the text; moving, selecting and copying above also work in a read-only
  // field.
  if (isReadOnly) return;
  if (key == Key::Cut && content != Content::Password) {
    Input::SetClipboard(SelectedText());
    EraseSelection();
  } else if (key == Key::Backspace && !EraseSelection() && caret > 0) {
    // Reached when nothing was selected: EraseSelection in the condition has otherwise done the
    // work already.
    Erase(caret - 1, caret);
  } else if (key == Key::Delete && !EraseSelection() && caret < end) {
    Erase(caret, caret + 1);
  }
}

size_t InputField::CaretBeside(bool right) const {
  // The first character decides for the whole text: if it runs from right to left, the left key
  // steps forward.
  bool beginsRight = label && !text.empty() && label->GetLayout().Characters().front().isRightToLeft;
  if (right != beginsRight) return caret + 1;
  return caret > 0 ? caret - 1 : 0;
}

size_t InputField::LineAbove(int lines) const {
  if (!isMultiLine || !label) return lines > 0 ? 0 : CountOf(text);
  Rect line = label->GetLayout().Caret(caret);
  // Aims at the middle of a line: 1.5 heights above the bottom of the caret's line for the one
  // above, 0.5 below it for the next.
  return label->GetLayout().CharacterAt({line.x, line.y + line.height * (0.5f + float(lines))});
}

size_t InputField::CharacterAt(Vector2 screen) const {
  return label->GetLayout().CharacterAt(label->Frame().FromScreen(screen) - label->LocalRect().Min());
}

// The first tap takes a line whole, so that a new one replaces it.
void InputField::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!IsInteractable() || !label) return;
  Activate();
  // Equal when the focus began in this frame; Activate leaves focusedAt alone in a field that was
  // focused before.
  if (focusedAt == FrameTime::Count() && !isMultiLine) SelectAll();
  else SetCaretPosition(CharacterAt(event.position));
}

void InputField::OnDrag(const PointerEvent& event) {
  if (!isFocused || !label) return;
  // Taken anew from where the press began, so a drag replaces the whole-line selection of the
  // first tap.
  anchor = CharacterAt(event.pressPosition);
  caret = CharacterAt(event.position);
}

std::string InputField::ShownText() const {
  std::string shown = text;
  if (content == Content::Password) {
    shown.clear();
    // One dot for each character, so caret and anchor fit the shown text too.
    for (size_t i = CountOf(text); i > 0; --i) shown += "•";
  }
  if (isFocused) shown.insert(ByteOf(shown, caret), Input::ComposedText());
  return shown;
}

void InputField::Show() {
  if (!label) return;
  std::string shown = ShownText();
  if (placeholder) placeholder->SetActive(shown.empty());
  label->SetText(std::move(shown));
  if (!isFocused && !isMultiLine) label->Frame().SetAnchoredPosition(labelPlace);
}

void InputField::OnLateUpdate() {
  if (!isFocused) return;
  // Repeated each frame, because composed text can change without a call of Set.
  Show();
  ScrollToCaret();
}

size_t InputField::ShownCaret() const { return caret + CountOf(Input::ComposedText()); }

// Moves a text that is too long within the rectangle that holds it, so that the caret can be seen and no room stays empty.
void InputField::ScrollToCaret() {
  RectTransform* window = label ? label->Frame().Parent() : nullptr;
  if (!window || isMultiLine || !window->Object().Find<Mask>()) return;
  constexpr float caretWidth = 3;
  Rect area = window->LocalRect(), line = label->GetLayout().Lines().front().area;
  auto& frame = label->Frame();
  if (line.width + caretWidth <= area.width) return frame.SetAnchoredPosition(labelPlace);
  float start = frame.BoundsIn(window->Place()).x;
  float at = start + label->GetLayout().Caret(ShownCaret()).x, right = area.x + area.width - caretWidth;
  // Moves just as far as the caret needs: with an area from 0 to 100, right is 97 and a caret at
  // 120 gives -23. The next step closes gaps at the ends: a line of width 110 that starts at -53
  // ends at 57, so it moves by 40 to end at 97.
  float by = std::max(area.x - at, 0.f) + std::min(right - at, 0.f);
  by = std::min(std::max(by, right - (start + line.x + line.width)), area.x - (start + line.x));
  frame.SetAnchoredPosition(frame.AnchoredPosition() + Vector2(by, 0));
}
