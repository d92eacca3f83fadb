/*
 * Declares the settings page, which holds the basic switches and the language list as two views
 * that take turns.
 */
#pragma once
#include "game/features/settings/BasicSettings.h"
#include "game/features/settings/LanguageSettings.h"
#include "game/features/settings/SettingsWindow.h"

// The switches, and the page of languages behind them.
class SettingsTab : public SettingsWindowTab {
 public:
  void Init() override;
  // SettingsWindow::SetTutorial uses this to reach the music switch.
  Toggle* GetToggle(BasicSettings::ToggleType toggle) const { return settings->GetToggle(toggle); }

  template <class Fields>
  void Describe(Fields& f) {
    SettingsWindowTab::Describe(f);
    f("settings", settings, Required);
    f("languages", languageSettings, Required);
    f("languageButton", languageButton, Required);
    f("backButton", backButton, Required);
  }

 protected:
  // Called by SettingsWindowTab::OnToggled when the tab is switched on or off.
  void OnStateChanged(bool isShown) override;

 private:
  void ShowLanguages(bool isShown);

  Ref<BasicSettings> settings;
  Ref<LanguageSettings> languageSettings;
  Ref<Button> languageButton, backButton;
};
