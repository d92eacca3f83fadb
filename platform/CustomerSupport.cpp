#include "platform/CustomerSupport.h"

#include "engine/files/Settings.h"
#include "platform/Browser.h"
#include "platform/SimulatedService.h"

namespace {

// One sheet for everything. Whoever writes gets an answer after a minute, and reads it at the next visit.
class SimulatedCustomerSupport : public CustomerSupport, public SimulatedService {
 public:
  static constexpr double secondsUntilAnswer = 60;

  SimulatedCustomerSupport() : SimulatedService("CustomerSupport") {}

  void Install(const std::string&, const std::string& domain, const std::string&) override { Note("starts at {}", domain); }
  void SetLanguage(const std::string& locale) override { Note("speaks {}", locale); }
  void LogIn(const std::string& playerId, const std::string& name) override { Note("the player is {} {}", playerId, name); }
  void RegisterDeviceToken(const std::string& token) override { Note("push token {}...", token.substr(0, 6)); }
  void RequestUnreadMessagesCount() override { OnUnreadMessages.Raise(std::to_string(unread)); }

  void ShowFAQs(const Json::Object& options) override {
    Note("questions and answers for {}", Json(options).Write());
    Show();
  }
  void ShowConversation(const Json::Object& options) override {
    Note("conversation with {}", Json(options).Write());
    Show();
  }

 private:
  void Show() {
    bool hasAnswer = std::exchange(unread, 0) > 0;
    if (SimulatedSupport::show) return SimulatedSupport::show(hasAnswer, [this](bool hasWritten) { OnClosed(hasWritten); });
    Browser::Instance().Open(Settings::Get("supportPage", "https://brimstead.example/support"));
    OnClosed(false);
  }

  void OnClosed(bool hasWritten) {
    OnSessionEnded.Raise();
    if (!hasWritten) return;
    answering.Stop();
    answering = routines.Start(WriteBack());
  }

  Routine WriteBack() {
    co_await RealSeconds(secondsUntilAnswer);
    ++unread;
    Note("an answer has come");
    RequestUnreadMessagesCount();
  }

  RoutineHost routines;
  Running answering;
  int unread = 0;
};

}  // namespace

CustomerSupport& CustomerSupport::Instance() {
  static auto& instance = *new SimulatedCustomerSupport;
  return instance;
}
