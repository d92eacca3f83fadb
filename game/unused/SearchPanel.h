#pragma once
#include <optional>

#include "engine/animate/AnimationStates.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/assets/AudioInputField.h"

// A text field that unfolds from its button and folds up again. What can be pressed waits for the end of the movement, which the
// animation tells by OnOpened and OnClosed.
class SearchPanel : public Component {
 public:
  void OnCreate() override;
  void OnDestroy() override { sound.reset(); }

  void Open();
  void OnOpened();
  void Close();
  void OnClosed();

  template <class Fields>
  void Describe(Fields& f) {
    f("animator", animator, Required);
    f("field", field, Required);
    f("openButton", openButton, Required);
    f("closeButton", closeButton, Required);
  }

 private:
  Ref<AnimationStates> animator;
  Ref<InputField> field;
  Ref<Button> openButton, closeButton;
  std::optional<AudioInputField> sound;
};
