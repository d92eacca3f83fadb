/*
 * Connects the game with the customer support service. Start installs the service and subscribes
 * to it once; Init then runs with a profile, logs the player in and asks for the unread count.
 * Both ways into the support refresh the player's data first and pass on Configuration, which is
 * built from the stored fields. Unread counts come back through OnHaveNewNotification, which tells
 * the listeners.
 */
#include "game/features/settings/SupportController.h"

#include <fmt/chrono.h>

#include <algorithm>

#include "engine/base/JsonMembers.h"
#include "game/base/BuildConfig.h"
#include "game/base/LocalTime.h"
#include "game/base/MainController.h"
#include "game/base/Pref.h"
#include "game/base/StartUp.h"
#include "game/config/Localization.h"
#include "game/profile/ProfileController.h"
#include "platform/CustomerSupport.h"

namespace {

std::string TimeZone() {
  auto offset = LocalTime(Clock::Now()).date.tm_gmtoff;
  // The parts are taken from the absolute value, so that no remainder is negative: 19800 seconds
  // give 05:30:00.
  auto size = std::abs(offset);
  return fmt::format("UTC +{}{:02}:{:02}:{:02}", offset < 0 ? "-" : "", size / 3600, size / 60 % 60, size % 60);
}

// A custom field is a pair of its type code and its value.
Json Field(const char* type, const std::string& value) { return Json::Array{type, value}; }

}  // namespace

void SupportController::Start() {
  // The object outlives a session and this step can run again; a second pass would subscribe the
  // handlers twice.
  if (std::exchange(isStarted, true)) return;
  current = this;
  auto& service = CustomerSupport::Instance();
  service.Install(Settings::Get("supportKey"), Settings::Get("supportDomain", "support.brimstead.example"), Settings::Get("supportAppId"));
  // The count comes as text; atoi turns what isn't a number into 0, which means nothing unread.
  service.OnUnreadMessages.On(this, [this](const std::string& count) { OnHaveNewNotification(std::atoi(count.c_str()) > 0); });
  service.OnSessionEnded.On(this, [] { CustomerSupport::Instance().RequestUnreadMessagesCount(); });
  Localization::CurrentLanguage().On(this, [](Language language) {
    // A language without a locale leaves the service's language as it was.
    if (auto locale = Localization::GetLocaleByLanguage(language)) CustomerSupport::Instance().SetLanguage(*locale);
  });
}

void SupportController::Init(const Json::Object& profile) {
  isBanned = false;  // who is in the city again
  // Logs the player in before the unread count is requested below.
  UpdateData();
  accruedCash = AccrualsOf(profile);
  CustomerSupport::Instance().RequestUnreadMessagesCount();
}

void SupportController::UpdateData() {
  auto profile = ProfileController::Instance();
  // Without a profile the last known values stay, so the support can still be opened from an error
  // screen.
  if (!profile) return;
  playerId = profile->PlayerId() ? std::to_string(*profile->PlayerId()) : "";
  playerName = profile->Name();
  paymentGroup = PaymentGroupName(profile->PaymentGroupId());
  CustomerSupport::Instance().LogIn(playerId, playerName);
}

void SupportController::OnShowFAQsClick() {
  UpdateData();
  CustomerSupport::Instance().ShowFAQs(Configuration());
}

void SupportController::OnShowConversationClick() {
  UpdateData();
  CustomerSupport::Instance().ShowConversation(Configuration());
  // Opening the conversation counts as reading it, so the mark goes out at once.
  OnHaveNewNotification(false);
}

void SupportController::registerDeviceToken(const std::string& token) { CustomerSupport::Instance().RegisterDeviceToken(token); }

void SupportController::OnHaveNewNotification(bool haveNew) {
  // Set before the event, because listeners such as SettingsButton ignore the argument and read
  // HaveUnreadMessages.
  haveUnreadMessages = haveNew;
  OnHaveNotification.Raise(haveNew);
}

std::string SupportController::PaymentGroupName(const std::string& groupId) { return groupId == "001" ? PAYER_TAG : NON_PAYER_TAG; }

// The oldest first. Whatever has no date that can be read comes last, as it stands.
std::string SupportController::AccrualsOf(const Json::Object& profile) {
  const Json* list = profile.Find("accruals");
  auto* accruals = list ? list->As<Json::Array>() : nullptr;
  if (!accruals) return "empty";
  std::vector<std::pair<Moment, std::string>> lines;
  for (auto& accrual : *accruals) {
    auto* record = accrual.As<Json::Object>();
    if (!record) continue;
    Json::Object shown = *record;
    // Stays at the maximum if the date is missing or can't be read, which sorts the line to the
    // end.
    Moment date = Moment::max();
    try {
      date = PrefConverter<Moment>::StringToValue(Member<std::string>(shown, "date"));
      shown["date"] = fmt::format("{:%d/%m/%Y %H:%M}", std::chrono::floor<std::chrono::minutes>(date));
    } catch (const std::exception&) {
    }
    std::string line;
    // Turns JSON into plain text: {"type":"cash","count":5} becomes type:cash   count:5. Commas
    // inside values become spaces too.
    for (char sign : Json(shown).Write()) {
      if (sign == ',') line += "   ";
      else if (sign != '"' && sign != '{' && sign != '}') line += sign;
    }
    lines.emplace_back(date, line);
  }
  // Stable, so lines with the same date, and those without one, keep the order of the profile.
  std::ranges::stable_sort(lines, {}, [](auto& line) { return line.first; });
  std::string all;
  for (auto& line : lines) all += line.second + "\n";
  return all;
}

// Reads what UpdateData and Init have stored, so callers refresh first.
Json::Object SupportController::Configuration() const {
  std::string language(NameOf(Localization::GetUserLanguage()));
  Json::Object fields;
  fields["platform_id"] = Field("sl", platformId);
  fields["player_id"] = Field("sl", playerId);
  fields["name"] = Field("sl", playerName);
  fields["in_game_language"] = Field("sl", language);
  fields["time_zone"] = Field("sl", TimeZone());
  fields["banned"] = Field("b", isBanned ? "yes" : "no");
  fields["currency_added"] = Field("ml", accruedCash);

  return MakeObject(
      {{"tags", Json::Array{BuildConfig::Platform == BuildPlatform::iOs ? "ios" : "android", language, paymentGroup, GAME_TAG}},
       {"showConversationResolutionQuestion", "yes"},
       {"enableContactUs", "after_viewing_faqs"},
       {"customIssueFields", fields}});
}

static const StepOf<StartUp> start("SupportController.SetPlatformId", [](StartUp& start) {
  auto& support = SupportController::Instance();
  // Has an effect the first time only, while the platform id is set on every run of this step.
  support.Start();
  support.SetPlatformId(start.main.PlatformId());
});
static const StepOf<StartUp> init("SupportController.Init", [](StartUp& start) { SupportController::Instance().Init(*start.profile); });
