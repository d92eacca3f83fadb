/*
 * Builds a contact from the server's JSON and leads it through the stages of a friendship. Asking
 * and accepting go through Ask, which sets a pending status until OnAnswer settles it, while
 * declining, cancelling and removing take effect here without waiting for a reply. A freshly
 * fetched contact is merged in by Update, which lets just some changes of status through. After
 * construction the status changes by way of SetStatus, so that listeners hear of it. Whether a
 * contact can be helped, woken or removed follows from status, activity and origin.
 */
#include "game/features/social/Friend.h"

#include "game/assets/CachedSprite.h"
#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/config/ChinaStopList.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/WakeUpData.h"
#include "game/net/Call.h"
#include "game/profile/HtmlText.h"

namespace {

constexpr auto longAway = std::chrono::days(5);
constexpr const char* AVATARS_PATH = "Sprite/Avatars/";

struct AccountRecord {
  // Stays -1 when the id is missing, and the constructor then passes the account over.
  int network = -1;
  std::string socialId;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", network);
    f("social_id", socialId);
  }
};

// What the server tells of a contact. Much of it may be missing.
struct FriendRecord {
  std::optional<int> playerId, experience, level, maxPopulation;
  std::optional<int64_t> lastActivity, lastVisitDate;

  template <class Fields>
  void Describe(Fields& f) {
    f("player_id", playerId);
    f("experience", experience);
    f("level", level);
    f("maxPopulation", maxPopulation);
    f("lastActivity", lastActivity);
    f("lastVisitDate", lastVisitDate);
  }
};

// A missing timestamp becomes a default Moment, the very start of the clock.
Moment TimeOf(std::optional<int64_t> timestamp) {
  return timestamp ? MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*timestamp) : Moment();
}

// What players have written may not be fit for everybody's eyes.
std::string Shown(const std::string& written) {
  return Localization::IsChinaDevice ? DataBaseController::Instance().chinaStopList->GetClearString(written) : written;
}

// Whole days, cut off: 47 hours are 1 day. Without a time it counts from the start of the clock,
// which puts those who never helped behind the others in SortFunc.
int DaysSince(std::optional<Moment> time) {
  return int(std::chrono::duration_cast<std::chrono::days>(Clock::Now() - time.value_or(Moment())).count());
}

}  // namespace

Friend::Friend(const Json::Object& json, FriendStatus status) : status(status) {
  FriendRecord record;
  ReadJson(Json(json), record);
  PlayerId = record.playerId.value_or(0);
  Experience = record.experience.value_or(0);
  Level = record.level.value_or(0);
  MaxPopulation = record.maxPopulation.value_or(0);
  if (auto gender = TextIn(json, "gender"); !gender.empty()) {
    Gender = gender;
    // Any text other than "male" gives 2. Without a gender both fields keep their defaults.
    GenderId = Gender == "male" ? 1 : 2;
  }
  LastActivity = TimeOf(record.lastActivity);
  LastVisitDate = TimeOf(record.lastVisitDate);
  for (auto& account : KnownRecords<AccountRecord>(json, "network")) {
    // Socials::Default bounds the networks accepted here, so the number is tested before it is
    // cast and used as a key.
    if (account.network >= 0 && account.network < int(Socials::Default)) SocialIDs[Socials(account.network)] = account.socialId;
  }

  // The key's presence is enough. A bot takes its names and picture from the game and not from the
  // record.
  if (json.Find("bot")) {
    Type = FriendType::Bot;
    CityName = Localization::Loc("#BOT_CITY_NAME_MOBILE");
    PersonalName = Localization::Loc("#BOT_FIRST_NAME");
    Avatar = std::make_shared<AssetSprite>(BOT_AVATAR_PATH);
  } else {
    // Decoding comes first, so that the stop list sees the text as it will be shown.
    CityName = Shown(HtmlText::Decode(TextIn(json, "city_name")));
    PersonalName = Shown(HtmlText::Decode(TextIn(json, "name")));
    Avatar = ParseAvatar(json, PlayerId);
  }

  // Help is read for friends alone; other contacts keep the defaults until they become friends.
  if (status == FriendStatus::Friend) {
    HelpEnergyLeft = HelpsLeft(json);
    auto* assistance = ObjectIn(json, "assistance");
    auto lastReceived = assistance ? Member<std::optional<int64_t>>(*assistance, "lastReceived") : std::nullopt;
    if (lastReceived) LastIncomingHelp = TimeOf(lastReceived);
  }
  if (TextIn(json, "source") == "0") Social = Socials::Facebook;
}

