/*
 * Fills language buttons with a flag and a name and keeps them in step with the current language.
 * Both kinds of button share Show; only the selectable one has a highlight and reacts to clicks.
 */
#include "game/features/settings/LanguageButtons.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/LanguageResolvers.h"
#include "game/config/Localization.h"

namespace {

void Show(Language language, const Ref<Image>& icon, const Ref<LocalizationComponent>& text) {
  auto show = [icon](const Asset<Sprite>& flag) {
    // The flag arrives later, and if there is none the image is switched off rather than left
    // blank.
    icon->SetEnabled(flag != nullptr);
    icon->SetSprite(flag);
  };
  ResourcesManager::Instance()->LoadAssetAsync<Sprite>(LangIconFileResolver::GetIconFileName(language), {icon.Get(), show});
  text->SetAsLangKey(LangNameKeyResolver::GetKey(language));
}

}  // namespace

LanguageButtonController& LanguageButtonController::CreateButton(Language language, SceneObject& parent) {
  auto& button = *ResourcesManager::Instance()->InstantiateTemplate<LanguageButtonController>(TEMPLATE_PATH, &parent);
  button.SetLanguage(language);
  return button;
}

void LanguageButtonController::SetLanguage(Language to) {
  language = to;
  Show(to, icon, text);
  // If the button was enabled before it got its language, its highlight was worked out without
  // one, so it is done again here.
  Highlight(Localization::CurrentLanguage());
}

void LanguageButtonController::OnCreate() {
  Object().Find<Button>()->OnClick.On(this, [this] {
    // A click before SetLanguage has no language to pass on and does nothing.
    if (language) OnClickHandler(*language);
  });
}

void LanguageButtonController::OnEnable() {
  languageChanges = Localization::CurrentLanguage().On(this, &LanguageButtonController::Highlight);  // also now
}

void CurrentLanguageButtonController::OnEnable() {
  languageChanges = Localization::CurrentLanguage().On(this, [this](Language language) { Show(language, icon, text); });
}
