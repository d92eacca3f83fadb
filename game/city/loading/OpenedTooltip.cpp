/*
 * Fills a tooltip for a location the player can travel to and acts on its button. Init comes
 * first: OnClick compares the location stored there with the one the map shows now, and ShowName
 * replaces the translated name it has set.
 */
#include "game/city/loading/OpenedTooltip.h"

#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/config/Localization.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/PlainText.h"
#include "game/ui/WindowManager.h"

void OpenedTooltip::Init(Button& openButton, const std::string& locationId, bool isFriends, bool hasHelp) {
  Init({&openButton});
  location = locationId;
  isFriend = isFriends;
  locationName->SetAsLangKey(Localization::GetLocationNameTag(location));
  helpMark->SetActive(hasHelp);
  button->OnClick.On(this, &OpenedTooltip::OnClick);
}

void OpenedTooltip::ShowName(const std::string& name) {
  locationName->Reset();
  SetPlainText(*locationName->Object().Find<Label>(), name);
}

void OpenedTooltip::OnClick() {
  Object().Destroy();
  auto here = MapController::Instance()->Map->CurrentLocation;
  // With no current location a journey begins as well.
  if (!here || here->id != location) {
    MainController::Instance()->LoaderManager().LoadLocationAsync(location, isFriend);
  } else if (auto* window = Windows().CurrentWindow()) {
    window->Close();
  }
}
