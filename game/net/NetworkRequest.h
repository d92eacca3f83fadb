/*
 * Declares the calls that the game makes to its server, and the small types that their data needs.
 * A call returns at once; what the server says comes later through the callback, as awards, as the
 * raw answer or as the bare news of success, depending on the signature. Only the call for a
 * friend's city hands back a result to wait on. The object holds nothing but a reference to its
 * controller, which does the sending.
 */
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/base/Direction.h"
#include "game/base/RequestResult.h"
#include "game/net/NetResponse.h"
#include "game/net/RequestMethod.h"
#include "game/net/TrackCode.h"
#include "game/rules/Resource.h"

class NetworkController;

// Sent as numbers, fire as 0 and flood as 1, so the order matters to the server and a new one
// belongs at the end.
enum class DisasterType { fire, flood };
// Also sent as a number, in SetPushToken. Undefined is fixed at -1 so that iOS starts at 0.
enum class Platform { Undefined = -1, iOS, Android };

// Travels by name, so the order is free here, but a renamed text in NamesOf changes the message.
enum class CheatType { experience, money, cash, bingo, energy, expedition_energy, item };
// Pairs each type with the text that is sent for it. A new enumerator needs its line here as well.
constexpr auto NamesOf(CheatType) {
  using enum CheatType;
  return Names<CheatType>({{"experience", experience},
                           {"money", money},
                           {"cash", cash},
                           {"bingo", bingo},
                           {"energy", energy},
                           {"expedition_energy", expedition_energy},
                           {"item", item}});
}

// What the store gives for a purchase, to be checked by the server.
struct Receipt {
  // The signature may stay empty; PaymentProcess then sends an empty value in its place.
  std::string productId, receipt, currency, signature;
  double price = 0;
};

// Calls of the game server, an operation each; others are classes of their own (Call.h). All join the next batch; callbacks only hear of
// success. Awards that an answer brings are the caller's to pay out.
class NetworkRequest {
 public:
  using OnAwards = Callback<std::vector<Resource>>;

  // Only keeps the reference and must not call the controller: as a member of NetworkController,
  // this object is built while the controller itself is still unfinished.
  explicit NetworkRequest(NetworkController& netController) : netController(netController) {}

  // The city
  void ClickBuilding(int sceneId, std::optional<int> bonus, OnAwards callback = {});
  void DeactivateDisaster(DisasterType disasterType, int disasterId, int sceneId, OnAwards callback = {});
  void HelpFriend(int sceneId, int awardId, int friendId, bool isBot, int entityId, OnAwards callback = {});
  void UnlockBuilding(int entityId, Callback<> callback = {});
  void DoStartProduction(int idProduction, int entityId, int sceneId, Callback<> callback = {});
  void StartEvent(int partyId, Callback<> callback = {});
  // The callback has no default here, so the caller has to decide what becomes of the awards.
  void FinishEvent(int partyId, OnAwards callback);
  void HireBotEvent(int eventId);

  // Items and money
  void UseItem(int itemId, int x, int y, int sceneId, const std::string& loc, Direction dir, int entityId, Callback<> callback = {});
  void UseItem(int itemId, Callback<> callback = {});
  void BuyExpansion(int expansionId, const std::string& currency, bool extra, Callback<> callback = {});
  // All three forms end in the one with the list of ids and make a single request, however many
  // items are bought.
  void BuyItem(int itemId, int count, Callback<> callback = {});
  void BuyItem(const std::vector<int>& itemIds, Callback<> callback = {});
  void BuyItem(const std::vector<Resource>& itemResources, Callback<> callback = {});
  void BuyAndUse(int itemId, Callback<> callback = {});
  void BuyResource(AwardType resource, int quantity, Callback<Answer> callback = {});
  void BuyResourcePack(const std::string& resource, int packageId, Callback<Answer> callback = {});
  void PaymentProcess(const Receipt& receipt, std::optional<int> awardId = {}, Callback<Answer> callback = {});
  void GetAward(int id, std::optional<int> promotionId, bool stop, OnAwards callback = {});
  void GetDailyBonusChoose(bool isCash, Callback<Answer> callback = {});
  void GetDailyBonusChoose(Callback<Answer> callback = {});

  // Friends
  RequestResult<Answer> GetFriendsCityData(int friendId);  // the whole city

  // Settings, names and tracking
  void SaveSettigns(bool sound, bool music, int quality, bool payConfirm);
  void SendVolume(bool sound, bool music);
  void SetVar(const std::string& name, const Json& val);
  void ClearVar(const std::string& name);
  void SetCityName(const std::string& cityName);
  void SetGreetingMessage(const std::string& greeting);
  void SetPushToken(const std::string& deviceId, Platform platform, const std::string& token);
  // A shorthand for Track with the step that marks the tutorial as passed.
  void FinishTutorial();
  void Track(TrackCode key);
  void RateApplication(int rateId);  // 0 to 4; anything else is not sent
  void SendLog(const std::string& log);
  // The itemId matters only for CheatType::item.
  void DoCheat(CheatType cheatType, int count, int itemId = 0);
  void Ping(Callback<> callback = {});

 private:
  void DoAction(RequestMethod method, Json::Object data, Callback<Answer> callback, bool now);
  void DoAction(RequestMethod method, Json::Object data, Callback<> callback, bool now);
  // Chosen by the number of arguments: three mean that nobody hears the answer.
  void DoAction(RequestMethod method, Json::Object data, bool now);
  static Callback<Answer> ReadAwards(OnAwards callback);

  // A reference can't be bound anew, so a NetworkRequest can't be assigned, and it must not
  // outlive its controller.
  NetworkController& netController;
};
