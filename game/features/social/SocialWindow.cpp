/*
 * Runs the social window: its pages behind toggles, the counters on them, tutorial steps that
 * point into it, and the button on the HUD that tells whether it is worth opening. Pages are
 * switched through Show, which pairs each OnOpen with an OnClose and takes the panel's active
 * state as the record of which came last. Numbers come from SocialCounter, where sources register
 * themselves during static initialization and are asked afresh at each update. At the end the
 * windows and components are registered under their names.
 */
#include "game/features/social/SocialWindow.h"

#include "game/assets/AudioController.h"
#include "game/base/AtStart.h"
#include "game/features/social/FriendDialog.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/MakeFriendsWindow.h"
#include "game/features/social/SocialController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/ITutorials.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

// Several sources may count for one page and are added up: 2 and 3 give 5. A page without a source
// gives 0.
int SocialCounter::Of(SocialWindowTab tab) {
  int count = 0;
  for (auto& entry : All()) {
    if (entry.tab == tab) count += entry.count();
  }
  return count;
}

// Counters register from static constructors, and their order across source files isn't fixed. A
// static inside the function exists from the first call on, whichever counter comes first.
std::vector<SocialCounter::Entry>& SocialCounter::All() {
  static std::vector<Entry> all;
  return all;
}

// Only the function is stored at this point. The controller is asked when somebody counts, so it
// needn't exist yet during static initialization.
static const SocialCounter requests(SocialWindowTab::Search, [] { return int(SocialController::Current()->IncomingRequests().size()); });

// Who waits comes first.
SocialWindowTab SocialWindow::GetDefaultTab() {
  // Requests go before mail: with 1 request and 4 messages the window opens on Search, with
  // messages alone on Mail, and with neither on Friends.
  for (auto tab : {SocialWindowTab::Search, SocialWindowTab::Mail}) {
    if (SocialCounter::Of(tab) > 0) return tab;
  }
  return SocialWindowTab::Friends;
}

void SocialWindow::Init(SocialWindowTab tab) {
  BaseWindow::Init();
  if (!Player::Vars().GetVar(FIRST_OPEN, false)) {
    // Saved with the player's variables, so the event is raised at his first opening and not at
    // later ones.
    Player::Vars().SaveVar(FIRST_OPEN, Json(true));
    Player::Events().SocialWindowFirstOpen();
  }
  // Panels may be active as the window is loaded. They are switched off directly, without OnClose,
  // since none has been opened; left active, Show would take one for open already and skip its
  // OnOpen.
  for (auto& page : pages) page.panel->Object().SetActive(false);
  // Comes before the toggles are listened to, so that opening the window doesn't play the sound of
  // switching pages.
  OpenTab(tab == SocialWindowTab::Default ? GetDefaultTab() : tab);
  for (auto& page : pages) {
    // The handler keeps the tab's value and looks the page up again, instead of holding on to the
    // loop's reference.
    page.toggle->OnValueChanged.On(this, [this, tab = page.tab](bool isOn) {
      if (isOn) AudioController::TryPlaySound(AudioClipType::QuestListSwitchQuest);
      Show(*PageOf(tab), isOn);
    });
  }
  UpdateCounters();
  auto& social = *SocialController::Current();
  social.OnIncomingRequestsChanged.On(this, &SocialWindow::UpdateCounters);
  social.OnFriendStatusChanged.On(this, [this](const Ref<Friend>&, FriendStatus, FriendStatus) { UpdateCounters(); });
  SocialCounter::OnChanged.On(this, &SocialWindow::UpdateCounters);
  FriendVisits::Current()->OnLoadingStarted.On(this, [this] { Close(); });
}

// Null when the window has no page for this tab, which OpenTab relies on.
SocialWindow::Page* SocialWindow::PageOf(SocialWindowTab tab) {
  auto found = std::ranges::find(pages, tab, &Page::tab);
  return found == pages.end() ? nullptr : &*found;
}

void SocialWindow::OpenTab(SocialWindowTab tab) {
  auto* page = PageOf(tab);
  // Falls back to the first page, so the window needs at least one.
  if (!page) page = &pages.front();  // this one isn't there yet
  // A toggle that is on already has no change to tell of, so its page is shown directly.
  if (page->toggle->IsToggledOn() && !page->panel->Object().IsActive()) return Show(*page, true);
  page->toggle->SetToggledOn(true);
  // Once Init has subscribed, the toggle's event has shown the page by now and this is skipped;
  // during Init the page is still inactive and is shown here.
  if (!page->panel->Object().IsActive()) Show(*page, true);  // nobody listens while the window opens
}

void SocialWindow::Show(Page& page, bool isOn) {
  // Without this check a repeated call would run OnOpen twice, and the tab would subscribe and
  // build its lists again.
  if (page.panel->Object().IsActive() == isOn) return;
  page.panel->Object().SetActive(isOn);
  if (isOn) page.panel->OnOpen(*this);
  else page.panel->OnClose();
}

void SocialWindow::UpdateCounters() {
  for (auto& page : pages) {
    // The badge is optional, but a page that has one needs its count label too, as the text is set
    // without asking.
    if (!page.badge) continue;
    int count = SocialCounter::Of(page.tab);
    page.badge->SetActive(count > 0);
    page.count->SetText(std::to_string(count));
  }
}

// Only the open page is told. The others had their OnClose when Show hid them, or were never
// opened.
void SocialWindow::OnClose() {
  for (auto& page : pages) {
    if (page.panel->Object().IsActive()) page.panel->OnClose();
  }
}

