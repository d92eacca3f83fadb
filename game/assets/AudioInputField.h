/*
 * Plays a typing or an erasing sound at each change of an input field, told apart by which way the
 * caret moved.
 */
#pragma once
#include "engine/ui/InputField.h"
#include "game/assets/AudioController.h"

// The sounds of typing, for as long as this lives.
class AudioInputField : public Living {
 public:
  explicit AudioInputField(InputField& inputField) : field(&inputField), caretPosition(inputField.CaretPosition()) {
    listening = inputField.OnValueChanged.On(this, [this](const std::string&) { OnValueChanged(); });
  }

  void Remove() { listening.End(); }

 private:
  void OnValueChanged() {
    // Must be compared before the caret is stored: 5 to 4 is erasing, while 5 to 6 or an unmoved
    // caret is typing.
    bool isErasing = field->CaretPosition() < caretPosition;
    caretPosition = field->CaretPosition();
    if (auto audio = AudioController::Instance()) audio->PlaySound(isErasing ? AudioClipType::TextErase : AudioClipType::TextType);
  }

  Ref<InputField> field;
  size_t caretPosition;
  Subscription listening;
};
