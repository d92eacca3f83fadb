/*
 * Tells how a player stands to the one shown and, where the status allows it, offers buttons to
 * send, accept or decline a friendship. Init ties the panel to a contact and notes his previous
 * status at each change; UpdateView draws everything anew through Say and Offer. The listener set
 * in Init does not redraw, so UpdateView has to be called after a change.
 */
#include "game/features/social/RecommendedFriendPanel.h"

#include "engine/base/JsonMembers.h"
#include "game/config/Localization.h"
#include "game/features/social/MakeFriendsWindow.h"

void RecommendedFriendPanel::Init(Friend& shown) {
  contact = &shown;
  shown.OnStatusChanged.On(this, [this](FriendStatus old, FriendStatus) { before = old; });
}

// The old listeners go first, because Offer adds new ones each time: otherwise a press after three
// updates would send three requests.
void RecommendedFriendPanel::UpdateView() {
  for (auto& button : {AcceptButton, DeclineButton}) {
    button->OnClick.RemoveListeners();
    button->Object().SetActive(false);
  }
  DownField->Object().SetActive(false);

  using enum FriendStatus;
  constexpr const char *isOffered = "#MOBILE_GET_FRIEND_RIGHT_NOW", *asks = "#MOBILE_WANT_TO_BE_YOUR_FRIEND",
                       *isGone = "#MOBILE_FRIEND_REQUEST_LOST";
  switch (contact->Status()) {
    case Recommended:
    // Say has to come before Offer: without a lower text it shrinks the panel to 108, and Offer
    // then stretches it to 230 for the buttons.
    case Other: Say(isOffered); return Offer(false, false, [who = contact] { return who->SendFriendRequest(); });
    case RequestedFrom: Say(asks); return Offer(true, false, [who = contact] { return who->AcceptFriendRequest(); });
    case AcceptPending: Say(asks); return Offer(true, true);
    case SendRequestPending: Say(isOffered); return Offer(false, true);
    case RequestedTo: return Say(isOffered, "#MOBILE_REQUEST_SUBMITTED");
    case DeclinedTo: return Say(asks, "#MOBILE_REQUEST_DECLINE");
    case DeclinedFrom:
    case OutgoingRequestCancelled: return Say(isOffered, "#MOBILE_REQUEST_DECLINE");
    case IncomingRequestCancelled: return Say(asks, isGone);
    case Removed:
      // Removed alone does not tell what has ended, so the previous status decides. As before
      // starts out as Friend, a contact whose change was not seen here counts as a former friend.
      if (before == FriendStatus::Friend) return Say("#FRIENDS_NO_LONGER");
      return Say(isOffered, before == RequestedTo ? "#MOBILE_REQUEST_DECLINE" : isGone);
    case FriendStatus::Friend: return;
  }
}

void RecommendedFriendPanel::Say(const char* upKey, const char* downKey) {
  UpField->SetText(Localization::LocEx(upKey, MakeObject({{"name", Localization::Typed(contact->Name())}})));
  DownField->Object().SetActive(downKey);
  ShowBelow(downKey);
  if (downKey) DownField->SetText(Localization::Loc(downKey));
}

void RecommendedFriendPanel::ShowBelow(bool isAnything) {
  constexpr float oneLine = 108, whole = 230;
  RectTransform::Of(Object()).SetSize(Axis::Vertical, isAnything ? whole : oneLine);
}

// While the server thinks, nothing can be pressed.
void RecommendedFriendPanel::Offer(bool canDecline, bool isWaiting, std::function<Answer()> accept) {
  for (auto& button : {AcceptButton, DeclineButton}) button->SetInteractable(!isWaiting);
  ShowBelow(true);
  AcceptButton->Object().SetActive(true);
  DeclineButton->Object().SetActive(canDecline);
  AcceptButtonText->SetActive(!isWaiting);
  Loader->SetActive(isWaiting);
  // A waiting panel gets no listeners; they come with the next UpdateView that finds a status with
  // something to press.
  if (isWaiting) return;
  AcceptButton->OnClick.On(this, [this, accept] { Start(MakeFriendsRoutine(accept())); });
  DeclineButton->OnClick.On(this, [who = contact] { who->DeclineFriendRequest(); });
}

Routine RecommendedFriendPanel::MakeFriendsRoutine(Answer result) {
  Friend::RequestAnswer answer = co_await result;
  MakeFriendsWindow::TellIfFull(answer);
}
