#pragma once
#include <optional>
#include <string>

#include "engine/base/Clock.h"

enum class BrimbucksConfirmationEvent;

// Tells the server what the player looks at and touches, and the attribution service how far he comes.
struct Analytics {
  static inline std::optional<int> playerLevel;  // nothing before there is a profile: nobody plays whom the server could know

  static void TrackWindow(const std::string& trackName, bool isOpened);
  static void TrackClickButton(const std::string& windowName, const std::string& buttonName);
  static void TrackLevel(int level, std::optional<Moment> playerSince);
  static void TrackTutorialCompletion();
  static void TrackCheckout(const std::string& productId, double price, const std::string& currency, bool isAvailable);
  static void TrackPurchase(const std::string& productId, double price, const std::string& currency, const std::string& receiptId);
  static void TrackRateApp(bool isRated);  // or only asked
  static void TrackZoneUnlocked(const std::string& locationId, int zoneId);
  static void TrackBrimbucksConfirmation(BrimbucksConfirmationEvent event, int price);
};
