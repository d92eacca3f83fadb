/*
 * Shows a workshop's recipes and lets the player craft them, buy the product or buy single missing
 * ingredients. CraftWindow::Init builds a CraftItem row for each available recipe, and the row
 * builds a CraftIngredientItem cell per ingredient. Changes in items or currencies run
 * UpdateState() down the same path, and the readiness kept in the cells helps decide which button
 * a row shows. A tap on create goes up through OnCreateRecipe to the window, which starts the
 * production or tells why it can't.
 */
#include "game/features/production/CraftWindow.h"

#include "engine/base/Waits.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SkinsController.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/config/IPromotions.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ResourceElement.h"
#include "game/rules/Ids.h"
#include "game/ui/HintPanels.h"
#include "game/ui/ITutorials.h"
#include "game/ui/IconsManager.h"
#include "game/ui/ScrollRectExt.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"

namespace {

// CraftWindow::Init passes the sound it already has, so a workshop not named here keeps it.
AudioClipType OpenSoundOf(int workshopId, AudioClipType usual) {
  switch (workshopId) {
    case EntityID::COLLEDGE_ID:
    case EntityID::UNIVERSITY_ID: return AudioClipType::CollegeOpen;
    case EntityID::PORT_ID: return AudioClipType::PortOpen;
    default: return usual;
  }
}

}  // namespace

void CraftIngredientItem::Init(const Resource& needed, bool showsSurplus) {
  resource = needed;
  this->showsSurplus = showsSurplus;
  IconsManager::SetResourceToIcon(icon.Get(), needed);
  // The price is for one piece even if three are needed, as Buy() gets one per tap. What is not an
  // item has no price here and so no buy button.
  auto one = needed.IsItem() ? CurrencyManager::GetResourcePrice(needed.Kind(), 1) : std::nullopt;
  canBuy = one.has_value();
  if (one) price->SetPrice(*one);
}

void CraftIngredientItem::UpdateState() {
  int have = Player::Currencies().GetResourceCount(resource.Kind());
  isReady = have >= resource.count;
  if (resource.IsItem()) Utils::SetCounterColorsWithOutline(*count, have, resource.count, false, showsSurplus);
  else count->SetText(fmt::format(fmt::runtime(isReady ? "<color=#c6e745>{}</color>" : "{}"), resource.count));
  completePanel->SetActive(isReady);
  buyButton->SetActive(canBuy && !isReady);
}

void CraftIngredientItem::Buy() {
  Resource one(resource.Kind(), 1);
  auto* window = Object().FindInParents<CraftWindow>();
  // The workshop's id is copied now, so the callback needs neither the cell nor the window when
  // the answer comes. Outside a CraftWindow, as in MultiProductionWindow, it is 0.
  auto onBought = [one, workshopId = window ? window->EntityId() : 0](BuyResult result) {
    if (result == BuyResult::Success) SpendAnalytics::TrackBuyCraftIngredient(one, workshopId);
  };
  Player::Currencies().TryToBuyResource(one, {&Player::Currencies(), onBought});
}

void CraftIngredientItem::ShowSource() {
  auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<ResourceTooltip>(SOURCE_TEMPLATE_PATH, &sourceButton->Object());
  tooltip->Init(resource, {sourceButton.Get()});
  StandAbove(*tooltip, Object());
  tooltip->Object().transform.SetLocalAngle(0);  // its opener wobbles while a lesson points at it
}

