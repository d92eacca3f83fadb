/*
 * Takes the player to a friend's city and back. Either way runs as a routine held in travel, which
 * is stopped before the next one starts, so that a visit and a return don't work against each
 * other. Visit asks the server for the city, builds a new EntityController and Land from the
 * answer and then loads the map; GoHome loads the player's own location and retires the friend's
 * registry.
 */
#include "game/city/loading/FriendProfileController.h"

#include "engine/base/Retire.h"
#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SkinsController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/net/NetworkController.h"
#include "game/ui/JourneyScreen.h"

// Defined here because the unique_ptr members need the full types of EntityController and
// CityLand, which the header only declares.
FriendProfileController::FriendProfileController() = default;
FriendProfileController::~FriendProfileController() = default;

void FriendProfileController::LoadFriendCity(int playerId) {
  travel.Stop();
  travel = Start(MainController::Instance()->LoaderManager().OrEndSession(Visit(playerId)));
}

void FriendProfileController::LeaveFriendCity() {
  travel.Stop();
  // Raised before GoHome clears visited, so listeners can still learn from Friend() whom the
  // player is leaving.
  OnLeaving.Raise();
  travel = Start(GoHome());
}

Routine FriendProfileController::Visit(int playerId) {
  // Set before the server answers, so Friend() already names the host during the journey.
  visited = playerId;
  auto& map = *MapController::Instance()->Map;
  auto& loader = MainController::Instance()->LoaderManager();
  AudioController::Instance()->FadeAmbient();
  AudioController::Instance()->PlaySound(AudioClipType::Traveling);
  JourneyScreen::IsUp = true;  // what waits for the window that closes now would be seen for a moment only
  OnLoadingStarted.Raise();
  map.StopLoading();  // or its end would take away the screen of this journey
  loader.ShowLocationLoadScreen("def", true);
  loader.SetProgress(LoadingPoint::LoadFriendStart, 3);

  auto asked = NetworkController::Instance()->Request().GetFriendsCityData(playerId);
  Answer city = co_await asked;
  OnCityTold.Raise(city);
  map.ForceClearMap();  // what still shows may belong to the city visited before
  Retire(std::exchange(EntityController, std::make_unique<::EntityController>()));
  EntityController->Load(*city, true);
  SkinsController::ApplySkinsToEntities(city->Find("skins"), *EntityController);
  Land = std::make_unique<CityLand>(*city);

  std::string home = MapController::Instance()->GetHomeLocation(true);
  loader.SetLocation(home, true);
  // Comes after entities, skins and land have been filled, so the location loads with the friend's
  // data in place.
  Running load = MapController::Instance()->LoadLocation(home, true);
  co_await load;
  if (map.CurrentLocationRxProperty().Value().isFriend) OnFriendProfileLoaded.Raise(playerId);  // or the player has turned back
  AudioController::Instance()->RestoreAmbient();
}

Routine FriendProfileController::GoHome() {
  AudioController::Instance()->FadeAmbient();
  AudioController::Instance()->PlaySound(AudioClipType::Traveling);
  visited.reset();
  Running load = MainController::Instance()->LoaderManager().LoadLocationAsync(MapController::Instance()->GetHomeLocation(false), false);
  co_await load;
  // If the map still shows a friend's city after the load, its registry is kept.
  if (!MapController::Instance()->Map->IsFriend) Retire(std::exchange(EntityController, nullptr));  // or its timers would run on
  AudioController::Instance()->RestoreAmbient();
}
