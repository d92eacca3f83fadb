#include "game/ui/Analytics.h"

#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"

namespace {

template <class Request, class... Args>
void Send(Args... args) {
  auto* net = NetworkController::Instance();
  if (!Analytics::playerLevel || !net || !net->Initialized()) return;
  net->SendRequest(std::make_unique<Request>(args..., *Analytics::playerLevel), true, false);
}

}  // namespace

void Analytics::TrackWindow(const std::string& trackName, bool isOpened) {
  Send<WindowRequest>(trackName, isOpened ? WindowRequest::Event::Opened : WindowRequest::Event::Closed);
}

void Analytics::TrackClickButton(const std::string& windowName, const std::string& buttonName) {
  Send<ClickButtonRequest>(windowName, buttonName);
}
