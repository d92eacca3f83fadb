/*
 * Leads the player from the categories to the items of one category and on to using an item.
 * InventoryCategoryWindow counts what each category holds and opens InventoryWindow, which feeds a
 * scroll with recycled InventoryItem views. They share no state but the inventory: Use takes a
 * piece away there, and the event this raises refreshes the counts, the list and the buttons.
 */
#include "game/profile/InventoryWindows.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/DebugController.h"
#include "game/base/Enums.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageController.h"
#include "game/ui/WindowManager.h"

namespace {

using Player::Held;

// Any bonus will do here, not just energy, so an item that brings some other resource is sorted in
// with the energy too.
bool IsEnergyItem(const ItemData& item) { return !item.bonus.empty(); }

// Categories may overlap: a blueprint whose source is Craft belongs to both Rewards and Port.
// Miscellaneous has no test of its own and takes what the four named in the loop below leave over.
bool IsOf(const ItemData& item, InventoryCategory category) {
  auto isFrom = [&](std::initializer_list<ItemSource> sources) { return std::ranges::find(sources, item.source) != sources.end(); };
  using enum ItemSource;
  switch (category) {
    case InventoryCategory::Rewards:
      return item.type == ItemType::Blueprint || isFrom({Earn, BingoShop, BingoShopOffer, Orderboard, PromotionCraft});
    case InventoryCategory::Port: return item.type == ItemType::NeedToCraftItem || item.source == Craft;
    case InventoryCategory::Specialists: return item.type == ItemType::NeedToLearn || isFrom({Colledge, University});
    case InventoryCategory::Energy: return IsEnergyItem(item);
    case InventoryCategory::ExplorersEnergy:
      return std::ranges::any_of(item.bonus, [](auto& bonus) {
        return bonus.type == AwardType::expedition_energy || bonus.type == AwardType::expedition_recharge;
      });
    case InventoryCategory::Miscellaneous: break;
  }
  // Goes one level deep, as Miscellaneous is not in this list. ExplorersEnergy can be left out,
  // because whatever it takes has a bonus and so belongs to Energy already.
  for (auto other : {InventoryCategory::Rewards, InventoryCategory::Port, InventoryCategory::Specialists, InventoryCategory::Energy}) {
    if (IsOf(item, other)) return false;
  }
  return true;
}

// What a workshop has made to be used up lies with the energy alone.
bool IsShownIn(const ItemData& item, InventoryCategory category) {
  bool isExcluded = category == InventoryCategory::Port && item.type == ItemType::BonusItem;
  return !item.hidden && !isExcluded && IsOf(item, category);
}

void TrackEnergy(const ItemData& used, int held) {
  bool isEnergy = std::ranges::any_of(used.bonus, [](auto& bonus) {
    return EnergyHelper::IsEnergyResource(bonus) || bonus.type == AwardType::recharge || bonus.type == AwardType::expedition_recharge;
  });
  if (!isEnergy) return;
  Send<TrackWillUseBonusEnergyItemRequest>(used.id, held);
}

// What "Use" does.
std::string EffectOf(const Resource& bonus) {
  switch (bonus.type) {
    case AwardType::energy: return Localization::LocSigned("#ENERGY_VALUE", bonus.count, '+');
    case AwardType::expedition_energy: return Localization::LocSigned("#EXPEDITION_ENERGY_VALUE", bonus.count, '+');
    case AwardType::recharge: return Localization::Loc("#USE_RECHARGE");
    case AwardType::expedition_recharge: return Localization::Loc("#USE_EXPEDITION_RECHARGE");
    default: return fmt::format("+{} {}", bonus.count, Localization::GetResourceLoc(bonus.Kind(), bonus.count));
  }
}

// Where anything else comes from, and what it is good for.
std::string PurposeOf(const ItemData& item) {
  if (item.type == ItemType::ExteriorItem) return Localization::Loc("#EXTERIOR_ITEM_USE");
  if (item.type == ItemType::NeedToLearn) return Localization::Loc("#SPECIALIST_USE");
  // The key is built from the item's own, so each such item needs a text whose key ends in "_USE".
  return Localization::Loc(Localization::GetItem(item.id) + "_USE");
}

// Who has all his energy would only lose what refills it.
bool HelpsNow(const Resource& bonus) {
  if (bonus.type == AwardType::recharge) return Player::Energy().Missing() > 0;
  // Bonuses other than the two refills count as helpful even when the energy is full.
  return bonus.type != AwardType::expedition_recharge || Player::ExpeditionEnergy().Missing() > 0;
}

void Give(const Resource& bonus) {
  auto& profile = *ProfileController::Instance();
  // A refill is an action on the energy and not an amount, so it doesn't go through AddResource
  // like the others.
  if (bonus.type == AwardType::recharge) profile.energy->RestoreEnergy();
  else if (bonus.type == AwardType::expedition_recharge) profile.expeditionEnergy->RestoreEnergy();
  else profile.AddResource(bonus);
}

}  // namespace

InventoryItems InventoryCategoryWindow::GetItemsByCategory(InventoryCategory category) {
  auto items = Held().Items();
  std::erase_if(items, [category](auto* item) { return !IsShownIn(*item->data, category); });
  return items;
}

void InventoryCategoryWindow::OpenInventoryByCategory(InventoryCategory category) { Windows().Open<InventoryWindow>(category, true); }

void InventoryCategoryWindow::Init() {
  BaseWindow::Init();
  for (auto& button : categories->Children()) {
    // The category comes from the child's name in the scene, so renaming a child there changes or
    // breaks what its button opens.
    auto category = ParseEnum<InventoryCategory>(button->name);
    button->Find<Button>()->OnClick.On(this, [category] { OpenInventoryByCategory(category); });
  }
  UpdateButtons();
  Held().OnItemCountChanged.On(this, [this](int, int, int) { UpdateButtons(); });
}

