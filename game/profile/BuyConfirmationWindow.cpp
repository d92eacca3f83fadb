/*
 * Fills a window that asks whether to pay a price, and sends the answer back to whoever asked.
 * Init draws the picture, price and words from the payment data. OK compares the price with what
 * the player holds at that moment and answers Success or NotEnough; the charging is left to
 * others. The question can also lapse, through cancelObservable or when isWanted turns false.
 */
#include "game/profile/BuyConfirmationWindow.h"

#include "game/config/Localization.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/Analytics.h"
#include "game/ui/IconsManager.h"

namespace {

std::string PictureOf(PaymentPurpose purpose) {
  switch (purpose) {
    case PaymentPurpose::Ticket: return "Sprite/Windows/Common/Fortune_Ticket2";
    case PaymentPurpose::Quest: return "Sprite/Windows/Common/MainQuestIcon";
    case PaymentPurpose::Shop: return "Sprite/Windows/Common/BRM_ICON_shop";
    case PaymentPurpose::Bingo: return "Sprite/Windows/Common/bingo_icon_award";
    case PaymentPurpose::Material: return IconsManager::GetIconPathBig(AwardType::material);
    case PaymentPurpose::Energy: return IconsManager::GetIconPathBig(AwardType::energy);
    case PaymentPurpose::Coins: return IconsManager::GetIconPathBig(AwardType::money);
    case PaymentPurpose::Expansion: return "Sprite/Icons/brm_gui_019_quest_item_general_expand";
    case PaymentPurpose::Water: return "Sprite/Windows/Common/BRM_ICON_WaterDrop";
    case PaymentPurpose::Time:
    case PaymentPurpose::Bench: return IconsManager::GetIconPathBig(AwardType::cash);
  }
  return {};
}

std::string NameOf(PaymentPurpose purpose) {
  // PaymentPurpose indexes this list by its value, so the keys must keep the order of the enum. A
  // purpose added without a key here would read past the end.
  constexpr const char* keys[] = {"#CONFIRM_TICKET",   "#CONFIRM_QUEST",  "#CONFIRM_SHOP",  "#CONFIRM_BINGO",
                                  "#CONFIRM_MATERIAL", "#CONFIRM_ENERGY", "#CONFIRM_COINS", "#CONFIRM_EXPANSION",
                                  "#CONFIRM_WATER",    "#CONFIRM_TIME",   "#CONFIRM_BENCH"};
  return Localization::Loc(keys[size_t(purpose)]);
}

// The most exact name wins: item, then entity, then the given text key, then the purpose. An item
// with count 3 goes through LocItem, while a single one is named by its kind alone.
std::string NameOf(const PayData& payment) {
  if (payment.item && payment.item->count > 1) return Localization::LocItem(*payment.item);
  if (payment.item) return Localization::GetResourceLoc(payment.item->Kind(), 1);
  if (payment.entityId) return Localization::GetEntityName(*payment.entityId);
  return payment.what.empty() ? NameOf(payment.purpose) : Localization::Loc(payment.what);
}

void ShowPicture(Image* image, const PayData& payment) {
  if (payment.item) IconsManager::SetResourceToIcon(image, *payment.item);
  else if (payment.entityId) IconsManager::SetEntityThumbToImage(image, *payment.entityId);
  else IconsManager::SetIconToImage(image, PictureOf(payment.purpose), false);
}

}  // namespace

void BuyConfirmationWindow::Init(Data given) {
  // Comes first because it moves the argument away; all that follows reads data instead.
  AnsweringWindow::Init(std::move(given));
  price->SetPrice(data.Resource);
  // Given as a function, so the sentence is put together from data whenever it is called. It
  // captures the window and must not outlive it.
  text->SetAsFunc([this] {
    Json::Object values;
    values["price"] = Localization::LocEx("#CASH_VALUE", data.Resource.count);
    values["what"] = NameOf(data.PayData);
    return Localization::LocEx("#CONFIRM_TEXT", values);
  });
  if (data.PayData.cancelObservable) data.PayData.cancelObservable->First().On(this, [this] { Close(); });
  ShowPicture(image.Get(), data.PayData);
  Analytics::TrackBrimbucksConfirmation(BrimbucksConfirmationEvent::windowConfirmationStart, data.Resource.count);
}

void BuyConfirmationWindow::OnClickOk() {
  // Asked once, so that the statistics and the answer can't disagree.
  bool isHeld = Player::Currencies().HaveResource(data.Resource);
  if (isHeld) Analytics::TrackBrimbucksConfirmation(BrimbucksConfirmationEvent::windowConfirmationSuccess, data.Resource.count);
  Answer(isHeld ? PayResult::Success : PayResult::NotEnough);
  Tell();
}

// What was to be paid for may be gone by now.
void BuyConfirmationWindow::OnUpdate() {
  // Without an isWanted function the window just stays until it is answered or closed.
  if (data.PayData.isWanted && !data.PayData.isWanted()) Close();
}
