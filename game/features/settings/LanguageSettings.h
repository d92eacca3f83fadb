/*
 * Declares the page of language buttons. Init must run before any lock, as it sets the canvas
 * group.
 */
#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/config/Language.h"

class LanguageButtonController;

// A button for each language that the player can choose.
class LanguageSettings : public Component {
 public:
  void Init();

  template <class Fields>
  void Describe(Fields& f) {
    f("buttons", buttonsLayout, Required);
  }

 private:
  void LockButtons(bool isLocked) { canvasGroup->SetInteractable(!isLocked); }
  void OnClick(Language language, LanguageButtonController& button);
  // Static and given Refs, because it can outlast the page.
  static Routine Change(Language language, Ref<LanguageSettings> page, Ref<LanguageButtonController> button);

  Ref<SceneObject> buttonsLayout;
  // Found or added by Init on the buttons' object, so it isn't among the described fields.
  Ref<CanvasGroup> canvasGroup;
};
