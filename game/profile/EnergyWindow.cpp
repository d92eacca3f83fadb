/*
 * Shows the ways to refill one energy and hides those that don't apply at the moment. Init stores
 * the energy, binds the buttons and subscribes; UpdateState then derives the buttons, text and
 * height from the energy's present state, and runs again when the count, the film's availability
 * or a film's result changes. Buying outlives the window: its callback works on the energy and
 * touches the window only if it is still there.
 */
#include "game/profile/EnergyWindow.h"

#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/IHelpRequests.h"
#include "game/profile/Inventory.h"
#include "game/profile/InventoryWindows.h"
#include "game/profile/Player.h"

namespace {

constexpr float roomOfButtons = 128;

bool HasPacks(AwardType energy) {
  // Both kinds of pack count, those that add an amount and those that refill. Any type other than
  // plain energy is treated as the expedition's.
  auto refill = energy == AwardType::energy ? AwardType::recharge : AwardType::expedition_recharge;
  return Player::Held().HaveEnergyPack({energy, refill});
}

}  // namespace

void EnergyWindow::Init(Data given) {
  BaseWindow::Init();
  data = std::move(given);
  auto& restoring = data.Energy->UiData().restoreItemToBuy;
  // Only the first item of the list is for sale. With an empty list the pointer stays null and
  // UpdateState keeps the buy button hidden, which Buy relies on when it dereferences the item.
  if (!restoring.empty()) fullEnergyItem = DataBaseController::Instance().GetItemData(restoring.front());
  widget->InitEnergy(data.Energy->EnergyType() == AwardType::expedition_energy);
  buyButton->OnClick.On(this, &EnergyWindow::Buy);
  adButton->OnClick.On(this, &EnergyWindow::ShowAds);
  friendsButton->OnClick.On(this, &EnergyWindow::AskFriends);
  inventoryButton->OnClick.On(this, &EnergyWindow::OpenInventory);
  adText->Set({"#ENERGY_FOR_A_FILM", data.Energy->Data().restoreCountByWatchingAd});
  data.Energy->OnCanSeeAdObservable.On(this, [this] { UpdateState(); });
  data.Energy->OnShowAdResult.On(this, [this](ShowResult, const std::optional<ShowAdResponse>&) {
    // Takes back what ShowAds has set, whatever the result of the film was.
    CloseOnClickFree = true;
    UpdateState();
  });
  // Must be measured before the first UpdateState, which may shrink the window; the lower height
  // would then be taken for the full one.
  fullHeight = RectTransform::Of(Object()).Size().y;
  UpdateState();
  Player::Currencies().OnCurrencyCountChanged.On(this, [this](AwardType type, int, int) {
    if (type == data.Energy->EnergyType()) UpdateState();
  });
}

void EnergyWindow::UpdateState() {
  bool isFull = data.Energy->Missing() == 0;
  bool isForSale = fullEnergyItem && fullEnergyItem->price;
  buyButton->Object().SetActive(isForSale && !isFull);
  adButton->Object().SetActive(data.Energy->IsCanSeeAd() && !isFull);
  nextFilm->Show(*data.Energy, !isFull);
  // Friends are offered only while no film is, so these two buttons are not switched on together.
  friendsButton->Object().SetActive(IHelpRequests::current && !data.Energy->IsCanSeeAd() && !isFull);
  inventoryButton->Object().SetActive(HasPacks(data.Energy->EnergyType()) && !isFull);
  // Reads the buttons' own state, so it has to follow the four SetActive calls above. Without any
  // button, a window 600 high shrinks to 472.
  bool hasButtons = std::ranges::any_of(std::array{buyButton, adButton, friendsButton, inventoryButton},
                                        [](auto& button) { return button->Object().IsActive(); });
  RectTransform::Of(Object()).SetSize(Axis::Vertical, hasButtons ? fullHeight : fullHeight - roomOfButtons);
  if (isForSale) price->SetPrice(*fullEnergyItem->price);
  if (isFull) text->SetAsLangKey("#ENERGY_IS_FULL");
  else if (data.NeedCount > 1) text->Set({"#ENERGY_NEEDED", data.NeedCount});
  else text->SetAsLangKey("#ENERGY_COMES_BACK");
}

// The back key may close the window while the player is still asked. What he then pays for comes all the same.
void EnergyWindow::Buy() {
  auto* energy = data.Energy.Get();
  PayData payment;
  payment.purpose = PaymentPurpose::Energy;
  // Holds its own reference to the energy instead of using the window's, and answers no once the
  // energy is gone or full.
  payment.isWanted = [energy = data.Energy] { return energy && energy->Missing() > 0; };
  // The item's id is copied and the window held by a Ref, because the window may be closed before
  // the answer comes. Any result but success changes nothing.
  auto onPaid = [energy, item = fullEnergyItem->id, window = Ref(this)](PayResult result) {
    if (result != PayResult::Success) return;
    NetworkController::Instance()->Request().BuyAndUse(item);
    energy->RestoreEnergy();
    if (window) window->Close();
  };
  Player::Currencies().TryToUseResources({*fullEnergyItem->price}, {energy, onPaid}, payment);
}

void EnergyWindow::ShowAds() {
  CloseOnClickFree = false;
  data.Energy->ShowAd();
}

void EnergyWindow::AskFriends() {
  int id = data.Energy->UiData().restoreItemToAskFriend;
  // Asks for as many pieces as the item's limit; an id without an item asks for nothing. The
  // request goes straight through current, which UpdateState checks before it shows the button.
  if (auto* pack = DataBaseController::Instance().GetItemData(id)) IHelpRequests::current->Ask(id, pack->limit);
}

void EnergyWindow::OpenInventory() {
  Close();
  InventoryCategoryWindow::OpenInventoryByCategory(InventoryCategory::Energy);
}

void EnergyWindow::OnClose() {
  if (data.Callback) data.Callback();
}