int Friend::HelpsLeft(const Json::Object& told) {
  auto* assistance = ObjectIn(told, "assistance");
  return assistance ? Member<int>(*assistance, "left") : MAX_HELP_TIMES_PER_PLAYER;
}

std::shared_ptr<LoadableSprite> Friend::ParseAvatar(const Json::Object& profile, int playerId) {
  std::string name = TextIn(profile, "user_avatar"), url = TextIn(profile, "thumb_url");
  // An empty name and "facebook" are treated alike, and the address decides: with one the picture
  // is fetched, without one the default avatar is used. Any other name is a picture that the game
  // brings along.
  if (name.empty() || name == "facebook") name = url.empty() ? "default" : "facebook";
  if (name != "facebook") return std::make_shared<AssetSprite>(AVATARS_PATH + name);
  return std::make_shared<CachedSprite>(SpriteCacheType::Avatars, std::to_string(playerId), url, name,
                                        std::string(AVATARS_PATH) + "default");
}

bool Friend::IsActive() const { return IsBot() || Clock::Now() - LastActivity < longAway; }

bool Friend::CanWakeUp() const {
  auto calls = WakeUpData::Current();
  return !IsActive() && !(calls && calls->IsWakeUpRequested(PlayerId));
}

bool Friend::CanBeHelped() const { return status == FriendStatus::Friend && IsActive() && HelpEnergyLeft > 0; }

bool Friend::CanRemove() const { return Social == Socials::Default && !IsBot() && status == FriendStatus::Friend; }

bool Friend::IsRecentActive() const { return LastIncomingHelp && Clock::Now() - *LastIncomingHelp < longAway; }

bool Friend::HasRequestFailed() const {
  using enum FriendStatus;
  return status == DeclinedFrom || status == DeclinedTo || status == OutgoingRequestCancelled || status == IncomingRequestCancelled;
}

// The new status is stored before the event is raised, so a listener that looks at the contact
// finds it already changed, and gets the old one as an argument.
void Friend::SetStatus(FriendStatus to) {
  auto before = std::exchange(status, to);
  OnStatusChanged.Raise(before, to);
}

RequestResult<Friend::RequestAnswer> Friend::SendFriendRequest() {
  // From any other status nothing is sent, and the caller gets a default answer.
  if (status != FriendStatus::Recommended && status != FriendStatus::Other) return RequestAnswer();
  return Ask(FriendStatus::SendRequestPending, status == FriendStatus::Other);
}

RequestResult<Friend::RequestAnswer> Friend::AcceptFriendRequest() {
  if (status != FriendStatus::RequestedFrom) return RequestAnswer();
  // A full count for the time of waiting; if the server confirms, OnAnswer puts its number in
  // place of this one.
  HelpEnergyLeft = MAX_HELP_TIMES_PER_PLAYER;
  return Ask(FriendStatus::AcceptPending, false);
}

RequestResult<Friend::RequestAnswer> Friend::Ask(FriendStatus meanwhile, bool byLink) {
  RequestResult<RequestAnswer> result;
  // The status is captured before SetStatus overwrites it, so that OnAnswer can go back to it. The
  // contact may be gone when the answer arrives, but whoever waits for the result still gets it.
  auto onAnswer = [result, self = Ref(this), before = status](const RequestAnswer& answer) {
    if (self) self->OnAnswer(before, answer);
    result.OnResult(answer);
  };
  Send<SendFriendRequestRequest>(PlayerId, byLink, Callback<RequestAnswer>::OfValues(onAnswer));
  SetStatus(meanwhile);
  return result;
}

