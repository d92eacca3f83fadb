/*
 * Keeps the mailbox of requests from friends and of their answers in step with the server. Init
 * reads the saved profile and subscribes to pushed messages; UpdateData later fetches both lists
 * again and merges them. All three sources become a FriendNotification first, are checked against
 * the game tables and the known friends, and then go into Requests or Gifts. Accepting, receiving
 * and expiring are reported back through ResolveRequestRequest, and answers to invitations let
 * guests into the party's club.
 */
#include "game/features/social/RequestsManager.h"

#include "engine/base/JsonMembers.h"
#include "game/base/MainController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/social/Club.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/SocialController.h"
#include "game/net/Call.h"
#include "game/net/PushMessenger.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbEvents.h"

namespace {

// Each ends a message in its own section: accepted closes one in "requests", granted one in
// "requestsAccepted".
constexpr int accepted = 1, granted = 2;  // what has become of a request, as the server counts

Moment TimeIn(const Json::Object& record) {
  return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(Member<int64_t>(record, "createdAt"));
}

// The type "request" means an item, and every other type is taken as an invitation. ItemId is
// filled accordingly: from "itemId" for the first, from "eventId" for the second.
FriendNotification Read(int id, int playerId, const std::string& type, const Json::Object& details) {
  bool isItem = type == "request";
  return {id, playerId, isItem, Member<int>(details, isItem ? "itemId" : "eventId")};
}

// The request's id is the key of the record, not a field in it. The name of the player's field is
// passed in, because requests and answers keep the other side under different names.
FriendNotification ReadSaved(const std::string& id, const Json::Object& record, std::string_view player) {
  return Read(std::atoi(id.c_str()), Member<int>(record, player), Member<std::string>(record, "type"), record);
}

// Pushed messages name their fields differently from saved ones and keep the item or party in
// "adInfo". Without it, an empty object is read instead.
FriendNotification ReadPushed(const Json::Object& message) {
  auto* details = ObjectIn(message, "adInfo");
  return Read(NeededMember<int>(message, "request_id"), Member<int>(message, "friend_id"), Member<std::string>(message, "subtype"),
              details ? *details : Json::Object());
}

// Who asks, and for what. A friend with a newer game may have things that this one has never heard of.
bool IsKnown(const FriendNotification& what) {
  auto& tables = DataBaseController::Instance();
  bool isThere = what.IsItem ? tables.GetItemData(what.ItemId) != nullptr : tables.GetEventDataById(what.ItemId) != nullptr;
  return isThere && SocialController::Current()->GetFriendById(what.PlayerId);
}

// A party still waiting to begin does not count as on, nor does one without a club.
bool IsPartyOn(int eventId) {
  auto* club = ClubEntity::OfParty(eventId);
  return club && !club->HasState(EntityStateType::Waiting);
}

// The cast holds because AddAnswer puts GiftNotification objects into Gifts; a message of another
// class there would make it undefined behaviour.
bool IsGuestOf(int eventId, const IGiftMessage& answer) {
  auto& what = static_cast<const GiftNotification&>(answer).What;
  return !what.IsItem && what.ItemId == eventId;
}

// The key is put together around the party's own id, as in "#MOBILE_NEWS_" + id + "_RECEIVED". An
// unknown party gives an empty text.
std::string PartyText(int eventId, const char* before, const char* after) {
  auto* party = DataBaseController::Instance().GetEventDataById(eventId);
  return party ? Localization::Loc(before + party->localizationId + after) : "";
}

std::string ItemText(const char* key, int itemId) {
  return Localization::LocEx(key, MakeObject({{"item", Localization::GetItem(itemId)}}));
}

}  // namespace

// Somebody who is no longer among the known friends gets a general name instead.
std::string FriendNotification::NameOfPlayer() const {
  auto* contact = SocialController::Current()->GetFriendById(PlayerId);
  return contact ? contact->Name() : Localization::Loc("#ANONYMOUS_LAST_NAME");
}

MailMessage::Look RequestNotification::GetLook() const {
  Look look{.title = What.NameOfPlayer(), .playerId = What.PlayerId, .buttonKey = What.IsItem ? "#MAIL_SEND_ONE" : "#MAIL_COME"};
  look.text = What.IsItem ? ItemText("#NEWS_REQUEST", What.ItemId) : PartyText(What.ItemId, "#MOBILE_NEWS_", "");
  if (What.IsItem) look.things = {ItemResource(What.ItemId, 1)};
  return look;
}

