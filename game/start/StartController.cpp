#include "game/start/StartController.h"

#include <malloc.h>

#include "engine/base/Waits.h"
#include "engine/base/Workers.h"
#include "engine/scene/World.h"
#include "game/assets/AssetDestroyer.h"
#include "game/assets/BuiltInResources.h"
#include "game/base/GameReload.h"
#include "game/base/MainController.h"
#include "game/base/PlatformServicesInitializer.h"
#include "game/city/loading/LoaderManager.h"
#include "game/config/Localization.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/net/NetworkController.h"
#include "game/start/Session.h"
#include "game/ui/JourneyScreen.h"
#include "game/ui/UIController.h"
#include "platform/RewardedVideo.h"

namespace {

// What the player has done counts, also when the session ends, as long as the server hears it. It looks at the end of each frame, when the
// scene may go: what the player's managers were waiting for would still come to them in that frame.
Routine TakeLeave() {
  auto isAllTold = [] {
    auto net = NetworkController::Instance();
    if (!net || !net->Initialized()) return true;
    net->SendCurrentBatch();
    return net->IsIdle();
  };
  while (!isAllTold()) co_await EndOfFrame();
  if (auto net = NetworkController::Instance()) net->AnnounceLeaving();
  while (!isAllTold()) co_await EndOfFrame();
}

// Neither taps nor keys reach a city that is about to go. Its lesson stands still: it would miss its windows, end, and never come again.
void CoverCity() {
  if (!UIController::Instance() || !MainController::Instance()) return;
  if (auto tutorials = TutorialController::Instance()) tutorials->Dispose();
  MainController::Instance()->LoaderManager().OpenLoadingScreen(LoaderType::LoadGame);
  JourneyScreen::IsUp = true;
}

// What has gone out of use leaves the memory when a window closes. But cars, guests and the weather bring new pictures also to a city that
// nobody touches.
Routine TidyUp() {
  while (true) {
    co_await Seconds(120);
    co_await AssetDestroyer::UnloadUnusedAssetsRoutine();
    Workers::Run([] { malloc_trim(0); });  // their small parts leave holes, which the allocator would keep
  }
}

}  // namespace

void StartController::OnCreate() {
  Report::shouldThrow = false;
  SingletonBehaviour::OnCreate();
  Object().SurviveLoads();
  GameReload::Begin = [] {
    if (!Instance()->running) Instance()->LoadMainScene();  // a session that ends leaves it to the player, with a screen
  };

  std::string hashes(BuiltInResources::Find("appBuildHash.txt"));
  size_t slash = hashes.find('/');
  BuildClientHash = hashes.substr(0, slash);
  if (slash != hashes.npos) BuildServerHash = hashes.substr(slash + 1);
}

void StartController::OnStart() {
  PlatformServicesInitializer::Instance().Initialize();
  StartLoadRoutine(LoadType::Load);
  Start(TidyUp());
}

void StartController::OnApplicationPause(bool paused) {
  if (paused) AssetDestroyer::UnloadUnusedAssets();
  bool hasFilms = MainController::Instance() && MainController::Instance()->ShowAdManager;
  if (hasFilms) RewardedVideo::Instance().OnApplicationPause(paused);
}

void StartController::LoadMainScene() {
  if (!running) StartLoadRoutine(LoadType::Load);
  else if (running == LoadType::Unload || next == LoadType::Unload) next = LoadType::Load;
}

void StartController::UnloadMainScene() {
  if (!running) StartLoadRoutine(LoadType::Unload);
  else if (running == LoadType::Load) next = LoadType::Unload;
}

void StartController::StartLoadRoutine(LoadType type) {
  running = type;
  Start(LoadRoutine(type));
}

Routine StartController::LoadRoutine(LoadType type) {
  bool wasLoaded = Scene::IsLoaded(MAIN_SCENE);
  if (wasLoaded) {
    if (auto session = Session::Instance()) session->GiveUpStart();
    CoverCity();
    co_await EndOfFrame();  // whoever has ended the session may still be at work
    Routine leave = TakeLeave();
    co_await std::move(leave);
    MainController::IsUnloading = true;
    if (auto session = Session::Instance()) session->Dispose();
    co_await Scene::Unload(MAIN_SCENE);
    MainController::IsUnloading = false;
  }
  if (type == LoadType::Load) {
    Localization::Start();
    co_await Scene::Load(MAIN_SCENE);
    Scene::SetActive(*Scene::Find(MAIN_SCENE));
  }
  if (wasLoaded) AssetDestroyer::UnloadUnusedAssets();

  running.reset();
  if (auto wanted = std::exchange(next, std::nullopt)) StartLoadRoutine(*wanted);
}