void SocialWindow::SetTutorial(IWindowStep& step, int, TutorialStepInfo info) {
  auto& social = *SocialController::Current();
  if (info == TutorialStepInfo::helpFriendWithEnergy || info == TutorialStepInfo::botCity) {
    // The page is opened first, because its rows, which the tutorial is to point at, are built in
    // OnOpen.
    OpenTab(SocialWindowTab::Friends);
    auto* contact = info == TutorialStepInfo::botCity ? social.Bot() : social.GetHelpableFriend();
    auto* friends = dynamic_cast<FriendsTab*>(PageOf(SocialWindowTab::Friends)->panel.Get());
    // No contact, or one without an active row, ends in null, and FinishOn then ends the tutorial
    // rather than leave the player waiting for an arrow.
    return FinishOn(step, contact ? friends->ScrollToFriend(*contact) : nullptr);
  }
  // Other kinds of step have nothing to point at in this window, so the tutorial ends at once.
  if (info != TutorialStepInfo::showFirstRecommendedFriend) return step.EndCurrentTutorial();
  OpenTab(SocialWindowTab::Search);
  auto* search = dynamic_cast<SearchTab*>(PageOf(SocialWindowTab::Search)->panel.Get());
  auto* first = search->GetFirstRecommendedFriend();
  if (first) search->ScrollToElement(first->Object());
  FinishOn(step, first ? &first->MakeFriendsButton() : nullptr);
}

void SocialWindow::FinishOn(IWindowStep& step, SceneObject* element) {
  if (!element) return step.EndCurrentTutorial();
  // The handler holds the step by reference, so its subscription is bound to the step's own life
  // and not to the window's.
  if (auto* button = element->Find<Button>()) button->OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.PointAt(*element, -90);  // its face and name are above
}

void SocialButton::OnStart() {
  auto social = SocialController::Current();
  // Without a controller there is nothing to listen to, and Refresh would reach through a null
  // pointer.
  if (!social) return;
  // Both badges hang on several things: requests and other counters move the number, while friends
  // and used energy decide whether anybody can be helped. Each of these events therefore leads to
  // a full Refresh.
  social->OnIncomingRequestsChanged.On(this, &SocialButton::Refresh);
  social->OnFriendsCountChange.On(this, [this](int) { Refresh(); });
  social->OnFriendStatusChanged.On(this, [this](const Ref<Friend>&, FriendStatus, FriendStatus) { Refresh(); });
  FriendVisits::Current()->OnHelpEnergyUsed.On(this, [this](const Ref<Entity>&) { Refresh(); });
  SocialCounter::OnChanged.On(this, &SocialButton::Refresh);
  Refresh();
}

void SocialButton::Refresh() {
  // Adds up the pages where somebody can wait: 2 requests and 1 message show 3.
  int waiting = SocialCounter::Of(SocialWindowTab::Search) + SocialCounter::Of(SocialWindowTab::Mail);
  energyBadge->SetActive(SocialController::Current()->CanHelpAnyFriend());
  newsBadge->SetActive(waiting > 0);
  // The label is optional; without it the badge alone tells of news.
  if (newsCount) newsCount->SetText(std::to_string(waiting));
}

// Classes and operations are tied to plain text here, which the compiler doesn't compare with its
// users. Whoever changes a name has to change it wherever it is referred to as well.
static const AtStart components([] {
  RegisterWindow<SocialWindow>("SocialWindow");
  RegisterWindow<MakeFriendsWindow>("MakeFriendsWindow")
      .Operation("Visit", &MakeFriendsWindow::Visit)
      .Operation("MakeFriends", &MakeFriendsWindow::OnMakeFriends);
  RegisterWindow<FriendDialog>("FriendDialog").Operation("Yes", &FriendDialog::Yes);
  ComponentClass::Register<SocialButton>("SocialButton");
  // A page of the window refers to its panel as a SocialTab, hence Extends on this tab and on
  // SearchTab.
  ComponentClass::Register<FriendsTab>("FriendsTab")
      .Extends<SocialTab>()
      .Operation("CallAll", &FriendsTab::CallAll)
      .Operation("FindFriends", &FriendsTab::FindFriends);
  ComponentClass::Register<FacebookLoginButton>("FacebookLoginButton");
  ComponentClass::Register<SearchTab>("SearchTab").Extends<SocialTab>().Operation("OpenCommunity", &SearchTab::OpenCommunity);
  ComponentClass::Register<ActiveFriendElement>("ActiveFriendElement")
      .Operation("Visit", &ActiveFriendElement::Visit)
      .Operation("Remove", &ActiveFriendElement::Remove);
  ComponentClass::Register<InactiveFriendElement>("InactiveFriendElement")
      .Operation("Call", &InactiveFriendElement::Call)
      .Operation("Remove", &InactiveFriendElement::Remove);
  ComponentClass::Register<RecommendedFriendElement>("RecommendedFriendElement")
      .Operation("Visit", &RecommendedFriendElement::Visit)
      .Operation("MakeFriends", &RecommendedFriendElement::MakeFriends);
  ComponentClass::Register<OutgoingFriendRequestElement>("OutgoingFriendRequestElement")
      .Operation("Visit", &OutgoingFriendRequestElement::Visit)
      .Operation("Cancel", &OutgoingFriendRequestElement::Cancel);
  ComponentClass::Register<IncomingFriendRequestElement>("IncomingFriendRequestElement")
      .Operation("Visit", &IncomingFriendRequestElement::Visit)
      .Operation("Accept", &IncomingFriendRequestElement::Accept)
      .Operation("Decline", &IncomingFriendRequestElement::Decline);
});
