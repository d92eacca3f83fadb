/*
 * Fills the shop's front panel with page buttons and a strip of popular entities, and lifts one
 * entity's card at a time over it. Init wires everything; after that a tap in the strip goes to
 * OnPopularClick, which makes the card, and DestroyTooltip takes it away again. selectedItem,
 * liftedItem and the active Overlay belong together: they are set in the one method and cleared in
 * the other.
 */
#include "game/features/shop/MainPanel.h"

#include "engine/ui/CanvasGroup.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Enums.h"
#include "game/city/hud/PopularItem.h"
#include "game/config/EntityData.h"
#include "game/features/shop/EntityItem.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/ITutorials.h"

void MainPanel::Init() {
  for (auto& button : pages->Children()) {
    // The child's name is parsed as the page, so the names in the prefab must match those of
    // ShopPage.
    auto page = ParseEnum<ShopPage>(button->name);
    button->SetActive(ShopEntries::HasGoods(page));
    button->Find<Button>()->OnClick.On(this, [this, page] { OnShopPageClicked.Raise(page); });
  }
  Overlay->OnClick.On(this, &MainPanel::PutBackCard);
  Overlay->Object().SetActive(false);
  InitPopular();
}

void MainPanel::SetTutorial(IWindowStep& step, ShopPage page) {
  SceneObject* tile = pages->Child(NameOf(page));
  if (!tile) return step.EndCurrentTutorial();
  // The listener from Init stays on the button, so the same tap opens the page and finishes the
  // step.
  tile->Find<Button>()->OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.PointAt(*tile, 0, tile);
}

void MainPanel::InitPopular() {
  SceneObject& strip = PopularScrollRect->Content()->Object();
  for (auto* entity : ShopEntries::Popular()) {
    auto* item = ResourcesManager::Instance()->InstantiateTemplate<PopularItem>(POPULAR_PATH, &strip);
    item->Init(*entity);
    // Without an unlock level the entity counts as level 1. One that unlocks at level 12 gets the
    // badge while the player is at 12, but not at 13.
    bool cameWithLevel = entity->unlockData.level.value_or(1) == Player::Level().Value();
    item->Object().Child("New")->SetActive(entity->shopData->shopView == ShopView::NEW && cameWithLevel);
    item->Object().Find<Button>()->OnClick.On(this, [this, item, entity] { OnPopularClick(*item, *entity); });
  }
}

void MainPanel::OnPopularClick(PopularItem& item, const EntityData& entity) {
  DestroyTooltip();
  AudioController::Instance()->PlaySound(AudioClipType::GenericTabSwitch);
  Overlay->Object().SetActive(true);
  // The overlay goes last before the card is made; raised afterwards, it could cover the card.
  Overlay->Object().SetAsLastSibling();

  const char* path = entity.decorData ? DecorEntityItem::TEMPLATE_PATH : EntityItem::TEMPLATE_PATH;
  selectedItem = ResourcesManager::Instance()->InstantiateTemplate<BaseEntityItem>(path, &Object());
  selectedItem->Init(entity);
  liftedItem = &item.Object();
  // Made transparent instead of inactive, so the tile keeps its place in the strip while its
  // bounds are measured below.
  liftedItem->GetOrAdd<CanvasGroup>().SetAlpha(0);

  // It stands on the upper edge of what was tapped, as far as the panel is wide.
  auto& card = RectTransform::Of(selectedItem->Object());
  Rect tapped = RectTransform::Of(item.Object()).BoundsIn(Object().transform);
  Rect panel = RectTransform::Of(Object()).LocalRect();
  constexpr float scale = 0.86f;
  selectedItem->Object().transform.SetLocalScale(Vector3(scale, scale, 1));
  float half = card.Size().x * scale / 2;
  card.SetPivot({0.5f, 0}, false);
  // The pivot is at the middle of the lower edge, so half the scaled width must fit on both sides.
  // A card 300 wide has a half of 129; in a panel from -500 to 500 a tap at 450 is moved to 371.
  // The panel must be at least as wide as the scaled card, or the clamp has no valid range.
  float x = std::clamp(tapped.Center().x, panel.Min().x + half, panel.Max().x - half);
  float y = std::min(tapped.Max().y, panel.Max().y - card.Size().y * scale);
  selectedItem->Object().transform.SetLocalPosition({x, y, 0});
}

void MainPanel::PutBackCard() {
  AudioController::Instance()->PlaySound(AudioClipType::GenericTabSwitch);
  DestroyTooltip();
}

// The silent way out, also for OnDisable and before the next card opens. Without an open card it
// does nothing, so it can be called at any time.
void MainPanel::DestroyTooltip() {
  if (!selectedItem) return;
  selectedItem->Object().Destroy();
  selectedItem = nullptr;
  if (liftedItem) liftedItem->GetOrAdd<CanvasGroup>().SetAlpha(1);
  liftedItem = nullptr;
  Overlay->Object().SetActive(false);
}

void MainPanel::OnUpdate() {
  constexpr float still = 5;  // what is left of a glide can't be seen
  // A scrolling strip would carry the tile away from under its card, so the card is put back
  // first.
  if (selectedItem && glm::length(PopularScrollRect->Velocity()) > still) PutBackCard();
}
