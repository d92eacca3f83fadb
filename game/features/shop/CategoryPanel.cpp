/*
 * Fills a list with cards for the entities of a shop page and remembers the list's state for each
 * page. UpdateEntities fetches the entities and hands the list this adapter with the saved state;
 * GetView then makes or reuses a card for an index. SaveState puts the state back when the panel
 * is disabled. The decor panel adds a tag filter, with a saved state of its own for each tag.
 */
#include "game/features/shop/CategoryPanel.h"

#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Enums.h"
#include "game/config/EntityData.h"
#include "game/features/shop/EntityItem.h"
#include "game/ui/PointIntoList.h"

void CategoryPanel::Init(ShopPage page) {
  shopPage = page;
  UpdateEntities();
}

void CategoryPanel::UpdateEntities() {
  entities = GetEntities();
  emptyText->SetActive(entities.empty());
  isShown = true;
  ItemsList->Reuse(*this, State());
}

void CategoryPanel::SetTutorial(IWindowStep& step, int entityId) {
  auto wanted = std::ranges::find(entities, entityId, &EntityData::id);
  // An entity that isn't on this page, or is filtered out, ends the tutorial.
  if (wanted == entities.end()) return step.EndCurrentTutorial();
  PointIntoList(step, *ItemsList, int(wanted - entities.begin()),
                [](SceneObject& card) { return card.Find<BaseEntityItem>()->BuyingButton(); });
}

void CategoryPanel::OnDisable() { SaveState(); }

void CategoryPanel::SaveState() {
  // Saves once per showing: a second call finds isShown false and leaves the stored state alone.
  if (std::exchange(isShown, false) && ItemsList) State() = ItemsList->GetState();
}

const char* CategoryPanel::GetTemplate() const { return EntityItem::TEMPLATE_PATH; }

SceneObject& CategoryPanel::GetView(int index, SceneObject* viewToRecycle) {
  SceneObject& view =
      viewToRecycle ? *viewToRecycle : ResourcesManager::Instance()->InstantiateTemplate(GetTemplate(), &ItemsList->Content()->Object());
  // A reused card still shows its old entity, so Init runs for it as well.
  view.Find<BaseEntityItem>()->Init(*entities[size_t(index)]);
  return view;
}

// The tabs carry the names of their tags; the first shows everything.
void DecorCategoryPanel::OnCreate() {
  for (auto& tab : Tags->Object().Children()) {
    auto& toggle = *tab->Find<::Toggle>();
    // The tab's object name must parse as a DecorTag, except for the tab that stands for no
    // filter.
    auto tag = &toggle == everything.Get() ? std::nullopt : std::optional(ParseEnum<DecorTag>(tab->name));
    toggle.OnValueChanged.On(this, [this, tag](bool isOn) {
      if (isOn) Narrow(tag);
    });
  }
}

void DecorCategoryPanel::Init(ShopPage page) {
  // Switching the toggle below can call Narrow, which would save and rebuild in the middle of the
  // reset; the flag holds it off.
  initialized = false;
  everything->SetToggledOn(true);
  decorTag.reset();
  CategoryPanel::Init(page);
  initialized = true;
}

void DecorCategoryPanel::Narrow(std::optional<DecorTag> tag) {
  if (!initialized) return;
  // Must come before the tag changes, because State() picks its slot by decorTag; otherwise the
  // old position would be stored under the new tag.
  SaveState();
  decorTag = tag;
  UpdateEntities();
  AudioController::Instance()->PlaySound(AudioClipType::ShopTransition);
}

const char* DecorCategoryPanel::GetTemplate() const { return DecorEntityItem::TEMPLATE_PATH; }

std::vector<const EntityData*> DecorCategoryPanel::GetEntities() const {
  auto all = CategoryPanel::GetEntities();
  std::erase_if(all, [this](const EntityData* entity) { return decorTag && !entity->shopData->HasTag(*decorTag); });
  return all;
}