void RequestNotification::Accept() {
  NetworkController::Instance()->SendRequest(ResolveRequestRequest::AcceptRequest(What.RequestId), true, false);
  // Raised right after sending, without waiting for the server's answer.
  OnAccepted.Raise();
}

GiftNotification::GiftNotification(FriendNotification what, Moment receiveDate) : IGiftMessage(receiveDate), What(what) {
  // Counts from the time the answer was created, not from when it was read: one from Monday noon
  // runs out on Friday noon.
  ExpireAt(receiveDate + EXPIRATION_TIME);
}

MailMessage::Look GiftNotification::GetLook() const {
  Look look{.title = What.NameOfPlayer(), .playerId = What.PlayerId, .things = Resources()};
  if (!What.IsItem) look.buttonKey = "#MAIL_LET_IN";  // a guest waits at the door
  look.text = What.IsItem ? ItemText("#MOBILE_NEWS_REQUEST_RECEIVED", What.ItemId) : PartyText(What.ItemId, "#MOBILE_NEWS_", "_RECEIVED");
  return look;
}

// A guest brings nothing to collect here; his effect comes in OnGranted.
std::vector<Resource> GiftNotification::Resources() const {
  return What.IsItem ? std::vector<Resource>{ItemResource(What.ItemId, 1)} : std::vector<Resource>();
}

void GiftNotification::Ask(Callback<bool> onAnswer) {
  NetworkController::Instance()->SendRequest(ResolveRequestRequest::ReceiveGift(What.RequestId, std::move(onAnswer)), true, false);
}

void GiftNotification::OnGranted() {
  if (What.IsItem) return IGiftMessage::OnGranted();
  // The party may be over by the time the server agrees; then there is no club, and nothing
  // happens.
  if (auto* club = ClubEntity::OfParty(What.ItemId)) club->LetIn(What.PlayerId);
}

void RequestsManager::Init(const Json::Object& profile) {
  if (auto* section = ObjectIn(profile, "requestsAccepted")) ReadAnswers(*section, false);
  if (auto* section = ObjectIn(profile, "requests")) ReadRequests(*section, false);
  const Json* asked = profile.Find("requestedPlayers");
  // Checked for being a list first, so a profile with the field missing or of another kind just
  // leaves nobody asked.
  if (asked && asked->As<Json::Array>()) {
    for (int id : Member<std::vector<int>>(profile, "requestedPlayers")) askedFriends.insert(id);
  }

  // When a friendship ends, his requests and answers leave the mailbox together. The id is copied
  // into the test, which finds the sender through the look of each message.
  SocialController::Current()->OnFriendStatusChanged.On(this, [this](const Ref<Friend>& contact, FriendStatus, FriendStatus status) {
    if (status != FriendStatus::Removed) return;
    auto isHis = [id = contact->PlayerId](int, auto& message) { return message.GetLook().playerId == id; };
    Requests.RemoveIf(isHis);
    Gifts.RemoveIf(isHis);
  });
  Player::Events().OnLootEvent.On(this, &RequestsManager::OnPartyOver);
  auto messenger = PushMessenger::Instance();
  // Without a messenger, Init ends here, so whatever must happen in any case belongs above this
  // line.
  if (!messenger) return;
  messenger->Subscribe(PushMessenger::MessageType::create, {this, &RequestsManager::OnCreate});
  messenger->Subscribe(PushMessenger::MessageType::accept, {this, &RequestsManager::OnAccept});
  messenger->OnUpdateData.On(this, &RequestsManager::UpdateData);
}

void RequestsManager::ReadRequests(const Json::Object& section, bool isNew) {
  for (auto& [id, json] : section) {
    auto* record = json.As<Json::Object>();
    // Finished requests and records that are no objects are passed over, and so are those that
    // IsKnown rejects below.
    if (!record || Member<int>(*record, "status") == accepted) continue;
    auto what = ReadSaved(id, *record, "game_player_id");
    if (IsKnown(what)) Requests.Add(what.RequestId, std::make_shared<RequestNotification>(what, TimeIn(*record)), isNew);
  }
}

void RequestsManager::ReadAnswers(const Json::Object& section, bool isNew) {
  for (auto& [id, json] : section) {
    auto* record = json.As<Json::Object>();
    if (!record || Member<int>(*record, "status") == granted) continue;
    auto what = ReadSaved(id, *record, "game_friend_id");
    // An answer to an invitation is worthless without its party, so the server is told to expire
    // it and it never reaches the mailbox. Items have no such condition.
    if (!what.IsItem && !IsPartyOn(what.ItemId)) {
      NetworkController::Instance()->SendRequest(ResolveRequestRequest::Expire(what.RequestId), true, false);
      continue;
    }
    AddAnswer(what, TimeIn(*record), isNew);
  }
}

