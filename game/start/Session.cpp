/*
 * Carries one session from its first scene to its teardown. OnCreate puts the shared managers into
 * the MainController, Begin finds out who plays, and StartGame creates the StartUp and runs its
 * steps as a routine. Between BeginLoading and FinishLoading a logged exception ends the session
 * through End, which picks the screen that tells the player. Dispose walks the table of
 * SessionEndSteps before the scene is unloaded.
 */
#include "game/start/Session.h"

#include "engine/animate/Tween.h"
#include "engine/scene/World.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/DebugController.h"
#include "game/base/DeviceUtils.h"
#include "game/base/Exceptions.h"
#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/net/DelayedLogSender.h"
#include "game/net/KibanaLogger.h"
#include "game/net/NetworkController.h"
#include "game/profile/ShowAdManager.h"
#include "game/start/PingCanvas.h"
#include "game/start/StartController.h"
#include "game/start/Tables.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

// Both are defined here because the header only declares StartUp, and a unique_ptr needs the whole
// type to destroy it.
Session::Session() = default;
Session::~Session() = default;

void Session::OnCreate() {
  SingletonBehaviour::OnCreate();
  auto& main = *MainController::Instance();
  main.InputManager = std::make_shared<InputManagerMiddleMan>();
  main.SetLoaderManager(std::make_shared<LoaderManager>());
  main.ShowAdManager = std::make_shared<ShowAdManager>();
}

void Session::OnStart() { Start(Begin()); }

Routine Session::Begin() {
  if (!Scene::IsLoaded(START_SCENE)) co_await Scene::Load(START_SCENE);
  Object().Add<KibanaLogger>();
  CrashController.Start();
  DelayedLogSender::Instance().TrySendLogs();
  auto choose = DebugController::Instance().ChooseAccount;
  // The callback may come much later, so it looks the session up again instead of holding on to
  // this one.
  if (choose) choose([](const std::string& id) { Instance()->StartGame(id); });
  else StartGame(DeviceUtils::UDID());
}

void Session::StartGame(const std::string& id) {
  // startUp is not reset, not even after giving up, so a Session starts the game once and a second
  // choice of account is ignored.
  if (startUp) return;
  auto& main = *MainController::Instance();
  MainController::SetScreenSleepEnabled(false);
  auto start = StartController::Instance();
  // After a reload an empty id falls back to the one that the last teardown saved in the
  // StartController. Before the first complete load there is none to fall back on: the empty id
  // goes through, and the start-up ends the session over it.
  main.SetPlatformId(id.empty() && start->IsLoaded ? start->LastPlatformId : id);
  startUp = std::make_unique<StartUp>(main);
  Start(RunStartUp(startUp.get()));
}

void Session::GiveUpStart() {
  // Errors are ignored first, so that what breaks while the start winds down does not put up a
  // screen of its own.
  IgnoreErrors();
  if (startUp) startUp->GiveUp();
}

void Session::BeginLoading() {
  MainController::Instance()->SetLoading(true);
  errorsWhileLoading = Log::OnLine().On(this, &Session::OnLogLine);
}

// Whatever escapes while the game loads would leave it half built.
void Session::OnLogLine(const LogLine& line) {
  // A failed assertion is let through in debug builds only; elsewhere it ends the session like
  // other exceptions.
  bool isAssertion = line.text.find(AssertionException::Name) != line.text.npos;
  if (line.kind != LogKind::Exception || (BuildConfig::IsDebug && isAssertion)) return;
  // Unsubscribes before ending, so only the first exception counts and nothing logged by End comes
  // back here.
  IgnoreErrors();
  End(NetStatus::ClientExceptionOnInit, line.text + "\n" + line.stack);
}

void Session::FinishLoading() {
  IgnoreErrors();
  StartController::Instance()->IsLoaded = true;
  MainController::Instance()->FinishLoading();
}

void Session::End(NetStatus status, const std::string& message) {
  auto net = NetworkController::Instance();
  if (net && net->Initialized()) return net->SetForceReload(status, message);
  PingCanvas::Instance()->SetStatus(status, message);  // too early for the network to know of it
}

void Session::ErrorDownload(const std::string& message) {
  MainController::Instance()->SetLoading(false);
  End(NetStatus::DownloadError, message);
}

void Session::OnFailDownloadBundle() {
  auto& main = *MainController::Instance();
  // A lost bundle matters only while the game loads and the network is slow. In other cases the
  // session goes on.
  if (!main.IsLoading() || !NetworkController::Instance()->IsSlowNetwork()) return;
  main.SetLoading(false);
  End(NetStatus::Disconnect);
}

static void StopRoutines(SessionEnd& end) {
  // The start-up runs as a routine of the Session, so this stops it too. The routine that calls
  // Dispose belongs to the StartController and carries on.
  end.main.StopRoutines();
  Session::Instance()->StopRoutines();
}

// What ends before the scene goes, in this order.
const std::vector<Step<SessionEnd>>& SessionEndSteps() {
  // The order matters: the platform id is saved while the MainController still has it, and the map
  // stops loading before it is cleared. Several steps check their controller for null, since a
  // session may end before it has come up.
  static const auto steps = StepOf<SessionEnd>::FillIn({
      {"ShowAdManager.Dispose", [](SessionEnd& end) { end.main.ShowAdManager = nullptr; }},
      {"NetworkController.Dispose",
       [](SessionEnd&) {
         if (auto net = NetworkController::Instance()) net->Dispose();
       }},
      {"TutorialController.Dispose"},
      {"Map.StopLoading",
       [](SessionEnd&) {
         if (auto map = MapController::Instance()) map->Map->StopLoading();
       }},
      {"Map.ForceClearMap",
       [](SessionEnd&) {
         if (auto map = MapController::Instance()) map->Map->ForceClearMap();
       }},
      {"WindowManager.Dispose",
       [](SessionEnd&) {
         if (auto ui = UIController::Instance()) ui->WindowManager().Dispose();
       }},
      {"StartController.LastPlatformId", [](SessionEnd& end) { StartController::Instance()->LastPlatformId = end.main.PlatformId(); }},
      {"PurchaseUiController.Dispose"},
      {"BillingController.Clear"},
      {"MainController.StopRoutines", StopRoutines},
      {"Tween.KillUnbound", [](SessionEnd&) { Tween::KillUnbound(); }},  // the others end with what they move
      {"BundleManager.Dispose", [](SessionEnd&) { BundleManager::Instance().Dispose(); }},
      {"CrashController.Stop", [](SessionEnd&) { Session::Instance()->CrashController.Stop(); }},
      {"Session.OnLogLine", [](SessionEnd&) { Session::Instance()->IgnoreErrors(); }},
      {"ResourcesManager.ClearMaterialsHash",
       [](SessionEnd&) {
         if (auto resources = ResourcesManager::Instance()) resources->ClearMaterialsHash();
       }},
  });
  return steps;
}

void Session::Dispose() {
  auto& main = *MainController::Instance();
  main.SetEnabled(false);  // its timers stand still
  SessionEnd end(main);
  for (auto& step : SessionEndSteps()) {
    try {
      if (step.call) step.call(end);
    } catch (...) {
      Report::Error(std::current_exception(), step.name);  // the others still need their turn
    }
  }
}
