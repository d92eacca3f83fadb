/*
 * Turns a tap on a building into one response: a window, a tooltip, a step of construction or the
 * collection of loot. OnClick first decides whether the building or the sign above it was hit, and
 * both ways end in the virtual Interact unless a kind of building treats its sign differently. The
 * derived handlers test for the state that they serve and hand every other case to
 * BuildingInputHandler::Interact, which works through a fixed order of priorities. The handlers
 * keep no state of their own; they read it from the building at each tap.
 */
#include "game/city/placement/BuildingInputHandlers.h"

#include "engine/input/Input.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildWithResourcesWindow.h"
#include "game/city/entities/BusinessEntity.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/UnlockMapObjectWindow.h"
#include "game/city/entities/UnlockNeed.h"
#include "game/city/entities/states/BuildingState.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/StickerbookPageType.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/BuildingKind.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/IQuests.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/BuildingTooltipControllers.h"
#include "game/city/tooltips/FeedingTooltips.h"
#include "game/city/tooltips/TooltipBase.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/IPromotions.h"
#include "game/profile/Energy.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/ui/HudBase.h"
#include "game/ui/ITutorials.h"
#include "game/ui/WindowManager.h"

std::unique_ptr<EntityInputHandler> BuildingInputHandler::Create(BuildingEntity& building) {
  // The handler comes from the table in BuildingKind, so a type that nobody registered gets the
  // one of BuildingType::None.
  return BuildingKind::Of(building.Data->buildingData->type).handler(building);
}

void BuildingInputHandler::OnClick() {
  if (!CanInteract()) return;
  auto* sign = building.EntityBehaviour ? building.EntityBehaviour->Tooltip.Get() : nullptr;
  Vector2 tapped = MapController::Instance()->CameraBehaviour->Camera().ScreenToWorld(Input::PointerPosition());
  // The sign is tested in world coordinates, hence the conversion of the pointer through the
  // camera. A building without a view or a sign is simply interacted with.
  if (sign && sign->Contains(tapped)) InteractViaTooltip(sign->Type());
  else Interact();
  Player::Events().Interact(&building, false);
}

void BuildingInputHandler::OnBuildingModeClick() {
  if (CanInteract()) Player::Events().Interact(&building, true);
  EntityInputHandler::OnBuildingModeClick();
}

// A handler that gets false here has to fall back to the base Interact, which deals with the
// missing road and the skin offer before it looks at the state.
bool BuildingInputHandler::IsReady(EntityStateType type) const {
  return building.Enabled() && !building.HaveNewSkinOffer && building.HasState(type);
}

// The first of these that has something to say answers the tap. True tells a kind of building to add nothing of its own.
bool BuildingInputHandler::Interact() {
  // The cast yields null for any other state and for none at all, so both tests below need the
  // pointer first.
  auto* preparing = dynamic_cast<PreparingState*>(building.State());
  if (preparing && preparing->PreparingType() == PreparingType::Resolving) return false;
  // Returned by the branches that don't settle the matter themselves: true only while the building
  // prepares with the type Building.
  bool isBusy = preparing && preparing->PreparingType() == PreparingType::Building;

  // The order of these tests is the priority. A disaster comes before the missing road, and both
  // come before offers, locks and windows, so moving a line changes what a tap does when several
  // apply.
  if (building.HasState(EntityStateType::Disastering)) return building.ResolveDisaster(), false;
  if (!building.Enabled()) return ActionTooltipController::Open(ActionTooltipType::NoRoad, building), true;
  if (building.HaveNewSkinOffer) return OpenWindowOnTop("Prefabs/UI/Windows/ReskinWindow/ReskinWindow", true), isBusy;
  if (building.Data->mapData.isLocked) return ShowMessage("#MOBILE_COMING_SOON"), isBusy;
  if (IsStillLocked()) return Windows().Enqueue<UnlockMapObjectWindow>(&building), true;
  if (TryToOpenSpecialWindow()) return isBusy;

  if (building.HasState(EntityStateType::Building)) return InteractBuildingState(), true;
  // No return here: loot is still looked at after the tooltip has been opened.
  if (building.HasState(EntityStateType::Timer)) ActionTooltipController::Open(ActionTooltipType::SpeedUp, building);
  // The energy is asked for last, so a tap on a building without loot costs none. If the unit
  // can't be used, there is neither loot nor sound.
  if (building.HasState(EntityStateType::Loot) && Player::Energy().TryToUse(building.SceneId, 1)) {
    building.Loot();
    AudioController::Instance()->PlaySound(AudioClipType::BuildingTap);
  }
  return isBusy;
}

