/*
 * Registers the two settings windows and the components of their pages under string names. The
 * strings are separate from the C++ names, so renaming a class here leaves its registered name as
 * it was.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/settings/LanguageButtons.h"
#include "game/features/settings/NewsTab.h"
#include "game/features/settings/PrivacyPolicyWindow.h"
#include "game/features/settings/SettingsButton.h"
#include "game/features/settings/SettingsTab.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  RegisterWindow<SettingsWindow>("SettingsWindow");
  RegisterWindow<PrivacyPolicyWindow>("PrivacyPolicyWindow");
  // The three tabs also name SettingsWindowTab as their base, since C++ offers no list of a
  // class's bases at run time.
  ComponentClass::Register<SettingsTab>("SettingsTab").Extends<SettingsWindowTab>();
  ComponentClass::Register<NewsTab>("NewsTab").Extends<SettingsWindowTab>();
  ComponentClass::Register<CommunityTab>("CommunityTab").Extends<SettingsWindowTab>();
  ComponentClass::Register<NewsItem>("NewsItem");
  ComponentClass::Register<AwardNewsItem>("AwardNewsItem");
  ComponentClass::Register<SettingsButton>("SettingsButton");
  ComponentClass::Register<BasicSettings>("BasicSettings");
  ComponentClass::Register<LanguageSettings>("LanguageSettings");
  // The registered names of the two language buttons lack the "Controller" of their classes.
  ComponentClass::Register<LanguageButtonController>("LanguageButton");
  ComponentClass::Register<CurrentLanguageButtonController>("CurrentLanguageButton");
});
