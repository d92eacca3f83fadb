/*
 * Turns button presses into a guided look at a building or a switch to the quests tab. Init must
 * come first, as it supplies the window and the promotion.
 */
#include "game/features/rndquests/ActionPanel.h"

#include "game/config/EntityData.h"
#include "game/features/rndquests/CitizenQuestWindow.h"
#include "game/features/rndquests/CraftChainPromotion.h"
#include "game/features/tutorials/TutorialController.h"

void ActionPanel::Init(CitizenQuestPromotionWindow& of, RandomQuestPromotion& shown) {
  window = &of;
  // Null for a promotion of another kind; ShowBuilding then gets 0 and does nothing.
  promotion = dynamic_cast<CraftChainPromotion*>(&shown);
}

void ActionPanel::ShowOrderboard() { ShowBuilding(BuildingType::Orderboard); }
void ActionPanel::ShowCraft() { ShowBuilding(BuildingType::Craft); }
void ActionPanel::ShowQuests() { window->SelectQuestsTab(); }

void ActionPanel::ShowBuilding(BuildingType type) const {
  int entityId = promotion ? promotion->GetEntityId(type) : 0;
  if (entityId > 0) TutorialController::StartShowBuilding(entityId);
}
