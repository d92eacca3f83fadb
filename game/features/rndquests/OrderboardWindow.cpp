/*
 * Shows the orders of a craft chain, hands out their awards, and plays the cut scene that
 * introduces the chain. Init makes one item for each order slot and counters for what orders
 * bring; GiveAward, which the promotion calls when an order is finished, lets the awards fly from
 * the item to those counters. The cut scene goes from the rules to the frames and ends in a
 * tutorial or in the promotion's own window.
 */
#include "game/features/rndquests/OrderboardWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/hud/AwardController.h"
#include "game/config/CraftDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/rndquests/CitizenExerciseWindow.h"
#include "game/features/rndquests/ShowCivilianTooltipTutorial.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"

static bool IsIngredient(const Resource& award) {
  // The id is read only after IsItem has said yes, as other resources may have none.
  return award.IsItem() && DataBaseController::Instance().craftDB->IsCraftIngredient(*award.id);
}

void OrderAward::SetData(const Resource& award) {
  ResourceElement::SetData(award);
  ingredientSign->SetActive(IsIngredient(award));
}

void OrderItem::Init(std::shared_ptr<CraftChainPromotion> of, OrderSlot& shown) {
  promotion = std::move(of);
  SetData(promotion->OrdersManager(), promotion->OrdersCooldownDataProvider(), shown);
}

void OrderItem::UpdateView() {
  SeaOrderItem::UpdateView();
  if (backImage) backImage->SetColor(slot->CanComplete() ? backCompleteColor : Color::White);
  // The view is updated many times over, so the old face goes first, and it goes even if the slot
  // is now empty.
  Utils::DestroyAllChildren(*characterPlaceholder);
  if (!slot->IsActive() || !slot->Character) return;
  auto path =
      PromotionUiPathsResolver::GetOrderboardCharacterResourcePath(promotion->Type, promotion->TemplatesPrefix, slot->Character->Id());
  ResourcesManager::Instance()->TryInstantiateTemplate(path, characterPlaceholder.Get(), true);
}

std::vector<Resource> OrderItem::AwardsOf(const RandomPromotionQuest& quest) const {
  std::vector<Resource> ordered;
  // Ingredients go to the front one by one, so they end up reversed, while the rest keep their
  // order: ingredient A, coins, ingredient B become B, A, coins.
  for (auto& award : quest.Award()) ordered.insert(IsIngredient(award) ? ordered.begin() : ordered.end(), award);
  return ordered;
}

void OrderItem::Drop() { Windows().Open<CitizenQuestSkipWindow>({promotion, slot}); }

void OrderboardWindow::Open(CraftChainPromotion& promotion) {
  if (promotion.Status() == PromotionStatus::showed) return promotion.ShowWindow();
  Windows().AddWindowToQueue(GetTemplatePath(promotion.TemplatesPrefix), promotion.shared_from_this());
}

void OrderboardWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  promotion = std::dynamic_pointer_cast<CraftChainPromotion>(shown);
  timer->Object().Parent()->SetActive(promotion->Timer() != nullptr);
  if (promotion->Timer()) timer->SetTimer(promotion->Timer());
  // The items are kept in the order of the slots, because GiveAward finds them by slot number.
  for (auto& slot : promotion->OrdersManager().Slots()) {
    auto* item = ResourcesManager::Instance()->InstantiateTemplate<OrderItem>(orderItemTemplate, ordersLayout.Get());
    item->Init(promotion, *slot);
    orderItems.emplace_back(item);
  }
  std::vector<ResourceType> counted;
  for (int id : promotion->UsedItemIds()) {
    auto* item = DataBaseController::Instance().GetItemData(id);
    // Of the items the chain uses, only those whose source is the order board get a counter.
    if (item && item->source == ItemSource::Orderboard) counted.push_back(ItemResourceType(id));
  }
  counters.Show(*countersLayout, counted);
  // This is what takes the sign of progress off the OrderboardButton, which listens for it.
  promotion->OrdersManager().SetAllQuestsProgressViewed();
  // Any change of status closes the board, not just the end of the chain.
  promotion->OnStatusChanged.On(this, [this] { Close(); });
}

// An order that still lacks something says itself what that is.
void OrderboardWindow::SetTutorial(IWindowStep& step, int itemId, TutorialStepInfo) {
  auto order = std::ranges::find_if(orderItems, [itemId](auto& one) { return one->Brings(itemId); });
  if (order == orderItems.end()) return step.Finish();
  auto* use = (*order)->UseButton();
  // There is nothing to point at without a use button, so the order is animated and the step ends
  // at once.
  if (!use) {
    (*order)->Animate();
    return step.Finish();
  }
  // The step ends with whichever order is finished first, not only the one pointed at.
  promotion->OrdersManager().OnQuestFinished.On(step.UntilEnd(), [&step](const auto&) { step.Finish(); });
  step.PointAt(use->Object());
}

void OrderboardWindow::GiveAward(const RandomPromotionQuest& quest) {
  auto& item = orderItems.at(size_t(quest.SlotId()));
  // The window may be closed while awards are still under way, so it is held by a Ref and asked
  // again for each part. No place is given if it is gone or the kind has no counter.
  auto destination = [window = Ref(this)](const Resource& part) { return window ? window->GetQuestAwardDestination(part) : std::nullopt; };
  AwardController::GiveAwards(quest.Award(), *this, Vector2(item->Place().Position()), destination);
}

void CraftCutSceneWindow::Begin() {
  // What counts is whether an index is set, not its value: index 0 also skips the rules and starts
  // the story.
  rulesContainer->SetActive(!initFrameIndex);
  framesContainer->SetActive(initFrameIndex.has_value());
  if (initFrameIndex) SetFrame(*initFrameIndex);
}

void CraftCutSceneWindow::OnClickCloseRules() {
  rulesContainer->SetActive(false);
  framesContainer->SetActive(true);
  SetFrame(0);
}

// Whoever speaks of it in the city comes first; else it is all in the next window.
void CraftCutSceneWindow::OnCloseLastFrame() {
  auto& asked = dynamic_cast<RandomQuestPromotion&>(*promotion);
  // If the quest in slot 0 has a bubble, the tutorial takes over and the promotion's window isn't
  // opened from here.
  if (auto* bubble = asked.TooltipOf(asked.QuestManager().GetSlot(0))) {
    return TutorialController::Instance()->StartTutorial(std::make_shared<ShowCivilianTooltipTutorial>(*bubble, false));
  }
  promotion->ShowWindow();
  Close();
}
