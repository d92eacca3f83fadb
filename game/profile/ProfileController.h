#pragma once
#include <memory>

#include "engine/base/Clock.h"
#include "engine/base/Made.h"
#include "game/base/Singleton.h"
#include "game/net/NetResponse.h"
#include "game/profile/PlayerInfoData.h"
#include "game/rules/Resource.h"

class ClientSettings;
class ClientVars;
class CurrencyManager;
class Energy;
class EntityController;
class EventManager;
class ISetDataObservable;
class IStart;
class Inventory;
class Level;
class LoadableSprite;
class LocationsController;
class SceneIDGenerator;
class SessionTime;
class TimerManager;

enum class TestGroup { Timers = 1, RegularRndQuestsOn = 4, InitFailStat = 8, UfoAsIs = 32, NoUfoCutScene = 33, UfoCutSceneSkip = 34 };
constexpr auto NamesOf(TestGroup) {
  using enum TestGroup;
  return Names<TestGroup>({{"Timers", Timers},
                           {"RegularRndQuestsOn", RegularRndQuestsOn},
                           {"InitFailStat", InitFailStat},
                           {"UfoAsIs", UfoAsIs},
                           {"NoUfoCutScene", NoUfoCutScene},
                           {"UfoCutSceneSkip", UfoCutSceneSkip}});
}

// The player's profile in memory, and the owner of every manager that belongs to the player. Player.h leads to each of them.
//
//   ProfileController::Instance()->RenameCity("Brimstead");
class ProfileController : public SingletonBehaviour<ProfileController> {
 public:
  Event<> OnInit;
  Event<std::string> OnCityRenamed;
  Event<> OnAvatarChanged;

  // In the order in which they are made.
  Made<std::unique_ptr<EventManager>> eventManager;
  Made<std::unique_ptr<TimerManager>> timerManager;  // the profile's own timers
  Made<std::unique_ptr<ClientSettings>> clientSettings;
  Made<std::unique_ptr<SessionTime>> sessionTime;
  Made<std::unique_ptr<ClientVars>> clientVars;
  Made<std::unique_ptr<Inventory>> inventory;
  Made<std::unique_ptr<CurrencyManager>> currencyManager;
  Made<std::unique_ptr<Level>> level;
  Made<std::unique_ptr<Energy>> energy;
  Made<std::unique_ptr<Energy>> expeditionEnergy;
  Made<std::shared_ptr<SceneIDGenerator>> sceneIDGenerator;
  Made<std::shared_ptr<EntityController>> entityController;
  Made<std::shared_ptr<LocationsController>> locationsController;

  ProfileController();
  ~ProfileController() override;

  void OnUpdate() override;
  void Register(ISetDataObservable& system);  // the start waits for it
  void Register(IStart& system);              // and then starts this one

  std::optional<int> PlayerId() const { return playerId; }
  const std::string& Name() const { return name; }
  const std::string& CityName() const { return cityName; }
  const std::string& KnownAs() const { return name.empty() ? cityName : name; }  // beside his face
  const std::string& Greeting() const { return greeting; }
  const std::string& AvatarName() const { return avatarName; }
  const std::string& AvatarUrl() const { return avatarUrl; }
  const std::shared_ptr<LoadableSprite>& Avatar();  // the picture; another one once the name has changed
  bool IsWinter() const { return isWinter; }
  bool IsNewPlayer() const { return isNewPlayer; }
  bool DevAccount() const { return devAccount; }
  std::optional<Moment> CreationTime() const { return creationTime; }
  const std::string& PaymentGroupId() const { return paymentGroupId; }
  void SetPaymentGroupId(const std::string& group) { paymentGroupId = group; }  // for developers, until the next start
  bool IsInTestGroup(TestGroup group) const;

  void SetAvatarUrl(const std::string& url);  // the face of the player's outside account

  // Each tells the server.
  void SetName(const std::string& newName);
  void SetAvatarName(const std::string& newName);
  void SetRandomAvatar();
  void SetGreeting(const std::string& newGreeting);
  void RenameCity(const std::string& newName);

  // The folder of a location's pictures.
  std::string GetSeason(const std::string& location) const;

  void AddResource(const Resource& resource);
  void AddResources(const std::vector<Resource>& resources);

  // What went into the warehouse last stands first there.
  void AddLastWarehouseEntityId(int entityId);
  std::optional<int> GetLastWarehouseEntityIdOrder(int entityId) const;  // 1 for the latest

  // What the rows of ProfileLoad call.
  void ReadIdentity(const Json::Object& profile);
  void GreetNewPlayer();
  void ReadWarehouseOrder();
  Routine AwaitStates();
  void StartSystems();
  void Keep(std::shared_ptr<void> featureManager) { featureManagers.push_back(std::move(featureManager)); }
  const PlayerInfoData& Data() const { return player; }  // as it came from the server

 private:
  PlayerInfoData player;
  std::optional<int> playerId;
  std::string name, cityName, greeting, avatarName, avatarUrl, paymentGroupId;
  std::shared_ptr<LoadableSprite> avatar;
  bool isWinter = false;
  bool isNewPlayer = false;
  bool devAccount = false;
  std::optional<Moment> creationTime;
  std::vector<int> testGroups;
  std::vector<Ref<ISetDataObservable>> awaitedSystems;
  std::vector<Ref<IStart>> startedSystems;
  std::vector<int> lastWarehouseEntityIds;  // the oldest first
  std::vector<std::shared_ptr<void>> featureManagers;
};
