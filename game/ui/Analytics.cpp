/*
 * Passes game events on to the game's server, the attribution service and Facebook. Requests to
 * the server go through Send, SendWithoutLevel or a direct check of Server(), and are dropped
 * while that returns null; Facebook events go through TellNetwork, which drops them without a
 * login. Two static step objects at the end add work to the start-up: one prepares attribution,
 * the other reports whether the device is online.
 */
#include "game/ui/Analytics.h"

#include "engine/files/Settings.h"
#include "engine/web/Reachability.h"
#include "game/base/BuildConfig.h"
#include "game/base/DeviceUtils.h"
#include "game/base/StartUp.h"
#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "platform/Attribution.h"
#include "platform/SocialNetwork.h"

namespace {

// Null means that the event is dropped: there is no level yet, no controller, or one that isn't
// initialized. A result that isn't null also promises that playerLevel holds a value, which Send
// relies on.
NetworkController* Server() {
  auto net = NetworkController::Instance();
  return Analytics::playerLevel && net && net->Initialized() ? net : nullptr;
}

// Appends the level as the last constructor argument, so a Request must take it there: a window
// and a button become ClickButtonRequest(window, button, level).
template <class Request, class... Args>
void Send(Args... args) {
  if (auto* net = Server()) net->SendRequest(std::make_unique<Request>(args..., *Analytics::playerLevel), true, false);
}

// The level isn't sent, but Server() still asks for one, so these events are dropped as well until
// it is set.
template <class Request, class... Args>
void SendWithoutLevel(Args... args) {
  if (auto* net = Server()) net->SendRequest(std::make_unique<Request>(args...), true, false);
}

void TellNetwork(const std::string& name, const std::map<std::string, std::string>& parameters, double value = 0) {
  if (SocialNetwork::Facebook().IsLoggedIn()) SocialNetwork::Facebook().LogAppEvent(name, parameters, value);
}

// Some levels are milestones of their own, a few of them only for those who reach them in their first two days.
std::string MilestoneOf(int level, std::optional<Moment> playerSince) {
  switch (level) {
    case 5: return "custom_fifth_level_achieved";
    case 10: return "custom_tenth_level_achieved";
    // These four share one check. Level 9 reached 47 hours after playerSince gives
    // "custom_9_level_achieved"; after 49 hours, or without a known start, it gives no milestone.
    case 4:
    case 9:
    case 12:
    case 13:
      if (playerSince && Clock::Now() - *playerSince <= std::chrono::days(2)) return fmt::format("custom_{}_level_achieved", level);
  }
  return "";
}

}  // namespace

void Analytics::TrackWindow(const std::string& trackName, bool isOpened) {
  Send<WindowRequest>(trackName, isOpened ? WindowRequest::Event::Opened : WindowRequest::Event::Closed);
}

void Analytics::TrackClickButton(const std::string& windowName, const std::string& buttonName) {
  Send<ClickButtonRequest>(windowName, buttonName);
}

void Analytics::TrackLevel(int level, std::optional<Moment> playerSince) {
  TellNetwork("fb_mobile_level_achieved", {{"fb_level", std::to_string(level)}});
  std::map<std::string, std::string> values{{"af_level", std::to_string(level)}};
  Attribution::Instance().TrackEvent("af_level_achieved", values);
  // The milestone goes out in addition to the general level event, with the same values, and to
  // the attribution service alone.
  std::string milestone = MilestoneOf(level, playerSince);
  if (!milestone.empty()) Attribution::Instance().TrackEvent(milestone, values);
}

void Analytics::TrackTutorialCompletion() {
  Attribution::Instance().TrackEvent("af_tutorial_completion", {});
  TellNetwork("fb_mobile_tutorial_completion", {{"fb_success", "1"}});
}

void Analytics::TrackCheckout(const std::string& productId, double price, const std::string& currency, bool isAvailable) {
  TellNetwork("fb_mobile_initiated_checkout",
              {{"fb_content_type", "in-app"},
               {"fb_content_id", productId},
               {"fb_num_items", "1"},
               {"fb_payment_info_available", isAvailable ? "1" : "0"},
               {"fb_currency", currency}},
              price);
}

void Analytics::TrackPurchase(const std::string& productId, double price, const std::string& currency, const std::string& receiptId) {
  // Attribution takes the price as text among its values, while Facebook gets it as the number
  // beside its parameters. The receipt goes to attribution only.
  Attribution::Instance().TrackEvent(
      "af_purchase",
      {{"af_revenue", fmt::format("{}", price)}, {"af_content_id", productId}, {"af_currency", currency}, {"af_receipt_id", receiptId}});
  TellNetwork("fb_mobile_purchase",
              {{"fb_content_type", "in-app"}, {"fb_content_id", productId}, {"fb_num_items", "1"}, {"fb_currency", currency}}, price);
}

void Analytics::TrackRateApp(bool isRated) {
  if (isRated) {
    // The 5 is fixed, as no number of stars is passed in. Merely asking for a rating skips this
    // and reaches only the server.
    TellNetwork("fb_mobile_rate", {{"fb_content_type", "app"}, {"fb_content_id", BuildConfig::Version}, {"fb_max_rating_value", "5"}}, 5);
  }
  SendWithoutLevel<RateAppRequest>(isRated ? RateAppRequest::Type::rate : RateAppRequest::Type::open_window);
}

void Analytics::TrackZoneUnlocked(const std::string& locationId, int zoneId) {
  SendWithoutLevel<TrackZoneUnlockedRequest>(locationId, zoneId);
}

void Analytics::TrackBrimbucksConfirmation(BrimbucksConfirmationEvent event, int price) {
  auto* net = Server();
  // This request needs a player id too, and takes the level second instead of last, so Send can't
  // build it.
  if (!net || !net->PlayerId()) return;
  net->SendRequest(std::make_unique<BrimbucksConfirmationRequest>(*net->PlayerId(), *playerLevel, event, price), true, false);
}

static const StepOf<StartUp> init("Analytics.Init", [](StartUp&) {
  if (BuildConfig::IsDebug) return;  // developers are no players
  auto& attribution = Attribution::Instance();
  attribution.Init(Settings::Get("attributionKey"), DeviceUtils::UDID(), SystemInfoWrapper::APP_ID());
  auto id = NetworkController::Instance()->PlayerId();
  attribution.SetCustomerUserId(id ? std::to_string(*id) : "");
});

// Goes round Server(), which would drop the report as long as no level is set. A player id of 0
// and a level of -1 stand for what isn't known yet.
static const StepOf<StartUp> reachability("Analytics.TrackInternetReachability", [](StartUp&) {
  constexpr int noLevel = -1;
  auto& net = *NetworkController::Instance();
  const char* state = Reachability::IsOnline() ? "ReachableViaLocalAreaNetwork" : "NotReachable";
  auto request = std::make_unique<ClientEventRequest>(net.PlayerId().value_or(0), noLevel, ClientEvent::internet_reachability, state);
  net.SendRequest(std::move(request), true, false);
});
