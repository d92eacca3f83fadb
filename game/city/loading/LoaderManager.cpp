/*
 * Puts up a loading screen, turns reported stages into a share of its bar, and fades the screen
 * out once the game or the location has arrived. StartLoad sets the sums to zero, opens the screen
 * and subscribes to the event that ends the load. After that SetProgress and SetProgressInLoop add
 * up weights, and the event leads to RevealGame. Reports that come while no screen is up move no
 * bar.
 */
#include "game/city/loading/LoaderManager.h"

#include "engine/animate/Tween.h"
#include "engine/scene/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "game/base/ExceptionText.h"
#include "game/base/MainController.h"
#include "game/city/loading/LoaderBehaviour.h"
#include "game/city/loading/LocationLoader.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/JourneyScreen.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

// The weights are relative, for StartLoad adds up those of the type and the sum becomes the full
// bar: 1.5 for LoadGame, 1.25 for ToFriend, 1.2 for Home. A weight of 0 means that the stage
// doesn't move the bar of that type.
struct {
  LoadingPoint point;
  float weights[3];  // by LoaderType
} constexpr points[] = {
    {LoadingPoint::LoadFriendStart, {0, 0.3f, 0}},      {LoadingPoint::MainController1, {0.1f, 0, 0}},
    {LoadingPoint::MainController2, {0.1f, 0, 0}},      {LoadingPoint::BundlesForProfile, {0.3f, 0, 0}},
    {LoadingPoint::Background, {0.05f, 0.05f, 0.05f}},  {LoadingPoint::BundlesForEntities, {0.3f, 0.3f, 0.3f}},
    {LoadingPoint::VisibleEntity, {0.2f, 0.2f, 0.4f}},  {LoadingPoint::InvisibleEntity, {0.3f, 0.3f, 0.35f}},
    {LoadingPoint::EditModeEntity, {0.1f, 0.1f, 0.1f}}, {LoadingPoint::MainController3, {0.05f, 0, 0}},
};

constexpr float fadeSeconds = 0.35f;

}  // namespace

void LoaderManager::StartLoad(LoaderType type) {
  loaderType = type;
  completedSteps.clear();
  lastStep = LoadingPoint::None;
  progress = fullProgress = 0;
  for (auto& [point, weights] : points) fullProgress += weights[int(type)];

  // This ends the old subscription, so the new one may only be made after it.
  OpenLoadingScreen(type);
  auto end = [this] {
    loadedSubscription.End();
    RevealGame();
  };
  if (type == LoaderType::LoadGame) loadedSubscription = MainController::Instance()->OnGameLoaded.On(this, end);
  else loadedSubscription = MapController::Instance()->Map->OnLocationLoaded.On(this, [end](const std::string&, bool) { end(); });
  // RevealGame takes this flag back and then shows the windows that queued up meanwhile. The first
  // load doesn't set it.
  JourneyScreen::IsUp = type != LoaderType::LoadGame;
  currentLoader->SetProgressInstantly(0);
}

void LoaderManager::OpenLoadingScreen(LoaderType type) {
  loadedSubscription.End();  // the journey that this one covers may still arrive
  DestroyLoader();
  const char* screen = type == LoaderType::LoadGame ? "Prefabs/UI/Loaders/FirstLoader" : "Prefabs/UI/Loaders/LocationLoader";
  currentLoader = &Templates::Instantiate<LoaderBehaviour>(screen, &UIController::Instance()->LoadingScreen().Object());
  currentLoader->Init(type);
}

// The bar runs to its end, and the screen gives way to the city.
void LoaderManager::RevealGame() {
  if (!currentLoader) return;
  // Kept apart from currentLoader, which is cleared before the fade. IsLoading is thus false at
  // once, and a new screen can open while this one still fades.
  Ref<SceneObject> screen = &currentLoader->Object();
  currentLoader->SetProgressInstantly(1);
  // A move of the bar that is still running would otherwise write over the 1 just set.
  currentLoader->SetEnabled(false);
  currentLoader = nullptr;
  MainController::Instance()->LoadingTag.clear();
  auto& group = screen->GetOrAdd<CanvasGroup>();
  // The city can be touched while the screen fades above it.
  group.SetBlocksRaycasts(false);
  Tween::Fade(group, 0, fadeSeconds).OnComplete([screen] {
    if (screen) screen->Destroy();
  });
  if (std::exchange(JourneyScreen::IsUp, false)) Windows().ShowWindowsInQueue();
}

