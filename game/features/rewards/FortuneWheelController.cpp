/*
 * Keeps the wheel as the server last sent it, pays for turns and holds what was won until it may
 * be given out. Spin takes a ticket or cash and sends the request; OnSpun stores the awards and
 * the winning sector and tells the window, and ApplyCurAward hands the awards to the profile. A
 * single award from an ad takes the same way through curAdAward. The flag isWatched decides
 * whether awards wait for a window or are given at once. Item changes, pushed messages and
 * consumers' needs lead to UpdateData, which asks for the wheel anew.
 */
#include "game/features/rewards/FortuneWheelController.h"

#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/city/entities/ConsumersManager.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/features/purchases/RewardRequests.h"
#include "game/features/rewards/FortuneWheelRewardWindow.h"
#include "game/net/NetworkController.h"
#include "game/net/PushMessenger.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/WindowManager.h"

namespace {

ShowAdManager& Ads() { return *MainController::Instance()->ShowAdManager; }

}  // namespace

Resource FortuneWheelAward::ToResource() const {
  switch (Type) {
    case FortuneWheelAwardType::item: return ItemResource(ItemId, Count);
    case FortuneWheelAwardType::material: return Resource(AwardType::material, Count);
    case FortuneWheelAwardType::cash: return Resource(AwardType::cash, Count);
    case FortuneWheelAwardType::money: return Resource(AwardType::money, Count);
  }
  return {};
}

FortuneWheelController::FortuneWheelController(const Json::Object* luckyWheel, const AdPlacement& ads) : adSettings(ads.settings) {
  SetAdsInfo(ads.currentAds);
  if (luckyWheel) {
    auto* settings = ObjectIn(*luckyWheel, "settings");
    if (auto* cost = settings ? ObjectIn(*settings, "cost") : nullptr) {
      // Without a cost in the settings there is no ticket item: the ticket count is then 0 and
      // Spin goes on to the cash branch with a price of 0.
      ticketItemId = Member<std::optional<int>>(*cost, "item");
      cash = Member<int>(*cost, "cash");
    }
    ReadWheel(*luckyWheel);
    ShowGrantedAwards(*luckyWheel);
  }
  if (auto messages = PushMessenger::Instance()) {
    messages->Subscribe(PushMessenger::MessageType::imessage, {this, [this](const Json::Object&) { UpdateData(); }});
    messages->OnUpdateData.On(this, &FortuneWheelController::UpdateData);
  }
  NetworkController::Instance()->OnLeaving.On(this, [this] { SetWatched(false); });  // quests count what has landed
  ConsumersManager::Current()->OnNeedsUpdated.On(this, &FortuneWheelController::CheckNeededItems);
  Player::Held().OnItemCountChanged.On(this, [this](int, int, int) { CheckNeededItems(); });
}

FortuneWheelController::~FortuneWheelController() {
  if (nextAdTimer) nextAdTimer->Stop();
}

// Sectors count from 0 here, while FortuneWheelSpin numbers them from 1. The pointer leads into
// the sectors vector, so it must not be kept past the next ReadWheel, which clears that vector.
const FortuneWheelAward* FortuneWheelController::GetSectorAward(int sector) const {
  bool hasAward = sector >= 0 && sector < GetSectorsCount() && !sectors[size_t(sector)].empty();
  return hasAward ? &sectors[size_t(sector)][0] : nullptr;
}

int FortuneWheelController::GetTicketItemCount() const { return ticketItemId ? Player::Held().GetItemCount(*ticketItemId) : 0; }

int FortuneWheelController::GetTicketItemLimit() const {
  auto* item = ticketItemId ? DataBaseController::Instance().GetItemData(*ticketItemId) : nullptr;
  return item ? item->limit : 0;
}

// A ticket goes first, and cash is asked for only when there is none. The callback reports the
// payment, not the result of the turn: that comes later through OnSpinWheelFinished. A wheel
// without sectors is refused before anything is paid.
void FortuneWheelController::Spin(Callback<bool> callback) {
  if (sectors.empty()) return callback(false);
  if (GetTicketItemCount() > 0) {
    Player::Currencies().TryToUseResources(ItemResource(*ticketItemId, 1));
    Send("item");
    return callback(true);
  }
  PayData payment;
  payment.purpose = PaymentPurpose::Ticket;
  // Tells the payment that cash is wanted only as long as the player has no ticket, since one may
  // turn up while the payment is still open.
  payment.isWanted = [this] { return GetTicketItemCount() == 0; };
  auto onPaid = [this, callback](PayResult result) {
    if (result == PayResult::Success) Send("cash");
    callback(result == PayResult::Success);
  };
  Player::Currencies().TryToUseResources({Resource(AwardType::cash, cash)}, Callback<PayResult>(this, onPaid), payment);
}

