/*
 * Turns the server's wake-up data into gifts. Init reads the profile's section, then listens for
 * removed friends, push messages and data updates; the last two end in AddGift as the profile's
 * list does, but marked as new. Gifts are keyed by friend id and are added while they can still be
 * received. When a gift is asked for, the request depends on who came back.
 */
#include "game/features/social/WakeUpData.h"

#include "engine/base/Chance.h"
#include "engine/base/JsonMembers.h"
#include "game/base/MainController.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/SocialController.h"
#include "game/net/Call.h"
#include "game/net/PushMessenger.h"
#include "game/profile/ProfileLoad.h"

namespace {

constexpr int ownGift = 0;  // nobody has this id

// Players and times: objects, or bare ids. Only contacts count.
std::map<int, int64_t> ReadPlayers(const Json::Object& section, std::string_view name) {
  std::map<int, int64_t> players;
  const Json* json = section.Find(name);
  auto* list = json ? json->As<Json::Array>() : nullptr;
  // The conditional yields a copy, which the loop keeps alive; a missing or mistyped list gives no
  // passes.
  for (auto& entry : list ? *list : Json::Array()) {
    auto* object = entry.As<Json::Object>();
    int id = 0;
    if (object) id = Member<int>(*object, "playerId");
    else entry.Get(id);
    // A bare id gets time 0. When an id comes twice, emplace keeps the first time.
    if (SocialController::Current()->GetFriendById(id)) players.emplace(id, object ? Member<int64_t>(*object, "time") : 0);
  }
  return players;
}

Moment TimeOf(int64_t timestamp) { return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(timestamp); }

}  // namespace

WakeUpGiftMessage::WakeUpGiftMessage(int playerId, Moment receiveDate, bool wakeUpByMe)
    : IGiftMessage(receiveDate), PlayerId(playerId), WakeUpByMe(wakeUpByMe) {
  // A gift received on the 1st expires on the 6th at the same hour.
  ExpireAt(receiveDate + EXPIRATION_TIME);
}

MailMessage::Look WakeUpGiftMessage::GetLook() const {
  // The contact may be gone by now; the title is then empty.
  auto* contact = SocialController::Current()->GetFriendById(PlayerId);
  return {.title = contact ? contact->Name() : "",
          .text = Localization::Loc(WakeUpByMe ? "#FRIEND_RETURNED" : "#FRIEND_RETURNED_GIFT"),
          .playerId = PlayerId,
          .things = Resources()};
}

std::vector<Resource> WakeUpGiftMessage::Resources() const { return WakeUpData::Reward(); }

// For a returned friend the server must know which one, so his id goes along; the player's own
// return needs none.
void WakeUpGiftMessage::Ask(Callback<bool> onAnswer) {
  if (WakeUpByMe) Send<GetWakeUpAwardRequest>(PlayerId, std::move(onAnswer));
  else Send<WakeUpRequest>(std::move(onAnswer));
}

std::vector<Resource> WakeUpData::Reward() {
  // Without this action in the database the reward is an empty list.
  auto* action = DataBaseController::Instance().GetActionData(ACTION_ID_REWARD_FOR_WAING_UP);
  return action ? action->awards : std::vector<Resource>();
}

void WakeUpData::Init(const Json::Object& profile) {
  // Static because section may refer to it; a profile without the section is read as an empty one.
  static const Json::Object none;
  auto* found = ObjectIn(profile, "wake_up");
  auto& section = found ? *found : none;
  auto callers = ReadPlayers(section, "wake_up_friends");
  for (auto& [id, time] : ReadPlayers(section, "not_awakened_friends")) playersRequestedWakeUp.insert(id);
  for (auto& [id, time] : ReadPlayers(section, "awakened_friends")) AddGift(id, time, false);
  if (Member<bool>(section, "wake_up") && !callers.empty()) {
    // One caller is drawn at random: with three callers the offset is 0 to 2. The check for an
    // empty map above keeps the range valid.
    auto caller = std::next(callers.begin(), Chance::Between(0, int(callers.size()) - 1));
    auto gift = std::make_shared<WakeUpGiftMessage>(caller->first, TimeOf(caller->second), false);
    if (gift->State() == GiftMessageState::CanReceive) Gifts.Add(ownGift, gift, false);
  }

  // The player's own gift lies under key 0, so it stays even if its caller is removed.
  SocialController::Current()->OnFriendStatusChanged.On(this, [this](const Ref<Friend>& contact, FriendStatus, FriendStatus status) {
    if (status == FriendStatus::Removed) Gifts.Remove(contact->PlayerId);
  });
  auto messenger = PushMessenger::Instance();
  // Without a messenger the gifts from the profile and the handler above still work; just the live
  // updates are missing.
  if (!messenger) return;
  messenger->Subscribe(PushMessenger::MessageType::wake_up, {this, [this](const Json::Object& message) {
                                                               AddGift(NeededMember<int>(message, "friend_id"),
                                                                       Member<int64_t>(message, "time"), true);
                                                             }});
  messenger->OnUpdateData.On(this, &WakeUpData::UpdateData);
}

void WakeUpData::AddGift(int playerId, int64_t time, bool isNew) {
  auto gift = std::make_shared<WakeUpGiftMessage>(playerId, TimeOf(time), true);
  Gifts.Forget(playerId);  // he may have been woken before
  // The order matters: an expired gift isn't added, and the friend is told he awoke just for a new
  // gift that Gifts accepted. Gifts from the profile stop here.
  if (gift->State() != GiftMessageState::CanReceive || !Gifts.Add(playerId, gift, isNew) || !isNew) return;
  if (auto* contact = SocialController::Current()->GetFriendById(playerId)) contact->Awoke();
}

void WakeUpData::WakeUp(int playerId) {
  // Noted before any answer comes, so IsWakeUpRequested is true at once.
  playersRequestedWakeUp.insert(playerId);
  Send<WakeUpRequestRequest>(playerId);
}

void WakeUpData::UpdateData() {
  FriendCalls::GetWakeUpState({this, [this](const Json::Object& answer) {
                                 // The same list as in the profile, but here its gifts count as
                                 // new.
                                 for (auto& [id, time] : ReadPlayers(answer, "awakened_friends")) AddGift(id, time, true);
                               }});
}

static const StepOf<ProfileLoad> load("wake-up data", [](ProfileLoad& load) { load.Make<WakeUpData>(); });
