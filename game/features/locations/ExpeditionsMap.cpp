#include "game/features/locations/ExpeditionsMap.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/hud/DefHud.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/IQuests.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/locations/ExpeditionsController.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/ITutorials.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

using enum LocationState;

LocationLockModel& LockOf(const std::string& locationId) { return Player::Locations().GetLocationModel(locationId); }
WindowManager& Windows() { return UIController::Instance()->WindowManager(); }

}  // namespace

// ---- One of its maps

void ExpeditionMapLocationItem::Init(const std::string& locationId, std::optional<bool> line, bool first) {
  Object().name = locId = locationId;
  auto& model = LockOf(locId);
  Complete->SetActive(model.State() == Finished);
  Open->SetActive(model.IsOpened());
  Locked->SetActive(model.State() == LocationState::Locked || model.State() == OpenedForUnlock);
  timerChip->SetActive(model.State() == CloseTimer && model.CloseTimer());
  if (model.CloseTimer()) Timer->SetTimer(model.CloseTimer());
  LocationName->SetAsLangKey(model.Data.locKeyName);
  LocationName->Object().SetActive(model.State() != CloseTimer);
  TopLine->SetActive(line.value_or(false));
  BottomLine->SetActive(line && !*line);
  IconsManager::SetIconToImage(ActiveImage.Get(), "Textures/LocationImg_" + locId, false);
  GoToLocation->Object().SetActive(model.IsOpened());
  GoToLocation->OnClick.On(this, [this, &model, first] { OnClick(model, first); });
}

// The first visit of a later map closes the one before, so it asks.
void ExpeditionMapLocationItem::OnClick(const LocationLockModel& model, bool first) {
  if (MapController::Instance()->Map->CurrentLocation->id == locId) {
    if (auto* window = Windows().CurrentWindow()) window->Close();
    return;
  }
  if (first || Player::Locations().OpenedVisitedLocations().contains(model.Data.id)) return Travel();
  auto* tutorials = ITutorials::current;
  if (tutorials && tutorials->IsThisNextWindow(HudBehaviour::MAP_WINDOW)) tutorials->EndCurrentTutorial(false);
  MessageWindow::Data question{.Buttons = MessageButtons::YES_NO, .CloseButton = true, .LabelKey = "#EXPEDITION_LEAVE_LAST_MAP"};
  question.OnResult = [id = locId](bool yes) {
    if (yes) MainController::Instance()->LoaderManager().LoadLocationAsync(id, false);
  };
  Windows().OpenWindowOnTop(TEMPLATE_PATH, std::move(question));
}

void ExpeditionMapLocationItem::Travel() { MainController::Instance()->LoaderManager().LoadLocationAsync(locId, false); }

void ExpeditionMapLocationItem::SetTutorial(IWindowStep& step) {
  if (!GoToLocation->Object().IsActiveInTree()) return step.EndCurrentTutorial();  // nobody can go there now
  step.PointAt(GoToLocation->Object());
}

// ---- All of its maps

void ExpeditionMapTooltip::Init(const std::string& expeditionId, Button& openButton) {
  Init({&openButton});
  auto& description = DataBaseController::Instance().GetExpeditionData(expeditionId);
  title->SetAsLangKey(description.locKeyName);
  int count = int(description.locations.size());
  for (int i = 0; i < count; ++i) {
    auto* item = ResourcesManager::Instance()->InstantiateTemplate<ExpeditionMapLocationItem>(ItemTemplate, Layout.Get());
    item->Init(description.locations[i], i + 1 < count ? std::optional(i % 2 == 0) : std::nullopt, i == 0);
    items.emplace_back(item);
  }
  CloseButton->OnClick.On(this, [this] { Close(); });
}

void ExpeditionMapTooltip::SetTutorial(IWindowStep& step, const std::string& destination) {
  for (auto& item : items) {
    if (item->LocationId() == destination) item->SetTutorial(step);
  }
}

// ---- An expedition

void ExpeditionUIItem::Init(SceneObject& parentOfTooltip, const std::string& expedition) {
  tooltipParent = &parentOfTooltip;
  expeditionId = expedition;
  ComingSoonState->SetActive(expeditionId.empty());
  if (expeditionId.empty()) {
    for (auto& state : {NormalState, NeedLevelState, CompleteState}) state->SetActive(false);
    return;
  }
  auto& description = DataBaseController::Instance().GetExpeditionData(expeditionId);
  ShowState(description);
  TooltipButton->OnClick.On(this, [this] { ShowTooltip(); });
  for (size_t i = 0; i < ProgressCounter.size(); ++i) {
    bool isThere = i < description.locations.size();
    ProgressCounter[i]->SetActive(isThere);
    if (!isThere) continue;
    auto& location = DataBaseController::Instance().GetLocationData(description.locations[i]);
    ProgressCounter[i]->Children().at(0)->SetActive(IQuests::Current().IsQuestFinished(*location.finishQuest));
  }
  for (auto& name : NormalStateExpeditionName) name->SetAsLangKey(description.locKeyName);
}

void ExpeditionUIItem::ShowState(const DbExpedition& description) {
  auto state = ExpeditionsController::Instance()->GetExpeditionState(expeditionId);
  auto first = LockOf(description.locations.front()).State(), last = LockOf(description.locations.back()).State();
  bool isComplete = last == Finished, isAhead = first == Locked || state == ExpeditionState::NotStarted;
  CompleteState->SetActive(isComplete);
  NeedLevelState->SetActive(isAhead && !isComplete);
  NormalState->SetActive(!isAhead && !isComplete);
  auto level = LockOf(description.locations.front()).Data.level;
  bool isForLevel = level && Player::Level().Value() < *level;  // else the way there is a quest
  if (isForLevel) NeedLevelStateNeedLabel->Set({"#NEED_LEVEL", *level});
  else NeedLevelStateNeedLabel->SetAsLangKey(description.needQuestKey);
}

ExpeditionMapTooltip& ExpeditionUIItem::ShowTooltip() {
  if (tooltip) return *tooltip;
  tooltip = ResourcesManager::Instance()->InstantiateTemplate<ExpeditionMapTooltip>(ExpeditionMapTooltip::TEMPLATE_PATH, tooltipParent.Get());
  tooltip->Init(expeditionId, *TooltipButton);
  return *tooltip;
}

// Points at the button that opens its maps, or opens them and points at the one where the journey goes.
void ExpeditionUIItem::SetTutorial(IWindowStep& step, const std::string& destination, bool showLocation) {
  if (showLocation) return ShowTooltip().SetTutorial(step, destination);
  TooltipButton->OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.PointAt(TooltipButton->Object());
}

// ---- All of them

void ExpeditionsMap::Init() {
  for (auto& description : DataBaseController::Instance().expeditionDB->db.expeditions) {
    if (!description.locations.empty()) AddItem(description.id);
  }
  AddItem("");
}

void ExpeditionsMap::AddItem(const std::string& expeditionId) {
  auto* item = ResourcesManager::Instance()->InstantiateTemplate<ExpeditionUIItem>(ExpeditionUIItemTemplate, &Object());
  item->Init(*TooltipParent, expeditionId);
  items.emplace_back(item);
}

void ExpeditionsMap::SetTutorial(IWindowStep& step, const std::string& destination, bool showLocation) {
  auto item = std::ranges::find(items, ExpeditionsController::Instance()->GetExpeditionId(destination), [](auto& one) { return one->ExpeditionId(); });
  if (item == items.end()) return step.EndCurrentTutorial();
  (*item)->SetTutorial(step, destination, showLocation);
}
