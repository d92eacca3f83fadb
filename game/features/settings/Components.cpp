#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/settings/LanguageButtons.h"
#include "game/features/settings/SettingsTab.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  RegisterWindow<SettingsWindow>("SettingsWindow");
  ComponentClass::Register<SettingsTab>("SettingsTab").Extends<SettingsWindowTab>();
  ComponentClass::Register<BasicSettings>("BasicSettings");
  ComponentClass::Register<LanguageSettings>("LanguageSettings");
  ComponentClass::Register<LanguageButtonController>("LanguageButton");
  ComponentClass::Register<CurrentLanguageButtonController>("CurrentLanguageButton");
});