void InventoryCategoryWindow::UpdateButtons() {
  bool hasAnything = false;
  for (auto& button : categories->Children()) {
    auto items = GetItemsByCategory(ParseEnum<InventoryCategory>(button->name));
    int count = 0;
    // Counts pieces and not kinds: 3 of one item and 2 of another show as 5.
    for (auto* item : items) count += item->count;
    hasAnything |= count > 0;
    button->Find<Button>()->SetInteractable(count > 0);
    for (auto* pale : {"Icon", "Text"}) button->Child(pale)->GetOrAdd<CanvasGroup>().SetAlpha(count > 0 ? 1 : 0.5f);
    auto* chip = button->Child("Count");
    chip->SetActive(count > 0);
    chip->FindInChildren<Label>()->SetText(std::to_string(count));
  }
  categories->SetActive(hasAnything);
  empty->SetActive(!hasAnything);
}

void InventoryWindow::Init(InventoryCategory shown) {
  BaseWindow::Init();
  category = shown;
  UpdateItems();
  Held().OnItemCountChanged.On(this, [this](int, int count, int) {
    // The list changes only when an item is used up. Other changes of a count are shown by the
    // item's view itself.
    if (count > 0) return;
    UpdateItems();
    // Goes back only from the front, or the categories would open on top of whatever window covers
    // this one.
    if (items.empty() && Windows().CurrentWindow() == this) Back();
  });
}

void InventoryWindow::UpdateItems() {
  items.clear();
  // Stores the items' data and not their containers, which the inventory erases with the last
  // piece while a view may still be showing the item.
  for (auto* item : InventoryCategoryWindow::GetItemsByCategory(category)) items.push_back(item->data);
  // Items with a bonus move to the front, and both groups keep their order. The call returns the
  // second group, so the distance to its start is the size of the first.
  auto others = std::ranges::stable_partition(items, [](auto* item) { return IsEnergyItem(*item); });
  auto energyCount = std::distance(items.begin(), others.begin());
  // Up to four items with a bonus are centred; from five on the content starts at its edge.
  // Without any, the pivot is left as it is.
  if (energyCount > 0) scroll->Content()->SetPivot({energyCount < 5 ? 0.5f : 0, 0.5f});  // a few stand in the middle
  if (scroll->Items().empty()) scroll->Reuse(*this, 0);
  else scroll->SetContentDirty();  // the player stays where he is
}

SceneObject& InventoryWindow::GetView(int index, SceneObject* viewToRecycle) {
  SceneObject& view =
      viewToRecycle ? *viewToRecycle : ResourcesManager::Instance()->InstantiateTemplate(ITEM_PATH, &scroll->Content()->Object());
  view.Find<InventoryItem>()->Reuse(*items[size_t(index)]);
  return view;
}

void InventoryWindow::Back() { Windows().OpenWindowOnTop(InventoryCategoryWindow::TEMPLATE_PATH, true); }

void InventoryItem::Reuse(const ItemData& item) {
  // True only the first time a view is filled, so recycling doesn't subscribe it again. The
  // handlers read data when they run and thus follow the item shown at that time.
  if (!data) {
    Held().OnItemCountChanged.On(this, [this](int itemId, int, int) {
      if (itemId == data->id) ShowCount();
    });
    // Spent or gained energy decides whether a refill helps, so the button is judged again
    // although the item's count is the same.
    Player::Currencies().OnCurrencyCountChanged.On(this, [this](AwardType, int, int) { ShowCount(); });
  }
  data = &item;
  Name->SetText(DebugController::Instance().NameWithId(Localization::Loc(Localization::GetItem(item.id)), item.id));
  IconsManager::SetItemIconToImage(Icon.Get(), item.id);
  std::string effects;
  for (auto& bonus : item.bonus) effects += (effects.empty() ? "" : "\n") + EffectOf(bonus);
  effect->SetText(effects);
  // Set to empty text if there is a bonus, since a recycled view may still show the last item's
  // purpose.
  purpose->SetText(item.bonus.empty() ? PurposeOf(item) : "");
  ShowCount();
}

void InventoryItem::ShowCount() {
  int count = Held().GetItemCount(data->id);
  // A limit at the maximum of int means there is none to show: the text is then just the count,
  // and otherwise count and limit together.
  bool isLimited = data->limit < std::numeric_limits<int>::max();
  Json::Object counts;
  counts["x"] = count;
  counts["y"] = data->limit;
  Number->SetText(isLimited ? Localization::LocEx("#X_OF_Y", Json(std::move(counts))) : std::to_string(count));
  Button->Object().SetActive(data->type == ItemType::BonusItem && !data->bonus.empty());
  // One bonus that helps is enough. An item that only refills a full energy keeps its button, but
  // it can't be pressed.
  Button->SetInteractable(count > 0 && std::ranges::any_of(data->bonus, HelpsNow));
}

void InventoryItem::Use() {
  // Taken before anything changes, so the steps below keep to this item even if the events of
  // AddItem lead to the view being filled with another.
  const ItemData& used = *data;
  // Off until ShowCount, called through the event of AddItem, judges anew whether another piece
  // can be used.
  Button->SetInteractable(false);
  // Has to precede AddItem, so that the number sent still includes the piece about to be used.
  TrackEnergy(used, Held().GetItemCount(used.id));
  Held().AddItem(used.id, -1);
  NetworkController::Instance()->Request().UseItem(used.id);
  for (auto& bonus : used.bonus) {
    // Of the bonuses, only plain energy gets a message, placed at the button.
    if (bonus.type == AwardType::energy) PictureMessage::CreateResourseMsg(bonus, true, Vector2(Button->Place().Position()));
    Give(bonus);
  }
}
