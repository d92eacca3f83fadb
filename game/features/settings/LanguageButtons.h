/*
 * Declares two components that follow the current language: a button that offers one language, and
 * a display of the one in use. Both subscribe in OnEnable and end the subscription in OnDisable,
 * so they don't react while disabled and catch up when enabled again.
 */
#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/config/Language.h"
#include "game/config/LocalizationComponent.h"

// Offers a language by its flag and its own name.
class LanguageButtonController : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/SettingsWindow/LanguageButton";

  // Gets the language of this button, not the current one. Whoever creates the button sets it.
  Callback<Language> OnClickHandler;

  static LanguageButtonController& CreateButton(Language language, SceneObject& parent);
  void SetLanguage(Language to);
  void ShowWait(bool isWaiting) { waitSign->SetActive(isWaiting); }  // while its words are fetched

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override { languageChanges.End(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("text", text, Required);
    f("selected", layoutSelected, Required);
    f("wait", waitSign, Required);
  }

 private:
  // With no language set the comparison is false, so such a button is never marked as selected.
  void Highlight(Language current) { layoutSelected->SetActive(language == current); }

  Ref<Image> icon;
  Ref<LocalizationComponent> text;
  Ref<SceneObject> layoutSelected, waitSign;
  // Empty until SetLanguage, which CreateButton calls right after making the button.
  std::optional<Language> language;
  Subscription languageChanges;
};

// Shows the language that the player reads now.
class CurrentLanguageButtonController : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override { languageChanges.End(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("text", text, Required);
  }

 private:
  Ref<Image> icon;
  Ref<LocalizationComponent> text;
  Subscription languageChanges;
};
