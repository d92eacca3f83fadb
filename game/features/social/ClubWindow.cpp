/*
 * Shows a party house before and during its party, and carries out what the player asks for there.
 * Init fills in what stays the same and subscribes to the club; Refresh redraws the rest and
 * closes the window once the club neither waits nor runs a party. Paid actions go through
 * ClubPayments with callbacks that first check whether the club or the party still exists, since
 * either may be gone by then. These callbacks change the club or the party and leave the drawing
 * to the events that this raises.
 */
#include "game/features/social/ClubWindow.h"

#include "engine/input/EventSystem.h"
#include "game/assets/AudioController.h"
#include "game/base/AtStart.h"
#include "game/city/entities/ClubPayments.h"
#include "game/city/entities/SkinsController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/LocalizationComponent.h"
#include "game/config/SpeedUpCostDB.h"
#include "game/config/TimeFormatter.h"
#include "game/features/social/Club.h"
#include "game/features/social/RequestHelpWindow.h"
#include "game/features/social/RequestsManager.h"
#include "game/features/social/SocialController.h"
#include "game/features/social/SocialWindow.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbEvents.h"
#include "game/ui/IconsManager.h"
#include "game/ui/PlainText.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/WindowManager.h"

namespace {

// Joins the record's localization id and an ending into a key: an id "X" with "_PARTY_CAPTION"
// asks for "#X_PARTY_CAPTION".
std::string TextOf(const DbEventItem& party, const std::string& what) { return Localization::Loc("#" + party.localizationId + what); }

// None once it is over, or while a friend helps.
std::optional<int> SpeedUpPrice(const Ref<EventState>& party) {
  if (!party || !party->Timer() || party->IsPaused()) return {};
  return DataBaseController::Instance().speedUpCostDB->GetSpeedUpCost(party->Timer()->TimeLeft(), SpeedUpCostType::events);
}

// What each guest brings.
Resource BonusOf(const DbEventItem& party) {
  // A record without a bonus gives a default Resource, so callers needn't test the pointers
  // themselves.
  return party.bonus && party.bonus->resource ? Resource::Create(*party.bonus->resource) : Resource();
}

AudioClipType SoundOf(int buildingId) {
  using enum AudioClipType;
  switch (buildingId) {
    case EntityID::TENNIS_COURT_ID: return TennisPlaygroundOpen;
    case EntityID::CLUB_ID:
    case EntityID::CLUB_UPGRADE_ONE_ID:
    case EntityID::CLUB_UPGRADE_TWO_ID: return ClubOpen;
    case EntityID::CONCERT_HALL_ID: return ConcertHallOpen;
    case EntityID::VOLLEYBALL_COURT_ID: return VolleyballCourtOpen;
    case EntityID::LOVE_REALITY_SHOW_ID: return LoveShowOpen;
    case EntityID::WEDDING_PALACE: return WeddingPalaceOpen;
    case EntityID::FILM_SET_ID: return FilmSetOpen;
    case EntityID::STADIUM_ID: return StadiumOpen;
    case EntityID::WATERPARK: return WaterParkOpen;
    default: return GenericClick;
  }
}

}  // namespace

// The place is the index in the member list, 0 for the player, and chooses the job text: place 2
// asks for the key that ends in "_JOB_2". Somebody who is neither the player nor a known contact
// gets an empty name, and his avatar isn't set.
void EventPanelBehaviour::Init(int playerId, const DbEventItem& party, int place) {
  auto& player = *ProfileController::Instance();
  auto* contact = SocialController::Current()->GetFriendById(playerId);
  bool isPlayer = playerId == player.PlayerId();
  if (isPlayer) avatar->SetAvatar(player.Avatar());
  else if (contact) avatar->SetAvatar(contact->Avatar);
  SetPlainText(*nameField, isPlayer ? Localization::Loc("#ME") : contact ? contact->Name() : "");
  jobField->SetText(TextOf(party, fmt::format("_JOB_{}", place)));
  avatarButton->SetInteractable(isPlayer && !SocialController::Current()->IsLoggedIn(Socials::Facebook));
  avatarButton->OnClick.SetListener(this,
                                    [] { SocialController::Current()->LogInAndResolve(Socials::Facebook); });  // and show his own face
}

