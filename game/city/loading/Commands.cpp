/*
 * Registers a developer console command that opens the tooltip of the current location above a HUD
 * button. Its argument is the button's path below the HUD, and the same text is returned as the
 * answer.
 */
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/loading/OpenedTooltip.h"
#include "game/city/map/MapController.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/HudBase.h"
#include "game/ui/UIController.h"

namespace {

// Over a button of the HUD, which then can't open a second one.
std::string OpenTooltip(const std::string& button) {
  auto& ui = *UIController::Instance();
  SceneObject* object = ui.Hud()->Object().Child(button);
  auto* opener = object ? object->Find<Button>() : nullptr;
  // A wrong path and an object without a Button both end here.
  if (!opener) throw std::invalid_argument("the HUD has no button " + button);
  auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<OpenedTooltip>(OpenedTooltip::TEMPLATE_PATH, &ui.UI().Object());
  auto& above = *object->Find<RectTransform>();
  // Centred over the button, 24 units above its top edge: a button from x 100 to 180 with its top
  // at 90 gives (140, 114).
  tooltip->Object().transform.SetPosition(Vector2(above.WorldBounds().Center().x, above.WorldBounds().Max().y + 24));
  tooltip->Init(*opener, MapController::Instance()->Map->CurrentLocation->id, false);
  return button;
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("tooltip", "opens the tooltip of this location: tooltip BottomPanel/EditModeButton", OpenTooltip);
});
