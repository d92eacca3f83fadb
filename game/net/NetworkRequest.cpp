/*
 * Turns calls of the game into requests, each a server method with its named data, and hands them
 * to the NetworkController for the next batch. Whatever is sent passes through one of the three
 * DoAction overloads, some calls reaching them by way of another call here. Where awards are
 * expected, ReadAwards wraps the caller's callback, so that the raw answer becomes a list of
 * resources first. The last argument of DoAction decides whether the batch leaves at once or may
 * wait for more. Nothing is remembered between calls: an answer finds its caller only through the
 * callback that went with the request.
 */
#include "game/net/NetworkRequest.h"

#include "engine/base/JsonMembers.h"
#include "game/base/BuildConfig.h"
#include "game/net/Awards.h"
#include "game/net/NetworkController.h"

// The other overload with a callback ends here, too. The wrapper looks at the outcome first and
// drops a failure without a word, so a caller who has to react to failure can't learn of it
// through this callback.
void NetworkRequest::DoAction(RequestMethod method, Json::Object data, Callback<Answer> callback, bool now) {
  auto onResponse = Callback<NetResponse>::OfValues([callback = std::move(callback)](const NetResponse& outcome) {
    if (!outcome.error) callback(outcome.response);
  });
  // The `true` makes every call here join the batch; `now` only tells whether that batch waits.
  netController.SendRequest(std::make_unique<Request>(std::move(method), std::move(data), std::move(onResponse)), true, now);
}

// Adapts a callback that wants no answer: the answer is thrown away and only the fact of success
// is passed on.
void NetworkRequest::DoAction(RequestMethod method, Json::Object data, Callback<> callback, bool now) {
  DoAction(std::move(method), std::move(data), Callback<Answer>::OfValues([callback](const Answer&) { callback(); }), now);
}

// For calls that nobody waits for. Without a callback, neither success nor failure is told to the
// caller.
void NetworkRequest::DoAction(RequestMethod method, Json::Object data, bool now) {
  netController.SendRequest(std::make_unique<Request>(std::move(method), std::move(data)), true, now);
}

// The awards are read when the answer comes, not when the request is made. The answer is
// dereferenced unchecked, and a failed request carries a null one, so this callback may only be
// used behind DoAction, which lets no failure through.
Callback<Answer> NetworkRequest::ReadAwards(OnAwards callback) {
  return Callback<Answer>::OfValues([callback = std::move(callback)](const Answer& answer) { callback(Awards::Read(*answer)); });
}

void NetworkRequest::ClickBuilding(int sceneId, std::optional<int> bonus, OnAwards callback) {
  // The key "bonus" is there even without a bonus and then holds an empty value, unlike optional
  // keys elsewhere that are left out.
  Json::Object data = MakeObject({{"sceneId", sceneId}, {"bonus", bonus ? Json(*bonus) : Json()}});
  DoAction(NetworkRequestBuilding::ClickBuilding, std::move(data), ReadAwards(std::move(callback)), false);
}

// Clearing a disaster is a click on its building.
void NetworkRequest::DeactivateDisaster(DisasterType disasterType, int disasterId, int sceneId, OnAwards callback) {
  // The disaster travels as a pair of type and id: a flood with id 7 becomes [1, 7]. The sceneId
  // is that of the building.
  Json::Object data = MakeObject({{"sceneId", sceneId}, {"disaster", Json::Array{int(disasterType), disasterId}}});
  DoAction(NetworkRequestBuilding::ClickBuilding, std::move(data), ReadAwards(std::move(callback)), false);
}

void NetworkRequest::HelpFriend(int sceneId, int awardId, int friendId, bool isBot, int entityId, OnAwards callback) {
  Json::Object data = MakeObject({{"sceneId", sceneId}, {"awardId", awardId}, {"game_friend_id", friendId}, {"entity_id", entityId}});
  // Bots and friends take the same data; only the server method differs.
  DoAction(isBot ? NetworkRequestAssistance::AssistBot : NetworkRequestAssistance::AssistFriend, std::move(data),
           ReadAwards(std::move(callback)), false);
}

void NetworkRequest::UnlockBuilding(int entityId, Callback<> callback) {
  DoAction(NetworkRequestBuilding::UnlockBuilding, MakeObject({{"id", entityId}}), std::move(callback), false);
}

// What takes its time begins when the server hears of it, and a device that falls asleep tells nobody. So it leaves at once.
void NetworkRequest::DoStartProduction(int idProduction, int entityId, int sceneId, Callback<> callback) {
  Json::Object data = MakeObject({{"productionId", idProduction}, {"entityId", entityId}, {"buildingSceneId", sceneId}});
  DoAction(NetworkRequestBuilding::StartProduction, std::move(data), std::move(callback), true);
}

