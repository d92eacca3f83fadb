/*
 * Opens a tooltip over a piece of land, shows either the building that locks the location or two
 * prices, and carries the purchase through. Open wraps the land's id and place in a target, the
 * holder for expansions asks that target for the tooltip, and Init fills it and requests the
 * border. Buy sends the purchase, and its answer closes the tooltip, asks for confirmation or
 * leaves it open. Closing ends the subscriptions and removes the border.
 */
#include "game/city/tooltips/BuyExpansionTooltip.h"

#include <cmath>

#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/Background.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/placement/MapActionTooltip.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/NotEnoughWindow.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/TooltipMessage.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

ActionTooltipController& Tooltips() { return *TooltipController::Instance()->ActionTooltipController; }
::Map& TheMap() { return *MapController::Instance()->Map; }

}  // namespace

// A piece of land has no object that lasts, so each tooltip has a target of its own.
class BuyExpansionTooltip::Target : public Living, public ITooltipTarget {
 public:
  Target(int id, Vector2 place) : id(id), place(place) {}

  ActionTooltip* CreateTooltip(ActionTooltipType type) override {
    std::string path = PATH_TEMPLATE + std::string(NameOf(type));
    tooltip =
        ResourcesManager::Instance()->InstantiateTemplate<BuyExpansionTooltip>(path, &UIController::Instance()->ActionTooltips().Object());
    auto& land = *ExpansionsManager::Current();
    auto* cost = land.GetExpansionCostData(id);
    auto* sale = land.SaleOf(id);
    // Land without cost data gets a default cost, and land without a sale gets no discount, which
    // keeps the sale panel hidden.
    if (tooltip) tooltip->Init({id, cost ? *cost : ExpansionReqData(), sale ? std::optional(sale->Discount()) : std::nullopt, place});
    return tooltip.Get();
  }
  Living::Handle GetHandle() const override { return Living::GetHandle(); }

  Ref<BuyExpansionTooltip> tooltip;

 private:
  int id;
  Vector2 place;
};

void BuyExpansionTooltip::Open(int expansionId, std::optional<Vector2> mapPixels) {
  Vector2 middle(MapUtils::MakePixelsFromIsometric(ExpansionIds::GetMiddle(expansionId)));
  auto target = std::make_shared<Target>(expansionId, mapPixels.value_or(middle));
  Tooltips().CreateTooltip(ActionTooltipType::BuyExpansion, *target);
  // The tooltip shares ownership of its target, which would otherwise die with the local pointer
  // when this function returns. If no tooltip was made, the target may go.
  if (target->tooltip) target->tooltip->target = target;
}

void BuyExpansionTooltip::CloseOpen() {
  if (auto* open = Tooltips().Expansions.Tooltip()) open->Close();
}

void BuyExpansionTooltip::Init(const BuyExpansionTooltipData& given) {
  // There is no entity here, so the Init for entities is passed over and the opening sound is
  // played at the end of this one.
  AnimatedTooltip::Init();
  data = given;
  SetState();
  UpdatePosition();
  // OnClose destroys this border by the same id, so data.Id must not change in between.
  TheMap().Expansions->GetExpansionBorder(data.Id);
  Watching* until = &watching.emplace();
  MainController::Instance()->InputManager->OnMapClick.On(until, [this](const Ref<Component>&, Vector2i) {
    if (Opened()) Close();
  });
  Windows().OnWindowOpened.On(until, [this](BaseWindow*) { Close(); });
  // It keeps off the buttons of what is in hand. As they move on, it would slide under the next tap.
  auto& actions = *MapController::Instance()->EntityActionManager;
  actions.EntityEndMoveObservable().On(until, [this](const EntityFinishMoveData&) { Close(); });
  if (auto& held = actions.SelectedEntity) held->Entity->IsometricData->OnPositionChanged.On(until, [this](bool) { Close(); });
  // Once the sale is over, the reduced prices on show would no longer hold.
  if (data.Discount) IExpansionSale::current->OnOver.On(until, [this] { Close(); });
  AudioController::Instance()->PlaySound(OpenSound);
}

void BuyExpansionTooltip::OnClose() {
  watching.reset();
  TheMap().Expansions->DestroyExpansionBorder(data.Id);
  ActionTooltip::OnClose();
}

void BuyExpansionTooltip::SetState() {
  auto& location = *TheMap().CurrentLocation;
  auto lock = LocationsController::LockObject(location.id);
  bool isLocked = lock.has_value();
  lockedPanel->SetActive(isLocked);
  unlockedPanel->SetActive(!isLocked);
  salePanel->SetActive(!isLocked && data.Discount);
  // A locked location stops here, so inCoins and inGems stay unset and the price fields untouched.
  if (isLocked) return unlockNeedText->Set({"#EXPANSION_NEED_BUILDING", Localization::GetEntityNameTag(*lock)});
  auto& land = *ExpansionsManager::Current();
  inCoins = {AwardType::money, land.PriceOf(data.Id, AwardType::money)};
  inGems = {AwardType::cash, land.PriceOf(data.Id, AwardType::cash)};
  oldCashPriceField->Object().SetActive(data.Discount.has_value());
  if (data.Discount) {
    oldCashPriceField->SetText(ChangingCounter::Format(data.Cost.cash));
    // The discount is the part still to be paid: 0.75 gives (1 - 0.75) * 100 = 25. Rounding
    // matters because 0.8 as a float can land just under 20, which truncation would turn into 19.
    badgeText->Set({"#DISCOUNT_MINUS_TXT", int(std::lround((1 - *data.Discount) * 100))});
  }
  moneyPrice->SetPrice(inCoins);
  cashPrice->SetPrice(inGems);
}

