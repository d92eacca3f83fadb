/*
 * Fetches the gifts that wait on the server and keeps them as messages for the player. Init asks
 * for them during loading, pushes ask again through Update, and the answers meet in OnAnswer,
 * which joins gifts with their origins and passes them to Add. UseCode reaches Add on its own way,
 * with the one gift that its answer holds. Gifts from the first answer begin to expire in
 * StartExecuting, later ones already in Add.
 */
#include "game/features/social/SimpleGiftManager.h"

#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/Localization.h"
#include "game/features/social/FriendRequests.h"
#include "game/features/social/SocialController.h"
#include "game/net/Call.h"
#include "game/net/PushMessenger.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"

namespace {

constexpr int daily = 13;  // a day's part of a bought offer: the last kind with a name

struct OriginRecord {
  int id = 0, type = 0;
  // Without a value StartExpiry does nothing for the gifts of this origin.
  std::optional<int64_t> expire;
  std::vector<Resource> awards;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id);
    f("type", type);
    f("expire", expire);
    f("awards", awards);
  }
};

struct GiftRecord {
  int id = 0, originId = 0;
  int64_t createdAt = 0;
  std::optional<OriginRecord> origin;  // only in the answer to a code

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("originId", originId);
    f("createdAt", createdAt);
    f("origin", origin);
  }
};

Moment TimeOf(int64_t timestamp) { return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(timestamp); }

std::shared_ptr<const SimpleGiftOrigin> Make(const OriginRecord& record) {
  // ExpireAt stays empty here. It is filled below if the server has sent an expiry, which is
  // converted from server time to the client's.
  auto origin = std::make_shared<SimpleGiftOrigin>(SimpleGiftOrigin{record.id, record.type, {}, record.awards});
  if (record.expire) origin->ExpireAt = TimeOf(*record.expire);
  return origin;
}

}  // namespace

std::string SimpleGiftOrigin::TitleKey() const {
  constexpr const char* names[] = {"#PUSH_NOTIFICATIONS_GIFT",
                                   "#MOBILE_COMMUNITY_GIFT",
                                   "SPRING",
                                   "SUMMER",
                                   "AUTUMN",
                                   "WINTER",
                                   "XMAS",
                                   "ST_VALENTINE",
                                   "ST_PATRICK",
                                   "EASTER",
                                   "4TH_JULY",
                                   "HALLOWEEN",
                                   "THANKSGIVING",
                                   "#MOBILE_GIFT_PERIOD"};
  // The type is an index into the names, and one outside them stands as its number. So 2 gives
  // "#MOBILE_PRESENTS_SPRING", 40 gives "#MOBILE_PRESENTS_40", and 0 gives
  // "#PUSH_NOTIFICATIONS_GIFT" unchanged, because it is a whole key already.
  std::string name = Type >= 0 && Type < int(std::size(names)) ? names[Type] : std::to_string(Type);
  return name.starts_with('#') ? name : "#MOBILE_PRESENTS_" + name;
}

// Neighbours' gifts travel like those of the town. Their kind is the neighbour's number and that of what he says.
MailMessage::Look SimpleGiftMessage::GetLook() const {
  Look look{.title = Localization::Loc(Origin->TitleKey()), .things = Origin->Resources};
  // Type 427 is neighbour 42 with his text 7. Types up to daily have names of their own, so nobody
  // is looked up for them. If the neighbour isn't among the contacts, the plain title stays.
  auto* neighbour = Origin->Type > daily ? SocialController::Current()->GetFriendById(Origin->Type / 10) : nullptr;
  if (!neighbour) return look;
  look.playerId = neighbour->PlayerId;
  // The title made from the type moves down into the text, and the neighbour's name takes its
  // place.
  look.text = std::exchange(look.title, neighbour->Name());
  return look;
}

void SimpleGiftMessage::StartExpiry() {
  if (Origin->ExpireAt) ExpireAt(*Origin->ExpireAt);
}

void SimpleGiftMessage::Ask(Callback<bool> onAnswer) {
  // Captures the id and the callback instead of this, so that the answer needs nothing of the
  // message. It is true if this id is among those that the server has granted.
  auto onGranted = [id = Id, onAnswer](const std::vector<int>& granted) { onAnswer(std::ranges::count(granted, id) > 0); };
  Send<ResolveEncouragementsRequest>(Id, Callback<std::vector<int>>::OfValues(onGranted));
}

