#include "game/ui/Analytics.h"

#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileController.h"

namespace {

// Before there is a profile nobody plays whom the server could know.
template <class Request, class... Args>
void Send(Args... args) {
  auto* profile = ProfileController::Instance();
  auto* net = NetworkController::Instance();
  if (!profile || !profile->level || !net || !net->Initialized()) return;
  net->SendRequest(std::make_unique<Request>(args..., profile->level->Value()), true, false);
}

}  // namespace

void Analytics::TrackWindow(const std::string& trackName, bool isOpened) {
  Send<WindowRequest>(trackName, isOpened ? WindowRequest::Event::Opened : WindowRequest::Event::Closed);
}

void Analytics::TrackClickButton(const std::string& windowName, const std::string& buttonName) {
  Send<ClickButtonRequest>(windowName, buttonName);
}
