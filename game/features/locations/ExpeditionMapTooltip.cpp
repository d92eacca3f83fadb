/*
 * Shows the maps of an expedition as a chain and takes the player to the one he picks. The tooltip
 * makes an item for each location in the order of the data; the item draws itself from the
 * location's lock model and draws itself again when the closing timer fires. A tap either closes
 * the window, travels at once or asks first.
 */
#include "game/features/locations/ExpeditionMapTooltip.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/hud/DefHud.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbExpeditions.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/ITutorials.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/WindowManager.h"

namespace {

using enum LocationState;

}  // namespace

void ExpeditionMapLocationItem::Init(const std::string& locationId, std::optional<bool> line, bool first, const std::string& needed) {
  Object().name = locId = locationId;
  needKey = needed;
  auto& model = Player::Locations().GetLocationModel(locId);
  ShowState(model);
  if (model.CloseTimer()) {
    Timer->SetTimer(model.CloseTimer());
    // The model is held by reference here and in the click below, so it must outlive the item.
    model.CloseTimer()->OnTimer.On(this, [this, &model] { ShowState(model); });
  }
  LocationName->SetAsLangKey(model.Data.locKeyName);
  // True draws the top line, false the bottom one, and no value neither.
  TopLine->SetActive(line.value_or(false));
  BottomLine->SetActive(line && !*line);
  IconsManager::SetIconToImage(ActiveImage.Get(), "Textures/LocationImg_" + locId, false);
  GoToLocation->OnClick.On(this, [this, &model, first] { OnClick(model, first); });
}

void ExpeditionMapLocationItem::ShowState(const LocationLockModel& model) {
  Complete->SetActive(model.State() == Finished);
  Open->SetActive(model.IsOpened());
  // Locked needs its full name here, because the item's field of the same name hides the
  // enumerator.
  bool isLocked = model.State() == LocationState::Locked || model.State() == OpenedForUnlock;
  Locked->SetActive(isLocked);
  need->Object().SetActive(isLocked);
  int level = model.Data.level.value_or(0);
  // The level comes first: for a map of level 6, a player of level 4 reads #NEED_LEVEL with 6, and
  // from level 6 on he reads needKey. A map without a level counts as 0.
  if (Player::Level().Value() < level) need->Set({"#NEED_LEVEL", level});
  else need->SetAsLangKey(needKey);
  bool isClosing = model.State() == CloseTimer && model.CloseTimer();  // a finished map may stay until the player goes on
  timerChip->SetActive(isClosing);
  // The chip with the timer takes the place of the name.
  LocationName->Object().SetActive(!isClosing);
  GoToLocation->Object().SetActive(model.IsOpened());
}

// The first visit of a later map closes the one before, so it asks.
void ExpeditionMapLocationItem::OnClick(const LocationLockModel& model, bool first) {
  if (!model.IsOpened()) return;
  // The player is already on this map, so there is nothing to load.
  if (MapController::Instance()->Map->CurrentLocation->id == locId) {
    if (auto* window = Windows().CurrentWindow()) window->Close();
    return;
  }
  // The first map, or one visited before, leaves nothing behind that needs a question.
  if (first || Player::Locations().OpenedVisitedLocations().contains(model.Data.id)) return Travel();
  auto* tutorials = ITutorials::current;
  if (tutorials && tutorials->IsThisNextWindow(HudBehaviour::MAP_WINDOW)) tutorials->EndCurrentTutorial(false);
  MessageWindow::Data question{.Buttons = MessageButtons::YES_NO, .CloseButton = true, .LabelKey = "#EXPEDITION_LEAVE_LAST_MAP"};
  // Holds a copy of the id and not the item, which may be gone when the answer comes.
  question.OnResult = Callback<bool>::OfValues([id = locId](bool yes) {
    if (yes) MainController::Instance()->LoaderManager().LoadLocationAsync(id, false);
  });
  Windows().OpenWindowOnTop(TEMPLATE_PATH, std::move(question));
}

void ExpeditionMapLocationItem::Travel() { MainController::Instance()->LoaderManager().LoadLocationAsync(locId, false); }

void ExpeditionMapLocationItem::SetTutorial(IWindowStep& step) {
  if (!GoToLocation->Object().IsActiveInTree()) return step.EndCurrentTutorial();  // nobody can go there now
  step.PointAt(GoToLocation->Object());
}

void ExpeditionMapTooltip::Init(const std::string& expeditionId, Button& openButton) {
  Init({&openButton});
  auto& description = DataBaseController::Instance().GetExpeditionData(expeditionId);
  title->SetAsLangKey(description.locKeyName);
  int count = int(description.locations.size());
  for (int i = 0; i < count; ++i) {
    auto* item = ResourcesManager::Instance()->InstantiateTemplate<ExpeditionMapLocationItem>(ItemTemplate, Layout.Get());
    // The lines take turns and the last map has none: three maps get top, bottom and nothing.
    auto line = i + 1 < count ? std::optional(i % 2 == 0) : std::nullopt;
    // Only the first map names the quest it needs; the later ones say that the map before comes
    // first.
    item->Init(description.locations[i], line, i == 0, i == 0 ? description.needQuestKey : "#WORLD_MAP_AFTER_LAST");
    items.emplace_back(item);
  }
  CloseButton->OnClick.On(this, [this] { Close(); });
}

// If no item has the destination, the step is left untouched.
void ExpeditionMapTooltip::SetTutorial(IWindowStep& step, const std::string& destination) {
  for (auto& item : items) {
    if (item->LocationId() == destination) item->SetTutorial(step);
  }
}