void FortuneWheelController::Send(const char* spinMethod) {
  auto request = std::make_unique<SpinWheelRequest>(Callback<Json::Object>(this, &FortuneWheelController::OnSpun), spinMethod);
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
}

// Another prize may still wait for the player's nod.
void FortuneWheelController::OnSpun(const Json::Object& answer) {
  // This has to come before the assignment below, which would otherwise overwrite awards that were
  // won but not yet given.
  ApplyCurAward();
  curAwards = KnownRecords<FortuneWheelAward>(answer, "awards");
  currentSectorId = Member<int>(answer, "sector_id");
  // Listeners read the sector and the current award inside this call, so both are set before it.
  // The new sectors are read only afterwards, and the window goes on showing the old ones until it
  // refreshes.
  OnSpinWheelFinished.Raise();
  ReadWheel(answer);
  if (!isWatched) ApplyCurAward();
}

void FortuneWheelController::SetWatched(bool to) {
  isWatched = to;
  // A window that closes in the middle of a turn loses nothing: what has already come is given
  // here, and what comes later is given at the end of OnSpun.
  if (!isWatched) ApplyCurAward();
}

void FortuneWheelController::ApplyCurAward() {
  // The exchange empties the list before the first award is added, so a repeated or nested call
  // finds nothing and no award is given twice. The ad award below is taken in the same way.
  for (auto& award : std::exchange(curAwards, {})) ProfileController::Instance()->AddResource(award.ToResource());
  adEnergy.Land();
  if (auto award = std::exchange(curAdAward, std::nullopt)) ProfileController::Instance()->AddResource(*award);
}

void FortuneWheelController::ReadWheel(const Json::Object& data) {
  if (IsPassedOver(data)) return;
  // The old sectors go before the new ones are checked. An answer without a wheel therefore leaves
  // none, and Spin refuses until another answer brings some.
  sectors.clear();
  auto* wheel = ObjectIn(data, "wheel");
  if (!wheel) return;
  isFirstWheel = Member<bool>(*wheel, "isFirstWheel");
  auto* json = wheel->Find("sectors");
  auto* list = json ? json->As<Json::Array>() : nullptr;
  if (!list) return;
  for (auto& sector : *list) {
    if (auto* record = sector.As<Json::Object>()) sectors.push_back(KnownRecords<FortuneWheelAward>(*record, "awards"));
  }
}

// The server may have turned the wheel for somebody who was away.
void FortuneWheelController::ShowGrantedAwards(const Json::Object& data) const {
  auto* awards = ObjectIn(data, "awards");
  if (!awards) return;
  std::vector<Resource> granted;
  for (auto& award : KnownRecords<FortuneWheelAward>(*awards, "imessage")) granted.push_back(award.ToResource());
  if (granted.empty()) return;
  // While a window watches, the awards are added without a window of their own. Otherwise they are
  // shown in a reward window, which gives them through its callback.
  if (isWatched) return ProfileController::Instance()->AddResources(granted);  // it may pay for the next turn
  auto window =
      std::make_shared<FortuneWheelRewardData>(granted, true, Localization::Loc("#COMEBACK_AWARD_HEADER"),
                                               Localization::Loc("#MOBILE_FORTUNE_IMESSAGE_REWARD"), RewardWindow::DropOnMapCallback);
  EntityActionManager::WhenHandIsFree(Callback<>::OfValues([window] { Windows().AddWindowToQueue(window); }));
}

void FortuneWheelController::UpdateData() {
  // One request at a time: further calls return here until the answer has cleared the flag.
  if (std::exchange(isUpdatingData, true)) return;
  auto onAnswer = [this](const Json::Object& data) {
    // Cleared first, because listeners of the refresh event ask IsUpdatingData, and because
    // CheckNeededItems does nothing while the flag is set.
    isUpdatingData = false;
    ReadWheel(data);
    ShowGrantedAwards(data);
    OnRefreshWheelWindow.Raise();
  };
  NetworkController::Instance()->SendRequest(std::make_unique<GetWheelRequest>(Callback<Json::Object>(this, onAnswer)), true, false);
}

