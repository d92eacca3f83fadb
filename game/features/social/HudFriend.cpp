/*
 * Fills the HUD of a visited city and keeps it in step with the friendship and the hearts left for
 * helping. Init takes the visited contact from FriendVisits once, fills in what stays the same
 * during the visit, and subscribes to what can change. Those changes of status, hearts and profile
 * all lead to UpdateView, which works from the contact's present state and ends by choosing the
 * button to the next friend. Without a contact Init hides the top panel and returns before its own
 * subscriptions, so methods that can still be called have to bear a null contact.
 */
#include "game/features/social/HudFriend.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/city/entities/Entity.h"
#include "game/city/hud/DefHud.h"
#include "game/city/hud/MaterialElement.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/LocationsController.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendDialog.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/SocialWindow.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Player.h"
#include "game/ui/PlainText.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/TooltipPanel.h"
#include "game/ui/WindowManager.h"

void HUDFriend::Init() {
  HudBase::Init();
  auto& visits = *FriendVisits::Current();
  contact = visits.Visited();
  // Hidden before the check for a contact, so that a city without one offers no way on. With a
  // contact, UpdateView decides again.
  for (auto& next : {nextFriend, nextBestFriend}) next->Object().SetActive(false);
  greetingButton->SetActive(false);
  if (!contact) return TopPanel->Object().SetActive(false);
  Json::Object values;
  values["name"] = Localization::Typed(contact->Name());
  SetPlainText(*cityNameField, contact->CityName);
  friendName->SetText(Localization::LocEx("#FRIEND_HOME_OF", values));
  friendName->Object().SetActive(!contact->PersonalName.empty());
  levelField->SetText(std::to_string(contact->Level));
  avatar->SetAvatar(contact->Avatar);
  avatarButton->OnClick.On(this, &HUDFriend::OpenGreetingPanel);
  recommendedFriendPanel->Init(*contact);
  UpdateView();
  OpenGreetingPanel();

  // The handlers ignore what the events carry: UpdateView reads everything from the contact, so it
  // can be called at any time and more than once.
  contact->OnStatusChanged.On(this, [this](FriendStatus, FriendStatus) { UpdateView(); });
  visits.OnHelpEnergyUsed.On(this, &HUDFriend::OnHelpEnergyUsed);
  visits.OnFriendCanAcceptHelpChanged.On(this, [this](bool) { UpdateView(); });
  visits.OnFriendProfileLoaded.On(this, [this](const Ref<Friend>&) { UpdateView(); });
  // Help brings levels, and a level opens maps. His own HUD tells of them when he is back.
  Player::Locations().OnLocationStateChanged.On(this, [](const Ref<LocationLockModel>& location) {
    if (location->State() == LocationState::CanBeVisited)
      Player::Vars().SaveVar(HudBehaviour::MAP_WINDOW_BUTTON_EXCLAMATION_VAR, Json(true));
  });
}

void HUDFriend::OpenGreetingPanel() {
  const std::string& greeting = FriendVisits::Current()->Greeting();
  // With nothing to say, the button stays hidden as Init left it.
  if (greeting.empty()) return;
  // Button and panel take turns: the button is away while the panel is open and returns only when
  // the panel is destroyed.
  greetingButton->SetActive(false);
  auto* panel = ResourcesManager::Instance()->InstantiateTemplate<TooltipPanel>(GREETING_MESSAGE_TEMPLATE_PATH, &TopPanel->Object());
  panel->Init({avatarButton.Get()});
  SetPlainText(*panel->Object().FindInChildren<Label>(), greeting);
  panel->OnDestroyed.On(this, [this] { greetingButton->SetActive(true); });
}

// Reads the contact unchecked. UpdateView, its caller, has returned by then if there is none.
bool HUDFriend::IsPlayerCanHelpAndFriendCanAccept() const {
  return contact->CanBeHelped() && FriendVisits::Current()->FriendCanAcceptHelp();
}

