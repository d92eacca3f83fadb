#include "game/features/social/HudFriend.h"

#include "game/base/AtStart.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendVisits.h"
#include "game/ui/RegisterWindow.h"

void HUDFriend::Init() {
  HudBase::Init();
  auto& visits = *FriendVisits::Current();
  contact = visits.Visited();
  nextFriend->Object().SetActive(false);
  greetingPanel->SetActive(contact && !visits.Greeting().empty());
  greetingText->SetText(visits.Greeting());
  if (!contact) return;
  Json::Object values;
  values["name"] = Localization::Typed(contact->Name());
  cityNameField->SetText(contact->CityName);
  friendName->SetText(Localization::LocEx("#FRIEND_HOME_OF", values));
  levelField->SetText(std::to_string(contact->Level));
  avatar->SetAvatar(contact->Avatar);
  contact->OnStatusChanged.On(this, [this](FriendStatus, FriendStatus) { UpdateView(); });
  visits.OnHelpEnergyUsed.On(this, [this](const Ref<Entity>&) { UpdateView(); });
  visits.OnFriendCanAcceptHelpChanged.On(this, [this](bool) { UpdateView(); });
  visits.OnFriendProfileLoaded.On(this, [this](const Ref<Friend>&) { UpdateView(); });
  UpdateView();
}

bool HUDFriend::IsPlayerCanHelpAndFriendCanAccept() const { return contact->CanBeHelped() && FriendVisits::Current()->FriendCanAcceptHelp(); }

void HUDFriend::UpdateView() {
  if (!contact) return;
  bool isFriend = contact->Status() == FriendStatus::Friend, isDone = isFriend && !IsPlayerCanHelpAndFriendCanAccept();
  energyPanel->Object().SetActive(isFriend && contact->HelpEnergyLeft > 0);
  int change = contact->HelpEnergyLeft - std::exchange(heartsShown, contact->HelpEnergyLeft);
  if (change > 0) energyPanel->Add(change);
  else energyPanel->Remove(-change);
  energyDone->SetActive(isFriend && contact->HelpEnergyLeft <= 0);
  goldenHome->SetActive(isDone);

  auto& visits = *FriendVisits::Current();
  visits.SelectNextFriend();
  Friend* next = isDone ? visits.NextFriend() : nullptr;
  nextFriend->Object().SetActive(next);
  if (next) nextFriend->Reuse(*next);
}

void HUDFriend::OnHomeClick() { FriendVisits::Current()->LeaveFriendCity(); }
void HUDFriend::ToggleGreeting() { greetingPanel->SetActive(!greetingPanel->IsActive() && !FriendVisits::Current()->Greeting().empty()); }

static const AtStart components([] {
  ComponentClass::Register<HUDFriend>("HUDFriend")
      .Operation("GoHome", &HUDFriend::OnHomeClick)
      .Operation("OpenSocials", &HUDFriend::OpenSocials)
      .Operation("ToggleGreeting", &HUDFriend::ToggleGreeting);
  ComponentClass::Register<NextFriendElement>("NextFriendElement").Operation("Go", &NextFriendElement::Visit);
});
