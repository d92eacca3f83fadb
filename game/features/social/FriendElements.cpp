/*
 * Fills the rows of the friend lists and handles the taps on them. Rows are recycled: Reuse gives
 * a row another person, so it must reset whatever the last one left behind, subscriptions
 * included. Each override calls its base first, which sets the contact that the handlers use
 * later. Removing, cancelling and declining go through FriendDialog, while asking and accepting
 * start a routine that waits for the server's answer.
 */
#include "game/features/social/FriendElements.h"

#include "engine/base/JsonMembers.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendDialog.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/MakeFriendsWindow.h"
#include "game/features/social/WakeUpWindow.h"
#include "game/ui/PlainText.h"
#include "game/ui/WindowManager.h"

void BaseFriendElement::Reuse(Friend& shown) {
  // The row must stop listening to the last person before it takes the next, or his changes would
  // redraw somebody else's row.
  statusChanges.End();
  contact = &shown;
  avatar->SetAvatar(shown.Avatar);
  SetPlainText(*nameField, shown.Name());
  if (levelField) levelField->SetText(std::to_string(shown.Level));
}

void BaseFriendElement::Visit() {
  // The contact may have gone since the row was filled, so the tap handlers check the Ref first.
  if (contact) FriendVisits::Current()->LoadFriendCity(*contact);
}

void FriendElement::Reuse(Friend& shown) {
  BaseFriendElement::Reuse(shown);
  removeButton->SetActive(shown.CanRemove());
  if (facebookIcon) facebookIcon->SetActive(shown.Social == Socials::Facebook);
}

void FriendElement::Remove() {
  if (contact) FriendDialog::OpenRemoveFriendDialog(*contact);
}

void ActiveFriendElement::Reuse(Friend& shown) {
  FriendElement::Reuse(shown);
  bool isRecent = shown.IsRecentActive();
  energyIcon->SetActive(shown.CanBeHelped());
  recentBackground->SetActive(isRecent);
  visitedLabel->Object().SetActive(isRecent);
  // LastVisit needs a known time of help, so it is asked for recent helpers alone. For others the
  // label is hidden and its old text doesn't matter.
  if (isRecent) visitedLabel->SetText(Localization::Loc("#MOBILE_FRIEND_VISITED_YOUR_CITY") + " " + LastVisit(shown));
}

// LastIncomingHelp must hold a value here, as it is read without a check.
std::string ActiveFriendElement::LastVisit(const Friend& contact) {
  // Counts full spans of 24 hours, cut down to a whole number, not calendar days: 23 hours give 0
  // and read as today, 47 give 1 and read as yesterday, 48 give 2 and read as days ago.
  int days = int(std::chrono::duration_cast<std::chrono::days>(Clock::Now() - *contact.LastIncomingHelp).count());
  if (days < 1) return Localization::Loc("#HELP_TODAY");
  if (days < 2) return Localization::Loc("#HELP_YESTERDAY");
  return Localization::LocEx("#HELP_DAYS_AGO", MakeObject({{"days", days}}));
}

void InactiveFriendElement::Reuse(Friend& shown) {
  FriendElement::Reuse(shown);
  // This subscription is the row's own and the base doesn't end it, so it is ended here before the
  // next person's begins.
  calls.End();
  calls = shown.OnCalled.On(this, [this] { ShowCalled(true); });
  // Somebody who can't be woken now shows the "sent" label at once, as if just called.
  ShowCalled(!shown.CanWakeUp());
}

void InactiveFriendElement::ShowCalled(bool isCalled) {
  callButton->SetActive(!isCalled);
  sentLabel->SetActive(isCalled);
}

void InactiveFriendElement::Call() {
  // The row doesn't change here. It waits for OnCalled, so closing the window without calling
  // leaves the button in place.
  if (contact) Windows().Open<WakeUpWindow>({contact});
}

void RecommendedFriendElement::Reuse(Friend& shown) {
  BaseFriendElement::Reuse(shown);
  // The base's Reuse has ended the old subscription, so this must come after it.
  statusChanges = shown.OnStatusChanged.On(this, [this](FriendStatus, FriendStatus) { UpdateState(); });
  UpdateState();
}

