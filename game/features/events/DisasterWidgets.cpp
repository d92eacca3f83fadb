/*
 * Leads the player to a burning building and fills the window of the rescue station. The button
 * learns of a fire through the events of DisasterController and asks it again at each of them, so
 * it keeps no state of its own. The window reads the thanks from the fire record in force, and the
 * way to a better station from the entity tables and the quests.
 */
#include "game/features/events/DisasterWidgets.h"

#include "game/base/AtStart.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/hud/DefHud.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/config/QuestsDB.h"
#include "game/features/events/Disasters.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbDisasters.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/UIController.h"

void FireButton::OnStart() {
  button->OnClick.On(this, &FireButton::OnFireButtonClicked);
  // It stays hidden until news of a disaster makes Tell look again, and for good if there is no
  // controller.
  button->Object().SetActive(false);
  auto disasters = DisasterController::Current();
  if (!disasters) return;
  disasters->OnDisasterStart.On(this, [this](DisasterType type, int) { Tell(type, "#FIRE_HERE"); });
  disasters->OnDisasterEnd.On(this, [this](DisasterType type, int) { Tell(type, "#FIRE_BURNT_OUT"); });
  disasters->OnPutOut.On(this, [this](DisasterType type) { Tell(type, "#FIRE_OUT"); });
  CheckDisastersButtons();
}

void FireButton::CheckDisastersButtons() { button->Object().SetActive(DisasterController::Current()->IsDisastering(DisasterType::fire)); }

void FireButton::Tell(DisasterType type, const char* news) {
  // The controller's containers change their status before they raise these events, so the answer
  // is already the new one. After a payment the button stays until OnPutOut, since nothing asks in
  // between.
  CheckDisastersButtons();
  if (type != DisasterType::fire) return;
  tooltips->ClearAll();
  tooltips->Show({.Key = news, .Callback = [this] { OnFireButtonClicked(); }});
}

void FireButton::OnFireButtonClicked() {
  auto* fire = DisasterController::Current()->GetActiveDisaster(DisasterType::fire);
  // The last target outlives its fire, so a tap on the news that the fire is out still finds the
  // building.
  auto* burning = fire ? fire->LastTarget() : nullptr;
  if (!burning) return;
  // Nobody puts out a fire while he arranges the city.
  auto* hud = dynamic_cast<DefHud*>(UIController::Instance()->Hud());
  if (hud && hud->IsInBuildingMode()) hud->BuildingModeOff();
  auto& maps = *MapController::Instance();
  if (maps.Map->CurrentLocation->id != burning->Location) return void(TutorialController::OpenLocation(burning->Location));
  maps.CameraBehaviour->ConstSpeedScrollCameraTo(burning->IsometricData->Position());
}

void RescueStationWindow::Init(Ref<BuildingEntity> station) {
  BaseWindow::Init();
  auto* fire = DisasterController::Current()->GetActiveDisaster(DisasterType::fire);
  auto thanks = fire ? Resource::CreateAll(fire->Data()->awards) : std::vector<Resource>();
  // The slots are fixed in number. With three slots and two awards the third is hidden, and a
  // fourth award would not be shown.
  for (size_t i = 0; i < awards.size(); ++i) {
    awards[i]->Object().SetActive(i < thanks.size());
    if (i < thanks.size()) awards[i]->Init(thanks[i], ResourceElementType::small);
  }
  ShowUpgrade(*station);
}

void RescueStationWindow::ShowUpgrade(const BuildingEntity& station) {
  auto& tables = DataBaseController::Instance();
  auto& upgrade = station.Data->buildingData->upgrade;
  auto* better = upgrade ? tables.GetEntityData(upgrade->toEntityId) : nullptr;
  auto holder = better ? tables.questsDB->GetQuestHolderIdByEntityId(better->id) : std::nullopt;
  // The panel needs a better building, a quest that leads to it, and that quest unfinished. If one
  // of them is lacking, the rest of the method is skipped.
  bool canGrow = holder && !QuestManager::Current()->IsQuestFinished(*holder);
  upgradePanel->SetActive(canGrow);
  if (!canGrow) return;
  int level = better->unlockData.level.value_or(0);
  // A building without a level counts as level 0 and is open to everybody. If it asks for 12, the
  // button is locked at 11 and free at 12.
  bool isLocked = Player::Level().Value() < level;
  levelLock->Object().SetActive(isLocked);
  levelLock->SetAsFunc([level] { return Localization::LocEx("#FIRE_STATION_LEVEL_LOCK", level); });
  upgradeButton->SetInteractable(!isLocked);
  upgradeButton->OnClick.On(this, [this, holder] {
    Close();
    QuestsWindow::OpenWindow(holder);
  });
}

static const AtStart components([] {
  ComponentClass::Register<FireButton>("FireButton");
  RegisterWindow<RescueStationWindow>("RescueStationWindow");
});
