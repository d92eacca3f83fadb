#include "game/profile/CurrencyManager.h"
#include "game/profile/ProfileController.h"
#include "game/shell/DeveloperConsole.h"
#include "game/ui/Components.h"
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

}  // namespace

void RegisterWindowCommands() {
  DeveloperConsole::Register("window", "opens a window: window Prefabs/UI/Windows/Test/Still", OpenWindow);
  DeveloperConsole::Register("pay", "pays for nothing: pay money 50, or pay item 10179 3", Pay);
  DeveloperConsole::Register("give", "a gain that the server doesn't know of: give experience 100", Give);
}
