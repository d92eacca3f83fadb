#pragma once
#include "engine/ui/InputField.h"
#include "game/config/LocalizationComponent.h"

// What the simulated customer support shows over the game: a word of welcome or an answer, and a sheet to write on.
class SupportDialogue : public Component {
 public:
  static void Install();

  void OnUpdate() override;  // the back key is the support's while it lies over the game

  template <class Fields>
  void Describe(Fields& f) {
    f("text", text, Required);
    f("letter", letter, Required);
    f("button", button, Required);
  }

 private:
  void Write();
  void Leave();

  Ref<LocalizationComponent> text, button;
  Ref<InputField> letter;
  bool hasWritten = false;
  std::function<void(bool)> onClosed;
};