void ClubWindow::Init(Data building) {
  club = dynamic_cast<ClubEntity*>(building.Get());
  BaseWindow::Init();
  // From here on the club and its party record are taken for granted, so anything else must leave
  // before the first field is filled.
  if (!club || !club->Party()) return Close();
  auto& record = *club->Party();
  title->SetText(TextOf(record, "_PARTY_CAPTION"));
  for (auto& image : {item, guestBonusIcon}) IconsManager::SetResourceToIcon(image.Get(), BonusOf(record));
  guestBonus->SetText(fmt::format("+{}", BonusOf(record).count));
  if (!record.uiMobileBackground.empty()) {
    IconsManager::SetIconToImage(background.Get(), "Sprite/Windows/EventWindow/Backgrounds/" + record.uiMobileBackground, false);
  }
  if (record.paymentMethod && record.paymentMethod->resource) startPrice->SetPrice(Resource::Create(*record.paymentMethod->resource));
  skinButton->SetActive(SkinsController::Current()->CanReskin(*club));
  members.emplace(*membersLayout);
  // This covers a party that is already on. One that begins while the window is open gets the same
  // sound from StartEvent.
  if (club->Running()) OpenSound = SoundOf(club->Data->id);
  // Both the start and the end of a party replace the club's state, and that is how the window
  // learns of them.
  club->OnEntityStateChanged.On(this, [this](const Ref<EntityState>&) { Refresh(); });
  SocialCounter::OnChanged.On(this, &ClubWindow::Refresh);
  Refresh();
}

void ClubWindow::Refresh() {
  if (!club) return Close();
  auto& record = *club->Party();
  auto* running = club->Running();
  // Running() sees the top state alone, so a state laid over the party closes the window too,
  // unless the club counts as waiting.
  if (!running && !club->HasState(EntityStateType::Waiting)) return Close();  // it is over
  readyHolder->SetActive(!running);
  startedHolder->SetActive(running);
  std::string when = running ? "_PARTY_DESCRIPTION_ACTIVE" : "_PARTY_DESCRIPTION";
  description->SetText(TextOf(record, when + "_TOP") + "\n" + TextOf(record, when + "_BOTTOM"));
  int bonus = BonusOf(record).count;
  if (running) {
    // Refresh runs again and again for one party. Subscribing just when the party is a new one
    // keeps a single change of members from causing several redraws.
    if (party != running) running->OnMembersChanged.On(this, &ClubWindow::Refresh);
    party = running;
    time->SetTimer(running->Timer());
    return ShowMembers(*running);
  }
  // Before the start the reward is a range, from the player alone to a full house: a bonus of 3
  // reads "3-15".
  rewardCount->SetText(fmt::format("{}-{}", bonus, bonus * EventState::MAX_EVENT_MEMBERS));
  time->Clear();
  // No countdown runs yet, so the label itself is given the full length of the party.
  time->Object().Find<Label>()->SetText(
      TimeFormatter::RunningTimeToString(std::chrono::seconds(record.time), RunningTimeFormat::HHMMSS, StaticTimeFormat::SHORT));
}

void ClubWindow::ShowMembers(const EventState& running) {
  auto& record = running.ClubEvent;
  int place = 0;
  // The counter grows with each panel that the list fills, so the jobs follow the order of the
  // members.
  members->SetData(running.Members(), [&](EventPanelBehaviour& panel, int playerId) { panel.Init(playerId, record, place++); });
  invitePanel->SetActive(running.FreePlacesCount() > 0);
  // Filling the list may have added panels, so the invitation is moved behind them again.
  invitePanel->SetAsLastSibling();
  callText->Object().GetOrAdd<LocalizationComponent>().SetAsLangKey(IsAnswerInMail() ? "#MAIL_LET_IN" : "#INVITE");
  // Now the reward counts those who are there: three members with a bonus of 3 make 9.
  rewardCount->SetText(std::to_string(BonusOf(record).count * int(running.Members().size())));
  botPrice->SetPrice({AwardType::cash, BotPrice()});
  // Somebody who has been asked and hasn't answered may still take the free place, so no bot can
  // be hired meanwhile. HireBot tests the same once more.
  bool isAnybodyComing = RequestsManager::Current()->IsGuestComing(record.id, GiftMessageState::WaitingForResponse);
  botPrice->Object().FindInParents<Button>()->SetInteractable(!isAnybodyComing);
}

void ClubWindow::OnUpdate() {
  // The price depends on the time left and is worked out anew at each update. Without a price the
  // last one stays in the field.
  if (auto price = SpeedUpPrice(party)) speedUpPrice->SetPrice({AwardType::cash, *price});
}

bool ClubWindow::IsAnswerInMail() const {
  return RequestsManager::Current()->IsGuestComing(party->ClubEvent.id, GiftMessageState::CanReceive);
}

