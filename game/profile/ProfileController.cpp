#include "game/profile/ProfileController.h"

#include "game/base/CrashReportHelper.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/base/Pref.h"
#include "game/base/Report.h"
#include "game/base/SimpleLogProfiler.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/Grid.h"
#include "game/city/map/LocationsController.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/net/NetworkController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/EventManager.h"
#include "game/profile/HtmlText.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileRequests.h"
#include "game/profile/Systems.h"
#include "game/rules/records/DbEnergyClient.h"
#include "game/rules/records/DbLocations.h"
#include "platform/Device.h"

namespace {

constexpr size_t MAX_LAST_WH_ENTITY_IDS_COUNT = 10;
constexpr int lowMemory = 1199;  // MB; a device with less begins without animations

OptionalPref<int> animations("animations");
OptionalPref<std::vector<int>> warehouseOrder("LAST_LAST_WH_ENTITY_IDS");

template <class T>
T Section(const Json::Object& profile, std::string_view name) {
  Path path{nullptr, name};
  const Json* json = profile.Find(name);
  if (!json) path.Refuse("is missing");
  T value{};
  ReadJson(*json, value, path);
  return value;
}

template <class T>
T Optional(const Json::Object& profile, std::string_view name) {
  return profile.Find(name) ? Section<T>(profile, name) : T{};
}

std::string NameOfGroup(int number) {
  for (auto& group : NamesOf(TestGroup())) {
    if (int(group.value) == number) return std::string(group.name);
  }
  return std::to_string(number);
}

template <class System>
void AddOnce(std::vector<Ref<System>>& list, System& system) {
  if (std::find(list.begin(), list.end(), &system) == list.end()) list.push_back(&system);
}

Routine AwaitEnd(Stream<Unit> stream) {
  struct Ear : Living {
    bool hasEnded = false;
  } ear;
  stream.On(&ear, [] {}, [&ear] { ear.hasEnded = true; });
  Routine end = Until([&ear] { return ear.hasEnded; });
  co_await std::move(end);
}

const Json::Object* ObjectIn(const Json::Object& profile, std::string_view name) {
  const Json* json = profile.Find(name);
  return json ? json->As<Json::Object>() : nullptr;
}

}  // namespace

ProfileController::ProfileController() = default;
ProfileController::~ProfileController() { EndLife(); }

std::span<const ProfileController::InitStep> ProfileController::InitSteps() {
  using P = ProfileController;
  static constexpr InitStep steps[] = {
      {"identity", &P::ReadIdentity},
      {"new player", &P::GreetNewPlayer},
      {"wake-up data"},
      {"simple gifts"},
      {"period awards"},
      {"client settings", &P::MakeSettings},
      {"client variables", &P::MakeVars},
      {"inventory", &P::MakeInventory},
      {"currencies", &P::MakeCurrencies},
      {"level", &P::MakeLevel},
      {"energies", &P::MakeEnergies},
      {"entities", &P::MakeEntities},
      {"friends' help"},
      {"friends' requests"},
      {"population"},
      {"expansions"},
      {"consumers"},
      {"quests"},
      {"regular random quests"},
      {"locations", &P::MakeLocations},
      {"expeditions"},
      {"promotions"},
      {"cut scenes"},
      {"messages"},
      {"social networks"},
      {"bingo"},
      {"shared links"},
      {"chests"},
      {"news"},
      {"skins"},
      {"leaderboards"},
      {"stickerbook"},
      {"fortune wheel"},
      {"wait for the period awards"},
      {"wait for the social login and the gifts"},
      {"start of the entities", &P::StartEntities},
      {"start of the leaderboards"},
      {"list of the quests"},
      {"wait for the sea order board"},
      {"start of the quests"},
      {"start of the chests"},
      {"start of the promotions"},
      {"start of the cut scenes"},
      {"start of the consumers"},
      {"start of the messages"},
      {"received help"},
      {"achievements"},
      {"start of the expeditions"},
      {"overlapping entities", &P::FixEntities},
      {"everybody is told", &P::TellInit},
      {"first tutorial"},
      {"warehouse order", &P::ReadWarehouseOrder},
      {"daily roll"},
      {"daily expedition energy"},
      {"states of the registered", nullptr, &P::AwaitStates},
      {"start of the registered", &P::StartSystems},
  };
  return steps;
}

Routine ProfileController::Init(Answer profile) {
  for (auto needed : {"promotions", "dailyRollAuto"}) {
    const Json* section = profile->Find(needed);
    if (!section || section->IsNull()) throw DataError(needed, "is missing");
  }
  eventManager = std::make_unique<EventManager>();
  timerManager = std::make_unique<TimerManager>();
  for (auto& step : InitSteps()) {
    if (step.run) (this->*step.run)(*profile);
    if (step.wait) co_await (this->*step.wait)();
  }
}