bool BuildingInputHandler::IsStillLocked() const {
  // Only map objects and new residences can count as locked here; any other type goes on to the
  // next test.
  bool isOfLocation = building.Data->buildingData->isMapObject || building.Data->buildingData->type == BuildingType::NewResidence;
  return isOfLocation && !building.IsBuildingFinished() && !Player::City().IsEntityUnlocked(*building.Data, true);
}

bool BuildingInputHandler::TryToOpenSpecialWindow() {
  // An unfinished building has to get past this, so that Interact reaches its construction step.
  if (!building.IsBuildingFinished()) return false;
  auto& data = *building.Data->buildingData;
  int id = building.Data->id;
  const char* path = nullptr;
  bool isRescueStation = id == EntityID::RESCUE_STATION_ID || id == EntityID::RESCUE_STATION_ID_2;
  bool isPaying = building.HasState(EntityStateType::Loot) || building.HasState(EntityStateType::Preparing);
  bool canGrow = data.type == BuildingType::NewResidence && data.upgrade;
  // The rescue station stands before the test for loot and preparation, so its window opens even
  // then. For the others that test wins: false lets Interact go on to collect the loot instead of
  // opening a window.
  if (isRescueStation) path = "Prefabs/UI/Windows/Resque/WindowResqueStation";
  else if (isPaying) return false;
  else if (id == EntityID::CORALINES_LAB) path = "Prefabs/UI/Windows/UFO/SuperEventUfoCoralinesHouse";
  else if (canGrow) path = "Prefabs/UI/Windows/MayorWindow";
  if (path) AddWindowToQueue(path);
  return path;
}

void BuildingInputHandler::InteractBuildingState() {
  auto* state = dynamic_cast<BuildingState*>(building.State());
  if (!state) return;
  bool isCoolingDown = state->BuildingStateType() == BuildingStateType::Cooldown;
  // A cooldown is answered before the quests are asked, so the tap offers to speed it up whatever
  // the next step is.
  if (isCoolingDown) return ActionTooltipController::Open(ActionTooltipType::CooldownSpeedUp, building);
  auto& quests = IQuests::Current();
  auto holder = quests.GetQuestHolderIdByEntityId(building.Data->id);
  // A quest holder tied to this building that can be activated goes before the step itself, even
  // one that has only to be paid.
  if (holder && quests.CanActivateQuestHolder(*holder)) return quests.OpenJournal(holder);
  auto& step = state->BuildStep();
  switch (step.type) {
    case BuildingStepType::Price: return OpenWindowOnTop(BuildWithResourcesWindow::TEMPLATE_PATH, false);
    case BuildingStepType::Quest:
      // A step without a quest id is asked about as quest 0. Once the quest is finished, the same
      // tap builds; until then it leads to the story that comes before, or else to the journal.
      if (quests.IsQuestFinished(step.questId.value_or(0))) return building.TryBuild();
      if (UnlockNeed::StoryBefore(step)) return Windows().Enqueue<UnlockMapObjectWindow>(&building);
      return quests.OpenJournal(step.questId);
    case BuildingStepType::Click: return building.TryBuild();
    // Time passes by itself, so a tap has nothing to do.
    case BuildingStepType::Time: return;
  }
}

// A window that the game doesn't have yet says so.
void BuildingInputHandler::AddWindowToQueue(const std::string& path) {
  if (!ResourcesManager::Instance()->IsAssetExist(path)) return HudBase::OpenWindow(path);
  Windows().AddWindowToQueue(path, Ref<BuildingEntity>(&building));
}

void BuildingInputHandler::OpenWindowOnTop(const std::string& path, bool closeCurrent) {
  if (!ResourcesManager::Instance()->IsAssetExist(path)) return HudBase::OpenWindow(path);
  Windows().OpenWindowOnTop(path, Ref<BuildingEntity>(&building), closeCurrent);
}

