/*
 * Decides which sign a building shows on its own account. Create picks a controller by the
 * building's class or type, and Init holds it back until construction is finished. From then on
 * the controller listens to its source, which is the album, the workshop or the orders, and passes
 * its result to SetTooltip, which raises an event only on a change.
 */
#include "game/city/tooltips/BuildingTooltipControllers.h"

#include "game/base/Pref.h"
#include "game/city/entities/CraftEntity.h"
#include "game/ui/ITutorials.h"

namespace {

class AdministrationTooltipController : public IEntityTooltipController {
 protected:
  void InitBuiltBuilding() override {
    // Runs when the observable reports the tutorial finished, so no news is shown before that.
    // Without an album the sign stays unset.
    auto watch = [this](Unit) {
      if (!IStickerbookNews::current) return;
      IStickerbookNews::current->HaveNotification().On(
          this, [this](bool isNews) { SetTooltip(isNews ? std::optional(TooltipType::stickerbook) : std::nullopt); });
    };
    ITutorials::Current().StartTutorFinishedObservable().On(this, watch);
  }
};

class CraftTooltipController : public IEntityTooltipController {
 public:
  explicit CraftTooltipController(CraftEntity& workshop) : workshop(workshop) {}

 protected:
  void InitBuiltBuilding() override {
    workshop.OnSlotsChanged.On(this, &CraftTooltipController::UpdateTooltip);
    workshop.OnEntityStateChanged.On(this, [this](const Ref<EntityState>&) { UpdateTooltip(); });
    UpdateTooltip();
  }

 private:
  void UpdateTooltip() {
    // A finished product goes before a promotion, and the promotion shows only while the workshop
    // waits.
    bool isPromoted = workshop.PromotionId && workshop.HasState(EntityStateType::Waiting);
    if (workshop.Queue() && workshop.Queue()->IsAnyComplete()) SetTooltip(TooltipType::productionQueueComplete);
    else SetTooltip(isPromoted ? std::optional(TooltipType::customForEntity) : std::nullopt);
  }

  CraftEntity& workshop;
};

// A board always has something to say: that an order is ready, that one is new, or that there are some.
class OrderboardTooltipController : public IEntityTooltipController {
 public:
  OrderboardTooltipController(int boardId, IOrders& orders)
      : orders(orders), userSawQuestStarted("OrderboardTooltipController.userSawQuestStarted" + std::to_string(boardId), false) {
    TakeOver("userSawQuestStarted" + std::to_string(boardId));
  }

 protected:
  void InitBuiltBuilding() override {
    orders.OnQuestStarted.On(this, [this] { SetSeen(false); });
    orders.OnQuestViewed.On(this, [this] { SetSeen(true); });
    orders.OnChanged.On(this, &OrderboardTooltipController::UpdateTooltip);
    // A free slot at the start counts as something unseen, so the board begins with newQuest
    // unless an order can be completed.
    if (orders.HasFreeSlot()) userSawQuestStarted.Set(false);
    UpdateTooltip();
  }

 private:
  // Older versions have kept a number.
  void TakeOver(const std::string& oldKey) {
    if (!Preferences::Has(oldKey)) return;
    bool hadSeen = Preferences::Get(oldKey) == "1";
    // Deleting the old key makes this happen once, so it can't overwrite what is stored later.
    // Only a "1" is carried over; otherwise the present value stands.
    Preferences::Delete(oldKey);
    if (hadSeen) userSawQuestStarted.Set(true);
  }

  void SetSeen(bool isSeen) {
    userSawQuestStarted.Set(isSeen);
    UpdateTooltip();
  }

  void UpdateTooltip() {
    if (orders.CanCompleteAny()) SetTooltip(TooltipType::checkmark);
    else SetTooltip(userSawQuestStarted ? TooltipType::customForEntity : TooltipType::newQuest);
  }

  IOrders& orders;
  // The key contains the board's id, so boards don't share what has been seen.
  Pref<bool> userSawQuestStarted;
};

}  // namespace

IOrders* IOrders::Of(const BuildingEntity& board) {
  for (auto& find : finders) {
    // The first finder that answers wins, so the order of registration matters if two know the
    // same board.
    if (auto* orders = find(board)) return orders;
  }
  return nullptr;
}

std::unique_ptr<IEntityTooltipController> IEntityTooltipController::Create(BuildingEntity& building) {
  // The class is asked before the type, so a workshop gets this controller whatever its type.
  if (auto* workshop = dynamic_cast<CraftEntity*>(&building)) return std::make_unique<CraftTooltipController>(*workshop);
  auto type = building.Data->buildingData->type;
  if (type == BuildingType::Administration) return std::make_unique<AdministrationTooltipController>();
  bool isBoard = type == BuildingType::Orderboard || type == BuildingType::SeaOrderBoard;
  auto* orders = isBoard ? IOrders::Of(building) : nullptr;
  // A board for which no finder has orders gets no controller, just like the other kinds.
  return orders ? std::make_unique<OrderboardTooltipController>(building.Data->id, *orders) : nullptr;
}

void IEntityTooltipController::Init(BuildingEntity& building) {
  if (building.IsBuildingFinished()) return InitBuiltBuilding();
  // A finished step needn't be the last one, so the building is asked again after each.
  building.OnBuildStepFinished.On(this, [this, &building] {
    if (building.IsBuildingFinished()) InitBuiltBuilding();
  });
}

void IEntityTooltipController::SetTooltip(std::optional<TooltipType> to) {
  // The new value is stored before the event, so listeners read it through Tooltip(). Setting the
  // same value again raises nothing.
  if (std::exchange(tooltip, to) != to) OnSetTooltip.Raise();
}
