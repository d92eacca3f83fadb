/*
 * Registers a developer console command that claims an award by its number and shows it in the way
 * that the second word picks. ClaimAward handles large and box itself by way of Claim, and turns
 * other words into a ShowAwardType for AwardController.
 */
#include <sstream>

#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/RewardWindow.h"
#include "game/net/NetworkController.h"
#include "game/ui/WindowManager.h"

namespace {

using OnAwards = std::function<void(const std::vector<Resource>&)>;

void Claim(int id, OnAwards give) {
  NetworkController::Instance()->Request().GetAward(id, {}, false, NetworkRequest::OnAwards::OfValues(std::move(give)));
}

void ShowEach(const std::vector<Resource>& awards) {
  for (auto& award : awards) AwardController::GiveFullScreen({award});
}

std::string ClaimAward(const std::string& arguments) {
  std::istringstream words(arguments);
  int id = 0;
  std::string how;
  words >> id >> how;
  if (how == "large") {
    Claim(id, ShowEach);
  } else if (how == "box") {
    // Nothing is claimed yet at this point: the request goes out when fetch is called. It holds
    // its own copy of id, as it can outlive this call.
    auto fetch = [id](OnAwards onAwards) { Claim(id, std::move(onAwards)); };
    Windows().OpenWindowOnTop(std::make_shared<UnknownRewardData>("Chest", fetch));
  } else {
    AwardController::ClaimAward(id, {}, false, ValueNamed<ShowAwardType>(how, Path{nullptr, "the way"}));
  }
  return arguments;
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("award", "an award of the server, in a window, drop, hand, large or box: award 700 box", ClaimAward);
});
