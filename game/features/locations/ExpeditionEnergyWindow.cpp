/*
 * Sells packs of expedition energy and offers a film or the inventory as other ways to get some.
 * Init makes a row for each pack that has a price; a tap on it goes to Buy, which takes the
 * payment, sends the purchase to the server and hands out the bonus. While the window is open Give
 * sends the bonus to the energy widget.
 */
#include "game/features/locations/ExpeditionEnergyWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/hud/AwardController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/Inventory.h"
#include "game/profile/InventoryWindows.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"

namespace {

// Only the first bonus counts, for the label as well as for the choice of the best pack.
int BonusOf(const ItemData& item) { return item.bonus.empty() ? 0 : item.bonus.front().count; }

}  // namespace

void ExpeditionEnergyItem::Init(const ItemData& item, std::function<void()> onClick, bool isBestPrice) {
  IconsManager::SetItemIconToImage(icon.Get(), item.id);
  text->SetAsLangKey(Localization::GetItem(item.id));
  count->SetText(fmt::format("+{}", BonusOf(item)));
  bestPrice->SetActive(isBestPrice);
  price->SetPrice(*item.price);
  button->OnClick.On(this, std::move(onClick));
}

// Of the packs for sale the largest one is the best.
void ExpeditionEnergyWindow::Init(Data given) {
  BaseWindow::Init();
  data = std::move(given);
  energyWidget->InitEnergy(true);
  std::vector<const ItemData*> packs;
  for (int id : data.Energy->UiData().restoreItemToBuy) {
    auto* item = DataBaseController::Instance().GetItemData(id);
    if (item && item->price) packs.push_back(item);
  }
  // Of equal packs the first one wins. With no packs best points at nothing, but then the loop
  // that reads it doesn't run.
  auto best = std::ranges::max_element(packs, {}, [](auto* item) { return BonusOf(*item); });
  for (auto* item : packs) {
    auto* row = ResourcesManager::Instance()->InstantiateTemplate<ExpeditionEnergyItem>(itemTemplate, panel.Get());
    // The position is read at the tap, when the row has its place in the panel.
    auto buy = [this, item, row] { Buy(*item, Vector2(row->Object().transform.Position())); };
    row->Init(*item, buy, item == *best);
  }
  inventoryButton->Object().SetActive(Player::Held().HaveEnergyPack({AwardType::expedition_energy, AwardType::expedition_recharge}));
  inventoryButton->OnClick.On(this, [this] {
    Close();
    InventoryCategoryWindow::OpenInventoryByCategory(InventoryCategory::ExplorersEnergy);
  });
  adButton->OnClick.On(this, [this] {
    // Stays false until the result of the film comes, whatever it is.
    CloseOnClickFree = false;
    data.Energy->ShowAd();
  });
  data.Energy->OnCanSeeAdObservable.On(this, [this] { UpdateAd(); });
  data.Energy->OnShowAdResult.On(this, [this](ShowResult, const std::optional<ShowAdResponse>&) { CloseOnClickFree = true; });
  UpdateAd();
}

void ExpeditionEnergyWindow::UpdateAd() {
  adButton->Object().SetActive(data.Energy->IsCanSeeAd());
  nextFilm->Show(*data.Energy, true);
}

// What has been paid for comes, also if the window has closed meanwhile.
void ExpeditionEnergyWindow::Buy(const ItemData& item, Vector2 buttonPosition) {
  // The item is held by reference, so its data must outlive the payment; the window is held by a
  // Ref that is checked.
  auto onPaid = [&item, buttonPosition, window = Ref(this)](PayResult result) {
    if (result != PayResult::Success) return;
    NetworkController::Instance()->Request().BuyAndUse(item.id);
    if (window) window->Give(item.bonus, buttonPosition);
    else AwardController::GiveAwards(item.bonus);
  };
  // The callback belongs to the energy and not to the window, so that closing the window doesn't
  // drop it.
  Player::Currencies().TryToUseResources({*item.price}, {data.Energy.Get(), onPaid}, {.item = Resource(ItemResourceType(item.id), 1)});
}

void ExpeditionEnergyWindow::Give(const std::vector<Resource>& bonus, Vector2 from) {
  // Without an icon there is no destination to name.
  auto toWidget = [icon = energyWidget->EnergyIcon](const Resource&) -> std::optional<Vector2> {
    return icon ? std::optional(Vector2(icon->Object().transform.Position())) : std::nullopt;
  };
  AwardController::GiveAwards(bonus, *this, from, toWidget);
}

void ExpeditionEnergyWindow::OnClose() {
  if (data.Callback) data.Callback();
}
