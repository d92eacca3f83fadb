/*
 * Waits for the platform services, asks for the push token and passes it on to attribution,
 * support and the game server. Init() leads to Register() at once or by event, and a received
 * token leads to OnTokenAvailable().
 */
#include "game/features/notifications/NotificationsController.h"

#include "game/base/MainController.h"
#include "game/base/PlatformServicesInitializer.h"
#include "game/base/StartUp.h"
#include "game/features/settings/SupportController.h"
#include "game/net/NetworkController.h"
#include "platform/Attribution.h"
#include "platform/PlatformServices.h"

void NotificationsController::Init() {
  auto& services = PlatformServicesInitializer::Instance();
  if (services.Initialized()) Register();
  else services.OnInitialized.On(this, &NotificationsController::Register);
}

void NotificationsController::Register() {
  auto& messaging = PushMessaging::Instance();
  // Listening starts before registration is switched on, or a token delivered at once would be
  // missed.
  messaging.OnTokenReceived.On(this, &NotificationsController::OnTokenAvailable);
  // A session after the first one asks for the token again.
  if (messaging.IsTokenRegistrationOnInit()) messaging.SetTokenRegistrationOnInit(false);
  messaging.SetTokenRegistrationOnInit(true);
}

void NotificationsController::OnTokenAvailable(const std::string& token) {
  // currentToken lives in memory, so a token is passed on again in a new session but not twice in
  // a row within one.
  if (token == currentToken) return;
  currentToken = token;
  Attribution::Instance().UpdateUninstallToken(token);
  SupportController::Instance().registerDeviceToken(token);
  auto net = NetworkController::Instance();
  net->Request().SetPushToken(MainController::Instance()->PlatformId(), Platform::Android, token);
}

static const StepOf<StartUp> init("NotificationsController.Init",
                                  [](StartUp& start) { start.main.Object().Add<NotificationsController>().Init(); });
