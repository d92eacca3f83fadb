/*
 * Shows one player's card with a button whose meaning follows the state of the friendship. Init
 * finds the contact and subscribes to his status; each change runs UpdateState, which sets what is
 * visible and stores the fitting action through Offer. OnMakeFriends runs whatever is stored, and
 * for a request MakeFriendsRoutine waits for the answer and closes the window unless a limit was
 * met.
 */
#include "game/features/social/MakeFriendsWindow.h"

#include "engine/base/JsonMembers.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/SocialController.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbFriendLimits.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/PlainText.h"

// True if the answer carries a reason, which is told as a full list of friends; the caller then
// leaves its window open.
bool MakeFriendsWindow::TellIfFull(const Friend::RequestAnswer& answer) {
  if (!answer.Reason) return false;
  int most = DataBaseController::Instance().friendLimitsDb->db.maxFriendsCount;
  MessageWindow::MakeOkMessage(Localization::LocEx("#MOBILE_FRIEND_LIMIT_NOTE", most));
  return true;
}

void MakeFriendsWindow::Init(int playerId) {
  BaseWindow::Init();
  auto& player = *ProfileController::Instance();
  isPlayer = playerId == player.PlayerId();
  // Null for the player himself, who has no status to follow.
  contact = isPlayer ? nullptr : SocialController::Current()->GetFriendById(playerId);
  if (isPlayer) {
    Show(player.Name(), player.CityName(), Player::Level().Value(), player.Avatar());
  } else if (!contact) {
    // Leaves before UpdateState, so beyond this point a missing contact means the player's own
    // card.
    return Close();  // he has left the list since
  } else {
    Show(contact->Name(), contact->CityName, contact->Level, contact->Avatar);
    contact->OnStatusChanged.On(this, [this](FriendStatus, FriendStatus) { UpdateState(); });
  }
  UpdateState();
}

void MakeFriendsWindow::Show(const std::string& name, const std::string& city, int level, std::shared_ptr<LoadableSprite> picture) {
  avatar->SetAvatar(std::move(picture));
  SetPlainText(*nameField, name);
  SetPlainText(*cityNameField, city);
  levelField->SetText(std::to_string(level));
}

void MakeFriendsWindow::Say(const std::string& text) {
  descriptionField->SetText(text);
  // An empty text hides the field altogether, as for someone who is a friend already.
  descriptionField->Object().SetActive(!text.empty());
}

void MakeFriendsWindow::Offer(const std::string& labelKey, std::function<void()> onClick) {
  action = std::move(onClick);
  makeFriendsLabel->SetText(Localization::Loc(labelKey));
}

void MakeFriendsWindow::UpdateState() {
  using enum FriendStatus;
  // For the player himself Other only serves to compute the flags below; he is dealt with before
  // the switch, whose actions need a contact.
  auto status = contact ? contact->Status() : Other;
  bool isWaiting = status == AcceptPending || status == SendRequestPending;
  visitButton->Object().SetActive(!isPlayer && status != Removed);
  makeFriendsButton->Object().SetActive(isPlayer || (status != FriendStatus::Friend && status != Removed));
  // While an answer is awaited the button stays in place, but the loader stands in for its label
  // and it can't be pressed again.
  makeFriendsButton->SetInteractable(!isWaiting);
  makeFriendsLabel->Object().SetActive(!isWaiting);
  loader->SetActive(isWaiting);

  auto ok = [this] { Close(); };
  if (isPlayer) {
    Say(Localization::Loc("#HUD_IT_IS_YOU"));
    return Offer("#OK", ok);
  }
  switch (status) {
    case FriendStatus::Friend: return Say("");
    case Recommended:
    // The request goes out at the click, not when the offer is made, and the routine takes over
    // its result.
    case Other: return Offer("#FRIENDS_MAKE", [this] { Start(MakeFriendsRoutine(contact->SendFriendRequest())); });
    case RequestedFrom: {
      Say(Localization::LocEx("#MOBILE_WANT_TO_BE_YOUR_FRIEND", MakeObject({{"name", Localization::Typed(contact->Name())}})));
      return Offer("#FRIENDS_ACCEPT", [this] { Start(MakeFriendsRoutine(contact->AcceptFriendRequest())); });
    }
    case RequestedTo: Say(Localization::Loc("#MOBILE_REQUEST_SUBMITTED")); return Offer("#OK", ok);
    case Removed: return Say(Localization::Loc("#MOBILE_FRIEND_REQUEST_LOST"));
    case AcceptPending:
    // Text and action stay as they were, which does no harm while the button is off.
    case SendRequestPending: return;
    case DeclinedFrom:
    case DeclinedTo:
    case OutgoingRequestCancelled:
    case IncomingRequestCancelled: Say(Localization::Loc("#MOBILE_FRIEND_REQUEST_LOST")); return Offer("#OK", ok);
  }
}

void MakeFriendsWindow::OnMakeFriends() {
  // A copy, because the action may change the status, and UpdateState would then replace the
  // stored function while it runs.
  if (auto chosen = action) chosen();
}

Routine MakeFriendsWindow::MakeFriendsRoutine(RequestResult<Friend::RequestAnswer> result) {
  Friend::RequestAnswer answer = co_await result;
  // After the note about the limit the window stays, so the player still sees whom it was about.
  if (!TellIfFull(answer)) Close();
}

void MakeFriendsWindow::Visit() {
  // The player's own card has no contact, so there it would only close.
  if (contact) FriendVisits::Current()->LoadFriendCity(*contact);
  Close();
}
