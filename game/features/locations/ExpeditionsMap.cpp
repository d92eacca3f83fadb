/*
 * Fills the map of the world with one item for each expedition that has locations. An item reads
 * the locks, quests and level once in its Init and does not follow later changes. A click on its
 * button opens a tooltip with the maps, and a tutorial step is passed from ExpeditionsMap to the
 * item of its destination, and from there to the tooltip if a location is to be shown.
 */
#include "game/features/locations/ExpeditionsMap.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/IQuests.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/features/locations/ExpeditionsController.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/ITutorials.h"
#include "game/ui/WindowPlace.h"

namespace {

using enum LocationState;

LocationLockModel& LockOf(const std::string& locationId) { return Player::Locations().GetLocationModel(locationId); }

}  // namespace

// The expedition needs at least one location, because ShowState looks at the first and the last;
// ExpeditionsMap::Init leaves out those without.
void ExpeditionUIItem::Init(SceneObject& parentOfTooltip, const std::string& expedition) {
  tooltipParent = &parentOfTooltip;
  expeditionId = expedition;
  auto& description = DataBaseController::Instance().GetExpeditionData(expeditionId);
  ShowState(description);
  TooltipButton->OnClick.On(this, [this] { ShowTooltip(); });
  for (size_t i = 0; i < ProgressCounter.size(); ++i) {
    // The number of markers is fixed by the layout, so spare ones are hidden: with five markers
    // and three locations, 0 to 2 show and 3 and 4 do not. Locations beyond the last marker get
    // none.
    bool isThere = i < description.locations.size();
    ProgressCounter[i]->SetActive(isThere);
    if (!isThere) continue;
    auto& location = DataBaseController::Instance().GetLocationData(description.locations[i]);
    ProgressCounter[i]->Children().at(0)->SetActive(IQuests::Current().IsQuestFinished(*location.finishQuest));
  }
  for (auto& name : NormalStateExpeditionName) name->SetAsLangKey(description.locKeyName);
  herePanel->SetActive(std::ranges::count(description.locations, MapController::Instance()->Map->CurrentLocation->id) > 0);
  avatar->SetAvatar(ProfileController::Instance()->Avatar());
}

void ExpeditionUIItem::ShowState(const DbExpedition& description) {
  auto state = ExpeditionsController::Instance()->GetExpeditionState(expeditionId);
  auto first = LockOf(description.locations.front()).State(), last = LockOf(description.locations.back()).State();
  // Complete wins over ahead, so exactly one of the three panels shows. It follows from the lock
  // of the last map, not from the state of the expedition. An open first map is not enough for the
  // normal panel: the expedition must also have begun.
  bool isComplete = last == Finished, isAhead = first == Locked || state == ExpeditionState::NotStarted;
  CompleteState->SetActive(isComplete);
  NeedLevelState->SetActive(isAhead && !isComplete);
  NormalState->SetActive(!isAhead && !isComplete);
  auto level = LockOf(description.locations.front()).Data.level;
  // If the first map asks for level 20, a player of level 18 reads that he needs 20; from level 20
  // on, or without a level, the text of the quest is set.
  bool isForLevel = level && Player::Level().Value() < *level;  // else a quest leads there
  if (isForLevel) NeedLevelStateNeedLabel->Set({"#NEED_LEVEL", *level});
  else NeedLevelStateNeedLabel->SetAsLangKey(description.needQuestKey);
}

ExpeditionMapTooltip& ExpeditionUIItem::ShowTooltip() {
  // A tooltip that is still there is used again, so further clicks do not stack copies.
  if (tooltip) return *tooltip;
  // The template depends on the window around the item, so the item must sit below a WindowPlace.
  std::string path = Object().FindInParents<WindowPlace>()->TemplateFor(ExpeditionMapTooltip::TEMPLATE_PATH);
  tooltip = ResourcesManager::Instance()->InstantiateTemplate<ExpeditionMapTooltip>(path, tooltipParent.Get());
  tooltip->Init(expeditionId, *TooltipButton);
  return *tooltip;
}

// Points at the button that opens its maps, or opens them and points at the one where the journey goes.
void ExpeditionUIItem::SetTutorial(IWindowStep& step, const std::string& destination, bool showLocation) {
  if (showLocation) return ShowTooltip().SetTutorial(step, destination);
  // Bound to the end of the step, because the handler holds a reference to it. The handler from
  // Init stays, so the same click also opens the tooltip.
  TooltipButton->OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.PointAt(TooltipButton->Object());
}

void ExpeditionsMap::Init() {
  for (auto& description : DataBaseController::Instance().expeditionDB->db.expeditions) {
    if (!description.locations.empty()) AddItem(description.id);
  }
}

void ExpeditionsMap::AddItem(const std::string& expeditionId) {
  auto* item = ResourcesManager::Instance()->InstantiateTemplate<ExpeditionUIItem>(ExpeditionUIItemTemplate, &Object());
  // All items share one parent for their tooltips, outside the items themselves.
  item->Init(*TooltipParent, expeditionId);
  items.emplace_back(item);
}

void ExpeditionsMap::SetTutorial(IWindowStep& step, const std::string& destination, bool showLocation) {
  auto item = std::ranges::find(items, ExpeditionsController::Instance()->GetExpeditionId(destination),
                                [](auto& one) { return one->ExpeditionId(); });
  // A destination without an item leaves nothing to point at, so the tutorial is ended instead of
  // waiting for a click that cannot come.
  if (item == items.end()) return step.EndCurrentTutorial();
  (*item)->SetTutorial(step, destination, showLocation);
}