// Two players may have asked each other at the same time, so either question can have either answer.
void Friend::OnAnswer(FriendStatus before, const RequestAnswer& answer) {
  using State = SendFriendRequestRequest::State;
  if (status != FriendStatus::AcceptPending && status != FriendStatus::SendRequestPending) return;  // he was quicker
  switch (answer.State) {
    case State::Sent: return SetStatus(FriendStatus::RequestedTo);
    case State::Accepted: HelpEnergyLeft = answer.HelpsLeft; return SetStatus(FriendStatus::Friend);
    case State::Declined: break;
  }
  // With a reason the old status returns, so the same question can be put again. Without one, a
  // failed acceptance becomes IncomingRequestCancelled and a failed request DeclinedFrom.
  if (answer.Reason) SetStatus(before);  // one of the two has too many friends
  else SetStatus(before == FriendStatus::RequestedFrom ? FriendStatus::IncomingRequestCancelled : FriendStatus::DeclinedFrom);
}

void Friend::DeclineFriendRequest() {
  if (status != FriendStatus::RequestedFrom) return;
  FriendCalls::DeclineFriendRequest(PlayerId);
  SetStatus(FriendStatus::DeclinedTo);
}

void Friend::CancelFriendRequest() {
  if (status != FriendStatus::RequestedTo) return;  // he may have said yes meanwhile
  FriendCalls::DeclineFriendRequest(PlayerId);
  SetStatus(FriendStatus::OutgoingRequestCancelled);
}

void Friend::Remove() {
  if (status != FriendStatus::Friend) return;  // he may have broken off by himself while the player was being asked
  FriendCalls::RemoveFriend(PlayerId);
  SetStatus(FriendStatus::Removed);
}

void Friend::WakeUp() {
  if (auto calls = WakeUpData::Current()) calls->WakeUp(PlayerId);
  OnCalled.Raise();
}

void Friend::Awoke() {
  LastActivity = Clock::Now();
  OnAwoke.Raise();
}

// A pending or finished question can be moved on by the news, but somebody who is already a friend
// stays one here, whatever the list says.
void Friend::Update(FriendStatus newStatus, int helpsLeft) {
  using enum FriendStatus;
  bool isAsked = status == RequestedTo || status == SendRequestPending;
  if (isAsked && newStatus == FriendStatus::Friend) {
    HelpEnergyLeft = helpsLeft;
    SetStatus(FriendStatus::Friend);
  } else if (isAsked && newStatus == DeclinedFrom) {
    SetStatus(Removed);
  } else if (newStatus == RequestedFrom && (status == DeclinedTo || status == Recommended || status == Other)) {
    SetStatus(RequestedFrom);
  }
  // This reads the status after the changes above. DeclinedTo that meets a new RequestedFrom has
  // just become RequestedFrom and stays so; with other news it is cleared to Other, and the player
  // can ask again.
  bool isOver = status == DeclinedFrom || status == DeclinedTo || status == OutgoingRequestCancelled;
  if (isOver || (status == IncomingRequestCancelled && newStatus == Other)) SetStatus(Other);
}

void Friend::Update(const Friend& fresh) {
  PersonalName = fresh.PersonalName;
  CityName = fresh.CityName;
  Avatar = fresh.Avatar;
  Experience = fresh.Experience;
  Level = fresh.Level;
  MaxPopulation = fresh.MaxPopulation;
  LastVisitDate = fresh.LastVisitDate;
  LastIncomingHelp = fresh.LastIncomingHelp;
  // Awoke may have set a later time than the list knows of, so the later one wins.
  LastActivity = std::max(LastActivity, fresh.LastActivity);
  // Comes last, so that listeners to the status find the new names and numbers in place.
  Update(fresh.status, fresh.HelpEnergyLeft);
}

// A negative result puts the first one ahead. The bot leads, then come active contacts, then
// sleepers who can still be called, then the rest; among equals the higher level goes first.
int Friend::SortFunc(const Friend& first, const Friend& second) {
  auto earlier = [](bool isFirst) { return isFirst ? -1 : 1; };
  if (first.IsBot() != second.IsBot()) return earlier(first.IsBot());
  if (first.IsActive() != second.IsActive()) return earlier(first.IsActive());
  if (first.IsActive()) {
    // Whoever helped more recently comes first: 1 day against 4 gives -3.
    int days = DaysSince(first.LastIncomingHelp) - DaysSince(second.LastIncomingHelp);
    if (days != 0) return days;
  } else if (first.CanWakeUp() != second.CanWakeUp()) {
    return earlier(first.CanWakeUp());
  }
  return second.Level - first.Level;
}
