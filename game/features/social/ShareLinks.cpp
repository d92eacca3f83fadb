/*
 * Turns links into actions and hands out the player's own link. A link that the program was given
 * is saved in the preferences, taken out again when the first lesson is over, and then leads to a
 * friend request or to the use of a gift code. In the other direction, a click on the share button
 * asks the server for the player's hash, and the answer puts a link made from it into the
 * clipboard. The spinner on the button follows the flag isSharing.
 */
#include "game/features/social/ShareLinks.h"

#include "engine/input/Input.h"
#include "engine/web/Url.h"
#include "game/base/AtStart.h"
#include "game/base/LaunchLink.h"
#include "game/base/MainController.h"
#include "game/base/Pref.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/Localization.h"
#include "game/features/social/SimpleGiftManager.h"
#include "game/features/social/SocialController.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/ExtButton.h"
#include "game/ui/ITutorials.h"

namespace {

Pref<std::string> followedLink("FOLLOWED_LINK", "");

// Saves at once, so that the link outlives the program if that ends before the link is followed.
// There is room for one: a newer link replaces the older.
void Remember(std::string link) {
  followedLink.Set(std::move(link));
  Preferences::Save();
}

void KeepGiven() {
  if (!LaunchLink::Given.empty()) Remember(std::exchange(LaunchLink::Given, ""));
}

// Clears the stored link before the caller works on it, so that it is followed once at most.
// FollowGiven may leave several handlers waiting; the first takes the link and the others find an
// empty string.
std::string TakeKept() {
  std::string link = followedLink.Get();
  if (!link.empty()) Remember("");
  return link;
}

}  // namespace

std::string DeepLinkController::LinkOf(const std::string& playerHash) {
  return fmt::format("{}://{}{}?id={}", SCHEME, HOST, FRIEND_PREFIX, Url::Escape(playerHash));
}

void DeepLinkController::StartExecuting() {
  KeepGiven();
  MainController::Instance()->GameFullyLoadedObservable().First().On(this, [this] {
    FollowGiven();
    LaunchLink::OnGiven().On(this, &DeepLinkController::FollowGiven);
  });
}

// The first lesson closes whatever is open when it begins, and whoever is invited is mostly new. He may leave in the middle of it, too.
void DeepLinkController::FollowGiven() {
  KeepGiven();
  ITutorials::Current().StartTutorFinishedObservable().On(this, [this] {
    if (std::string link = TakeKept(); !link.empty()) ProcessDeepLinkData(link);
  });
}

// Whatever else there is on the web is none of the game's business.
void DeepLinkController::ProcessDeepLinkData(const std::string& link) {
  Url url;
  try {
    url = Url::Parse(link);
  } catch (const std::invalid_argument&) {
    return;
  }
  auto id = url.Find("id");
  if (url.scheme != SCHEME || url.host != HOST || !id) return;
  // Cuts off the query: "/get_gift/?id=x" becomes "/get_gift/". The comparison is exact, so a path
  // without its last slash leads nowhere.
  std::string path = url.target.substr(0, url.target.find('?'));
  if (path == FRIEND_PREFIX) SocialController::Current()->SendFriendRequest(*id);
  else if (path == GIFT_PREFIX) SimpleGiftManager::Current()->UseCode(*id);
}

void ShareLinkController::ShareLink() {
  // Clicks during a request are dropped until OnResponse clears the flag.
  if (std::exchange(isSharing, true)) return;
  auto onAnswer = Callback<GetUserHashRequest::Response>(this, &ShareLinkController::OnResponse);
  NetworkController::Instance()->SendRequest(std::make_unique<GetUserHashRequest>(std::move(onAnswer)), true, false);
}

// A desktop has no sheet to share with: whoever shares pastes.
void ShareLinkController::OnResponse(const GetUserHashRequest::Response& response) {
  // The flag has to fall before OnShared is raised, since Refresh reads it then to stop the
  // spinner. An empty hash ends the waiting too, but leaves the clipboard as it was.
  isSharing = false;
  OnShared.Raise();
  if (response.Hash.empty()) return;
  Input::SetClipboard(DeepLinkController::LinkOf(response.Hash) + "\n" + Localization::Loc("#MOBILE_INVITE_TO_PLAY_DEFAULT") + "\n" +
                      Localization::Loc("#MOBILE_INVITE_TO_PLAY_DEFAULT_CONT"));
  EntityActionManager::Tell(Localization::Loc("#INVITATION_COPIED"));
}

void ShareLinkButton::OnCreate() {
  Object().Find<Button>()->OnClick.On(this, [this] {
    ShareLinkController::Current()->ShareLink();
    Refresh();
  });
  ShareLinkController::Current()->OnShared.On(this, &ShareLinkButton::Refresh);
}

void ShareLinkButton::Refresh() { Object().Find<WaitingSpinner>()->SetWaiting(ShareLinkController::Current()->IsSharing()); }

static const StepOf<ProfileLoad> load("shared links", [](ProfileLoad& load) {
  load.Make<ShareLinkController>();
  auto& links = load.Make<DeepLinkController>();
  load.player.OnInit.On(&links, &DeepLinkController::StartExecuting);
});

static const AtStart components([] { ComponentClass::Register<ShareLinkButton>("ShareLinkButton"); });
