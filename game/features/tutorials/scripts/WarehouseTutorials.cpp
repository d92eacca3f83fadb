#include "game/features/tutorials/scripts/WarehouseTutorials.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/config/CraftData.h"
#include "game/features/production/CraftWindow.h"
#include "game/features/tutorials/scripts/EntityTutorEngine.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/warehouse/WarehouseWindow.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

CraftTutorial::CraftTutorial(const CraftData& craftData) {
  if (!craftData.IsAvailable()) return;
  EntityTutorEngine engine;
  engine.entityId = craftData.entityId;
  engine.location = MapController::Instance()->Map->CurrentLocation->id;
  auto* workshop = dynamic_cast<BuildingEntity*>(engine.FindExisting());
  if (!workshop) engine.location = {};
  if (UIController::Instance()->WindowManager().IsWindowInQueueOrOpen(CraftWindow::TEMPLATE_PATH)) {
    CloseWindowsAutomaticly = false;
  } else {
    ReplaceTutorial(engine.Run());
    if (!workshop) workshop = dynamic_cast<BuildingEntity*>(engine.FindExisting());
    bool leadsInside = workshop && workshop->IsBuildingFinished() && !workshop->Stored();
    if (IsEmpty() || !leadsInside) return;
  }
  Step(Pieces::InWindow(CraftWindow::TEMPLATE_PATH, craftData.id));
}

ItemTutorial::ItemTutorial(int itemId) { ReplaceTutorial(ResourceTutorial(ResourceType(AwardType::item, itemId), false)); }

PlaceFromWarehouseTutorial::PlaceFromWarehouseTutorial(int entityId) {
  auto words = [](const char* key, HoleType hole) {
    auto data = Pieces::Words(key, AssistDataPosition::Top, hole);
    data->SkipTutorialEnabled = true;
    return data;
  };
  Step(HudTutorialStep::Create(HudBehaviour::WAREHOUSE_BUTTON_WAY, true), words("#BINGO_TUTORIAL_6", HoleType::Arrow));
  Step(Pieces::InWindow(WarehouseWindow::TEMPLATE_PATH, entityId), words("#BINGO_TUTORIAL_8", HoleType::Hand));
}

ShowNewSkinTutorial::ShowNewSkinTutorial(int entityId) {
  auto* building = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(entityId, false));
  bool isUnfinished = building && !building->IsBuildingFinished();
  bool stands = building && !building->Stored() && !isUnfinished;
  if (stands) ReplaceTutorial(ShowBuildingTutorial(*building));
  if (stands || MapController::Instance()->Map->CurrentLocation->isExpedition) return;
  auto words = [](const char* key, HoleType hole) {
    auto data = Pieces::Words(key, AssistDataPosition::Top, hole, "alice");
    data->SkipTutorialEnabled = true;
    return data;
  };
  Step(HudTutorialStep::Create(HudBehaviour::WAREHOUSE_BUTTON_WAY, true), words("#SKIN_TUTOR_GUIDE_1_MOBILE", HoleType::Arrow));
  Step(Pieces::InWindow(WarehouseWindow::TEMPLATE_PATH, entityId, TutorialStepInfo::alternative),
       words(isUnfinished ? "#SKIN_TUTOR_GUIDE_3_MOBILE" : "#SKIN_TUTOR_GUIDE_2_MOBILE", HoleType::Hand));
}
