/*
 * Leads the player to things that are wanted: a price item shows whether its resource is there,
 * and buttons start tutorials. Each tutorial is built when it is needed, from the ids in the
 * template.
 */
#include "game/unused/WaysToThings.h"

#include "engine/animate/Tween.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"

void UnlockPriceItem::Init(const Resource& resource, float brightness) {
  // Asked once, here: HaveResource and the icon keep this answer until the next Init, even if the
  // player's stock changes.
  haveResource = Player::Currencies().HaveResource(resource.Kind(), resource.count);
  haveIcon->SetActive(haveResource);
  iconImage->SetColor(haveResource ? Color::White : Color(brightness, brightness, brightness, 1));
  IconsManager::SetResourceToIcon(iconImage.Get(), resource);
}

void UnlockPriceItem::PlayAchieved() { Tween::PunchScale(Object(), Vector2(0.3f), 0.5f).BindTo(this); }

void EntityShowTutorialWidget::InitShowButton() {
  button->OnClick.On(this, &EntityShowTutorialWidget::ShowTutor);
  // Plans a script just to learn whether there is one; it is dropped again.
  if (!Plan()) button->Object().SetActive(false);
}

void EntityShowTutorialWidget::ShowTutor() {
  // Planned afresh, since what can be shown may have changed since the start; with nothing left,
  // the click does nothing.
  if (auto script = Plan()) TutorialController::Instance()->StartTutorial(std::move(script));
}

std::shared_ptr<BaseTutorial> EntityShowTutorialWidget::Plan() const {
  for (int id : entitiesIds) {
    auto script = std::make_shared<ShowBuildingTutorial>(id);
    // The order of the ids is their priority: with 4 and 7, where 4 has an empty script, 7 is
    // shown.
    if (!script->IsEmpty()) return script;
  }
  return nullptr;
}

void ResourceTutorialWidget::OnStart() {
  button->OnClick.On(
      this, [this] { TutorialController::Instance()->StartTutorial(std::make_shared<ResourceTutorial>(ItemResource(itemId, 1))); });
}

void ItemResourceTutorialWidget::OnCreate() {
  // The id is read at the click, not when subscribing.
  Object().Find<Button>()->OnClick.On(this, [this] {
    TutorialController::Instance()->StartTutorial(std::make_shared<ResourceTutorial>(ResourceType(AwardType::item, itemId), false));
  });
}