// Goes out at once and takes along whatever already waits in the batch.
void NetworkRequest::StartEvent(int partyId, Callback<> callback) {
  DoAction(NetworkRequestEvent::StartEvent, MakeObject({{"partyId", partyId}, {"paymentType", 0}}), std::move(callback), true);
}

void NetworkRequest::FinishEvent(int partyId, OnAwards callback) {
  DoAction(NetworkRequestEvent::FinishEvent, MakeObject({{"partyId", partyId}}), ReadAwards(std::move(callback)), false);
}

void NetworkRequest::HireBotEvent(int eventId) {
  DoAction(NetworkRequetsSimple::HireBot, MakeObject({{"eventId", eventId}, {"type", "event"}}), false);
}

// Use at a place on the map. The direction is sent as text, and the whole batch leaves at once.
void NetworkRequest::UseItem(int itemId, int x, int y, int sceneId, const std::string& loc, Direction dir, int entityId,
                             Callback<> callback) {
  Json::Object data = MakeObject({{"x", x},
                                  {"y", y},
                                  {"itemId", itemId},
                                  {"sceneId", sceneId},
                                  {"entityId", entityId},
                                  {"location", loc},
                                  {"dir", DirectionExt::ToStr(dir)}});
  DoAction(NetworkRequetsSimple::UseItem, std::move(data), std::move(callback), true);
}

// The same server method as above, but with the item alone: no place, scene or entity is sent.
void NetworkRequest::UseItem(int itemId, Callback<> callback) {
  DoAction(NetworkRequetsSimple::UseItem, MakeObject({{"itemId", itemId}}), std::move(callback), true);
}

void NetworkRequest::BuyExpansion(int expansionId, const std::string& currency, bool extra, Callback<> callback) {
  Json::Object data = MakeObject({{"expansion_id", expansionId}, {"extra", extra}, {"currency", currency}});
  DoAction(NetworkRequetsSimple::BuyExpansion, std::move(data), std::move(callback), true);
}

// Buying several of one item repeats its id: 3 of item 12 become [12, 12, 12]. A negative count is
// raised to 0 first, since as a size_t it would turn into a huge length. A count of 0 still sends
// a request, with an empty list.
void NetworkRequest::BuyItem(int itemId, int count, Callback<> callback) {
  BuyItem(std::vector<int>(size_t(std::max(count, 0)), itemId), std::move(callback));
}

void NetworkRequest::BuyItem(const std::vector<int>& itemIds, Callback<> callback) {
  DoAction(NetworkRequetsSimple::BuyItems, MakeObject({{"itemIds", WriteJson(itemIds)}}), std::move(callback), true);
}

// Flattens the resources into one list of ids, in their order: 2 of item 5 and 1 of item 8 become
// [5, 5, 8]. Entries with a count of 0 or less add nothing.
void NetworkRequest::BuyItem(const std::vector<Resource>& itemResources, Callback<> callback) {
  std::vector<int> itemIds;
  for (auto& item : itemResources) itemIds.insert(itemIds.end(), size_t(std::max(item.count, 0)), item.id.value());
  BuyItem(itemIds, std::move(callback));
}

void NetworkRequest::BuyAndUse(int itemId, Callback<> callback) {
  DoAction(NetworkRequetsSimple::BuyItemAndUse, MakeObject({{"itemId", itemId}}), std::move(callback), true);
}

// Shares its server method with BuyResourcePack; here the data holds "quantity", there
// "package_id".
void NetworkRequest::BuyResource(AwardType resource, int quantity, Callback<Answer> callback) {
  Json::Object data = MakeObject({{"resource", NameOf(resource)}, {"quantity", quantity}});
  DoAction(NetworkRequestBank::BuyResource, std::move(data), std::move(callback), false);
}

void NetworkRequest::BuyResourcePack(const std::string& resource, int packageId, Callback<Answer> callback) {
  Json::Object data = MakeObject({{"resource", resource}, {"package_id", packageId}});
  DoAction(NetworkRequestBank::BuyResource, std::move(data), std::move(callback), false);
}

// An absent award leaves its key out, while an empty signature is sent as an empty value under its
// key. The platform comes from the store this build is made for, not from the receipt.
void NetworkRequest::PaymentProcess(const Receipt& receipt, std::optional<int> awardId, Callback<Answer> callback) {
  Json::Object data;
  if (awardId) data["award_id"] = *awardId;
  data["product_id"] = receipt.productId;
  data["receipt"] = receipt.receipt;
  data["price"] = receipt.price;
  data["currency"] = receipt.currency;
  data["signature"] = receipt.signature.empty() ? Json() : Json(receipt.signature);
  data["platform"] = BaseRequest::GetPlatform();
  DoAction(NetworkRequestPayment::ProcessPayment, std::move(data), std::move(callback), false);
}

