/*
 * Runs the HUD of the player's city: it keeps level, experience and marks up to date, opens
 * windows, tells flying awards where to land and switches building mode on and off.
 * HudBehaviour::Init subscribes to the player's data and to the windows, and OnClose ends those
 * subscriptions. DefHud builds on it with the building mode, where OpenElements swaps two groups
 * of elements and groupsInMotion blocks a new switch until both have come to rest. A back key
 * handler undoes one thing at a time in the same area.
 */
#include "game/city/hud/DefHud.h"

#include "engine/input/EventSystem.h"
#include "game/base/MainController.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityEditModeController.h"
#include "game/city/placement/IQuests.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/profile/ClientVars.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Energy.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/BackKey.h"
#include "game/ui/ITutorials.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr const char* BUILDING_MODE_HINT = "BuildingMode/Hint";

// It stands for something on the map.
bool IsExterior(const ResourceType& kind) {
  // Only items have an entry to look up, and one that the database doesn't know counts as not
  // exterior.
  auto* item = kind.IsItem() ? DataBaseController::Instance().GetItemData(*kind.id) : nullptr;
  return item && item->type == ItemType::ExteriorItem;
}

// Closes one panel at most and tells whether there was one, so the back key takes the actions
// first and needs another press for the expansions.
bool ClosePanel() {
  auto tooltips = TooltipController::Instance();
  if (!tooltips) return false;
  for (auto* panels : {&tooltips->ActionTooltipController->Actions, &tooltips->ActionTooltipController->Expansions}) {
    if (!panels->Tooltip()) continue;
    panels->Tooltip()->Close();
    return true;
  }
  return false;
}

// First what is in the player's hand, then bubbles or a panel over the city, then the plan.
const BackKey puttingDown([] {
  // Returning true means that the key has been used up here, and false leaves it to others.
  // Without a map there is nothing to put down.
  auto map = MapController::Instance();
  if (!map || !map->EntityActionManager) return false;
  if (map->EntityActionManager->SelectedEntity) {
    map->EntityActionManager->CancelCurrentAction();
    return true;
  }
  auto& input = *MainController::Instance()->InputManager;
  // The comma leaves the feeding mode first and then returns true.
  if (input.InputMode() == InputMode::Feeding) return input.OnBuildingModeOff(), true;
  if (ClosePanel()) return true;
  auto* hud = dynamic_cast<DefHud*>(UIController::Instance()->Hud());
  if (!hud || !hud->IsInBuildingMode()) return false;
  // The key counts as used even if BuildingModeOff refuses, as it does while the elements still
  // move. Otherwise the same press could go on to something else.
  hud->BuildingModeOff();
  return true;
});

}  // namespace

void HudBehaviour::Init() {
  HudBase::Init();
  CashField->Init(AwardType::cash);
  MoneyField->Init(AwardType::money);
  MaterialField->Init(AwardType::material);
  EnergyWidget->InitEnergy(false);
  ExpeditionEnergyWidget->InitEnergy(true);
  ShowLevel();
  UpdateExperience();
  // The handlers get the new values but read the model afresh, through the same two methods that
  // draw the first state above.
  actions[0] = Player::Level().OnLevelChanged.On(this, [this](int, int) {
    ShowLevel();
    UpdateExperience();
  });
  actions[1] = Player::Level().OnExperienceChanged.On(this, [this](int) { UpdateExperience(); });
  actions[2] = Windows().OnWindowOpeningStart.On(this, [this](BaseWindow* window) { OnWindowOpeningStart(*window); });
  actions[3] = Player::Locations().OnLocationStateChanged.On(this, [this](const Ref<LocationLockModel>& location) {
    if (location->State() == LocationState::CanBeVisited) ShowBigMapButtonExclamationMark(true);
  });
  // The mark is read back from the player's vars, so a place that opened up under an earlier HUD
  // is still pointed out. With nothing stored there is no mark.
  ShowBigMapButtonExclamationMark(Player::Vars().GetVar(MAP_WINDOW_BUTTON_EXCLAMATION_VAR, false));
}