int ClubWindow::BotPrice() const {
  // The slots price the places after the player's own, so the index is one less than the number of
  // members: the player and one guest give 2 - 1 = 1, the second slot. Past the last slot the
  // price is 0. The player is always a member, so the subtraction can't fall below zero.
  auto& slots = club->Party()->slots;
  size_t place = party->Members().size() - 1;
  return place < slots.size() ? slots[place].cost : 0;
}

void ClubWindow::StartEvent() {
  auto& record = *club->Party();
  if (!club->HasState(EntityStateType::Waiting)) return;
  // Shared by both callbacks: onPaid puts the new party in and onStarted reads it. It stays empty
  // when the payment fails, and then onStarted does nothing.
  auto started = std::make_shared<Ref<EventState>>();
  auto onPaid = [club = club, &record, started](PayResult result) {
    if (result != PayResult::Success || !club) return;
    club->InitEvent(Clock::Now() + std::chrono::seconds(record.time), {}, true);
    *started = club->Running();
    // The end set by InitEvent is provisional, counted from the payment, so the timer is held
    // until onStarted sets the real one. If the call leaves 20 seconds later, the party also ends
    // 20 seconds later.
    if (*started) (*started)->Timer()->Pause();
    AudioController::TryPlaySound(SoundOf(club->Data->id));
  };
  // It takes its time from when the server hears of it: the call may have to wait for others, or for a device that sleeps.
  auto onStarted = [&record, started] {
    if (*started) (*started)->EndAt(NetworkController::Instance()->SentAt() + std::chrono::seconds(record.time));
  };
  ClubPayments::TryToBuyStartEvent(record.id, Callback<PayResult>::OfValues(onPaid), Callback<>::OfValues(onStarted));
}

// A party that ends while the player is asked costs nothing any more.
void ClubWindow::SpeedUp() {
  if (!party) return;
  // The callback keeps the party and not the window, so it doesn't matter whether the window is
  // still open when the payment is settled.
  auto end = [running = party](PayResult result) {
    if (result == PayResult::Success && running) running->FinishTimer();
  };
  // The price goes along as a function, not as a number, so that it can be asked for again while
  // the time runs down.
  ClubPayments::TryToBuySpeedUpEvent(
      club->SceneId, party->ClubEvent.id, [running = party] { return SpeedUpPrice(running); }, Callback<PayResult>::OfValues(end));
}

// Each place has its price, so nobody is hired before it is clear which one is free.
void ClubWindow::HireBot() {
  if (!party || party->FreePlacesCount() <= 0) return;
  if (RequestsManager::Current()->IsGuestComing(party->ClubEvent.id, GiftMessageState::WaitingForResponse)) return;
  auto come = [running = party](PayResult result) {
    if (result == PayResult::Success && running) running->HireBot();
  };
  // The last lambda tells whether the price still fits. It was set for the place after the present
  // members, so with two of them it holds until a third comes in or the party is gone.
  ClubPayments::TryToBuyEventBot(
      party->ClubEvent.id, BotPrice(), Callback<PayResult>::OfValues(come),
      [running = party, place = party->Members().size()] { return running && running->Members().size() == place; });
}

// Whoever has said yes waits at the door, and comes in before others are invited.
void ClubWindow::CallFriend() {
  if (!party) return;
  if (IsAnswerInMail()) {
    EventSystem::IgnoreSecondTap();  // it would invite the next one
    return RequestsManager::Current()->LetNextGuestIn(party->ClubEvent.id);
  }
  // Count and Value are how many are there and how many fit in, such as 2 and 5.
  Windows().Open<RequestHelpWindow>({.ItemId = BonusOf(party->ClubEvent).id.value_or(0),
                                     .Count = int(party->Members().size()),
                                     .Value = EventState::MAX_EVENT_MEMBERS,
                                     .IsItem = false,
                                     .EventId = party->ClubEvent.id,
                                     .WithBot = false});
}

void ClubWindow::OpenSkinWindow() {
  auto& windows = Windows();
  windows.OpenWindowOnTop("Prefabs/UI/Windows/ReskinWindow/ReskinWindow", Ref<BuildingEntity>(club.Get()), true);
}

static const AtStart components([] {
  ComponentClass::Register<EventPanelBehaviour>("EventPanelBehaviour");
  // The quoted names stand apart from the C++ ones: renaming a method here doesn't rename its
  // operation.
  RegisterWindow<ClubWindow>("EventWindowBehaviour")
      .Operation("StartEvent", &ClubWindow::StartEvent)
      .Operation("SpeedUp", &ClubWindow::SpeedUp)
      .Operation("HireBot", &ClubWindow::HireBot)
      .Operation("CallFriend", &ClubWindow::CallFriend)
      .Operation("OpenSkinWindow", &ClubWindow::OpenSkinWindow);
});
