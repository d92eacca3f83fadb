/*
 * Shows a workshop's benches as a row of slots: the owned ones, then one for sale while there are
 * more to buy. OnSlotsChanged leads to UpdateSlots(), which refills the slots from the queue, and
 * a tap leads to Use(), which buys, speeds up or takes out. After taking out, the row stays as it
 * is for a moment, so a slot's place in the row and its index in the queue can differ; IndexOf()
 * translates.
 */
#include "game/features/production/ProductionQueuePanel.h"

#include "engine/input/EventSystem.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/hud/AwardController.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/ui/IconsManager.h"

void ProductionSlotItem::Show(bool isWorking) {
  working->SetActive(isWorking);
  waiting->SetActive(!isWorking);
  Object().Find<RectTransform>()->SetSize(Vector2(isWorking ? IN_PROGRESS_SIZE : IN_QUEUE_SIZE));
  // Slots are used again, so both Fill() methods come through here to drop the taken mark and the
  // running workshop.
  isTaken = false;
  running = nullptr;
  timer->Clear();
}

void ProductionSlotItem::ShowTaken(const CraftEntity& workshop) {
  // Fill() clears isTaken and sets the size of a waiting slot, so both are put right after it. The
  // full size keeps the neighbours in place.
  Fill(workshop, nullptr);
  Object().Find<RectTransform>()->SetSize(Vector2(IN_PROGRESS_SIZE));
  isTaken = true;
}

void ProductionSlotItem::Fill(const CraftEntity& workshop, const ProductionSlotState* slot) {
  using enum ProductionSlotStateType;
  bool isComplete = slot && slot->type == Complete, isRunning = slot && slot->type == InProgress;
  Show(isComplete || isRunning);
  complete->SetActive(isComplete);
  skip->SetActive(isRunning);
  timer->Object().SetActive(isRunning);
  forSale->SetActive(false);
  loader->SetActive(slot && slot->type == Prepare);
  waitingIcon->Object().SetActive(slot);
  if (!slot) return;
  auto* recipe = DataBaseController::Instance().GetCraftData(slot->productionId);
  IconsManager::SetResourceToIcon((isComplete || isRunning ? workingIcon : waitingIcon).Get(), recipe->production);
  progress->SetFillAmount(1);
  if (!isRunning) return;
  constexpr float skipButton = 70;  // it juts out
  Object().Find<RectTransform>()->SetSize({IN_PROGRESS_SIZE + skipButton, IN_PROGRESS_SIZE});
  running = &workshop;
  timer->SetTimer(workshop.Queue()->Timer());
  // Without this the slot would show a full bar and an old price until the next update.
  OnUpdate();
}

void ProductionSlotItem::Fill(const std::vector<Resource>& cost) {
  Show(false);
  waitingIcon->Object().SetActive(false);
  loader->SetActive(false);
  complete->SetActive(false);
  forSale->SetActive(true);
  auto cash = std::ranges::find(cost, AwardType::cash, &Resource::type);
  price->SetPrice({AwardType::cash, cash == cost.end() ? 0 : cash->count});
}

void ProductionSlotItem::OnUpdate() {
  auto* queue = running ? running->Queue() : nullptr;
  if (!queue || !queue->Running() || !queue->Timer()) return;
  // Time may run out before the slot changes its state, and the bar must not pass 1. With 15 of 60
  // seconds left it stands at 0.75.
  auto left = std::max(queue->Timer()->TimeLeft(), Duration(0));
  progress->SetFillAmount(1 - float(left.count()) / float(queue->Running()->duration.count()));
  skipPrice->SetPrice({AwardType::cash, queue->SpeedUpCost()});
}

void ProductionQueuePanel::Init(CraftEntity& workshop, BaseWindow& within) {
  entity = &workshop;
  window = &within;
  workshop.OnSlotsChanged.On(this, &ProductionQueuePanel::UpdateSlots);
  UpdateSlots();
}

SceneObject* ProductionQueuePanel::Finished(std::optional<ResourceType> kind) const {
  auto made = [this](const ProductionSlotItem& slot) {
    int recipe = entity->Queue()->GetSlotState(IndexOf(slot))->productionId;
    return DataBaseController::Instance().GetCraftData(recipe)->production.Kind();
  };
  for (auto& slot : slotItems) {
    if (slot->IsFinished() && (!kind || made(*slot) == *kind)) return &slot->Object();
  }
  return nullptr;
}

// Until the row has closed up, what has been taken still has its place there.
int ProductionQueuePanel::IndexOf(const ProductionSlotItem& item) const {
  auto place = std::ranges::find(slotItems, &item, &Ref<ProductionSlotItem>::Get);
  // With the first of three slots taken, the second has place 1 in the row but index 0 in the
  // queue.
  return int(std::count_if(slotItems.begin(), place, [](auto& before) { return !before->IsTaken(); }));
}

void ProductionQueuePanel::UpdateSlots() {
  // Holds off changes raised while TakeOut() runs; Use() sees to the refill later.
  if (isRowHeld) return;
  closingUp.Kill();
  auto& slots = entity->Data->buildingData->productionSlots;
  int owned = entity->ProductionSlotsCount();
  // With 3 of 6 slots owned, i goes from 0 to 3 and the last is for sale; with all 6 it stops at 5
  // and none is.
  for (int i = 0; i <= std::min(owned, int(slots.size()) - 1); ++i) {
    if (i == int(slotItems.size())) {
      slotItems.push_back(ResourcesManager::Instance()->InstantiateTemplate<ProductionSlotItem>(slotItemTemplate, slotsLayout.Get()));
      slotItems.back()->OnClicked.On(this, &ProductionQueuePanel::OnSlotItemClick);
    }
    if (i < owned) slotItems[size_t(i)]->Fill(*entity, entity->Queue() ? entity->Queue()->GetSlotState(i) : nullptr);
    else slotItems[size_t(i)]->Fill(slots[size_t(i)].price);
  }
}

void ProductionQueuePanel::OnSlotItemClick(ProductionSlotItem* item) {
  Use(*item);
  if (!item->IsFinished()) EventSystem::IgnoreSecondTap();  // what has moved to its place costs gems
}

std::optional<std::vector<Resource>> ProductionQueuePanel::TakeOut(int index) {
  // The destructor lets the row go even if LootProductionSlot() throws; otherwise UpdateSlots()
  // would do nothing from then on.
  struct Holding {
    bool& isRowHeld;
    ~Holding() { isRowHeld = false; }
  } now{isRowHeld = true};
  return entity->LootProductionSlot(index);
}

void ProductionQueuePanel::Use(ProductionSlotItem& item) {
  // A taken slot has nothing left in the queue, and IndexOf() would give it the index of the next
  // one.
  if (item.IsTaken()) return;
  if (item.IsForSale()) return entity->TryToBuySlot();
  int index = IndexOf(item);
  auto* slot = entity->Queue() ? entity->Queue()->GetSlotState(index) : nullptr;
  if (slot && slot->type == ProductionSlotStateType::InProgress) return entity->TryToSpeedUp();
  auto awards = TakeOut(index);
  if (!awards) return;
  AwardController::GiveAwards(*awards, *window, Vector2(item.Object().transform.Position()));
  // Who takes one thing after the other finds the next where he has seen it.
  constexpr float fingerRests = 0.8f;
  item.ShowTaken(*entity);
  // A further take starts the wait again, so the row closes up 0.8 seconds after the last one.
  closingUp.Kill();
  closingUp = Tween::Wait(fingerRests).BindTo(this).OnComplete([this] { UpdateSlots(); });
}
