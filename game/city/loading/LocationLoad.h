#pragma once
#include "engine/base/Routine.h"
#include "game/base/MainController.h"
#include "game/base/Steps.h"
#include "game/city/map/ExpeditionData.h"
#include "game/city/map/Map.h"
#include "game/city/placement/InputManager.h"
#include "game/rules/records/DbLocations.h"

// One load of a location. Its steps stand in one table in the .cpp, in an order on which other features rely.
class LocationLoad : public Living {
 public:
  LocationLoad(Map& map, const DbLocation& location, bool isFriend) : map(map), location(location), isFriend(isFriend) {}

  Routine Run();
  void Cancel();  // before its routine is stopped

  // From now on the player touches the location by this one.
  template <class Input>
  Input& UseInput() {
    if (auto* old = map.Object().Find<InputManager>()) old->DestroyNow();
    auto& input = map.Object().Add<Input>();
    MainController::Instance()->InputManager->Setup(input);
    return input;
  }

  Map& map;
  const DbLocation& location;
  bool isFriend;

 private:
  static const std::vector<Step<LocationLoad>>& Steps();

  Routine Tag(std::string tag);
  void Begin();
  Routine LoadExpedition();
  void ReplaceInput();
  Routine TellServer();
  bool AddLocalThings();
  Routine OpenLocation();
  void EndEditMode();
  void HideOld();
  Routine UpdateBackground();
  void SetCurrent();
  Routine ShowLand();
  Routine LoadScenery();
  Routine ClearOld();
  void PrepareCamera();
  void MakeHighWay();
  void SetCamToCenter();
  void MakeFootprints();
  void StoreStranded();
  Routine PrepareBundles();
  void HideClouds();
  Routine PlaceAllEntities();
  Routine ShowEntities(std::vector<Ref<Entity>> entities, bool visible);
  Routine AwaitEntities();
  Routine Reveal();
  Routine StartAnimations();
  void RecalculateAllBonuses();
  Routine StartEditMode();
  void PrepareInput();
  Routine LoadHud();
  void UnloadUnusedAssets();
  void Finish();

  bool isOver = false;  // without having come to its end
  std::optional<ExpeditionData> expeditionData;
};