void BuyExpansionTooltip::ShowLockObject() {
  // The lock is asked for again, as it may have been lifted since the tooltip opened; then the
  // tooltip just closes.
  auto lock = LocationsController::LockObject(TheMap().CurrentLocation->id);
  ::Entity* site = lock ? Player::City().GetEntityByEntityId(*lock, true) : nullptr;
  // Without an animator Close() destroys this object, so only the local site is used afterwards.
  Close();
  if (site) LocationsController::LeadTo(*site);
}

// Nobody pays more gems for the coins that he lacks than for the land itself.
void BuyExpansionTooltip::BuyMoney() {
  auto& currencies = Player::Currencies();
  if (currencies.HaveResource(inCoins)) return Buy(inCoins);
  // The window opened below closes this tooltip through OnWindowOpened, so its callbacks hold
  // copies and don't touch this object. The offer stands only while the land can be unlocked and
  // both prices are still those that were shown.
  auto isForSale = [id = data.Id, coins = inCoins.count, gems = inGems.count] {
    auto land = ExpansionsManager::Current();
    return land && land->CanUnlock(id) && land->PriceOf(id, AwardType::money) == coins && land->PriceOf(id, AwardType::cash) == gems;
  };
  auto buyFor = [id = data.Id](const Resource& price) {
    ExpansionsManager::Current()->TryToBuyExpansion(id, price, PayConfirmType::WindowMode);
  };
  auto onResult = [buyFor, price = inCoins](NotEnoughResult result) {
    if (result == NotEnoughResult::Enough) buyFor(price);
  };
  currencies.OnNotEnoughToBuy.Raise({inCoins});
  // If the player ends up with enough coins, the land is bought for coins; the last argument
  // offers the land itself for its price in gems.
  Windows().Open<MultipleNotEnoughWindow>(
      {{inCoins}, onResult, isForSale, CashOffer{inGems.count, [buyFor, price = inGems] { buyFor(price); }}});
}

void BuyExpansionTooltip::Buy(const Resource& price) {
  auto& taps = Object().GetOrAdd<CanvasGroup>();
  // Taps are shut off before the request, so a second one can't buy again while the answer is
  // pending. Doing it afterwards would leave the tooltip deaf if the answer came at once.
  taps.SetBlocksRaycasts(false);
  ExpansionsManager::Current()->TryToBuyExpansion(data.Id, price, payConfirmType).Completed(this, [this](PayResult result) {
    OnAnswer(result);
  });
}

void BuyExpansionTooltip::OnAnswer(PayResult result) {
  // Taps come back whatever the answer, since results other than success leave the tooltip open
  // for another try.
  Object().GetOrAdd<CanvasGroup>().SetBlocksRaycasts(true);
  if (result == PayResult::Success) return Close();
  if (result != PayResult::NeedConfirm) return;
  // The next purchase from this tooltip no longer asks for confirmation; the second tap on the gem
  // button serves as one.
  payConfirmType = PayConfirmType::IgnoreConfirm;
  TooltipMessageController::CreateDoubleTapController(cashButton->Object(), true);
}

// Never beyond the right edge of the land, nor over the buttons of what is in the player's hand.
void BuyExpansionTooltip::UpdatePosition() {
  auto& ui = *UIController::Instance();
  Vector2 place = ui.MakeCanvasFromMap(data.TooltipWorldPosition);
  Rect frame = Object().Find<RectTransform>()->LocalRect();
  // Both corners are offsets from the tooltip's position, scaled as the panel is, so adding the
  // place gives its rectangle on the canvas.
  Vector2 from = frame.Min() * WindowPlace::ScaleOfPanels(), to = frame.Max() * WindowPlace::ScaleOfPanels();
  float edge = ui.MakeCanvasFromMap({TheMap().Background().Rect.Max().x, 0}).x;
  // Moves left by just the overhang: with place.x 300, to.x 200 and the edge at 450, it shifts by
  // 50 to 250. Where the panel fits, the shift is 0.
  place.x -= std::max(0.f, place.x + to.x - edge);
  if (auto* held = dynamic_cast<MapActionTooltip*>(Tooltips().Tooltip())) {
    Rect taken = held->Area();
    bool isInUpperHalf = taken.Center().y > 0;
    // The panel goes to the side nearer the middle of the canvas. If the buttons reach from y 100
    // to 200 and to.y is 80, place.y becomes 20, and the panel's top touches their lower edge at
    // 100.
    if (taken.Overlaps(Rect::Between(place + from, place + to))) place.y = isInUpperHalf ? taken.Min().y - to.y : taken.Max().y - from.y;
  }
  Object().transform.SetPosition(place);
}
