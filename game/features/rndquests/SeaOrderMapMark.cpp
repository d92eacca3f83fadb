/*
 * Draws one slot on the sea map and reports taps on it through OnChosen. UpdateOrder derives the
 * look from the slot, and UpdateView lays the selection over it. Changes of orders, selection and
 * boat all end in UpdateView, so SetData must have given it a slot before.
 */
#include "game/features/rndquests/SeaOrderMapMark.h"

#include "engine/base/EndAll.h"
#include "engine/ui/Button.h"
#include "game/base/AnimationWaits.h"
#include "game/ui/IconsManager.h"
#include "game/ui/SmallWidgets.h"

void SeaOrderMapMark::OnCreate() {
  anim = Object().Find<AnimationStates>();
  Object().Find<Button>()->OnClick.On(this, [this] { OnChosen.Raise(); });
}

void SeaOrderMapMark::SetData(OrderSlot& shown, RandomQuestManager& manager) {
  EndAll(subscriptions);
  slot = &shown;
  orderManager = &manager;
  UpdateView();
  auto update = [this](auto&&...) { UpdateView(); };
  // The events of all slots lead here unfiltered, as a redraw just reads this mark's own slot
  // again.
  subscriptions = {manager.OnQuestStarted.On(this, update),     manager.OnFreeSlot.On(this, update),
                   manager.OnQuestFinished.On(this, update),    manager.OnQuestDropped.On(this, update),
                   manager.OnCanRemoveChanged.On(this, update), manager.OnQuestViewed.On(this, update)};
}

void SeaOrderMapMark::Show(const Objects& objects, bool shown) {
  for (auto& object : objects) object->SetActive(shown);
}

void SeaOrderMapMark::SetAwaitingBoat(bool to) {
  isAwaitingBoat = to;
  UpdateView();
}

void SeaOrderMapMark::UpdateView() {
  // While the boat is out, ofOrder and the icon keep their last values, though the slot may be
  // empty by now. Selection still works.
  if (!isAwaitingBoat) UpdateOrder();
  Show(showOnSelected, selected);
  // At most one of the three groups is visible, and a selected mark shows none of them.
  for (auto* objects : {&showOnTimer, &showOnActive, &showOnComplete}) Show(*objects, objects == ofOrder && !selected);
  for (auto* picture : {&icon->Object(), clock.Get()}) picture->transform.SetLocalScale(selected ? 1.4f : 1);
}

void SeaOrderMapMark::UpdateOrder() {
  auto* quest = slot->Quest().get();
  ofOrder = !quest ? &showOnTimer : slot->CanComplete() ? &showOnComplete : &showOnActive;
  clock->SetActive(!quest);
  icon->Object().SetActive(quest);
  progressIndicator->SetActive(quest && !selected && orderManager->IsQuestUnviewed(quest));
  if (!quest) return;
  // The first item among the awards gives the picture. An award of money alone gets the money
  // icon.
  auto item = std::ranges::find_if(quest->Award(), &Resource::IsItem);
  IconsManager::SetResourceToIcon(icon.Get(), item == quest->Award().end() ? Resource(AwardType::money, 1) : *item);
}

void SeaOrderMapMark::SetSelected(bool to, bool jump) {
  selected = to;
  UpdateView();
  if (!selected || !jump) return;
  for (auto& object : showOnSelected) TweenTemplates::CreateSqueeze(*object);
}

Routine SeaOrderMapMark::Jump() {
  if (!anim) co_return;
  anim->SetTrigger("click");
  co_await PlayedThrough(anim);
}