// The first tap shows what a charge costs, over every business that waits for one. The second one pays.
bool BusinessInputHandler::Interact() {
  if (!IsReady(EntityStateType::Waiting)) return BuildingInputHandler::Interact();
  auto& tooltips = *TooltipController::Instance();
  auto& business = dynamic_cast<BusinessEntity&>(building);
  // RemoveTooltip tells the two taps apart: if this business had its tooltip up, the tap starts
  // it, otherwise charging mode is turned on.
  if (tooltips.FeedingTooltipController->RemoveTooltip(business)) business.TryToStart();
  else tooltips.ChargingModeOn(business);
  return true;
}

bool MultipleBusinessInputHandler::Interact() {
  // IsReady can't express this case, because it asks for a state and an idle building has none.
  // Idle and waiting both open the window.
  bool isIdle = building.Enabled() && !building.HaveNewSkinOffer && !building.State();
  if (!isIdle && !IsReady(EntityStateType::Waiting)) return BuildingInputHandler::Interact();
  OpenWindowOnTop("Prefabs/UI/Windows/MultiProductionWindow/MultiProductionWindow", true);
  return true;
}

bool FactoryInputHandler::Interact() {
  if (!IsReady(EntityStateType::Waiting)) return BuildingInputHandler::Interact();
  AddWindowToQueue("Prefabs/UI/Windows/ProductionWindow/ProductionWindow");
  return true;
}

bool CraftInputHandler::Interact() {
  if (!IsReady(EntityStateType::ProductionQueue) && !IsReady(EntityStateType::Waiting)) return BuildingInputHandler::Interact();
  // A promotion may take the tap for itself; the workshop's window is queued only if it doesn't.
  // The id and the current promotions are checked first since either may be absent.
  if (building.PromotionId && IPromotions::current && IPromotions::current->Introduce(*building.PromotionId)) return true;
  AddWindowToQueue(CraftEntity::WindowPath(*building.Data));
  return true;
}

void CraftInputHandler::InteractViaTooltip(TooltipType type) {
  // During a tutorial the sign collects nothing. The base method then calls the virtual Interact,
  // which lands in CraftInputHandler::Interact, as if the workshop itself had been tapped.
  bool isCollecting = type == TooltipType::productionQueueComplete && !ITutorials::Current().IsActive();
  if (isCollecting && TryToLootQueue()) AudioController::Instance()->PlaySound(AudioClipType::BuildingTap);
  else BuildingInputHandler::InteractViaTooltip(type);
}

// From the last slot that is complete down to the first that yields nothing.
bool CraftInputHandler::TryToLootQueue() {
  auto& workshop = dynamic_cast<CraftEntity&>(building);
  std::vector<Resource> loot;
  // Without a queue the index starts at -1 and the loop is skipped. With 2 as the last complete
  // slot it takes 2, 1, 0; if slot 1 yields nothing, slot 0 is left alone and the loot of slot 2
  // is still given.
  for (int slot = workshop.Queue() ? workshop.Queue()->LastCompleteSlotIndex() : -1; slot >= 0; --slot) {
    auto yield = workshop.LootProductionSlot(slot);
    if (!yield) break;
    loot.insert(loot.end(), yield->begin(), yield->end());
  }
  // False sends the tap on to the base method, so a sign with nothing to collect still gets an
  // answer.
  if (loot.empty()) return false;
  AwardController::GiveBuildingAwards(Resource::MergeResources(loot), building.SceneId, false);
  return true;
}

bool AdministrationInputHandler::Interact() {
  // The stickerbook opens only when there is no state at all; any state is left to the base.
  if (!building.Enabled() || building.State() || building.HaveNewSkinOffer) return BuildingInputHandler::Interact();
  Windows().AddWindowToQueue("Prefabs/UI/Windows/StickerbookWindow/StickerbookWindow", StickerbookPageType::Categories);
  return true;
}

// One that isn't finished, or shows an offer, has answered by itself.
bool OrderBoardInputHandler::Interact() {
  // Null has two sources, a building that isn't ready and one for which no orders are found. Both
  // fall back to the base.
  auto* orders = building.IsBuildingFinished() && building.Enabled() && !building.HaveNewSkinOffer ? IOrders::Of(building) : nullptr;
  if (!orders) return BuildingInputHandler::Interact();
  orders->OpenBoard();
  return true;
}