void HUDFriend::UpdateView() {
  if (!contact) return;
  // A friend is done with as soon as either side is: he can't be helped, or he can't accept.
  // Somebody who isn't a friend is never done, so he gets neither the golden home nor a next
  // friend.
  bool isFriend = contact->Status() == FriendStatus::Friend, isDone = isFriend && !IsPlayerCanHelpAndFriendCanAccept();
  recommendedFriendPanel->Object().SetActive(!isFriend);
  if (!isFriend) recommendedFriendPanel->UpdateView();
  removeButton->SetActive(contact->CanRemove());

  energyPanel->Object().SetActive(isFriend && contact->IsActive() && contact->HelpEnergyLeft > 0);
  // The exchange stores the new number and hands back the old one, so only the difference is
  // drawn. From 0 to 5 hearts gives 5 and adds five; from 5 to 4 gives -1 and removes one.
  int change = contact->HelpEnergyLeft - std::exchange(heartsShown, contact->HelpEnergyLeft);
  if (change > 0) energyPanel->Add(change);
  else energyPanel->Remove(-change);
  energyDone->SetActive(isFriend && contact->HelpEnergyLeft <= 0);
  goldenHome->SetActive(isDone);
  ShowNextFriend(isDone);
}

void HUDFriend::ShowNextFriend(bool isShown) {
  auto& visits = *FriendVisits::Current();
  // The choice is made even if nothing will be shown; isShown only decides whether it is used.
  // Without a next friend isBest is false too, and both buttons go off.
  visits.SelectNextFriend();
  Friend* next = isShown ? visits.NextFriend() : nullptr;
  bool isBest = next && next->IsRecentActive();
  nextFriend->Object().SetActive(next && !isBest);
  nextBestFriend->Object().SetActive(isBest);
  if (next) (isBest ? nextBestFriend : nextFriend)->Reuse(*next);
}

// A heart leaves the row and falls onto the house.
void HUDFriend::OnHelpEnergyUsed(const Ref<Entity>& helped) {
  // The heart's position is read before UpdateView takes hearts from the row. If there is no
  // building or no heart, only the flight is left out; the numbers are still brought up to date.
  SceneObject* heart = energyPanel->GetNext();
  if (helped && heart) MaterialElement::Create(0, "Sprite/Icons/item_heart", Vector2(heart->transform.Position()), *helped, true);
  UpdateView();
}

void HUDFriend::RemoveFriend() {
  if (contact) FriendDialog::OpenRemoveFriendDialog(*contact);
}

void HUDFriend::OpenMap() {
  bool isFriends = true;
  Windows().AddWindowToQueue(HudBehaviour::MAP_WINDOW, isFriends);
}

void HUDFriend::ShowMailTooltip(std::function<void()> openMail) {
  // A message that comes while the HUD is off, or while the social window is open or queued, is
  // dropped here and not kept for later.
  if (!IsOn() || Windows().IsWindowInQueueOrOpen(SocialWindow::TEMPLATE_PATH)) return;
  mailTooltipMessageController->Show({.Key = "#NEW_MESSAGE", .Callback = std::move(openMail), .VibrationEnabled = true});
}

void HUDFriend::OnHomeClick() { FriendProfileController::Instance()->LeaveFriendCity(); }

static const AtStart components([] {
  ComponentClass::Register<HUDFriend>("HUDFriend")
      .Operation("GoHome", &HUDFriend::OnHomeClick)
      .Operation("OpenSocials", &HUDFriend::OpenSocials)
      .Operation("OpenMap", &HUDFriend::OpenMap)
      .Operation("RemoveFriend", &HUDFriend::RemoveFriend);
  ComponentClass::Register<RecommendedFriendPanel>("RecommendedFriendPanel");
  ComponentClass::Register<NextFriendElement>("NextFriendElement").Operation("Go", &NextFriendElement::Visit);
});
