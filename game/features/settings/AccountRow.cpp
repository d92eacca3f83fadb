/*
 * Shows for two networks whether the player has an account there, and lets him log in or out.
 * AccountSettings listens to the SocialController and to both rows, and whatever it hears leads to
 * its Refresh, which updates both rows together. The rows keep no login state of their own: each
 * asks the controller by its network.
 */
#include "game/features/settings/AccountRow.h"

#include "game/base/AtStart.h"
#include "game/config/Localization.h"
#include "game/features/social/SocialController.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/PlainText.h"

bool AccountRow::IsBusy() const {
  auto& social = *SocialController::Current();
  return social.GetSocialStatus(network) == SocialStatus::LoggingIn || social.HaveConflict(network);
}

bool AccountRow::IsLoggedIn() const { return SocialController::Current()->IsLoggedIn(network); }

void AccountRow::Refresh(bool isAnyBusy) {
  auto account = SocialController::Current()->GetSocialImpl(network);
  // A missing account, a row without a name field and an empty name all count as unknown, and then
  // the general text and sign are shown instead.
  bool isKnown = account && nameField && !account->Name().empty();
  text->SetActive(!isKnown);
  sign->SetActive(!isKnown);
  if (nameField) {
    nameField->Object().SetActive(isKnown);
    avatar->Object().Parent()->SetActive(isKnown);
  }
  if (isKnown) {
    SetPlainText(*nameField, account->Name());
    avatar->SetAvatar(account->Avatar());
  }
  signOut->Object().SetActive(bool(account));
  signIn->Object().SetActive(!account);
  spinner->SetWaiting(IsBusy());
  // The spinner follows this row alone, but sign-in is blocked on both rows while either is busy.
  signIn->SetInteractable(!isAnyBusy);
}

void AccountRow::SignIn() {
  SocialController::Current()->LogInAndResolve(network);
  OnAsked.Raise();
}

void AccountRow::SignOut() {
  // The callback holds the network by value and not the row, so the answer doesn't depend on the
  // row still being there.
  auto answer = Callback<bool>::OfValues([network = network](bool isSure) {
    if (isSure) SocialController::Current()->LogOut(network);
  });
  MessageWindow::MakeMessage(Localization::Loc("#FACEBOOK_LOG_OUT_DESC_MOBILE"), MessageButtons::YES_NO, answer);
}

void AccountSettings::OnCreate() {
  auto& social = *SocialController::Current();
  social.OnLoggedIn.On(this, [this](Socials, bool) { Refresh(); });
  // These three events carry only the network, so one kind of handler fits them; OnLoggedIn has a
  // further bool.
  for (auto* change : {&social.OnLoggedOut, &social.OnConflict, &social.OnConflictResolved})
    change->On(this, [this](Socials) { Refresh(); });
  for (auto& row : {facebook, googlePlay}) row->OnAsked.On(this, &AccountSettings::Refresh);
}

void AccountSettings::Refresh() {
  // Worked out before the loop so that both rows get the same value.
  bool isAnyBusy = facebook->IsBusy() || googlePlay->IsBusy();
  for (auto& row : {facebook, googlePlay}) {
    row->Object().SetActive(!Localization::IsChinaDevice);
    row->Refresh(isAnyBusy);
  }
}

Button* AccountSettings::SignInButton(Socials network) const {
  auto& row = network == Socials::Facebook ? facebook : googlePlay;
  return row->IsLoggedIn() ? nullptr : &row->SignInButton();
}

static const AtStart components([] {
  ComponentClass::Register<AccountRow>("AccountRow").Operation("SignIn", &AccountRow::SignIn).Operation("SignOut", &AccountRow::SignOut);
  ComponentClass::Register<AccountSettings>("AccountSettings");
});
