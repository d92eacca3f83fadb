/*
 * Simulates a support desk whose only state is the time at which an answer is due, kept in the
 * preferences. Closing the sheet after writing sets that time and starts a routine that waits for
 * it; opening the sheet once it has passed uses the answer up. Since the time is stored, Install
 * can take up the wait after a restart.
 */
#include "platform/CustomerSupport.h"

#include "engine/base/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/files/Settings.h"
#include "platform/Browser.h"
#include "platform/SimulatedService.h"

namespace {

// One sheet for everything. Whoever writes gets an answer after a minute, also if he has left the game, and reads it at the next visit.
class SimulatedCustomerSupport : public CustomerSupport, public SimulatedService {
 public:
  SimulatedCustomerSupport() : SimulatedService("CustomerSupport") {}

  void Install(const std::string&, const std::string& domain, const std::string&) override {
    Note("starts at {}", domain);
    if (Preferences::Has(answerKey)) AwaitAnswer();
  }
  void SetLanguage(const std::string& locale) override { Note("speaks {}", locale); }
  void LogIn(const std::string& playerId, const std::string& name) override { Note("the player is {} {}", playerId, name); }
  void RegisterDeviceToken(const std::string& token) override { Note("push token {}...", token.substr(0, 6)); }
  void RequestUnreadMessagesCount() override { OnUnreadMessages.Raise(HasAnswer() ? "1" : "0"); }

  void ShowFAQs(const Json::Object& options) override {
    Note("questions and answers for {}", Json(options).Write());
    Show();
  }
  void ShowConversation(const Json::Object& options) override {
    Note("conversation with {}", Json(options).Write());
    Show();
  }

 private:
  static constexpr const char* answerKey = "SupportAnswerAt";  // in seconds

  static int64_t Now() { return std::chrono::duration_cast<std::chrono::seconds>(Clock::Now().time_since_epoch()).count(); }
  static bool HasAnswer() { return Preferences::Has(answerKey) && Now() >= std::atoll(Preferences::Get(answerKey).c_str()); }

  void Show() {
    bool hasAnswer = HasAnswer();
    // Showing the answer counts as reading it, so the unread count falls back to "0".
    if (hasAnswer) Preferences::Delete(answerKey);
    if (SimulatedSupport::show) return SimulatedSupport::show(hasAnswer, [this](bool hasWritten) { OnClosed(hasWritten); });
    Browser::Instance().Open(Settings::Get("supportPage", "https://brimstead.example/support"));
    OnClosed(false);
  }

  void OnClosed(bool hasWritten) {
    OnSessionEnded.Raise();
    if (!hasWritten) return;
    // Written at second 1000, the answer is due at 1060. Writing again before then moves it back.
    Preferences::Set(answerKey, std::to_string(Now() + 60));
    AwaitAnswer();
  }

  void AwaitAnswer() {
    // The former wait ends first, so a second message doesn't lead to two announcements.
    answering.Stop();
    answering = routines.Start(WriteBack());
  }

  Routine WriteBack() {
    while (!HasAnswer()) {
      // The key can vanish between two looks, when the player opens the sheet just after the
      // answer is due. Then there is nothing left to announce.
      if (!Preferences::Has(answerKey)) co_return;  // he has read it
      co_await RealSeconds(1);
    }
    Note("an answer has come");
    RequestUnreadMessagesCount();
  }

  RoutineHost routines;
  Running answering;
};

}  // namespace

CustomerSupport& CustomerSupport::Instance() {
  static auto& instance = *new SimulatedCustomerSupport;
  return instance;
}