// The answer is built before the check because its state depends on its age and only the object
// can tell it. Saved and pushed answers both pass through here.
void RequestsManager::AddAnswer(const FriendNotification& what, Moment receiveDate, bool isNew) {
  auto answer = std::make_shared<GiftNotification>(what, receiveDate);
  if (IsKnown(what) && answer->State() == GiftMessageState::CanReceive) Gifts.Add(what.RequestId, answer, isNew);
}

// Messages may have been missed. What is known stays as it is, and so does what comes while the server answers: its list is older.
void RequestsManager::UpdateData() {
  // The messages known now are copied along with the call. If request 5 is known now and missing
  // from the answer, it goes; if request 6 is pushed in the meantime, it stays, though the answer
  // lacks it too.
  auto onAnswer = [this, knownRequests = Requests.Messages(), knownAnswers = Gifts.Messages()](const Json::Object& answer) {
    // Static, because sectionOf returns a reference to it. A missing section is thus read as an
    // empty one, which ends everything known of that kind.
    static const Json::Object none;
    auto sectionOf = [&](std::string_view name) -> const Json::Object& {
      auto* section = ObjectIn(answer, name);
      return section ? *section : none;
    };
    auto &requests = sectionOf("requests"), &answers = sectionOf("requestsAccepted");
    // A message is over if the server no longer lists it or lists it with the closing status,
    // which differs between the two sections.
    auto isOver = [](const Json::Object& section, int id, int status) {
      auto* record = ObjectIn(section, std::to_string(id));
      return !record || Member<int>(*record, "status") == status;
    };
    // Compares addresses, not ids, so a message that was put in anew after the call does not pass
    // for the old one.
    auto isOneOf = [](auto& known, auto& message) {
      return std::ranges::any_of(known, [&message](auto& one) { return one.get() == &message; });
    };
    Requests.RemoveIf([&](int id, auto& request) { return isOneOf(knownRequests, request) && isOver(requests, id, accepted); });
    ReadRequests(requests, true);
    Gifts.RemoveIf([&](int id, auto& gift) { return isOneOf(knownAnswers, gift) && isOver(answers, id, granted); });
    ReadAnswers(answers, true);
  };
  FriendCalls::GetRequests({this, onAnswer});
}

void RequestsManager::SendRequests(const std::vector<int>& playerIds, int id, bool isItem) {
  // Noted before the server answers, so these friends drop out of the help window at once. As it
  // is a set, asking somebody again changes nothing.
  askedFriends.insert(playerIds.begin(), playerIds.end());
  Send<SendRequestRequest>(playerIds, id, isItem);
}

void RequestsManager::OnCreate(const Json::Object& message) {
  // A message without a request id could not be resolved later, so it is ignored.
  if (!message.Find("request_id")) return;
  auto what = ReadPushed(message);
  if (IsKnown(what)) Requests.Add(what.RequestId, std::make_shared<RequestNotification>(what, TimeIn(message)), true);
}

void RequestsManager::OnAccept(const Json::Object& message) {
  if (!message.Find("request_id")) return;
  AddAnswer(ReadPushed(message), TimeIn(message), true);
}

bool RequestsManager::IsGuestComing(int eventId, GiftMessageState state) const {
  return std::ranges::any_of(Gifts.Messages(), [=](auto& gift) { return IsGuestOf(eventId, *gift) && gift->State() == state; });
}

// Receives one guest per call, the first whose answer can still be received. Returning at once
// also means the loop does not go on over a list that Receive may have changed.
void RequestsManager::LetNextGuestIn(int eventId) {
  for (auto& gift : Gifts.Messages()) {
    if (IsGuestOf(eventId, *gift) && gift->State() == GiftMessageState::CanReceive) return gift->Receive();
  }
}

// Whoever was still on his way is too late.
void RequestsManager::OnPartyOver(int eventId) {
  // The ids are gathered first, since removing gifts inside the loop would change the list being
  // walked.
  std::vector<int> late;
  for (auto& gift : Gifts.Messages()) {
    if (IsGuestOf(eventId, *gift)) late.push_back(static_cast<const GiftNotification&>(*gift).What.RequestId);
  }
  // The lambda carries its own copy of the ids, so it can still give them after this function has
  // ended.
  NetworkController::Instance()->SendRequest(ResolveRequestRequest::Expire([late] { return late; }), true, false);
  for (int id : late) Gifts.Remove(id);
}
