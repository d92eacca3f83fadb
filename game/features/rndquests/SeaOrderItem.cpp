/*
 * Shows the order of one slot, or the wait for the next one, and carries out what its buttons ask
 * for. SetData binds it to a slot and may be called again for another, and the manager's events
 * then lead back to UpdateView. Use sends the ship in a fixed order: Depart, FinishQuest,
 * GiveAward. In between, isAtSea holds the finished order in sight by blocking UpdateView, until
 * Return or a new SetData clears it.
 */
#include "game/features/rndquests/SeaOrderItem.h"

#include "engine/animate/Tween.h"
#include "engine/base/EndAll.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/hud/AwardController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/Localization.h"
#include "game/features/rndquests/SeaOrderBoardWindow.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/ui/SmallWidgets.h"
#include "game/ui/WindowManager.h"

void SeaOrderItem::SetData(RandomQuestManager& manager, const CooldownDataProvider& cooldownData, OrderSlot& shown) {
  // SetData runs again for each chosen place, and without this the handlers of earlier calls would
  // pile up.
  EndAll(subscriptions);
  orders = &manager;
  cooldowns = &cooldownData;
  slot = &shown;
  // Another slot ends the hold of the last one, so a boat that comes home later finds nothing to
  // do in Return.
  isAtSea = false;
  for (auto& number : std::exchange(spentNumbers, {}))
    if (number) number->DestroyNow();  // a new card would come with a copy of it
  if (!awardViews) awardViews.emplace(*awardsLayout);
  if (!needResourceViews) needResourceViews.emplace(*exercisesLayout);
  UpdateView();
  // Finished and dropped orders are matched by the slot they were in, since the events come for
  // the whole board.
  auto update = [this](OrderSlot* of) {
    if (slot == of) UpdateView();
  };
  subscriptions = {
      manager.OnQuestStarted.On(this,
                                [this](auto& quest) {
                                  if (quest->SlotId() == slot->Id()) UpdateView();
                                }),
      manager.OnFreeSlot.On(this,
                            [this](int id) {
                              if (id == slot->Id()) UpdateView();
                            }),
      manager.OnCanRemoveChanged.On(this,
                                    [this](auto& quest) {
                                      if (quest->SlotId() == slot->Id()) UpdateView();
                                    }),
      manager.OnQuestFinished.On(this, [update](const auto& data) { update(data.slot); }),
      manager.OnQuestDropped.On(this, [update](const auto& data) { update(data.slot); }),
      Player::Held().OnItemCountChanged.On(this, [this](int, int, int) { UpdatePrice(); }),
  };
}

// A free slot waits for its order, even if its old timer is still there.
void SeaOrderItem::UpdateView() {
  // FinishQuest empties the slot while the ship is still out. Without this the card would jump to
  // the cooldown at once.
  if (isAtSea) return;
  activeState->SetActive(slot->IsActive());
  cooldownState->SetActive(!slot->IsActive());
  if (slot->IsActive()) return ShowQuest();
  bool isWaiting = slot->IsFree();
  getQuestLoader->SetActive(isWaiting);
  timer->Object().Parent()->SetActive(!isWaiting);
  speedUpButton->Object().SetActive(!isWaiting);
  if (isWaiting) return;
  timer->SetTimer(slot->Timer());
  speedUpCost->SetPrice({AwardType::cash, cooldowns->GetSkipCost(*slot)});
}

void SeaOrderItem::ShowQuest() {
  auto quest = slot->Quest();
  auto missing = GetMissingResources();
  // One of the two buttons shows at a time: use when nothing is missing, buy otherwise.
  useButton->Object().SetActive(missing.empty());
  buyButton->Object().SetActive(!missing.empty());
  // Drawing the order counts as looking at it, so its news is marked as viewed here.
  orders->SetQuestProgressViewed(quest.get());
  dropButton->Object().SetActive(quest->CanRemove());
  shownAwards = AwardsOf(*quest);
  awardViews->SetData(shownAwards, [](ResourceElement& view, const Resource& award) {
    view.SetData(award);
    auto building = EntityResource::From(award);  // nobody knows all of them by their picture
    if (building && building->entityData)
      view.Object().FindInChildren<Label>()->SetText(Localization::GetEntityName(building->entityData->id));
  });
  needResourceViews->SetData(quest->Exercises(), [](NeedResourceWidget& view, const std::unique_ptr<Exercise>& exercise) {
    view.Init(ItemResource(exercise->Description().itemId, exercise->Description().Target()));
  });
  UpdatePrice();
}

// Another ship may just have brought some of what is missing.
void SeaOrderItem::UpdatePrice() {
  // Item counts also change while the slot has no quest, and GetMissingResources needs one. Just
  // the price is renewed here; which button is visible is settled in ShowQuest.
  if (slot->IsActive()) buyButton->SetData(GetMissingResources(), {this, &SeaOrderItem::OnBought});
}

