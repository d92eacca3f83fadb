#include "engine/draw/Window.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/map/MapController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/HudBase.h"
#include "game/ui/MessageController.h"
#include "game/ui/TooltipPanel.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

std::string OpenWindow(const std::string& path) {
  UIController::Instance()->WindowManager().OpenWindowOnTop(path);
  return path;
}

// "money 50", or "item 10179 3".
Resource ReadResource(const std::string& text) {
  std::istringstream words(text);
  std::string name;
  int first = 0, count = 0;
  words >> name >> first;
  auto type = TryValueNamed<AwardType>(name);
  if (!type) throw std::invalid_argument("no such resource: " + name);
  return words >> count ? Resource({*type, first}, count) : Resource(*type, first);
}

// As a building would: with all questions, but nothing is given for it.
std::string Pay(const std::string& price) {
  ProfileController::Instance()->currencyManager->TryToUseResources(ReadResource(price));
  return price;
}

std::string Give(const std::string& award) {
  ProfileController::Instance()->AddResource(ReadResource(award));
  return award;
}

// Over a button of the HUD, which then can't open a second one.
std::string OpenTooltip(const std::string& button) {
  auto& ui = *UIController::Instance();
  SceneObject* object = ui.Hud()->Object().Child(button);
  auto* opener = object ? object->Find<Button>() : nullptr;
  if (!opener) throw std::invalid_argument("the HUD has no button " + button);
  auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<OpenedTooltip>(OpenedTooltip::TEMPLATE_PATH, &ui.UI().Object());
  auto& above = *object->Find<RectTransform>();
  tooltip->Object().transform.SetPosition(Vector2(above.WorldBounds().Center().x, above.WorldBounds().Max().y + 24));
  tooltip->Init(*opener, MapController::Instance()->Map->CurrentLocation->id, false);
  return button;
}

std::string ResizeScreen(const std::string& size) {
  std::istringstream words(size);
  int width = 0, height = 0;
  if (!(words >> width >> height) || width < 1 || height < 1) throw std::invalid_argument("no size: " + size);
  Window::Current()->Resize(width, height);
  return size;
}

std::string ShowMessage(const std::string& text) {
  MessageController::Instance()->DoCanvasMessage({0, 0}).SetText(text, Color::White);
  return text;
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("tooltip", "opens the tooltip of this location: tooltip BottomPanel/EditModeButton", OpenTooltip);
  DeveloperConsole::Register("screen", "another shape of the screen: screen 1200 900", ResizeScreen);
  DeveloperConsole::Register("say", "lets some words float over the city: say Hello", ShowMessage);
  DeveloperConsole::Register("window", "opens a window: window Prefabs/UI/Windows/Test/Still", OpenWindow);
  DeveloperConsole::Register("pay", "pays for nothing: pay money 50, or pay item 10179 3", Pay);
  DeveloperConsole::Register("give", "a gain that the server doesn't know of: give experience 100", Give);
});