// A sector offers what the player is looking for. Once it is found there is no use in it, and the server puts something else there.
void FortuneWheelController::CheckNeededItems() {
  if (isUpdatingData) return;
  auto isOutdated = [](const Sector& sector) {
    if (sector.empty() || !sector[0].IsNeedItem) return false;
    // A sector that offers 3 pieces is outdated once only 2 are still needed; with 3 or more
    // needed it stays. Only the first award of a sector is looked at.
    return ConsumersManager::Current()->GetNeededItemCount(sector[0].ItemId) < sector[0].Count;
  };
  if (std::ranges::any_of(sectors, isOutdated)) UpdateData();
}

void FortuneWheelController::SetAdsInfo(const AdPlacement::CurrentAds& ads) {
  currentAdsCount = ads.count;
  // A running timer is left alone, a full count needs none, and without a time from the server
  // there is nothing to wait for. A time that has already passed starts no timer either.
  if (nextAdTimer || currentAdsCount >= adSettings.count || !ads.timer) return;
  Moment next = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*ads.timer);
  if (next > Clock::Now()) StartNextAdTimer(next);
}

void FortuneWheelController::StartNextAdTimer(Moment end) {
  nextAdTime = end;
  nextAdTimer = Player::Timers().MakeTimer(end, {this, &FortuneWheelController::OnNextAd});
}

void FortuneWheelController::OnNextAd() {
  nextAdTimer = nullptr;
  // Each timer that ends adds one ad and starts the next until the limit is reached. With a limit
  // of 3 and a count of 1, the first end makes it 2 and starts another timer, and the second makes
  // it 3 and stops.
  if (++currentAdsCount < adSettings.count) StartNextAdTimer(Clock::Now() + std::chrono::seconds(adSettings.timeout));
}

bool FortuneWheelController::IsReadyToShowAd() const { return currentAdsCount > 0 && Ads().IsReady(AdPlacementType::LuckyWheel); }

void FortuneWheelController::ShowAd() {
  AwaitAd(false);
  Ads().ShowAd(AdPlacementType::LuckyWheel);
}

void FortuneWheelController::RequestAdAward() {
  AwaitAd(true);
  Ads().RequestAdAward(AdPlacementType::LuckyWheel);
}

void FortuneWheelController::AwaitAd(bool isClosed) {
  // Ends the earlier wait, so that one ad result is not handled by two subscriptions.
  if (adResult) adResult->End();
  adResult = Ads().Await(AdPlacementType::LuckyWheel, isClosed, {this, &FortuneWheelController::OnAdResult});
}

void FortuneWheelController::OnAdResult(const std::optional<ShowAdResponse>& response) {
  // The wait is over before any listener hears of it, so IsAdAwaited already answers false inside
  // OnShowAdComplete.
  std::exchange(adResult, std::nullopt)->End();
  if (response && !response->awards.empty()) SetAdsInfo(response->currentAds);  // else nothing has come of it
  if (!response || response->awards.empty()) return OnShowAdComplete.Raise({});
  auto& awards = response->awards;
  if (!isWatched) return ProfileController::Instance()->AddResources(awards);
  // The wheel's window has one prize panel. A single award may use it if no prize of a turn is
  // pending; several awards, or one that would collide, get a window of their own.
  if (awards.size() == 1 && curAwards.empty()) {
    curAdAward = awards[0];
    adEnergy = EnergyToCome(awards);
    return OnShowAdComplete.Raise(curAdAward);
  }
  auto give = [self = Ref(this)](const std::vector<Resource>& all) {
    // The reward window can outlive this controller, so the event is raised only if the controller
    // is still there. The resources are added either way.
    if (self) self->OnShowAdComplete.Raise({});
    RewardWindow::AddResourcesCallback(all);
  };
  auto window = std::make_shared<FortuneWheelRewardData>(awards, false, Localization::Loc("#MOBILE_FORTUNE_YOUR_REWARD"),
                                                         Localization::Loc("#MOBILE_FORTUNE_ADV_REWARD"), give);
  Windows().OpenWindowOnTop(std::move(window));
}
