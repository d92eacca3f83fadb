/*
 * Lets the player pick friends and ask them for an item or invite them to a party. ReadFriends
 * works out who can be asked, Refresh draws that list with its hints and side panels, and
 * UpdateSendButton follows the selection. Ticks, the filter and changes in the social data all
 * lead back to these three, and Send hands the chosen ids to RequestsManager. The end of the file
 * hooks the window into profile loading, the guide and the window registry.
 */
#include "game/features/social/RequestHelpWindow.h"

#include "game/base/AtStart.h"
#include "game/base/Pref.h"
#include "game/city/placement/Guide.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/social/RequestsManager.h"
#include "game/features/social/SocialController.h"
#include "game/profile/IHelpRequests.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileLoad.h"
#include "game/rules/records/DbEvents.h"
#include "game/ui/IconsManager.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/WindowManager.h"

namespace {

// 1 hides sleeping friends and is the default. The choice belongs to the preferences, not to one
// window, so the next window opens with it.
Pref<int> onlyActive("REQUEST_WINDOW_SHOW_ONLY_ACTIVE_FRIENDS", 1);

}  // namespace

// The listener is set once for the life of the row and looks up onChosen at each click. Reuse can
// therefore swap the callback without adding a second listener.
void FriendElementToggle::OnCreate() {
  Box().OnValueChanged.On(this, [this](bool isOn) { onChosen(isOn); });
}

void FriendElementToggle::Reuse(Friend& shown, bool isChosen, Callback<bool> onChoice) {
  onChosen = std::move(onChoice);
  BaseFriendElement::Reuse(shown);
  // With an event, filling the row would look like a click and call onChoice.
  Box().SetWithoutEvent(isChosen);
  sleepingIcon->SetActive(!shown.IsActive());
}

void RequestHelpWindow::Init(Data given) {
  data = given;
  BaseWindow::Init();
  // The largest int stands for no limit: 3 of 5 reads "3/5", but 3 with that value reads just "3".
  bool isLimited = data.Value < std::numeric_limits<int>::max();
  counter->SetText(isLimited ? fmt::format("{}/{}", data.Count, data.Value) : std::to_string(data.Count));
  IconsManager::SetItemIconToImage(icon.Get(), data.ItemId);
  onlyActiveToggle->SetWithoutEvent(onlyActive.Get() == 1);
  ReadFriends();
  // At the start everybody who can be asked is ticked. Later reads only take names out of the
  // selection, so a friend who turns up while the window is open comes unticked.
  selectedFriends = selectableFriends;
  // Refresh uses rows without a check, so the list must exist before the first call.
  rows.emplace(*friendsLayout);
  allToggle->OnValueChanged.On(this, &RequestHelpWindow::ChooseAll);
  onlyActiveToggle->OnValueChanged.On(this, &RequestHelpWindow::ShowActiveOnly);
  auto update = [this] {
    ReadFriends();
    Refresh();
  };
  auto& social = *SocialController::Current();
  social.OnFriendStatusChanged.On(this, [update](const Ref<Friend>&, FriendStatus, FriendStatus status) {
    using enum FriendStatus;
    bool isStillShown = status == AcceptPending || status == SendRequestPending || status == RequestedTo;  // with a word about it
    if (!isStillShown) update();
  });
  social.OnLoggedIn.On(this, [update](Socials, bool) { update(); });
  Refresh();
}

// Friends already asked stay out until RequestsManager forgets them in BeginDay, so nobody is
// offered twice in between.
bool RequestHelpWindow::CanBeAsked(const Friend& contact) const {
  bool isAwake = onlyActive.Get() != 1 || contact.IsActive();
  return isAwake && (data.WithBot || !contact.IsBot()) && !RequestsManager::Current()->IsAsked(contact.PlayerId);
}

void RequestHelpWindow::ReadFriends() {
  selectableFriends.clear();
  for (auto* contact : Sorted(SocialController::Current()->WithStatus(FriendStatus::Friend))) {
    if (CanBeAsked(*contact)) selectableFriends.push_back(contact);
  }
  // Keeps the selection within the selectable friends. Turning the filter on thus unticks sleeping
  // friends, and turning it off brings them back unticked.
  std::erase_if(selectedFriends, [this](auto& contact) { return !std::ranges::count(selectableFriends, contact); });
}

void RequestHelpWindow::Refresh() {
  bool isAnybodyThere = !selectableFriends.empty();
  Json::Object values;
  values["item"] = Localization::GetItem(data.ItemId);
  auto* party = DataBaseController::Instance().GetEventDataById(data.EventId);
  if (!isAnybodyThere) hint->SetText(Localization::Loc(data.IsItem ? "#MOBILE_ALL_REQUESTS_SEND" : "#MOBILE_ALL_FRIENDS_INVITED"));
  else if (data.IsItem) hint->SetText(Localization::LocEx("#FRIEND_ITEM_ASK_DESC", values));
  else hint->SetText(party ? Localization::Loc("#WALL_" + party->localizationId + "_DESC") : "");

  // With the filter on, the toggles stay even over an empty list, or the player could not switch
  // it off to find his sleeping friends.
  toggles->SetActive(isAnybodyThere || onlyActive.Get() == 1);
  allToggle->Object().SetActive(isAnybodyThere);
  friendsLayout->SetActive(isAnybodyThere);
  ShowOthers(isAnybodyThere);
  // The row's callback holds its own reference to the contact, so a later click still means the
  // friend the row was filled with.
  rows->SetData(selectableFriends, [this](FriendElementToggle& row, const Ref<Friend>& contact) {
    bool isChosen = std::ranges::count(selectedFriends, contact) > 0;
    row.Reuse(*contact, isChosen, {this, [this, contact](bool isNowChosen) { Choose(contact, isNowChosen); }});
  });
  UpdateSendButton();
}

