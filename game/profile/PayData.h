#pragma once
#include "engine/base/Describe.h"
#include "engine/base/Streams.h"
#include "game/rules/Resource.h"

enum class PayResult {
  Success,
  NotEnough,
  Cancelled,    // the player declined, or what was confirmed is no longer there
  NeedConfirm,  // nothing was paid: the caller asks by itself and pays again with IgnoreConfirm
  StartTutor    // a tutorial shows where to get what is missing
};
constexpr auto NamesOf(PayResult) {
  using enum PayResult;
  return Names<PayResult>(
      {{"Success", Success}, {"NotEnough", NotEnough}, {"Cancelled", Cancelled}, {"NeedConfirm", NeedConfirm}, {"StartTutor", StartTutor}});
}

enum class BuyResult { Success, Cancelled, NotForSale, LimitReached, NotEnough, NeedConfirm, NotImplemented };
enum class CanPayResult { EnoughResources, NotEnough, NotEnoughStartTutor };
enum class PayConfirmType { Default, IgnoreConfirm, WindowMode };
enum class PaymentPurpose { Ticket, Quest, Shop, Bingo, Material, Energy, Coins, Expansion, Water, Time, Bench };  // picks a picture

// How a payment goes about it.
struct PayData {
  ::PayConfirmType payConfirmType = ::PayConfirmType::WindowMode;
  PaymentPurpose purpose = PaymentPurpose::Quest;
  std::optional<Stream<Unit>> cancelObservable;  // its first value calls the payment off
  bool showMsg = true;
  std::optional<int> sceneId;      // of the building that gets it, over whose sign the message rises
  bool buy = true;                 // what is missing may be bought
  bool pay = true;                 // or only check
  std::function<bool()> isWanted;  // asked once more before anything is taken
  std::string what;                // the text key of what is bought, if it has a name
  // A thing for the city or for the player's pockets has a name and a picture.
  std::optional<int> entityId;
  std::optional<Resource> item;
};
