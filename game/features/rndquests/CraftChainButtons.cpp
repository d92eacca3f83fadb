/*
 * Keeps two HUD buttons in step with a running craft chain, one leading to its workshop and one to
 * its order board. The shared base finds the promotion, makes the button from the template for the
 * chain's prefix, and drops both once the promotion is over. Status changes of a craft chain lead
 * to UpdateState, which binds or unbinds; the events taken up in Subscribe raise or clear the sign
 * of progress. Subscribe counts on promotion being set already.
 */
#include "game/features/rndquests/CraftChainButtons.h"

#include "engine/base/EndAll.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/features/rndquests/OrderboardWindow.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

void AdditionalPromotionButton::OnStart() {
  auto promotions = PromotionsController::Current();
  if (!promotions) return Object().SetActive(false);
  // It isn't kept in subscriptions, so Unsubscribe leaves it alone and the button can bind to a
  // later chain.
  promotions->OnPromotionStatusChanged.On(this, [this](const PromotionPtr& changed) {
    if (changed->Type == PromotionType::craft_chain) UpdateState();
  });
  UpdateState();
}

void AdditionalPromotionButton::UpdateState() {
  AbstractProgressView::UpdateState();
  // Bind may leave promotion null, and then the button stays hidden and the next update tries
  // again.
  if (!promotion) Bind();
  if (promotion && PromotionStatusExt::IsOver(promotion->Status())) {
    // The handlers use promotion without a check, so they have to end before it is reset.
    Unsubscribe();
    shownButton->Destroy();
    promotion.reset();
  }
  Object().SetActive(promotion != nullptr);
}

void AdditionalPromotionButton::Unsubscribe() { EndAll(subscriptions); }

void AdditionalPromotionButton::Bind() {
  auto* found = PromotionsController::Current()->GetPromotion<CraftChainPromotion>();
  if (!found || found->Status() == PromotionStatus::waitToStart || PromotionStatusExt::IsOver(found->Status())) return;
  std::string path = TemplatePath(found->TemplatesPrefix);
  // Nothing has been set up to here, so without the template the button simply stays unbound.
  if (!ResourcesManager::Instance()->IsAssetExist(path)) return;
  promotion = std::static_pointer_cast<CraftChainPromotion>(found->shared_from_this());
  Subscribe();
  auto* button = ResourcesManager::Instance()->InstantiateTemplate<Button>(path, buttonLayout.Get());
  shownButton = &button->Object();
  shownButton->SetAsFirstSibling();
  SetupButton(*button);
  button->OnClick.On(this, [this] { OpenWindow(); });
}

bool CraftButton::IsWindowInQueueOrOpen() const {
  return entity && Windows().IsWindowInQueueOrOpen(CraftEntity::WindowPath(*entity->Data));
}

void CraftButton::Subscribe() {
  int id = promotion->CraftEntityId();
  auto isIt = [id](Entity* one) { return one->Data->id == id; };
  auto all = Player::City().Entities.Values();
  auto found = std::ranges::find_if(all, isIt);
  // With no such entity in the city the pointer is null, and a click can do no more than introduce
  // the promotion.
  entity = found == all.end() ? nullptr : *found;
  subscriptions = {promotion->StartNewStage.On(this, [this] { Check(true); }),
                   Player::Held().OnItemCountChanged.On(this, [this](int, int, int) { Check(false); }),
                   Windows().OnWindowOpened.On(this, [this](BaseWindow* window) {
                     auto* workshop = dynamic_cast<IEntityWindow*>(window);
                     // Only the window of this chain's own workshop counts as having seen the
                     // news.
                     if (!workshop || !entity || workshop->EntityId() != entity->Data->id) return;
                     haveProgress = false;
                     SetProgressActive(false);
                   })};
  Check(true);
}

void CraftButton::Unsubscribe() {
  entity = nullptr;
  // What one chain's recipes had must not count as known for the next one.
  craftsHaveAllById.clear();
  haveProgress = false;
  AdditionalPromotionButton::Unsubscribe();
}

bool CraftButton::IsWanted(const CraftData& recipe) const {
  bool isOpen = recipe.IsAvailable() && promotion->IsCraftUnlocked(recipe.id);
  // A recipe is wanted for what the stage itself needs, or for an item that some consumer, such as
  // an open order, waits for.
  bool isForTheGift = recipe.production.Kind() == promotion->NeedResource().Kind();
  return isOpen && (isForTheGift || ConsumersManager::Current()->IsWaitingForItem(*recipe.production.id));
}

// News is only what couldn't be made a moment ago.
void CraftButton::Check(bool isStartOfStage) {
  bool isNew = false;
  for (auto* recipe : DataBaseController::Instance().GetEntityCrafts(promotion->CraftEntityId())) {
    if (!IsWanted(*recipe)) continue;
    bool hasAll = Player::Currencies().GetMissingResources(recipe->ingredients).empty();
    // The new answer is stored and the old one compared. If a recipe takes 3 and the player goes
    // from 2 to 3, it is news; from 3 to 4 it isn't. Falling back to 2 stores false, so the next 3
    // is news again.
    bool had = std::exchange(craftsHaveAllById[recipe->id], hasAll);
    isNew |= hasAll && (isStartOfStage || !had);
  }
  // The answers are stored by now, so what became possible while the window was open isn't
  // announced after it closes.
  if (!isNew || haveProgress || IsWindowInQueueOrOpen()) return;
  haveProgress = true;
  MakeMessage("#HUD_CRANE");
}

void CraftButton::OpenWindow() {
  haveProgress = false;
  // If Introduce answers true, this click doesn't open the workshop.
  if (PromotionsController::Current()->Introduce(promotion->Id) || !entity) return;
  Windows().AddWindowToQueue(CraftEntity::WindowPath(*entity->Data), Ref(dynamic_cast<BuildingEntity*>(entity.Get())));
}

bool OrderboardButton::IsWindowInQueueOrOpen() const {
  return promotion && Windows().IsWindowInQueueOrOpen(OrderboardWindow::GetTemplatePath(promotion->TemplatesPrefix));
}

void OrderboardButton::Subscribe() {
  auto& orders = promotion->OrdersManager();
  subscriptions = {orders.OnQuestStarted.On(this, [this](auto&) { MakeMessage("#HUD_CREW"); }),
                   orders.OnCanRemoveChanged.On(this,
                                                [this](auto& quest) {
                                                  // The event also comes for quests that can't be
                                                  // completed, and those give no message.
                                                  if (quest->CanComplete()) MakeMessage("#HUD_CREW_READY");
                                                }),
                   orders.OnQuestProgressViewed.On(this, [this] { SetProgressActive(false); })};
}

void OrderboardButton::OpenWindow() { OrderboardWindow::Open(*promotion); }
