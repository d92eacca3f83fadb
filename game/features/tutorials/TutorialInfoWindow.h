/*
 * Shows one translated text and, if the template has a place for it, a translated button label;
 * whoever opens the window picks the template by its path and passes language keys, not finished
 * text.
 */
#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/ui/BaseWindow.h"

struct TutorialInfoWindowData {
  std::string DescriptionKey, ButtonTextKey;
};

// A few words to the player before he goes on.
class TutorialInfoWindow : public DataWindow<TutorialInfoWindowData> {
 public:
  static constexpr const char* PATH_TEMPLATE = "Prefabs/UI/Windows/Tutorial/TutorialInfoWindow";
  static constexpr const char* PATH_TEMPLATE_LAST = "Prefabs/UI/Windows/Tutorial/TutorialGiftWindow";

  void Init(Data data) override {
    BaseWindow::Init();
    description->SetAsLangKey(data.DescriptionKey);
    // The template may lack this text, unlike the required description, so only this one is
    // tested.
    if (buttonText) buttonText->SetAsLangKey(data.ButtonTextKey);
  }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("description", description, Required);
    f("buttonText", buttonText);
  }

 private:
  Ref<LocalizationComponent> description, buttonText;
};