// The subscriptions end before the base closes, so no handler touches the fields of a HUD that is
// going away.
void HudBehaviour::OnClose() {
  for (auto& action : actions) action.End();
  HudBase::OnClose();
}

void HudBehaviour::ShowLevel() {
  // The function holds the level as it is now and won't notice a later one, which is why ShowLevel
  // has to run again on every change of level.
  LevelField->SetAsFunc([level = Player::Level().Value()] { return Localization::LocNumber(level); });
}

static RectTransform* ButtonOf(const HudBehaviour& hud, const char* way) {
  auto* button = hud.Object().Child(way);
  return button ? button->Find<RectTransform>() : nullptr;
}

// Null means that this HUD has no place for the award. Both kinds of energy fly to the ordinary
// energy widget, and the caller has to expect null for collection_score too, if the button is
// missing.
RectTransform* HudBehaviour::FlightTarget(const ResourceType& kind) const {
  switch (kind.type) {
    case AwardType::money: return MoneyIcon.Get();
    case AwardType::material: return MaterialIcon.Get();
    case AwardType::cash: return CashIcon.Get();
    case AwardType::experience: return LevelStarIcon.Get();
    case AwardType::energy:
    case AwardType::expedition_energy: return EnergyWidget->EnergyIcon.Get();
    case AwardType::collection_score: return ButtonOf(*this, STICKERBOOK_BUTTON_WAY);
    case AwardType::item: return IsExterior(kind) ? nullptr : InventoryButton.Get();
    default: return nullptr;
  }
}

// Skins and exterior items go to the warehouse, and this has to be asked first: the base would
// answer null for an exterior item.
RectTransform* DefHud::FlightTarget(const ResourceType& kind) const {
  if (kind.type == AwardType::skin || IsExterior(kind)) return WarehouseButton.Get();
  return HudBehaviour::FlightTarget(kind);
}

// Bubbles survive only in the full Show state, while the experience bar goes away in OnlyTopNoExp
// alone.
void HudBehaviour::OnStateChange(HudState newHudState) {
  if (newHudState != HudState::Show) ClearTooltips();
  XPProgressBar->Object().SetActive(newHudState != HudState::OnlyTopNoExp);
  HudBase::OnStateChange(newHudState);
}

void HudBehaviour::ShowTooltipMessage(TooltipType type, std::function<void()> onClick, const std::string& key) {
  // The message is dropped, not kept for later, if the HUD is off, the player is building, or the
  // window is already open or queued.
  if (!IsOn() || MainController::Instance()->InputManager->InputMode() == InputMode::Building) return;
  bool isQuest = type == TooltipType::Quest;
  if (Windows().IsWindowInQueueOrOpen(isQuest ? QUESTS_WINDOW : SOCIAL_WINDOW)) return;

  TooltipMessage::Data message{.Key = key, .Callback = std::move(onClick), .VibrationEnabled = !isQuest};
  auto& vars = Player::Vars();
  // The first one that a new player sees stays until he has tapped it.
  if (isQuest && ITutorials::Current().IsStartTutorFinished() && !vars.GetVar(FIRST_NEW_QUEST_TOOLTIP, false)) {
    // Stored before the message is shown, so the next quest message finds the var set and keeps
    // the usual delay.
    vars.SaveVar(FIRST_NEW_QUEST_TOOLTIP, Json(true));
    message.HideAfterDelay = false;
  }
  (isQuest ? QuesTooltipMessageController : mailTooltipMessageController)->Show(std::move(message));
}

void HudBehaviour::ShowQuestTooltip(const std::string& key) {
  ShowTooltipMessage(
      TooltipType::Quest, [this] { OnQuestWindowOpen(); }, key);
}

// Of all buttons, also those that features have brought.
void HudBehaviour::ClearTooltips() {
  for (auto* tooltips : Object().FindAllInChildren<TooltipMessageController>()) tooltips->ClearActive(true);
}