// Derives the whole look from the contact's status, so it can run at any time. Recommended and
// Other show a live button, SendRequestPending a disabled one with the loader. RequestedTo and
// Friend show a text in its place. Any other status, such as DeclinedFrom, shows neither.
void RecommendedFriendElement::UpdateState() {
  if (!contact) return;
  auto status = contact->Status();
  bool isOpen = status == FriendStatus::Recommended || status == FriendStatus::Other,
       isWaiting = status == FriendStatus::SendRequestPending;
  makeFriendsButton->Object().SetActive(isOpen || isWaiting);
  makeFriendsButton->SetInteractable(isOpen);
  makeFriendsLabel->SetActive(isOpen);
  loader->SetActive(isWaiting);
  bool isFriend = status == FriendStatus::Friend;
  sentText->Object().SetActive(isFriend || status == FriendStatus::RequestedTo);
  sentText->SetAsLangKey(isFriend ? "#FRIENDS_ACCEPTED" : "#FRIENDS_ASKED");
}

void RecommendedFriendElement::MakeFriends() {
  if (contact) Start(MakeFriendsRoutine(contact->SendFriendRequest()));
}

Routine RecommendedFriendElement::MakeFriendsRoutine(RequestResult<Friend::RequestAnswer> result) {
  // The row follows OnStatusChanged, so the answer is needed here just to tell the player about a
  // full list.
  Friend::RequestAnswer answer = co_await result;
  MakeFriendsWindow::TellIfFull(answer);
}

void OutgoingFriendRequestElement::Cancel() {
  if (!contact) return;
  FriendDialog::Ask(*contact, "#MOBILE_CANCEL_YOUR_REQUEST_HEADER", "#MOBILE_CANCEL_YOUR_REQUEST_DESC", &Friend::CancelFriendRequest);
}

// Sets every part of the row anew, since the last person may have left an error, a loader or
// disabled buttons. The row doesn't listen to status changes; after this, AcceptRoutine alone
// updates it.
void IncomingFriendRequestElement::Reuse(Friend& shown) {
  BaseFriendElement::Reuse(shown);
  if (acceptedName) SetPlainText(*acceptedName, shown.Name());
  bool isFriend = shown.Status() == FriendStatus::Friend;
  pending->SetActive(!isFriend);
  accepted->SetActive(isFriend);
  buttonsPanel->SetActive(!isFriend);
  errorText->SetActive(false);
  ShowWaiting(false);
}

void IncomingFriendRequestElement::ShowWaiting(bool isWaiting) {
  acceptButton->SetInteractable(!isWaiting);
  declineButton->SetInteractable(!isWaiting);
  loader->SetActive(isWaiting);
  acceptLabel->SetActive(!isWaiting);
}

void IncomingFriendRequestElement::Accept() {
  if (contact) Start(AcceptRoutine(contact->AcceptFriendRequest()));
}

Routine IncomingFriendRequestElement::AcceptRoutine(RequestResult<Friend::RequestAnswer> result) {
  ShowWaiting(true);
  // Remembers who was asked, because Reuse may put another person into this row during the wait.
  auto asked = contact;
  Friend::RequestAnswer answer = co_await result;
  // Comes before the check below, so the player hears of a full list even if the row now shows
  // somebody else.
  bool isFull = MakeFriendsWindow::TellIfFull(answer);
  if (contact != asked) co_return;  // somebody else has rung, and the rows have moved
  ShowWaiting(false);
  // With a full list the buttons stay and work again, so the player can make room and retry.
  if (isFull) co_return;
  // Only Accepted counts. Declined and Sent both keep the pending part, show the error and take
  // the buttons away.
  bool isFriend = answer.State == SendFriendRequestRequest::State::Accepted;
  buttonsPanel->SetActive(false);
  pending->SetActive(!isFriend);
  accepted->SetActive(isFriend);
  errorText->SetActive(!isFriend);
}

void IncomingFriendRequestElement::Decline() {
  if (!contact) return;
  FriendDialog::Ask(*contact, "#MOBILE_CANCEL_INCOMING_REQUEST_HEADER", "#MOBILE_CANCEL_INCOMING_REQUEST_DESC",
                    &Friend::DeclineFriendRequest);
}