// Who asks the player may soon be asked by him. With nobody left he finds new friends here.
void RequestHelpWindow::ShowOthers(bool isAnybodyLeft) {
  auto& social = *SocialController::Current();
  auto asking = Sorted(social.IncomingRequests());
  ShowPeople(incoming, *incomingLayout, *incomingPanel, asking);
  // Strangers are suggested as a last resort: nobody can be asked and nobody is asking. Otherwise
  // the list is handed an empty vector.
  bool needsStrangers = !isAnybodyLeft && asking.empty();
  ShowPeople(recommended, *recommendedLayout, *recommendedPanel, needsStrangers ? social.RecommendedFriends() : std::vector<Friend*>());
  bool isLoggedIn = social.IsLoggedIn(Socials::Facebook);
  // The panel goes away once there are friends to ask and Facebook is connected. Connected but
  // with nobody left, it stays, without the Facebook button.
  elsewherePanel->SetActive(!Localization::IsChinaDevice && !(isAnybodyLeft && isLoggedIn));
  facebookButton->SetActive(!isLoggedIn);
}

void RequestHelpWindow::UpdateSendButton() {
  // Comparing sizes is enough, because the selection is always a part of the selectable list. An
  // event here would call ChooseAll and, after one friend is unticked, clear all the others.
  allToggle->SetWithoutEvent(!selectableFriends.empty() && selectedFriends.size() == selectableFriends.size());
  sendButton->Object().SetActive(!selectableFriends.empty());
  sendButton->SetInteractable(!selectedFriends.empty());
  sendText->SetText(fmt::format("{} ({})", Localization::Loc(data.IsItem ? "#ASK_FRIENDS" : "#INVITE"), selectedFriends.size()));
}

// Erasing first keeps a contact from standing in the list twice, which would spoil the count on
// the button and the comparison of sizes.
void RequestHelpWindow::Choose(const Ref<Friend>& contact, bool isChosen) {
  std::erase(selectedFriends, contact);
  if (isChosen) selectedFriends.push_back(contact);
  UpdateSendButton();
}

// The rows themselves must show the new ticks, so this needs the whole Refresh, where Choose gets
// by with the button.
void RequestHelpWindow::ChooseAll(bool all) {
  selectedFriends = all ? selectableFriends : std::vector<Ref<Friend>>();
  Refresh();
}

void RequestHelpWindow::ShowActiveOnly(bool only) {
  onlyActive.Set(only);
  Preferences::Save();
  // The preference must be set before this, since CanBeAsked reads it from there.
  ReadFriends();
  Refresh();
}

// Empty references are left out, and with no ids left nothing is sent; the window closes either
// way. The id is that of the item or of the party, and IsItem tells the server which.
void RequestHelpWindow::Send() {
  std::vector<int> ids;
  for (auto& contact : selectedFriends) {
    if (contact) ids.push_back(contact->PlayerId);
  }
  if (!ids.empty()) RequestsManager::Current()->SendRequests(ids, data.IsItem ? data.ItemId : data.EventId, data.IsItem);
  Close();
}

void RequestHelpWindow::OpenCommunity() { ISocial::OpenCommunity(); }

namespace {

// For whoever lacks an item.
class HelpRequests : public IHelpRequests {
 public:
  HelpRequests() { current = this; }

  // Opens the window for an item, with the other fields at their defaults: bots may be asked, and
  // there is no party. The count shows what is held now against the whole amount wanted, such as
  // 2/6, not the 4 lacking.
  void Ask(int itemId, int wanted) override {
    int held = Player::Held().GetItemCount(itemId);
    Windows().Open<RequestHelpWindow>({.ItemId = itemId, .Count = held, .Value = wanted});
  }
};

}  // namespace

// Both are made in one step, as the window that HelpRequests opens relies on
// RequestsManager::Current().
static const StepOf<ProfileLoad> load("friends' requests", [](ProfileLoad& load) {
  load.Make<RequestsManager>();
  load.Make<HelpRequests>();
});

// Gives nothing for other topics or before a profile has set current. The id and the count are
// copied, so the returned function does not depend on the request living on.
static const Guide asking([](const HelpRequest& request) -> std::function<void()> {
  if (request.topic != HelpTopic::AskFriends || !IHelpRequests::current) return nullptr;
  return [id = request.id, wanted = request.resource.count] { IHelpRequests::current->Ask(id, wanted); };
});

// Send and OpenCommunity are bound under these strings, so changing one breaks whatever refers to
// the old name.
static const AtStart components([] {
  ComponentClass::Register<FriendElementToggle>("FriendElementToggle");
  RegisterWindow<RequestHelpWindow>("RequestHelpWindow")
      .Operation("Send", &RequestHelpWindow::Send)
      .Operation("OpenCommunity", &RequestHelpWindow::OpenCommunity);
});