RequestResult<> SimpleGiftManager::Init() {
  RequestResult<> done;
  auto request = std::make_unique<GetEncouragementsRequest>(Callback<Json::Object>(this, [this, done](const Json::Object& answer) {
    OnAnswer(answer, true, false);
    // Comes after OnAnswer, so that the gifts are in place for whoever waits. It is reached with
    // an error in the answer as well, and loading then goes on without them.
    done.OnResult();
  }));
  NetworkController::Instance()->SendRequest(std::move(request), true, true);
  MainController::Instance()->LoaderManager().SetTag("sgd1");
  if (auto messenger = PushMessenger::Instance()) {
    messenger->Subscribe(PushMessenger::MessageType::create, {this, [this](const Json::Object& message) {
                                                                if (!message.Find("request_id")) Update(false);
                                                              }});
    messenger->OnUpdateData.On(this, [this] { Update(false); });
  }
  return done;
}

void SimpleGiftManager::Update(bool shouldBeNew) {
  auto onAnswer = [this, shouldBeNew](const Json::Object& answer) { OnAnswer(answer, false, shouldBeNew); };
  NetworkController::Instance()->SendRequest(std::make_unique<GetEncouragementsRequest>(Callback<Json::Object>(this, onAnswer)), true,
                                             true);
}

void SimpleGiftManager::OnAnswer(const Json::Object& answer, bool isStart, bool shouldBeNew) {
  bool isAnyNew = false;
  if (!answer.Find("error")) {
    std::map<int, std::shared_ptr<const SimpleGiftOrigin>> origins;
    for (auto& record : KnownRecords<OriginRecord>(answer, "origins")) origins[record.id] = Make(record);
    for (auto& record : KnownRecords<GiftRecord>(answer, "encouragements")) {
      // The origins are read first, because a gift in this answer names its origin by id alone;
      // several gifts then share one object. A gift whose origin isn't in the same answer is left
      // out.
      auto origin = origins.find(record.originId);
      if (origin == origins.end()) continue;
      // With || in place of |= the gifts after the first new one would not be added.
      isAnyNew |= Add(std::make_shared<SimpleGiftMessage>(record.id, origin->second, TimeOf(record.createdAt)), isStart);
    }
  }
  if (shouldBeNew && !isAnyNew) Report::Error("SimpleGiftManager: UpdateGifts: server update didn't give new notification");
}

// Those that are there at the start begin to run out when everything is loaded, later ones before anybody shows them.
bool SimpleGiftManager::Add(std::shared_ptr<SimpleGiftMessage> gift, bool isStart) {
  // Comes before State is read below, so that a change of state made by the expiry counts. At the
  // start it is left to StartExecuting.
  if (!isStart) gift->StartExpiry();
  return gift->State() == GiftMessageState::CanReceive && Gifts.Add(gift->Id, gift, !isStart);
}

void SimpleGiftManager::StartExecuting() {
  for (auto& gift : Gifts.Messages()) std::static_pointer_cast<SimpleGiftMessage>(gift)->StartExpiry();
}

void SimpleGiftManager::UseCode(const std::string& code) {
  Send<UseCodeRequest>(code, true, Callback<Json::Object>(this, [this](const Json::Object& answer) {
                         bool isGone = answer.Find("error") || !answer.Find("id");  // nobody knows it, or it has been used
                         if (isGone) return EntityActionManager::Tell(Localization::Loc("#GIFT_CODE_USED"));
                         GiftRecord record;
                         if (!ReadOrLeaveOut("gifts", [&] { ReadJson(Json(answer), record); })) return;
                         // The answer brings the origin along, so there is no table to search. As
                         // isStart is false, the gift begins to expire at once.
                         if (record.origin)
                           Add(std::make_shared<SimpleGiftMessage>(record.id, Make(*record.origin), TimeOf(record.createdAt)), false);
                       }));
}

static const StepOf<ProfileLoad> load("simple gifts", [](ProfileLoad& load) {
  auto& gifts = load.Make<SimpleGiftManager>();
  load.player.OnInit.On(&gifts, &SimpleGiftManager::StartExecuting);
});
