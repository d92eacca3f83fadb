/*
 * Shows the level reached with the awards for the rise, and gives them out when the window closes.
 */
#include "game/ui/LevelUpWindow.h"

#include "game/config/DataBaseController.h"
#include "game/purchases/AwardController.h"
#include "game/ui/ResourceElement.h"

void LevelUpWindow::Init(Data data) {
  BaseWindow::Init();
  // Awards come from the levels left behind: from 3 to 5 those of 3 and 4.
  for (int level = data.OldLevel; level < data.NewLevel; ++level) {
    auto* left = DataBaseController::Instance().GetLevelData(level);
    if (left) awards.insert(awards.end(), left->awards.begin(), left->awards.end());
  }
  awards = Resource::MergeResources(awards);
  LevlText->SetText(std::to_string(data.NewLevel));
  for (auto& award : awards) {
    ResourceElement::Create(PATH_TEMPLATE_REWARD, Layout->Object(), award, ResourceElementType::small);
  }
}

void LevelUpWindow::OnClose() { AwardController::GiveAwards(awards); }