void NetworkRequest::GetAward(int id, std::optional<int> promotionId, bool stop, OnAwards callback) {
  Json::Object data = MakeObject({{"award_id", id}});
  if (promotionId) data["promotion_id"] = *promotionId;
  // `stop` counts only together with a promotion. Without one it is ignored, and when it is false
  // the key isn't sent at all.
  if (promotionId && stop) data["stop"] = true;
  DoAction(NetworkRequetsSimple::GetAward, std::move(data), ReadAwards(std::move(callback)), false);
}

void NetworkRequest::GetDailyBonusChoose(bool isCash, Callback<Answer> callback) {
  DoAction(NetworkRequetsSimple::ChoiceDailyBonus, MakeObject({{"type", isCash ? "cash" : "item"}}), std::move(callback), true);
}

// Without a choice between cash and item, the same method goes out with no data.
void NetworkRequest::GetDailyBonusChoose(Callback<Answer> callback) {
  DoAction(NetworkRequetsSimple::ChoiceDailyBonus, {}, std::move(callback), true);
}

// The result is returned before the answer is there, and the callback fills it later. After a
// failure DoAction never calls that callback, so OnResult isn't reached from here and whoever
// waits must be able to do without it.
RequestResult<Answer> NetworkRequest::GetFriendsCityData(int friendId) {
  RequestResult<Answer> city;
  auto onAnswer = Callback<Answer>::OfValues([city](const Answer& answer) { city.OnResult(answer); });
  DoAction(NetworkRequestFriend::GetFriendInfo, MakeObject({{"game_friend_id", friendId}}), std::move(onAnswer), true);
  return city;
}

void NetworkRequest::SaveSettigns(bool sound, bool music, int quality, bool payConfirm) {
  Json::Object data = MakeObject({{"sound", sound}, {"music", music}, {"quality", quality}, {"payConfirm", payConfirm}});
  DoAction(NetworkRequetsSimple::SaveSettings, std::move(data), false);
}

void NetworkRequest::SendVolume(bool sound, bool music) {
  // The game doesn't ask the device for its volume.
  Json::Object data = MakeObject({{"volume", 0}, {"sound", sound}, {"music", music}});
  DoAction(NetworkRequestStatistics::VolumeState, std::move(data), false);
}

void NetworkRequest::SetVar(const std::string& name, const Json& val) {
  DoAction(NetworkRequetsSimple::SetClientVar, MakeObject({{"name", name}, {"value", val}}), false);
}

// There is no method of its own for clearing: the variable is set to null under the same name.
void NetworkRequest::ClearVar(const std::string& name) { SetVar(name, nullptr); }

void NetworkRequest::SetCityName(const std::string& cityName) {
  DoAction(NetworkRequetsSimple::SetCityName, MakeObject({{"name", cityName}}), false);
}

void NetworkRequest::SetGreetingMessage(const std::string& greeting) {
  DoAction(NetworkRequetsSimple::SetGreetingMessage, MakeObject({{"message", greeting}}), false);
}

// The platform goes as its number: 0 for iOS, 1 for Android, -1 for Undefined.
void NetworkRequest::SetPushToken(const std::string& deviceId, Platform platform, const std::string& token) {
  Json::Object data = MakeObject({{"deviceId", deviceId}, {"platform", int(platform)}, {"token", token}});
  DoAction(NetworkRequetsSimple::SetNotificationToken, std::move(data), false);
}

void NetworkRequest::FinishTutorial() { Track(TrackCode::first_start_tutor_passed); }

// The step is sent as the number of the enumerator, so renumbering TrackCode changes what the
// server is told. It leaves at once and isn't held back for a fuller batch.
void NetworkRequest::Track(TrackCode key) { DoAction(NetworkRequetsSimple::UpdateTutorialStep, MakeObject({{"step", int(key)}}), true); }

void NetworkRequest::RateApplication(int rateId) {
  // Both ends are included: 0 and 4 are sent, -1 and 5 return without a request.
  if (rateId < 0 || rateId > 4) return;
  DoAction(NetworkRequetsSimple::RateApplication, MakeObject({{"rate", rateId}}), false);
}

void NetworkRequest::SendLog(const std::string& log) { DoAction(NetworkRequetsSimple::Log, MakeObject({{"message", log}}), false); }

// The type goes by name, not by number. An itemId given with any other type than `item` is
// dropped.
void NetworkRequest::DoCheat(CheatType cheatType, int count, int itemId) {
  Json::Object data = MakeObject({{"type", NameOf(cheatType)}, {"count", count}});
  if (cheatType == CheatType::item) data["itemId"] = itemId;
  DoAction(NetworkRequetsSimple::Cheat, std::move(data), false);
}

// Joins the batch without pushing it out, so the callback also has to wait until that batch
// leaves.
void NetworkRequest::Ping(Callback<> callback) { DoAction(NetworkRequetsSimple::Ping, {}, std::move(callback), false); }
