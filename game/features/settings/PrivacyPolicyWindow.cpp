/*
 * Puts up the terms when the profile calls for it: a start-up step looks for a "privacy" object
 * under "player" and, where there is one, reads it into the data and enqueues the window. Init
 * picks the first-time or the changed wording from that data.
 */
#include "game/features/settings/PrivacyPolicyWindow.h"

#include "engine/base/JsonMembers.h"
#include "game/base/StartUp.h"
#include "game/net/Call.h"
#include "game/profile/ProfileRequests.h"
#include "game/ui/WindowManager.h"
#include "platform/Browser.h"

void PrivacyPolicyWindow::Init(Data data) {
  BaseWindow::Init();
  title->SetAsLangKey(data.isFirstTime ? "#TERMS_OF_USE_TITLE" : "#TERMS_OF_USE_CHANGED_TITLE");
  description->SetAsLangKey(data.isFirstTime ? "#TERMS_OF_USE" : "#TERMS_OF_USE_CHANGED");
  // Both link handlers keep their own copy of the address, since data ends with Init.
  privacyLink->OnClick.On(this, [page = data.privacyLink] { Browser::Instance().Open(page); });
  termsLink->OnClick.On(this, [page = data.termsLink] { Browser::Instance().Open(page); });
  accept->OnClick.On(this, [this] {
    Close();
    Send<AcceptPrivacyRequest>();
  });
}

static const StepOf<StartUp> show("PrivacyPolicyWindow", [](StartUp& start) {
  auto* player = ObjectIn(*start.profile, "player");
  auto* terms = player ? ObjectIn(*player, "privacy") : nullptr;
  if (!terms) return;
  PrivacyPolicyData data;
  ReadJson(Json(*terms), data);
  Windows().Enqueue<PrivacyPolicyWindow>(data);
});
