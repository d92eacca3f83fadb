#pragma once
#include "game/config/LocalizationComponent.h"

// What the simulated customer support shows over the game: a word of welcome or an answer, and a button to write.
class SupportDialogue : public Component {
 public:
  static void Install();

  void OnUpdate() override;  // the back key is the support's while it lies over the game

  template <class Fields>
  void Describe(Fields& f) {
    f("text", text, Required);
  }

 private:
  void Write() { Close(true); }
  void Leave() { Close(false); }
  void Close(bool hasWritten);

  Ref<LocalizationComponent> text;
  std::function<void(bool)> onClosed;
};