void ProfileController::Register(ISetDataObservable& system) { AddOnce(awaitedSystems, system); }
void ProfileController::Register(IStart& system) { AddOnce(startedSystems, system); }

Routine ProfileController::AwaitStates() {
  for (size_t i = 0; i < awaitedSystems.size(); ++i) {
    Routine state = AwaitEnd(awaitedSystems[i]->SetDataObservable());
    co_await std::move(state);
  }
}

void ProfileController::StartSystems(const Json::Object&) {
  for (auto& system : startedSystems) system->StartExecuting();
}

void ProfileController::OnUpdate() {
  if (timerManager) timerManager->Update();
}

void ProfileController::ReadIdentity(const Json::Object& profile) {
  if (!animations.HasValue()) animations.Set(Device::MemoryMegabytes() > lowMemory);
  isNewPlayer = Optional<bool>(profile, "new_player");
  player = Section<PlayerInfoData>(profile, "player");
  testGroups = Section<std::vector<int>>(profile, "testGroups");
  for (int group : testGroups) CrashReportHelper::Instance().AddMarker("testgroup-" + NameOfGroup(group));
  playerId = player.playerId;
  cityName = HtmlText::Decode(player.cityName);
  name = HtmlText::Decode(player.name);
  greeting = Optional<std::string>(profile, "greetingMessage");
  avatarName = player.avatarName;
  avatarUrl = player.thumbUrl;
  isWinter = player.isWinter;
  devAccount = Optional<bool>(profile, "admin");
  paymentGroupId = player.bankSegment;
  if (player.creationTime) {
    creationTime = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*player.creationTime);
  }
  if (avatarName.empty() || (avatarName == "facebook" && avatarUrl.empty())) SetRandomAvatar();
}

void ProfileController::GreetNewPlayer(const Json::Object&) {
  if (!isNewPlayer || !cityName.empty()) return;  // who comes back before the first tutorial is over keeps the name
  RenameCity(Localization::Loc("#MOBILE_CITY_NAME_" + std::to_string(Chance::Between(1, 20))));
  SetGreeting(Localization::Loc("#WELCOME_FRIEND_MESSAGE"));
}

void ProfileController::MakeSettings(const Json::Object& profile) { clientSettings = std::make_unique<ClientSettings>(profile); }
void ProfileController::MakeVars(const Json::Object& profile) { clientVars = std::make_unique<ClientVars>(ObjectIn(profile, "clientVars")); }
void ProfileController::MakeInventory(const Json::Object& profile) { inventory = std::make_unique<Inventory>(ObjectIn(profile, "inventory")); }
void ProfileController::MakeCurrencies(const Json::Object&) { currencyManager = std::make_unique<CurrencyManager>(player); }
void ProfileController::MakeLevel(const Json::Object&) { level = std::make_unique<Level>(player.level, player.experienceOnLevel); }

void ProfileController::MakeEnergies(const Json::Object& profile) {
  auto ads = Section<ShowAdData>(profile, "showAd");
  auto& ui = DataBaseController::Instance().energyClientDB->db;
  energy = std::make_unique<Energy>(AwardType::energy, player.energies.basic, ads.energy, ui.basic);
  expeditionEnergy = std::make_unique<Energy>(AwardType::expedition_energy, player.energies.expedition, ads.expeditionEnergy, ui.expedition);
}

void ProfileController::MakeEntities(const Json::Object& profile) {
  sceneIDGenerator = std::make_unique<SceneIDGenerator>();
  entityController = std::make_unique<EntityController>();
  entityController->Load(profile, false);
}

void ProfileController::MakeLocations(const Json::Object& profile) {
  auto* locations = ObjectIn(profile, "locations");
  locationsController = std::make_unique<LocationsController>(locations ? *locations : Json::Object());
}

void ProfileController::StartEntities(const Json::Object&) { entityController->Init(); }

void ProfileController::FixEntities(const Json::Object&) {
  SimpleLogProfiler profiler("FixIntersectedEntities");
  FixIntersectedEntities();
}

void ProfileController::TellInit(const Json::Object&) { OnInit.Raise(); }
void ProfileController::ReadWarehouseOrder(const Json::Object&) {
  if (warehouseOrder.HasValue()) lastWarehouseEntityIds = warehouseOrder.Get();
}

bool ProfileController::IsInTestGroup(TestGroup group) const {
  return std::find(testGroups.begin(), testGroups.end(), int(group)) != testGroups.end();
}

