/*
 * Turns status changes of the network session into what the player sees. Init subscribes
 * SetStatus, which switches the wait sign and, for an ending status, opens one of three windows
 * and then unloads the main scene. ShowError fills the general window in layers: texts from a
 * table by status first, then more specific ones that replace them.
 */
#include "game/start/PingCanvas.h"

#include "game/base/MainController.h"
#include "game/config/Localization.h"
#include "game/features/settings/SupportController.h"
#include "game/net/Network.h"
#include "game/net/NetworkController.h"
#include "game/start/ErrorScreen.h"
#include "game/start/StartController.h"
#include "game/start/TechWorkScreen.h"
#include "game/start/WindowForceUpdate.h"
#include "platform/Device.h"

namespace {

struct StatusTexts {
  NetStatus status;
  const char *title, *description;
};
// WrongVersion and TechWork have windows of their own in SetStatus and need no row. Any other
// status that IsEnding accepts should get one, or ShowError reports it and leaves the default
// title.
constexpr StatusTexts statusTexts[] = {
    {NetStatus::ErrorSession, "#MOBILE_MULTIPLE_DEVICES_ERROR_HEADER", "#MOBILE_MULTIPLE_DEVICES_ERROR_DESC"},
    {NetStatus::Banned, "#MOBILE_BAN_PANEL_HEADER", "#MOBILE_BAN_PANEL_DESC"},
    {NetStatus::Disconnect, "#MOBILE_CONNECTION_PROBLEM_HEADER", "#MOBILE_CONNECTION_PROBLEM_DESC2"},
    {NetStatus::InitFail, "#MOBILE_LOST_CONNECTION_HEADER", "#MOBILE_LOST_CONNECTION_DESC"},
    {NetStatus::DownloadError, "#MOBILE_DOWNLOAD_ERROR_HEADER", "#MOBILE_DOWNLOAD_ERROR_DESC"},
    {NetStatus::ConfigsLoadError, "#MOBILE_DOWNLOAD_ERROR_HEADER", "#MOBILE_DOWNLOAD_ERROR_DESC"},
    {NetStatus::UnknownError, "#OOPS_HEADER", "#MOBILE_STRANGE_ERROR_NOTIF"},
    {NetStatus::OtherServerError, "#MOBILE_TECHNICAL_DIFFICULTIES_HEADER", "#MOBILE_TECHNICAL_DIFFICULTIES_DESC"},
    {NetStatus::ProxyResponse, "#WI_FI_AUTHORIZATION_ERROR_HEADER", "#WI_FI_AUTHORIZATION_ERROR_DESC"},
    {NetStatus::Sign, "#OOPS_HEADER", "#OOPS_TEXT"},
    {NetStatus::MSGINDX, "#OOPS_HEADER", "#OOPS_TEXT"},
    {NetStatus::ClientException, "#OOPS_HEADER", "#OOPS_TEXT"},
    {NetStatus::ClientExceptionOnInit, "#OOPS_HEADER", "#OOPS_TEXT"},
};

// The player's number is short enough to write it down. The device's id opens his city, so only its beginning may be seen.
std::string BanDescription(const std::string& until, std::optional<int> playerId) {
  // For a player 42 banned until "1 May" this gives the ban text and "1 May", then the label with
  // 42, then a blank line and the closing text. The brackets around the choice are needed, since +
  // binds tighter than ?:.
  return Localization::Loc("#MOBILE_BAN_PANEL_DESC") + " " + until + "\n" + Localization::Loc("#MOBILE_USER_ID") +
         (playerId ? std::to_string(*playerId) : Device::ShortId()) + "\n\n" + Localization::Loc("#MOBILE_BAN_PANEL_DESC_2");
}

}  // namespace

void PingCanvas::Init(NetworkController& net) {
  waitPing->SetActive(false);
  // A second call only hides the wait sign; subscribing again would handle each status twice.
  if (std::exchange(isInited, true)) return;
  net.OnStatusChange().On(this, &PingCanvas::SetStatus);
}

void PingCanvas::SetStatus(NetStatus status, const std::string& message) {
  // Any status other than SlowPing takes the sign away, including those that end the session.
  waitPing->SetActive(status == NetStatus::SlowPing);
  if (!IsEnding(status)) return;
  // Set for every ending status, so a later ending for another reason clears the mark of a ban.
  SupportController::Instance().SetIsBanned(status == NetStatus::Banned);
  if (status == NetStatus::WrongVersion) WindowForceUpdate::Show();
  else if (status == NetStatus::TechWork) TechWorkScreen::CreateError(message);
  else ShowError(status, message);
  // Comes after the window is made; ErrorScreen and WindowForceUpdate survive scene loads and so
  // stay up.
  StartController::Instance()->UnloadMainScene();
}

ErrorScreen& PingCanvas::ShowError(NetStatus status, const std::string& message) {
  ErrorScreen::Builder screen;
  screen.DebugInformation(fmt::format("[{}] {}", NameOf(status), message)).Image(status);
  // The controller is dereferenced unchecked, so it must still exist when this is called.
  auto playerId = NetworkController::Instance()->PlayerId();
  if (playerId && status != NetStatus::Banned) screen.PlayerId(std::to_string(*playerId));  // which names it in its text
  if (auto tag = MainController::CurrentLoadingTag(); !tag.empty()) screen.LoadTag(tag);

  auto texts = std::ranges::find(statusTexts, status, &StatusTexts::status);
  if (texts != std::end(statusTexts)) {
    screen.Title(Localization::Loc(texts->title)).Description(Localization::Loc(texts->description));
  } else {
    Report::Error(fmt::format("enum value not handled {}", NameOf(status)));
  }
  // For a ban the message carries the end of the ban, and this text replaces the one from the
  // table.
  if (status == NetStatus::Banned) screen.Description(BanDescription(message, playerId));
  // Replaces any description set so far, even that of a ban. The exchange empties the reason, so
  // it can't turn up again on the next screen.
  if (auto reason = std::exchange(Network::ReasonForPlayer, {}); !reason.empty()) screen.Description(Localization::Loc(reason));
  // Changes the text of the reload button the Builder has already set up; its action stays the
  // same.
  if (status == NetStatus::UnknownError) screen.ReloadButton(Localization::Loc("#IMESSAGE_ALERT_RETRY_BUTTON"));
  if (status == NetStatus::Banned || status == NetStatus::UnknownError) screen.ContactUsButton();
  return screen.Build();
}