void LoaderManager::DestroyLoader() {
  if (currentLoader) currentLoader->Object().Destroy();
  currentLoader = nullptr;
  MainController::Instance()->LoadingTag.clear();
}

void LoaderManager::ShowLocationLoadScreen(const std::string& locationId, bool isFriend) {
  StartLoad(isFriend ? LoaderType::ToFriend : LoaderType::Home);
  SetLocation(locationId, isFriend);
}

Running LoaderManager::LoadLocationAsync(const std::string& locationId, bool isFriend) {
  DataBaseController::Instance().GetLocationData(locationId);  // or it throws, before the screen covers the game
  ShowLocationLoadScreen(locationId, isFriend);
  return MapController::Instance()->LoadLocation(locationId, isFriend);
}

// The exception ends here, so whoever awaits this routine sees it finish normally even when the
// journey failed.
Routine LoaderManager::OrEndSession(Routine journey) {
  try {
    co_await std::move(journey);
  } catch (...) {
    Log::Exception(std::current_exception());
    NetworkController::Instance()->SetForceReload(NetStatus::ClientException, ExceptionText::Full(std::current_exception()));
  }
}

void LoaderManager::SetLocation(const std::string& locationId, bool isFriend) {
  // The first loading screen is no LocationLoader, so the cast gives null and nothing happens.
  if (auto* screen = dynamic_cast<LocationLoader*>(currentLoader.Get())) screen->SetLocation(locationId, isFriend);
}

void LoaderManager::SetProgress(LoadingPoint point, float seconds) {
  UpdateProgress(point);
  // The point counts in full as soon as it is reported. On the way Home, Background gives 0.05 /
  // 1.2, about 4%, and BundlesForEntities after it (0.05 + 0.3) / 1.2, about 29%.
  if (currentLoader) currentLoader->SetProgress((progress + WeightOf(point)) / fullProgress, seconds);
}

void LoaderManager::SetProgressInLoop(LoadingPoint point, int count, int index) {
  UpdateProgress(point);
  // With 0.35 behind it, the fifth of 10 visible entities on the way Home gives (0.35 + 0.4 / 10 *
  // 5) / 1.2, about 46%. A count of 0 is taken as 1, so an empty stage fills its whole share at
  // index 0.
  if (currentLoader) currentLoader->SetProgress((progress + WeightOf(point) / std::max(count, 1) * (index + 1)) / fullProgress, 0);
}

// A point counts once. It is complete when the next one comes.
void LoaderManager::UpdateProgress(LoadingPoint point) {
  // A loop reports the same point many times, and only the first report may move the sum on.
  if (!completedSteps.insert(point).second) return;
  progress += WeightOf(lastStep);
  lastStep = point;
}

float LoaderManager::WeightOf(LoadingPoint wanted) const {
  for (auto& [point, weights] : points) {
    if (point == wanted) return weights[int(loaderType)];
  }
  return 0;
}

void LoaderManager::SetTag(const std::string& tag, bool send) {
  if (currentLoader) {
    currentLoader->SetTag(tag);
    MainController::Instance()->LoadingTag = tag;
  }
  if (!send) return;
  auto net = NetworkController::Instance();
  auto profile = ProfileController::Instance();
  // Tags are also sent before there is a profile. The level is then -1, and an unknown player id
  // becomes 0.
  int level = profile && profile->level ? profile->level->Value() : -1;
  net->SendRequest(std::make_unique<ClientEventRequest>(net->PlayerId().value_or(0), level, ClientEvent::loading_tag, tag), true, false);
}

void LoaderManager::SetPlayerId(const std::string& id) {
  if (currentLoader) currentLoader->SetPlayerId(id);
}

int LoaderManager::CurrentLoaderPercent() const { return currentLoader ? int(currentLoader->Progress() * 100) : 0; }