void HudBehaviour::OnWindowOpeningStart(const BaseWindow& window) {
  auto& windows = Windows();
  // The opening window is compared by its address, so bubbles go only when their own window opens.
  if (windows.FindOpenWindow(QUESTS_WINDOW) == &window) QuesTooltipMessageController->ClearAll();
  if (windows.FindOpenWindow(SOCIAL_WINDOW) == &window) mailTooltipMessageController->ClearAll();
}

void HudBehaviour::OnQuestWindowOpen() { IQuests::Current().OpenJournal({}); }
void HudBehaviour::OpenEnergyWindow() { EconomyWindows::Current().OpenEnergyWindow(Player::Energy(), 0); }

void HudBehaviour::OpenMap() {
  // Asking first spares a save of the var on each visit to the map when there is no mark to
  // remove.
  if (bigMapButtonExclamationMark->Object().IsActive()) ShowBigMapButtonExclamationMark(false);
  OpenWindow(MAP_WINDOW);
}

// The stored var and the visible mark change together here, so they can't drift apart. Set the
// mark through this method only.
void HudBehaviour::ShowBigMapButtonExclamationMark(bool show) {
  Player::Vars().SaveVar(MAP_WINDOW_BUTTON_EXCLAMATION_VAR, Json(show));
  bigMapButtonExclamationMark->Object().SetActive(show);
}

// For code that can't do without DefHud. It also throws if there is no HUD at all, since the cast
// of null gives null.
DefHud& DefHud::Current() {
  if (auto* own = dynamic_cast<DefHud*>(UIController::Instance()->Hud())) return *own;
  throw std::logic_error("the HUD on show is not the one of the player's city");
}

// The map and its EntityActionManager must exist by now, as they are used without a check. The
// edit mode controller may be absent, and is asked for at each change of the toggle.
void DefHud::Init() {
  HudBehaviour::Init();
  alphaModeToggle->OnValueChanged.On(this, [](bool isOn) {
    if (auto& editMode = MapController::Instance()->Map->EntityEditModeController) editMode->ActivateAlphaMode(isOn);
  });
  // Nobody needs to be told what he is doing already.
  auto& actions = *MapController::Instance()->EntityActionManager;
  // The hint hides while a piece is being moved and comes back when the move ends.
  auto showHint = [this](bool isShown) { Object().Child(BUILDING_MODE_HINT)->SetActive(isShown); };
  actions.EntityStartMoveObservable().On(this, [showHint](const EntityMoveData&) { showHint(false); });
  actions.EntityEndMoveObservable().On(this, [showHint](const EntityFinishMoveData&) { showHint(true); });
}

void DefHud::OnBuildingModeClick() {
  // A second tap during the swap of elements, or while the mode is on already, does nothing.
  if (groupsInMotion > 0 || isInBuildingMode) return;
  EventSystem::IgnoreSecondTap();  // it would take up what stands behind the button
  alphaModeToggle->Object().SetActive(true);
  MainController::Instance()->InputManager->OnBuildingModeOn();
  OpenElements(true);
}

void DefHud::BuildingModeOff() {
  // SetDownMoved comes last on purpose: it acts on the map, so it must not run while elements move
  // or outside building mode. If it returns false, the mode stays on and nothing else has changed.
  if (groupsInMotion > 0 || !isInBuildingMode || !MapController::Instance()->EntityActionManager->SetDownMoved()) return;
  alphaModeToggle->SetToggledOn(false);
  alphaModeToggle->Object().SetActive(false);
  OpenElements(false);
  MainController::Instance()->InputManager->OnBuildingModeOff();
}

// The flag changes at once, before the elements have moved, so IsInBuildingMode already tells the
// new state during the animation.
void DefHud::OpenElements(bool isBuilding) {
  if (isBuilding) ClearTooltips();
  isInBuildingMode = isBuilding;
  // One for each Appear below, set before they start so that a group that ends at once is counted
  // properly. The count goes 2, 1, 0, and at 0 the next switch is allowed. A third group would
  // need a 3 here.
  groupsInMotion = 2;
  Callback<> end(this, [this] { --groupsInMotion; });
  Appear(AnimationElements, !isBuilding, end);
  Appear(AnimationElementsClose, isBuilding, end);
}
