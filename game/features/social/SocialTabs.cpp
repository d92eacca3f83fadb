/*
 * Fills the friends page and the search page of the social window, and runs the button that logs
 * in to Facebook. A page reads its people from SocialController when it opens, listens to the
 * controller while it is open, and lets go of its subscriptions in OnClose. Changes are mostly
 * answered by building the lists again from the controller's present state rather than by editing
 * rows. The search page makes exceptions, so that rows don't vanish under the player's finger.
 */
#include "engine/base/EndAll.h"
#include "engine/base/JsonMembers.h"
#include "engine/ui/Layout.h"
#include "game/base/Pref.h"
#include "game/config/Localization.h"
#include "game/features/social/SocialController.h"
#include "game/features/social/SocialWindow.h"
#include "game/features/social/WakeUpWindow.h"
#include "game/ui/ExtButton.h"
#include "game/ui/ScrollRectExt.h"
#include "game/ui/WindowManager.h"

namespace {

// The first limit is inclusive: with 3 friends the panel for adding some is shown, with 4 it
// isn't.
constexpr int fewFriends = 3, mostIncoming = 8, mostOutgoing = 16;

// Keeps the first ones in the order given: of 11 incoming requests with a limit of 8, the last 3
// are cut off.
template <class T>
void Shorten(std::vector<T>& list, size_t most) {
  if (list.size() > most) list.resize(most);
}

// Compares addresses, not player ids, so it finds a contact only while the row holds the very same
// Friend object.
template <class Rows>
bool IsListed(const Rows& rows, const Friend& contact) {
  for (size_t i = 0; i < rows.Count(); ++i) {
    if (rows[i].Contact() == &contact) return true;
  }
  return false;
}

}  // namespace

void FriendsTab::OnOpen(SocialWindow& opened) {
  window = &opened;
  // Without a stored choice everybody is shown.
  isShowingActiveOnly = OptionalPref<int>(SHOW_ONLY_ACTIVE_FRIENDS).HasValue() && OptionalPref<int>(SHOW_ONLY_ACTIVE_FRIENDS).Get() == 1;
  // Restoring the stored choice is no choice of the player's, so it must not raise the event that
  // saves and rebuilds.
  onlyActiveToggle->SetWithoutEvent(isShowingActiveOnly);
  toggles = onlyActiveToggle->OnValueChanged.On(this, &FriendsTab::ShowActiveOnly);
  statusChanges =
      SocialController::Current()->OnFriendStatusChanged.On(this, [this](const Ref<Friend>&, FriendStatus before, FriendStatus status) {
        // Only these changes alter who is on this page; requests and recommendations belong to the
        // search page.
        if (status == FriendStatus::Friend || (before == FriendStatus::Friend && status == FriendStatus::Removed)) Rebuild();
      });
  Rebuild();
}

// The tab lives on while hidden. Subscriptions left running would go on rebuilding a page that
// nobody sees.
void FriendsTab::OnClose() {
  for (auto* heard : {&statusChanges, &toggles}) heard->End();
  EndAll(sleepers);
}

void FriendsTab::Rebuild() {
  auto friends = Sorted(SocialController::Current()->WithStatus(FriendStatus::Friend));
  // The partition is stable, so both halves keep the order from Sorted. The range asleep points
  // into friends, which is why its people are copied to away before the erase below.
  auto asleep = std::ranges::stable_partition(friends, &Friend::IsActive);
  std::vector<Friend*> away(asleep.begin(), asleep.end());
  // The old subscriptions end first, or each rebuild would add another set. Those asleep are
  // listened to even when they are hidden, so that one who wakes up moves to the active list.
  EndAll(sleepers);
  for (auto* one : away) {
    sleepers.push_back(one->OnCalled.On(this, &FriendsTab::UpdateCallAll));
    sleepers.push_back(one->OnAwoke.On(this, &FriendsTab::Rebuild));
  }
  // Counted before the erase, since the label means both halves: with 5 friends of whom 2 are away
  // it says 5, while friends keeps 3.
  size_t count = friends.size();
  friends.erase(asleep.begin(), asleep.end());

  countLabel->SetText(Localization::LocEx("#NEED_FRIENDS", MakeObject({{"count", count}})));
  // Has to come before away is cleared. Otherwise switching to active friends only would hide the
  // very toggle that switches back.
  onlyActiveRow->SetActive(!away.empty());
  UpdateCallAll();
  if (isShowingActiveOnly) away.clear();
  ShowPeople(active, *activeLayout, *activeLayout, friends);
  ShowPeople(inactive, *inactiveLayout, *asleepHeader, away);
  inactiveLayout->SetActive(!away.empty());
  addFriendsPanel->SetActive(int(count) <= fewFriends);
}

// Asks about all friends, also those hidden by the toggle, just as CallAll does.
void FriendsTab::UpdateCallAll() {
  auto friends = SocialController::Current()->WithStatus(FriendStatus::Friend);
  callAllButton->SetInteractable(std::ranges::any_of(friends, &Friend::CanWakeUp));
}

void FriendsTab::ShowActiveOnly(bool show) {
  isShowingActiveOnly = show;
  OptionalPref<int>(SHOW_ONLY_ACTIVE_FRIENDS).Set(show ? 1 : 0);
  Preferences::Save();
  Rebuild();
}