void CraftItem::Init(const CraftData& recipe) {
  craftData = &recipe;
  bool isAtLevel = Player::Level().Value() >= recipe.level;
  // Settled once in Init(); UpdateState() does not ask again. Without a promotions object the
  // level alone decides.
  isUnlocked = isAtLevel && (!IPromotions::current || IPromotions::current->IsCraftUnlocked(recipe.id));
  auto* product = DataBaseController::Instance().GetItemData(recipe.production);
  for (auto& picture : {icon, buyIcon}) IconsManager::SetResourceToIcon(picture.Get(), recipe.production);
  name->SetText(Localization::Loc(Localization::GetResourceTag(recipe.production.Kind())));
  countContainer->SetActive(recipe.production.count > 1);
  count->SetText(fmt::format("× {}", recipe.production.count));
  timer->SetText(TimeFormatter::RunningTimeToString(recipe.time, RunningTimeFormat::MMSS, StaticTimeFormat::SHORT));
  bonus->SetActive(!recipe.productionBonus.empty());
  if (!recipe.productionBonus.empty()) {
    IconsManager::SetResourceToIcon(bonusIcon.Get(), recipe.productionBonus.front());
    bonusCount->SetText(fmt::format("+{}", recipe.productionBonus.front().count));
  }
  bool isTaught = product->source == ItemSource::Colledge || product->source == ItemSource::University;
  for (auto& text : {createText, restingText}) text->SetAsLangKey(isTaught ? "#UNIVERCITY_STUDY" : "#CREATE");
  bool isOne = recipe.production.count == 1;  // it is sold one at a time, so "× 3" beside that price would promise too much
  buyButton->Object().SetActive(product->price && isOne);
  price->SetPrice({AwardType::cash, product->cashPrice});
  for (SceneObject* part : {ingredientsLayout.Get(), buttons.Get()}) part->SetActive(isUnlocked);
  lock->SetActive(!isUnlocked);
  // A level that is too low is named first; at a sufficient level it is the promotion that keeps
  // the recipe locked.
  lockedReasonText->SetText(isAtLevel ? Localization::Loc("#MOBILE_RECIPE_NOT_AVAILABLE")
                                      : Localization::Loc("#NEED") + " " + Localization::LocEx("#NEED_LEVEL", recipe.level));
  for (auto& needed : recipe.ingredients) {
    auto* cell = ResourcesManager::Instance()->InstantiateTemplate<CraftIngredientItem>(ingredientItemTemplate, ingredientsLayout.Get());
    cell->Init(needed);
    ingredientItems.emplace_back(cell);
  }
  UpdateState();
}

void CraftItem::UpdateState() {
  if (!isUnlocked) return;
  // The cells come first, since IsReady() below returns what they last worked out.
  for (auto& cell : ingredientItems) cell->UpdateState();
  // Without room for the product, buying it rests as well as making it.
  bool hasRoom = Player::Held().CanHaveMore(*craftData->production.id, 1);
  bool canCreate = hasRoom && std::ranges::all_of(ingredientItems, [](auto& cell) { return cell->IsReady(); });
  buyButton->SetInteractable(hasRoom);
  createButton->SetActive(canCreate);
  restingButton->SetActive(!canCreate);
}

CraftIngredientItem* CraftItem::Missing() const {
  // The answer is as old as the last UpdateState(). Null can still go with a resting create button
  // when there is no room for the product.
  auto missing = std::ranges::find_if(ingredientItems, [](auto& cell) { return !cell->IsReady(); });
  return missing == ingredientItems.end() ? nullptr : missing->Get();
}

void CraftItem::OnClickBuy() { Player::Currencies().TryToBuyResource({craftData->production.Kind(), 1}); }

void CraftWindow::Init(Ref<BuildingEntity> workshop) {
  // EntityId() reads entity, so this has to precede the sound, the title and the recipes. The
  // building must be a CraftEntity, as any other gives null here.
  entity = dynamic_cast<CraftEntity*>(workshop.Get());
  OpenSound = OpenSoundOf(EntityId(), OpenSound);
  BaseWindow::Init();
  title->SetText(Localization::GetEntityName(EntityId()));
  queuePanel->Init(*entity, *this);
  skinButton->SetActive(SkinsController::Current()->CanReskin(*entity));
  for (auto* recipe : DataBaseController::Instance().GetEntityCrafts(EntityId())) {
    // A recipe left out here gets no row later on; HideOldRecipes() merely switches the rows that
    // exist.
    if (!recipe->IsAvailable()) continue;
    auto* row = ResourcesManager::Instance()->InstantiateTemplate<CraftItem>(item, rows.Get());
    row->Init(*recipe);
    row->OnCreateRecipe.On(this, [this](const CraftData* chosen) { OnCraftItemCreate(*chosen); });
    craftItems.emplace_back(row);
  }
  // The same container later fades in with the full queue's message. The two uses don't meet, as
  // that message takes a tap on a recipe's row.
  emptyContainer->Object().SetActive(craftItems.empty());
  emptyMessage->SetAsLangKey("#NO_AVAILABLE_RECIPES_TO_CRAFT");
  Player::City().OnEntityRemoved.On(this, [this](const Ref<Entity>& removed) {
    if (removed == entity) Close();
  });  // it came with a promotion
  // Ingredients may be items or currencies, so the rows listen to both.
  Player::Held().OnItemCountChanged.On(this, [this](int, int, int) { UpdateState(); });
  Player::Currencies().OnCurrencyCountChanged.On(this, [this](AwardType, int, int) { UpdateState(); });
  Start(HideOldRecipes());
}

