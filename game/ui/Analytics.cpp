#include "game/ui/Analytics.h"

#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "platform/Attribution.h"

namespace {

NetworkController* Server() {
  auto* net = NetworkController::Instance();
  return Analytics::playerLevel && net && net->Initialized() ? net : nullptr;
}

template <class Request, class... Args>
void Send(Args... args) {
  if (auto* net = Server()) net->SendRequest(std::make_unique<Request>(args..., *Analytics::playerLevel), true, false);
}

}  // namespace

void Analytics::TrackWindow(const std::string& trackName, bool isOpened) {
  Send<WindowRequest>(trackName, isOpened ? WindowRequest::Event::Opened : WindowRequest::Event::Closed);
}

void Analytics::TrackClickButton(const std::string& windowName, const std::string& buttonName) {
  Send<ClickButtonRequest>(windowName, buttonName);
}

void Analytics::TrackPurchase(const std::string& productId, double price, const std::string& currency, const std::string& receiptId) {
  Attribution::Instance().TrackEvent("af_purchase", {{"af_revenue", fmt::format("{}", price)},
                                                     {"af_content_id", productId},
                                                     {"af_currency", currency},
                                                     {"af_receipt_id", receiptId}});
}

void Analytics::TrackBrimbucksConfirmation(BrimbucksConfirmationEvent event, int price) {
  auto* net = Server();
  if (!net || !net->PlayerId()) return;
  net->SendRequest(std::make_unique<BrimbucksConfirmationRequest>(*net->PlayerId(), *playerLevel, event, price), true, false);
}
