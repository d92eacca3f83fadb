#include "game/base/MainController.h"

#include "engine/animate/Tween.h"
#include "engine/scene/World.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/DeviceUtils.h"
#include "game/base/Exceptions.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/net/DelayedLogSender.h"
#include "game/net/KibanaLogger.h"
#include "game/net/NetworkController.h"
#include "game/profile/ShowAdManager.h"
#include "game/start/PingCanvas.h"
#include "game/start/StartController.h"
#include "game/start/StartUp.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "platform/Device.h"

MainController::MainController() : InputManager(std::make_unique<InputManagerMiddleMan>()) {}
MainController::~MainController() = default;

void MainController::OnCreate() {
  SingletonBehaviour::OnCreate();
  loaderManager = std::make_unique<::LoaderManager>();
  ShowAdManager = std::make_unique<::ShowAdManager>();
}

void MainController::OnStart() { Start(Begin()); }

Routine MainController::Begin() {
  if (!Scene::IsLoaded(START_SCENE)) co_await Scene::Load(START_SCENE);
  Object().Add<KibanaLogger>();
  CrashController.Start();
  DelayedLogSender::Instance().TrySendLogs();
  StartGame(DeviceUtils::UDID());
}

void MainController::StartGame(const std::string& id) {
  if (startUp) return;
  SetScreenSleepEnabled(false);
  auto* start = StartController::Instance();
  platformId = id.empty() && start->IsLoaded ? start->LastPlatformId : id;
  startUp = std::make_unique<StartUp>(*this);
  Start(startUp->Run());
}

void MainController::OnUpdate() {
  if (disposed) return;
  timerManager.Update();
  OnTick.Raise();
}

void MainController::LaunchedWithCustomParams(const std::string& options) {
  std::istringstream pairs(options);
  for (std::string pair; std::getline(pairs, pair, '&');) {
    constexpr std::string_view publisher = "nan_pid=";
    bool isPublisher = strncasecmp(pair.c_str(), publisher.data(), publisher.size()) == 0;
    if (isPublisher && pair.size() > publisher.size()) AdvertisingManager.Nanigans.Init(pair.substr(publisher.size()));
  }
}

void MainController::BeginLoading() {
  isLoading = true;
  errorsWhileLoading = Log::OnLine().On(this, &MainController::OnLogLine);
}

// Whatever escapes while the game loads would leave it half built.
void MainController::OnLogLine(const LogLine& line) {
  bool isAssertion = line.text.find(AssertionException::Name) != line.text.npos;
  if (line.kind != LogKind::Exception || (BuildConfig::IsDebug && isAssertion)) return;
  errorsWhileLoading.End();
  EndSession(NetStatus::ClientExceptionOnInit, line.text + "\n" + line.stack);
}

void MainController::SetServerTime(int64_t timestamp, bool report) {
  timeManager = std::make_unique<::TimeManager>(Clock::Now(), timestamp, report);
}

void MainController::FinishLoading() {
  errorsWhileLoading.End();
  StartController::Instance()->IsLoaded = true;
  isLoading = false;
  isGameLoaded = true;
  OnGameLoaded.Raise();
}

void MainController::EndSession(NetStatus status, const std::string& message) {
  auto* net = NetworkController::Instance();
  if (net && net->Initialized()) return net->SetForceReload(status, message);
  PingCanvas::Instance()->SetStatus(status, message);  // too early for the network to know of it
}

void MainController::SetScreenSleepEnabled(bool enabled) { Device::KeepScreenOn(!enabled); }

void MainController::ErrorDownload(const std::string& message) {
  isLoading = false;
  EndSession(NetStatus::DownloadError, message);
}

void MainController::OnFailDownloadBundle() {
  if (!isLoading || !NetworkController::Instance()->IsSlowNetwork()) return;
  isLoading = false;
  EndSession(NetStatus::Disconnect);
}

// What ends before the scene goes, in this order. A manager without code has its place here already.
void MainController::Dispose() {
  disposed = true;
  using Call = void (*)(MainController&);
  static constexpr std::pair<const char*, Call> steps[] = {
      {"ShowAdManager.Dispose", [](MainController& main) { main.ShowAdManager = nullptr; }},
      {"NetworkController.Dispose", [](MainController&) { if (auto* net = NetworkController::Instance()) net->Dispose(); }},
      {"TutorialController.Dispose", nullptr},
      {"SupportController.Dispose", nullptr},
      {"Map.ForceClearMap", [](MainController&) { if (auto* map = MapController::Instance()) map->Map->ForceClearMap(); }},
      {"WindowManager.Dispose", [](MainController&) { if (auto* ui = UIController::Instance()) ui->WindowManager().Dispose(); }},
      {"InTimeTutorialController.Dispose", nullptr},
      {"StartController.LastPlatformId", [](MainController& main) { StartController::Instance()->LastPlatformId = main.platformId; }},
      {"PurchaseUiController.Dispose", nullptr},
      {"BillingController.Clear", nullptr},
      {"MainController.StopRoutines", [](MainController& main) { main.StopRoutines(); }},
      {"Tween.KillUnbound", [](MainController&) { Tween::KillUnbound(); }},  // the others end with what they move
      {"BundleManager.Dispose", [](MainController&) { BundleManager::Instance().Dispose(); }},
      {"CrashController.Stop", [](MainController& main) { main.CrashController.Stop(); }},
      {"MainController.OnLogLine", [](MainController& main) { main.errorsWhileLoading.End(); }},
      {"ResourcesManager.ClearMaterialsHash", [](MainController&) { if (auto* resources = ResourcesManager::Instance()) resources->ClearMaterialsHash(); }},
  };
  for (auto& [name, call] : steps) {
    try {
      if (call) call(*this);
    } catch (...) {
      Report::Error(std::current_exception(), name);  // the others still need their turn
    }
  }
}
