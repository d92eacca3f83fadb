#pragma once
#include "game/base/MainController.h"
#include "game/net/Request.h"

enum class ClientEvent { no_active_quests, loading_tag, ufo_tutor_start, ufo_tutor_end, internet_reachability };
constexpr auto NamesOf(ClientEvent) {
  using enum ClientEvent;
  return Names<ClientEvent>({{"no_active_quests", no_active_quests},
                             {"loading_tag", loading_tag},
                             {"ufo_tutor_start", ufo_tutor_start},
                             {"ufo_tutor_end", ufo_tutor_end},
                             {"internet_reachability", internet_reachability}});
}

// It names the player itself, so it only travels in batches.
class ClientEventRequest : public Request {
 public:
  ClientEventRequest(int gameId, int level, ClientEvent event, const std::string& param) : Request(NetworkRequestStatistics::ClientEvent) {
    Add("game_id", gameId);
    Add("level", level);
    Add("name", NameOf(event));
    Add("param", param);
  }
};

// One stretch of play, from the first good answer to the last.
class MobileSessionRequest : public Request {
 public:
  MobileSessionRequest(Moment open, Moment close) : Request(NetworkRequestStatistics::MobileSession) {
    auto* time = MainController::Instance()->TimeManager();
    Add("open", time->ClientTimeToServerTimestampSec(open));
    Add("close", time->ClientTimeToServerTimestampSec(close));
    Add("device_type", GetDeviceType());
  }
};

// A window that the player has opened or closed.
class WindowRequest : public Request {
 public:
  enum class Event { Closed, Opened };

  WindowRequest(const std::string& window, Event event, int level) : Request(NetworkRequestStatistics::TrackWindow) {
    Add("type", window);
    Add("event", int(event));
    Add("level", level);
  }
};

// The question before Brimbucks are spent, in a window or in a tooltip.
enum class BrimbucksConfirmationEvent {
  windowConfirmationSuccess,
  windowConfirmationStart,
  tooltipConfirmationSuccess,
  tooltipConfirmationStart,
  withoutConfirmationSuccess
};
constexpr auto NamesOf(BrimbucksConfirmationEvent) {
  using enum BrimbucksConfirmationEvent;
  return Names<BrimbucksConfirmationEvent>({{"windowConfirmationSuccess", windowConfirmationSuccess},
                                            {"windowConfirmationStart", windowConfirmationStart},
                                            {"tooltipConfirmationSuccess", tooltipConfirmationSuccess},
                                            {"tooltipConfirmationStart", tooltipConfirmationStart},
                                            {"withoutConfirmationSuccess", withoutConfirmationSuccess}});
}

// It names the player itself, so it only travels in batches.
class BrimbucksConfirmationRequest : public Request {
 public:
  BrimbucksConfirmationRequest(int gameId, int level, BrimbucksConfirmationEvent event, int price)
      : Request(NetworkRequestStatistics::BrimbucksConfirmation) {
    Add("game_id", gameId);
    Add("level", level);
    Add("type", NameOf(event));
    Add("price", price);
  }
};

// The player is about to use an item that gives energy, and holds so many of it.
class TrackWillUseBonusEnergyItemRequest : public Request {
 public:
  TrackWillUseBonusEnergyItemRequest(int itemId, int count) : Request(NetworkRequestStatistics::TrackWillUseBonusEnergyItem) {
    Add("item_id", itemId);
    Add("count", count);
  }
};

class ClickButtonRequest : public Request {
 public:
  ClickButtonRequest(const std::string& windowName, const std::string& buttonName, int level)
      : Request(NetworkRequestStatistics::ClickButton) {
    Add("window_name", windowName);
    Add("button_name", buttonName);
    Add("level", level);
  }
};

// The question whether the player likes the game.
class RateAppRequest : public Request {
 public:
  enum class Type { open_window, rate };
  explicit RateAppRequest(Type type) : Request(NetworkRequestStatistics::RateApp) { Add("type", int(type)); }
};

class TrackZoneUnlockedRequest : public Request {
 public:
  TrackZoneUnlockedRequest(const std::string& locationId, int zoneId) : Request(NetworkRequestStatistics::ZoneUnlocked) {
    Add("location_id", locationId);
    Add("zone_id", zoneId);
  }
};
