#pragma once
#include <optional>
#include <string>

enum class BrimbucksConfirmationEvent;

// Tells the server what the player looks at and touches.
struct Analytics {
  static inline std::optional<int> playerLevel;  // nothing before there is a profile: nobody plays whom the server could know

  static void TrackWindow(const std::string& trackName, bool isOpened);
  static void TrackClickButton(const std::string& windowName, const std::string& buttonName);
  static void TrackPurchase(const std::string& productId, double price, const std::string& currency, const std::string& receiptId);
  static void TrackBrimbucksConfirmation(BrimbucksConfirmationEvent event, int price);
};
