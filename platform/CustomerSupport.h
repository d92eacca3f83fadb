#pragma once
#include <functional>

#include "engine/base/Event.h"
#include "engine/base/Json.h"

// The service where players ask: a page of answers, and a conversation with people. Its screens lie over the game.
class CustomerSupport {
 public:
  Event<std::string> OnUnreadMessages;  // how many, as text
  Event<> OnSessionEnded;               // the player has closed its screens

  virtual ~CustomerSupport() = default;
  virtual void Install(const std::string& apiKey, const std::string& domain, const std::string& appId) = 0;
  virtual void SetLanguage(const std::string& locale) = 0;
  virtual void LogIn(const std::string& playerId, const std::string& name) = 0;
  virtual void ShowFAQs(const Json::Object& options) = 0;
  virtual void ShowConversation(const Json::Object& options) = 0;
  virtual void RegisterDeviceToken(const std::string& token) = 0;
  virtual void RequestUnreadMessagesCount() = 0;

  static CustomerSupport& Instance();
};

// How the simulated service shows itself: whether there is an answer to read, and then whether the player has written. Without anybody
// who shows it, its page opens in the browser.
struct SimulatedSupport {
  static inline std::function<void(bool hasAnswer, std::function<void(bool hasWritten)> onClosed)> show;
};
