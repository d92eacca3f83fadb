/*
 * Builds a button for each offered language and switches the game to the one clicked. A click
 * locks all the buttons, shows the wait sign on the clicked one and starts Change, which undoes
 * both when the switch has succeeded or failed.
 */
#include "game/features/settings/LanguageSettings.h"

#include "game/base/MainController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/Localization.h"
#include "game/features/settings/LanguageButtons.h"
#include "game/rules/OuterSite.h"

namespace {

bool IsOffered(Language language) {
  using enum Language;
  if (language == Turkish || language == Arabic || !Localization::IsCanSwitchToLanguage(language)) return false;
  return OuterSite::Instance().configsData.FindItem(Localization::GetAssetName(language));  // its table can be fetched
}

}  // namespace

void LanguageSettings::Init() {
  canvasGroup = &buttonsLayout->GetOrAdd<CanvasGroup>();
  for (auto& [name, language] : NamesOf(Language())) {
    if (!IsOffered(language)) continue;
    auto& button = LanguageButtonController::CreateButton(language, *buttonsLayout);
    // The callback is stored in the very button it refers to, so it doesn't outlive that button.
    button.OnClickHandler = {this, [this, &button](Language chosen) { OnClick(chosen, button); }};
  }
}

void LanguageSettings::OnClick(Language language, LanguageButtonController& button) {
  // The current language needs no fetching, so nothing is locked or started for it.
  if (language == Localization::CurrentLanguage().Value()) return;
  LockButtons(true);
  button.ShowWait(true);
  MainController::Instance()->Start(Change(language, this, &button));  // the player may close the window meanwhile
}

Routine LanguageSettings::Change(Language language, Ref<LanguageSettings> page, Ref<LanguageButtonController> button) {
  std::exception_ptr failure;
  try {
    Routine change = Localization::SetCurrentLanguage(language);
    co_await std::move(change);
  } catch (...) {
    // The exception is kept instead of handled here, so that the unlocking below runs after
    // success and failure alike.
    failure = std::current_exception();
  }
  // Either may be gone after the wait, hence the checks; a failure is still told to the player.
  if (page) page->LockButtons(false);
  if (button) button->ShowWait(false);
  if (!failure) co_return;
  Report::Error(failure);
  EntityActionManager::Tell(Localization::Loc("#LANGUAGE_FAILED"));
}
