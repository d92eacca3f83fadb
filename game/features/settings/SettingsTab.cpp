/*
 * Switches the page between the toggles and the list of languages, just one of them active at a
 * time. It goes back to the toggles whenever its tab is selected.
 */
#include "game/features/settings/SettingsTab.h"

void SettingsTab::Init() {
  SettingsWindowTab::Init();
  settings->Init();
  languageSettings->Init();
  ShowLanguages(false);
  languageButton->OnClick.On(this, [this] { ShowLanguages(true); });
  backButton->OnClick.On(this, [this] { ShowLanguages(false); });
}

void SettingsTab::OnStateChanged(bool isShown) {
  if (isShown) ShowLanguages(false);
}

void SettingsTab::ShowLanguages(bool isShown) {
  settings->Object().SetActive(!isShown);
  languageSettings->Object().SetActive(isShown);
}