void ProfileController::SetName(const std::string& newName) {
  if (newName == name) return;
  name = newName;
  NetworkController::Instance()->SendRequest(std::make_unique<SetUserNameRequest>(HtmlText::Encode(name)), true, false);
}

void ProfileController::SetAvatarName(const std::string& newName) {
  if (newName == avatarName) return;
  avatarName = newName;
  NetworkController::Instance()->SendRequest(std::make_unique<SetUserAvatarRequest>(avatarName), true, false);
  OnAvatarChanged.Raise();
}

void ProfileController::SetRandomAvatar() { SetAvatarName(fmt::format("profile_avatar_{:02}", Chance::Between(1, 6))); }

void ProfileController::SetGreeting(const std::string& newGreeting) {
  if (newGreeting == greeting) return;
  greeting = newGreeting;
  NetworkController::Instance()->Request().SetGreetingMessage(greeting);
}

void ProfileController::RenameCity(const std::string& newName) {
  if (newName.find_first_not_of(" \t\r\n") == newName.npos) return;
  cityName = newName;
  DEBUG_ONLY(Logger::Log(LogType::Profile, "the city is called " + newName));
  NetworkController::Instance()->Request().SetCityName(HtmlText::Encode(newName));
  OnCityRenamed.Raise(newName);
}

std::string ProfileController::GetSeason(const std::string& location) const {
  return location + (isWinter && location == "def" ? "/Winter/" : "/");
}

void ProfileController::AddResource(const Resource& resource) {
  if (currencyManager->Handles(resource.type)) return currencyManager->AddValue(resource);
  if (resource.type == AwardType::experience) return level->AddExperience(resource.count);
  if (resource.type == AwardType::item) return inventory->AddItem(resource);
  Report::Error(fmt::format("Unknown resource type: {}", NameOf(resource.type)));
}

void ProfileController::AddResources(const std::vector<Resource>& resources) {
  for (auto& resource : resources) AddResource(resource);
}

void ProfileController::AddLastWarehouseEntityId(int entityId) {
  std::erase(lastWarehouseEntityIds, entityId);
  lastWarehouseEntityIds.push_back(entityId);
  if (lastWarehouseEntityIds.size() > MAX_LAST_WH_ENTITY_IDS_COUNT) lastWarehouseEntityIds.erase(lastWarehouseEntityIds.begin());
  warehouseOrder.Set(lastWarehouseEntityIds);
}

std::optional<int> ProfileController::GetLastWarehouseEntityIdOrder(int entityId) const {
  auto found = std::find(lastWarehouseEntityIds.begin(), lastWarehouseEntityIds.end(), entityId);
  if (found == lastWarehouseEntityIds.end()) return {};
  return int(lastWarehouseEntityIds.end() - found);
}

void ProfileController::FixIntersectedEntities() {
  Json::Array stored;
  std::vector<Entity*> intersected;
  auto store = [&](Entity& entity) {
    entity.SetStored(true);
    stored.push_back(entity.SceneId);
    NetworkController::Instance()->Request().SaveEntity(entity);
  };

  for (auto& location : DataBaseController::Instance().locationsDB->db.locations) {
    if (location.isExpedition || !locationsController->IsOpen(location.id)) continue;
    Grid grid;
    grid.Init(location);
    for (Entity* entity : entityController->Entities.Values()) {
      if (entity->Location != location.id || entity->Stored()) continue;
      auto others = grid.GetIntersectedEntities(*entity);
      if (!others.empty() && entity->Data->mapData.isStorable) {
        store(*entity);
        continue;
      }
      bool stillMeets = false;
      for (Entity* other : others) {
        if (!other->Data->mapData.isStorable) {
          stillMeets = true;
          intersected.push_back(other);
          continue;
        }
        std::erase(intersected, other);
        grid.RemoveFromMap(*other);
        store(*other);
      }
      if (stillMeets) intersected.push_back(entity);
      grid.SetOnMap(*entity, entity->IsometricData->Position());
    }
  }

  if (stored.empty() && intersected.empty()) return;
  Json::Array left;
  for (size_t i = 0; i < intersected.size(); ++i) {
    bool isFirst = std::find(intersected.begin(), intersected.begin() + long(i), intersected[i]) == intersected.begin() + long(i);
    if (isFirst) left.push_back(intersected[i]->SceneId);
  }
  Json::Object report;
  report["stored"] = std::move(stored);
  report["intersected"] = std::move(left);
  Report::Error("#INTERSECTED_ENTITIES " + Json(std::move(report)).Write());
}
