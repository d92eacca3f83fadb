/*
 * Declares the window that shows PrivacyPolicyData and takes the player's consent; Describe ties
 * its two texts and three buttons to the names they have in the prefab.
 */
#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/profile/PlayerInfoData.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

// The terms of use, as long as the player hasn't agreed to them.
class PrivacyPolicyWindow : public DataWindow<PrivacyPolicyData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/PrivacyPolicyWindow";

  void Init(Data data) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("description", description, Required);
    // The prefab's names for the two links are shorter than the members'.
    f("privacy", privacyLink, Required);
    f("terms", termsLink, Required);
    f("accept", accept, Required);
  }

 private:
  Ref<LocalizationComponent> title, description;
  Ref<ExtButton> privacyLink, termsLink, accept;
};
