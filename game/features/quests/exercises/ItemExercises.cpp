/*
 * Tracks quest tasks about items and currencies and works out what it costs to skip the currency
 * ones. StartTracking subscribes to changes in the inventory or the purse, and then looks at what
 * is already there, so that a task can finish at once. Tasks with the remove flag do not finish by
 * reaching the amount: they only report progress until Remove hands the goods in. The help actions
 * turn the source of an item into a request that Guide resolves.
 */
#include "game/features/quests/exercises/ItemExercises.h"

#include "game/city/placement/Guide.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/config/ResourceExchangeDB.h"
#include "game/config/SkipCostsDB.h"
#include "game/features/quests/exercises/SkipCosts.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"

namespace {

using Player::Currencies;
using Player::Held;

// Empty for an unknown item. An empty optional equals no source, so callers can compare the result
// directly.
std::optional<ItemSource> SourceOf(int itemId) {
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  return item ? std::optional(item->source) : std::nullopt;
}

bool IsMoney(ExerciseType type) { return type == ExerciseType::CollectMoney || type == ExerciseType::EarnMoney; }
bool IsEarned(ExerciseType type) { return type == ExerciseType::EarnMoney || type == ExerciseType::EarnGoods; }

}  // namespace

// Held items beyond the target don't show: 7 held for a target of 5 count as 5.
int CollectItems::Count() const { return std::clamp(Held().GetItemCount(ItemId()), 0, Target()); }

void CollectItems::StartTracking() {
  auto& asked = Description();
  Watch(Held().OnItemCountChanged, [this](int itemId, int count, int diff) {
    if (itemId != ItemId()) return;
    // CountChanged gets the count from before the change: going from 3 to 5 arrives as count 5 and
    // diff 2, and passes on 3.
    if (!Description().remove && count >= Target()) Changed(true);
    else CountChanged(count - diff);
  });
  // A trigger waits for a change of the count and ignores what is held at the start.
  if (!asked.isTrigger && !asked.remove && Held().HaveItems(ItemId(), Target())) Changed(true);
}

void CollectItems::Remove() {
  if (!CanRemove()) return;
  // Comes before the hand-in, because taking the items changes their count and would call the
  // watcher above.
  StopTracking();
  HandIn(ItemResource(ItemId(), Target()));
}

// Brimbucks pay for what is missing, a booster for everything.
void CollectItems::ProcessSkip(std::optional<int> boosterId) {
  StandingExercise::ProcessSkip(boosterId);
  if (!boosterId) RemoveCurrentCount();
}

void CollectItems::RemoveCurrentCount() {
  // Takes no more than the target, as Count is clamped. With 3 of 5 held, those 3 go and the skip
  // has paid for the other 2.
  if (int held = Count()) Currencies().TryToUseResources(ItemResource(ItemId(), held));
}

std::optional<float> CollectItems::CalculateItemPrice() const { return CollectItemsSkipCost::GetItemPrice(ItemId(), Target()); }

std::optional<Resource> CollectItems::TryGetNeededItem() const {
  // Nothing is needed any more once the task is finished.
  if (IsFinished()) return {};
  return ItemResource(ItemId(), Description().value.value_or(0));
}

bool CollectItems::DisableBoosterSkip() const { return SourceOf(ItemId()) == ItemSource::ExpeditionDrop; }

std::string CollectItems::GetHelpButtonText() const {
  return SourceOf(ItemId()) == ItemSource::Ask ? Localization::Loc("#ASK_FRIENDS") : Exercise::GetHelpButtonText();
}

std::function<void()> CollectItems::GetHelpButtonAction() const {
  auto source = SourceOf(ItemId());
  if (!source) return nullptr;
  HelpRequest help{.id = ItemId(), .resource = ItemResource(ItemId(), Target())};
  switch (*source) {
    case ItemSource::Ask: help.topic = HelpTopic::AskFriends; break;
    case ItemSource::Earn: help.topic = HelpTopic::Earn; break;
    case ItemSource::FriendDrop: help.topic = HelpTopic::HelpFriends; break;
    case ItemSource::Craft:
    case ItemSource::Drop:
    case ItemSource::Colledge:
    case ItemSource::University:
    case ItemSource::Ticket:
    case ItemSource::Orderboard:
    case ItemSource::SeaOrderBoard:
    case ItemSource::PromotionCraft:
    case ItemSource::ExpeditionDrop: help.topic = HelpTopic::Resource; break;
    // The sources not listed have no place to lead to, so there is no action.
    default: return nullptr;
  }
  return Guide::Way(help);
}

CollectCurrency::CollectCurrency(ExerciseRecord description, const ExerciseProgress& progress)
    : CollectCurrency(description, progress, IsMoney(description->type) ? AwardType::money : AwardType::material,
                      IsEarned(description->type)) {}

// Earned amounts come from the saved progress, held ones from the purse as it is now.
int CollectCurrency::Count() const {
  return earn ? Exercise::Count() : std::clamp(Currencies().GetCurrencyCount(currencyType), 0, Target());
}

int CollectCurrency::ActualCount() const {
  if (earn) return Exercise::ActualCount();
  // What is merely held is no progress yet, so it is all or nothing.
  return IsFinished() ? Target() : 0;
}

void CollectCurrency::StartTracking() {
  Watch(Currencies().OnCurrencyCountChanged, [this](AwardType type, int count, int diff) {
    if (type == currencyType) OnCurrencyChanged(count, diff);
  });
  if (!Description().remove && Count() >= Target()) Changed(true);
}

// Three ways to count. A hand-in task reports the count before the change. A task to hold an
// amount follows the purse, so spending can take it below the target again. A task to earn adds
// gains only: +50 and then -20 leaves 50.
void CollectCurrency::OnCurrencyChanged(int count, int diff) {
  if (!earn && Description().remove) CountChanged(count - diff);
  else if (!earn) Changed(count >= Target());
  else if (diff > 0 && !Description().remove) SetCount(Count() + diff);
}

void CollectCurrency::Remove() {
  if (!CanRemove()) return;
  // As with items, tracking ends first so that the payment isn't taken for a change in progress.
  StopTracking();
  HandIn(Resource(currencyType, Target()));
}

// By the rate at which Brimbucks are exchanged. Only what is earned gets cheaper on the way.
std::optional<int> CollectCurrency::SkipCost() const {
  if (!CanSkip()) return {};
  auto& tables = DataBaseController::Instance();
  auto& rate = currencyType == AwardType::money ? tables.skipCostsDB->collectMoneySkipCost : tables.skipCostsDB->collectGoodsSkipCost;
  auto& package = tables.resourceExchangeDB->GetExchangePackage(currencyType).at(1);
  float share = float(package.cashPrice.count) / float(package.FinalPack());
  // With a package of 10 Brimbucks for 500 coins, a target of 1000 and a coefficient of 1.5, this
  // is 0.02 * 1000 * 1.5 = 30, unless maxPrice is lower.
  int full = int(std::min(std::ceil(share * float(Target()) * rate.coeficient), float(rate.maxPrice)));
  // With 400 of 1000 earned, a full price of 30 becomes 30 * 600 / 1000 = 18. The product is taken
  // in 64 bits, as price times target may not fit an int.
  int cost = IsEarned(Description().type) ? int(int64_t(full) * (Target() - ActualCount()) / Target()) : full;
  // Rounding down could reach zero near the end, so a skip costs at least 1.
  return std::max(cost, 1);
}

std::function<void()> CollectCurrency::GetHelpButtonAction() const {
  return Guide::Way({.topic = HelpTopic::Resource, .resource = Resource(currencyType, 1)});
}