void FriendsTab::CallAll() {
  std::vector<Ref<Friend>> asleep;
  for (auto* contact : SocialController::Current()->WithStatus(FriendStatus::Friend)) {
    if (contact->CanWakeUp()) asleep.push_back(contact);
  }
  Windows().Open<WakeUpWindow>(asleep);
}

void FriendsTab::FindFriends() { window->OpenTab(SocialWindowTab::Search); }

// Looks through the active rows only, so a friend who is asleep gives null, as does a page that
// hasn't been built yet.
SceneObject* FriendsTab::ScrollToFriend(const Friend& contact) {
  for (size_t i = 0; active && i < active->Count(); ++i) {
    auto& row = (*active)[i];
    if (row.Contact() != &contact) continue;
    // The rows may have been made a moment ago, and scrolling needs their final places.
    Layout::RebuildNow(*scroll->Content());
    ScrollRectExt::ImmediateScrollTo(*scroll, RectTransform::Of(row.Object()));
    return &row.VisitButton();
  }
  return nullptr;
}

void SearchTab::OnOpen(SocialWindow&) {
  // Comes before the subscriptions, because their handlers look into incoming and outgoing, which
  // start without a value and are handed to ShowPeople by Refresh.
  Refresh();
  auto& social = *SocialController::Current();
  statusChanges = social.OnFriendStatusChanged.On(
      this, [this](const Ref<Friend>& contact, FriendStatus, FriendStatus status) { OnFriendStatusChanged(*contact, status); });
  arrivals = social.OnIncomingRequestsChanged.On(this, [this] {
    auto asking = SocialController::Current()->IncomingRequests();
    bool isAnyNew = std::ranges::any_of(asking, [this](Friend* contact) { return !IsListed(*incoming, *contact); });
    // With 8 rows there is no room for a newcomer, so the list is left alone; with 5 rows it is
    // built again to show him.
    if (isAnyNew && incoming->Count() < mostIncoming) Refresh();
  });
  logins = social.OnLoggedIn.On(this, [this](Socials network, bool isIn) {
    if (network == Socials::Facebook && isIn) facebookPanel->SetActive(false);
  });
}

void SearchTab::OnClose() {
  for (auto* heard : {&statusChanges, &arrivals, &logins}) heard->End();
}

void SearchTab::Refresh() {
  auto& social = *SocialController::Current();
  auto asking = social.IncomingRequests(), asked = social.OutgoingRequests(), strangers = social.RecommendedFriends();
  Shorten(asking, mostIncoming);
  Shorten(asked, mostOutgoing);
  ShowPeople(incoming, *incomingLayout, *incomingPanel, asking);
  ShowPeople(outgoing, *outgoingLayout, *outgoingPanel, asked);
  ShowPeople(recommended, *recommendedLayout, *recommendedPanel, strangers);
  // The lists are cut by now, but the limits are above zero, so a list is empty here only if it
  // was empty before.
  emptyPanel->SetActive(asking.empty() && asked.empty() && strangers.empty());
  facebookPanel->SetActive(!Localization::IsChinaDevice && !social.IsLoggedIn(Socials::Facebook));
}

// Whoever has been accepted or asked just now keeps his place, with a word about it.
void SearchTab::OnFriendStatusChanged(const Friend& contact, FriendStatus status) {
  bool hasLeft = status == FriendStatus::OutgoingRequestCancelled || status == FriendStatus::DeclinedTo || status == FriendStatus::Removed;
  // A friend found among the outgoing rows has accepted the player's request, so his row must go.
  // If the player accepts 2004 from the incoming rows, 2004 isn't in outgoing and nothing is
  // rebuilt.
  bool hasAgreed = status == FriendStatus::Friend && IsListed(*outgoing, contact);
  if (hasLeft || hasAgreed || status == FriendStatus::RequestedFrom) Refresh();
}

void FacebookLoginButton::OnCreate() {
  Object().Find<Button>()->OnClick.On(this, [this] {
    SocialController::Current()->LogInAndResolve(Socials::Facebook);
    // The event comes only with the outcome, so the spinner has to be started here.
    UpdateStatus();
  });
}

void FacebookLoginButton::OnEnable() {
  // The state may have changed while the button was disabled and heard nothing.
  UpdateStatus();
  logins = SocialController::Current()->OnLoggedIn.On(this, [this](Socials network, bool) {
    // The outcome doesn't matter here: a failed login has to stop the spinner as well.
    if (network == Socials::Facebook) UpdateStatus();
  });
}

void FacebookLoginButton::UpdateStatus() {
  auto& social = *SocialController::Current();
  bool isWaiting = social.GetSocialStatus(Socials::Facebook) == SocialStatus::LoggingIn || social.HaveConflict(Socials::Facebook);
  Object().Find<WaitingSpinner>()->SetWaiting(isWaiting);
}

void SearchTab::OpenCommunity() { ISocial::OpenCommunity(); }

// Null before the first Refresh and when nobody is recommended.
RecommendedFriendElement* SearchTab::GetFirstRecommendedFriend() const {
  return recommended && recommended->Count() > 0 ? &(*recommended)[0] : nullptr;
}

void SearchTab::ScrollToElement(SceneObject& element) {
  Layout::RebuildNow(*scroll->Content());
  ScrollRectExt::ImmediateScrollTo(*scroll, RectTransform::Of(element));
}