std::vector<Resource> SeaOrderItem::GetMissingResources() const {
  std::vector<Resource> wanted;
  for (auto& exercise : slot->Quest()->Exercises())
    wanted.push_back(ItemResource(exercise->Description().itemId, exercise->Description().Target()));
  // Merged before the comparison: with 5 in stock, needs of 3 and 4 would each look covered,
  // though together they take 7.
  return Player::Currencies().GetMissingResources(Resource::MergeResources(wanted));  // two tasks may ask for the same
}

void SeaOrderItem::Use() {
  if (!slot->CanComplete()) return;
  // This copy keeps the quest alive for GiveAward after the slot has let go of it.
  auto quest = slot->Quest();
  // Must come before FinishQuest, because both the hold in UpdateView and the numbers of ShowSpent
  // depend on isAtSea being set while the costs are taken.
  Depart();
  quest->FinishQuest();
  GiveAward(*quest);
}

void SeaOrderItem::Depart() {
  auto* window = Object().FindInParents<SeaOrderBoardWindow>();
  // isAtSea stays false here, so GiveAward hands the gifts over directly instead of sending the
  // boat.
  if (!window->IsOpeningOrOpened()) return;  // the question about the price may still be on top
  isAtSea = true;
  for (auto* button : {useButton.Get(), dropButton.Get()}) button->Object().SetActive(false);
  for (size_t i = 0; i < needResourceViews->Count(); ++i) (*needResourceViews)[i].StopCounting();
  window->Depart();
}

void SeaOrderItem::Return() {
  // The flag has to fall before UpdateView, which would otherwise return early. A second call does
  // nothing.
  if (std::exchange(isAtSea, false)) UpdateView();
}

void SeaOrderItem::GiveAward(const RandomPromotionQuest& quest) {
  if (isAtSea) Object().FindInParents<SeaOrderBoardWindow>()->Sail(quest.Award());
  else AwardController::GiveAwards(quest.Award());
}

bool SeaOrderItem::ShowSpent(const Resource& resource) {
  auto quest = slot->Quest();
  // False tells the caller that no number was drawn here. That is the case outside a departure,
  // without a template or once the slot has no quest.
  if (!isAtSea || spentTemplate.empty() || !quest) return false;
  auto& needs = quest->Exercises();
  // If two tasks ask for the same item, the number rises from the card of the first.
  auto need = std::ranges::find_if(needs, [&](auto& one) { return ItemResourceType(one->Description().itemId) == resource.Kind(); });
  if (need == needs.end()) return false;
  constexpr float seconds = 0.8f, height = 80;
  // The index of the task is also that of its card, as ShowQuest fills the cards from the same
  // list in the same order.
  SceneObject& card = (*needResourceViews)[size_t(need - needs.begin())].Object();
  auto& number = ResourcesManager::Instance()->InstantiateTemplate(spentTemplate, &card);
  spentNumbers.push_back(&number);
  number.FindInChildren<Label>()->SetText("−" + std::to_string(resource.count));
  // Rises by 80 from where the template puts it, so a start at 10 ends at 90, while the fade takes
  // the same 0.8 seconds.
  Tween::MoveY(number, number.Find<RectTransform>()->AnchoredPosition().y + height, seconds).SetEase(Ease::OutQuad);
  Tween::Fade(number.GetOrAdd<CanvasGroup>(), 0, seconds).SetEase(Ease::InCubic).OnComplete([&number] { number.Destroy(); });
  return true;
}

void SeaOrderItem::OnBought(int price) {
  // The purchase is recorded even if Use then finds that the order can't be completed.
  TrackBought(price);
  Use();
}

void SeaOrderItem::TrackBought(int price) const { SpendAnalytics::TrackBuySeaOrderMissingItems(price); }

// Nothing is dropped yet. The window asks first, and OnQuestDropped later brings this view up to
// date.
void SeaOrderItem::Drop() { Windows().Open<SeaOrderSkipWindow>(slot); }

void SeaOrderItem::SpeedUp() {
  // Only a running cooldown can be shortened: a free slot has none left to skip, and an active one
  // already has its order.
  if (slot->IsFree() || slot->IsActive()) return;
  orders->SpeedUpGetQuest(*slot,
                          {this,
                           [this](PayResult result) {
                             if (result == PayResult::Success) UpdateView();
                           }},
                          "#CONFIRM_NEXT_ORDER");
}

bool SeaOrderItem::Brings(int itemId) const {
  // The active check comes first because a slot in its cooldown has no quest to ask.
  return slot->IsActive() && std::ranges::count(slot->Quest()->Award(), ItemResourceType(itemId), &Resource::Kind) > 0;
}

void SeaOrderItem::Animate() {
  for (size_t i = 0; i < awardViews->Count(); ++i) TweenTemplates::CreateSqueeze((*awardViews)[i].Object());
  for (size_t i = 0; i < needResourceViews->Count(); ++i) TweenTemplates::CreateSqueeze((*needResourceViews)[i].Object());
}
