/*
 * Carries a gift letter from the tap to the payout and keeps the mail counter and the bubble on
 * the HUD up to date. Receive asks whether the gift is granted; the answer pays through Unpack and
 * then sets a final state, at which the provider drops the letter. The managers pass on what
 * happens to their letters, and the counter is told from there. StartMessages takes both managers
 * as given, so MakeMessages has to run before it.
 */
#include "game/features/social/Mail.h"

#include "engine/base/Waits.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/DefHud.h"
#include "game/features/social/Club.h"
#include "game/features/social/HudFriend.h"
#include "game/features/social/RequestsManager.h"
#include "game/features/social/SimpleGiftManager.h"
#include "game/features/social/SocialWindow.h"
#include "game/features/social/WakeUpData.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/UIController.h"

void IGiftMessage::Receive() {
  if (state != GiftMessageState::CanReceive) return;
  // Otherwise the time could run out during the wait and take the letter off the list before the
  // answer.
  if (!KeepsItsTime()) StopTimer();
  // Set before Ask, so that an answer which comes at once isn't overwritten by the waiting state.
  SetState(GiftMessageState::WaitingForResponse);
  // Whoever has closed the window, or removed the friend, meanwhile still gets what was granted.
  Ask(Callback<bool>::OfValues([self = shared_from_this()](bool isGranted) {
    // Paid first, since the final state makes the provider remove the letter.
    if (isGranted) self->OnGranted();
    self->SetState(isGranted ? GiftMessageState::Received : GiftMessageState::Expired);
  }));
}

void IGiftMessage::OnGranted() { GiftMessagesManager::Current()->Unpack(Resources()); }

void IGiftMessage::ExpireAt(Moment end) {
  StopTimer();
  if (end <= Clock::Now()) return SetState(GiftMessageState::Expired);
  expireTimer = Player::Timers().MakeTimer(end, Callback<>(this, [this] { SetState(GiftMessageState::Expired); }));
}

void IGiftMessage::StopTimer() {
  // The member is null before Cancel runs, so a further call, as from the destructor, does
  // nothing.
  if (expireTimer) std::exchange(expireTimer, nullptr)->Cancel();
}

void IGiftMessage::SetState(GiftMessageState to) {
  if (std::exchange(state, to) != to) OnStateChanged.Raise(to);
}

void GiftMessagesManager::Follow(const Message& message) {
  // Weak, because the handler lives in the letter's own event: a shared pointer there would make
  // the letter keep itself alive.
  message->OnStateChanged.On(this, [this, gift = std::weak_ptr(message)](GiftMessageState) {
    if (auto changed = gift.lock()) OnGiftStateChanged.Raise(changed);
  });
}

int GiftMessagesManager::CountToReceive() const {
  return int(std::ranges::count(Messages(), GiftMessageState::CanReceive, [](auto& gift) { return gift->State(); }));
}

void GiftMessagesManager::Unpack(const std::vector<Resource>& things) {
  // Two gifts granted within one frame: the first starts Drop, the second only adds its things,
  // and both go out in one call of GiveAwards.
  bool isFirst = unpacked.empty();
  unpacked.insert(unpacked.end(), things.begin(), things.end());
  if (isFirst) routines.Start(Drop());
}

Routine GiftMessagesManager::Drop() {
  co_await EndOfFrame();
  // Emptied before the awards are given, so that what is unpacked from then on starts a Drop of
  // its own.
  AwardController::GiveAwards(Resource::MergeResources(std::exchange(unpacked, {})));
}

void RequestMessagesManager::Follow(const Message& message) {
  message->OnAccepted.On(this, [this, request = std::weak_ptr(message)] {
    if (auto accepted = request.lock()) OnRequestAccepted.Raise(accepted);
  });
}

// Zero while there is no gift manager. With 3 gifts, one of them waiting for its answer, and 2
// requests it gives 4.
static const SocialCounter mail(SocialWindowTab::Mail, [] {
  auto gifts = GiftMessagesManager::Current();
  return gifts ? gifts->CountToReceive() + RequestMessagesManager::Current()->MessagesCount() : 0;
});

namespace {

// At the player's button for friends, at home and on a visit.
void ShowBubble() {
  auto ui = UIController::Instance();
  auto* hud = ui ? ui->Hud() : nullptr;
  auto open = [ui] { ui->WindowManager().Enqueue<SocialWindow>(SocialWindowTab::Mail); };
  if (auto* home = dynamic_cast<HudBehaviour*>(hud)) home->ShowTooltipMessage(HudBehaviour::TooltipType::Mail, open, "#NEW_MESSAGE");
  if (auto* friendly = dynamic_cast<HUDFriend*>(hud)) friendly->ShowMailTooltip(open);
}

void MakeMessages(ProfileLoad& load) {
  auto& gifts = load.Make<GiftMessagesManager>();
  auto& requests = load.Make<RequestMessagesManager>();
  auto tell = [](const auto&) { SocialCounter::OnChanged.Raise(); };
  auto announce = [](const auto&) {
    SocialCounter::OnChanged.Raise();
    ShowBubble();
  };
  gifts.OnNewMessage.On(&gifts, announce);
  gifts.OnMessageRemoved.On(&gifts, tell);
  gifts.OnGiftStateChanged.On(&gifts, tell);
  requests.OnNewMessage.On(&requests, announce);
  requests.OnMessageRemoved.On(&requests, tell);
}

// Who has read what the profile tells brings his letters. Their order is that of the list.
void StartMessages(ProfileLoad& load) {
  ClubEntity::LoadParties(*load.profile);
  WakeUpData::Current()->Init(*load.profile);
  RequestsManager::Current()->Init(*load.profile);
  auto& gifts = *GiftMessagesManager::Current();
  // Letters that a provider already holds are followed without OnNewMessage, so they bring no
  // bubble.
  gifts.RegisterProvider(SimpleGiftManager::Current()->Gifts);
  gifts.RegisterProvider(WakeUpData::Current()->Gifts);
  gifts.RegisterProvider(RequestsManager::Current()->Gifts);
  RequestMessagesManager::Current()->RegisterProvider(RequestsManager::Current()->Requests);
}

}  // namespace

static const StepOf<ProfileLoad> make("messages", MakeMessages), start("start of the messages", StartMessages);
