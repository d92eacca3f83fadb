/*
 * Runs a window of pages, each of which may have a toggle that selects it. Init prepares the pages
 * and shows the first; from then on OnToggled sets the title, reports the page to Analytics and
 * tells the subclass. A tutorial can point at the music switch or at the sign-in button of the
 * settings page.
 */
#include "game/features/settings/SettingsWindow.h"

#include "game/assets/AudioController.h"
#include "game/features/settings/AccountRow.h"
#include "game/features/settings/NewsController.h"
#include "game/features/settings/SettingsTab.h"
#include "game/features/tutorials/steps/SettingsStep.h"
#include "game/ui/Analytics.h"

void SettingsWindowTab::Init() {
  if (tab) tab->OnValueChanged.On(this, &SettingsWindowTab::OnToggled);
}

void SettingsWindowTab::Show() {
  Track(true);
  if (tab) tab->SetToggledOn(true);
}

void SettingsWindowTab::OnToggled(bool isOn) {
  if (isOn) AudioController::TryPlaySound(AudioClipType::QuestListSwitchQuest);
  // The window's title takes over the key of the label inside the toggle, so the two read alike.
  if (isOn && title) title->SetAsLangKey(tab->Object().FindInChildren<LocalizationComponent>()->LangKey());
  Track(isOn);
  OnStateChanged(isOn);
}

void SettingsWindowTab::OnWindowClose() {
  // The other pages were reported as closed when they were switched off. A page without a toggle
  // counts as current.
  if (IsCurrent()) Track(false);
}

void SettingsWindowTab::Track(bool isOpened) const { Analytics::TrackWindow(tab ? tab->Name() : Name(), isOpened); }

void SettingsWindow::Init(SettingsWindowTabType tabType) {
  // Stored first, because the plain Init reads it to choose the page.
  initTabType = tabType;
  Init();
}

void SettingsWindow::Init() {
  BaseWindow::Init();
  for (auto& tab : tabs) tab->Init();
  using enum SettingsWindowTabType;
  auto news = NewsController::Current();
  // A requested page wins, then unread news, then the settings. If the window lacks the chosen
  // page, the first in the list is shown, so tabs must not be empty.
  auto* first = GetTab(initTabType.value_or(news && news->UnreadCount().Value() > 0 ? News : Settings));
  (first ? *first : *tabs.front()).Show();
}

void SettingsWindow::OnClose() {
  BaseWindow::OnClose();
  for (auto& tab : tabs) tab->OnWindowClose();
}

// Who is in the network already has nothing to learn.
void SettingsWindow::SetTutorial(IWindowStep& step, int target, TutorialStepInfo) {
  auto* settings = dynamic_cast<SettingsTab*>(GetTab(SettingsWindowTabType::Settings));
  auto* music = settings && SettingsStep::Target(target) == SettingsStep::Target::Music
                    ? settings->GetToggle(BasicSettings::ToggleType::Music)
                    : nullptr;
  auto* accounts = settings && !music ? settings->Object().FindInChildren<AccountSettings>() : nullptr;
  auto* signIn = accounts ? accounts->SignInButton(Socials::Facebook) : nullptr;
  if (!music && !signIn) return step.EndCurrentTutorial();
  // The page has to be open before the step points at something on it.
  settings->Show();
  // Subscribed until the step ends, since the handler holds a reference to it.
  if (music) music->OnValueChanged.On(step.UntilEnd(), [&step](bool) { step.Finish(); });
  else signIn->OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.PointAt(music ? music->Object() : signIn->Object());
}

SettingsWindowTab* SettingsWindow::GetTab(SettingsWindowTabType type) const {
  auto found = std::ranges::find_if(tabs, [type](auto& tab) { return tab->Type() == type; });
  return found == tabs.end() ? nullptr : found->Get();
}