int CraftWindow::EntityId() const { return entity->Data->id; }

// If something is missing, it tells by a tap where it comes from. A recipe that can't be had now is no reason to wait.
void CraftWindow::SetTutorial(IWindowStep& step, int craftId, TutorialStepInfo) {
  auto row = std::ranges::find_if(craftItems, [craftId](auto& one) { return one->Recipe()->id == craftId; });
  if (row == craftItems.end()) return step.Finish();
  // Scrolling comes before pointing, and at once, so that the pointer finds the row in its place.
  ScrollRectExt::ImmediateScrollTo(*rows->FindInParents<ScrollView>(), RectTransform::Of((*row)->Object()));
  auto take = [&](SceneObject& finished) {
    entity->OnSlotsChanged.On(step.UntilEnd(), [&step] { step.Finish(); });
    step.PointAt(finished, 90);
  };
  // If the product already lies finished on a bench, taking it is the whole lesson.
  if (auto* sought = queuePanel->Finished((*row)->Recipe()->production.Kind())) return take(*sought);
  if (auto* missing = (*row)->Missing()) {
    if (auto* made = queuePanel->Finished(missing->Needed().Kind())) return take(*made);
    missing->Source().OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
    return step.PointAt(missing->Source().Object(), 90);
  }
  // Nothing is missing and still it can't be made, as when there is no room for the product: the
  // lesson would wait in vain.
  if (!(*row)->CanCreate()) return step.Finish();
  OnCreateCraft.On(step.UntilEnd(), [&step] { step.Finish(); });
  auto pointAtButton = [this, &step, button = Ref(&(*row)->CreateButton())] {
    // This may run later, on a change of the slots, when the button may be gone or the benches
    // still full.
    if (button && entity->CanStartProduction()) step.PointAt(*button, 90);
  };
  if (entity->CanStartProduction()) return pointAtButton();
  auto* finished = queuePanel->Finished();  // what lies finished on the bench goes first
  // With nothing to take, the lesson doesn't wait for a bench to come free.
  if (!finished) return step.Finish();
  entity->OnSlotsChanged.On(step.UntilEnd(), pointAtButton);
  step.PointAt(*finished, 90);
}

void CraftWindow::OpenSkinWindow() {
  auto& windows = Windows();
  windows.OpenWindowOnTop("Prefabs/UI/Windows/ReskinWindow/ReskinWindow", Ref<BuildingEntity>(entity.Get()), true);
}

void CraftWindow::UpdateState() {
  for (auto& row : craftItems) row->UpdateState();
}

Routine CraftWindow::HideOldRecipes() {
  while (true) {
    co_await Seconds(1);
    // Rows are hidden, not destroyed, so craftItems stays whole and a row returns if its recipe
    // does.
    for (auto& row : craftItems) row->Object().SetActive(row->Recipe()->IsAvailable());
  }
}

void CraftWindow::OnCraftItemCreate(const CraftData& recipe) {
  // Raised before the check: the wish alone ends a lesson, even if the benches are full.
  OnCreateCraft.Raise();
  if (entity->CanStartProduction()) entity->TryToCraft(recipe);
  else PlayQueueFullTween();
}

void CraftWindow::PlayQueueFullTween() {
  emptyContainer->Object().SetActive(true);
  emptyContainer->SetAlpha(0);
  emptyMessage->SetAsLangKey(queuePanel->Finished() ? "#BAY_PRODUCTION_TAKE_FINISHED" : "#BAY_PRODUCTION_QUE_FULL");
  // The message takes 0.3 + 0.8 + 0.3 = 1.4 seconds. A tap within that time starts it anew, and
  // without this the old sequence would go on changing the alpha beside the new one.
  queueFullTween.Kill();
  queueFullTween = Tween::Sequence();
  queueFullTween.Append(Tween::Fade(*emptyContainer, 1, 0.3f)).AppendInterval(0.8f).Append(Tween::Fade(*emptyContainer, 0, 0.3f));
  queueFullTween.BindTo(this).OnComplete([shown = emptyContainer] { shown->Object().SetActive(false); });
}
