/*
 * Runs a player's town without views, with client and server in one process. TownTables lays the
 * town's tables over the small common ones, gives them to the client and packs them for the
 * server, so both go by the same rules. Town then logs in, builds the scene from the server's
 * answer and offers helpers to place things, to pass on what has happened, and to leave and come
 * back. Anything the server refuses makes the test fail at the end.
 */
#pragma once
#include <filesystem>

#include "engine/files/Files.h"
#include "engine/scene/Template.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/map/Background.h"
#include "game/city/map/CloudsBehaviour.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/config/ContentLoaders.h"
#include "game/config/DataBaseController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Energy.h"
#include "game/profile/EventManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/start/Tables.h"
#include "tests/net/support/NetPlay.h"

// The small tables of tests/config, with the town's own in front.
class TownTables : public SourceContentLoader {
 public:
  TownTables() : SourceContentLoader("tests/config/tables") {}

  // All of them as the server reads them, in a folder of their own.
  static std::filesystem::path Pack() {
    std::vector<std::pair<std::string, std::string>> files;
    TownTables tables;
    // The names come from the common folder, while the content is asked of TownTables, so a town
    // table of the same name goes into the archive in place of the common one.
    for (auto& file : std::filesystem::directory_iterator("tests/config/tables")) {
      std::string name = file.path().filename();
      files.emplace_back(name, tables.LoadContent(name));
    }
    // Made once per process and removed with all its files when the process ends. The process id
    // in the name keeps test runs that go on at the same time out of each other's folder.
    static const struct Folder {
      std::filesystem::path path = std::filesystem::path(testing::TempDir()) / ("brimstead-town-" + std::to_string(getpid()));
      ~Folder() { std::filesystem::remove_all(path); }
    } own;
    auto& folder = own.path;
    std::filesystem::create_directories(folder / "bundles");
    Files::Write(folder / "configs/configs.db", ZipArchive::Pack(files));
    Files::Write(folder / "outerSite.json", "{}");
    std::filesystem::create_directories(folder / "locations");
    Files::Write(folder / "locations/default_map_valley.dat",
                 R"({"entities": {"1": {"sceneId": 1, "entityId": 101, "x": 5, "y": 5, "location": "valley"}}})");
    return folder;
  }

 protected:
  // A town table replaces the common one as a whole; the two are not merged.
  std::string ReadFile(const std::string& path) override {
    auto own = Files::Read("tests/city/tables/" + path);
    return own ? *own : SourceContentLoader::ReadFile(path);
  }
};

// A town without any view, played by the real client against the real server.
class Town : public NetPlay {
 protected:
  explicit Town(const std::string& profileFile = "tests/city/profile.json")
      : NetPlay({.content = TownTables::Pack(), .profile = profileFile}) {
    TownTables tables;
    // The database is shared by the whole process and may still hold the tables of an earlier
    // test.
    DataBaseController::Instance().Clear();
    DataBaseController::Instance().Load(tables);
    Enter();
  }
  ~Town() override {
    net->Dispose();  // no answer comes to a player who has left
    Leave();
    // By now everything the town did has been answered, so a refusal that the test itself didn't
    // notice still comes to light here.
    for (auto& line : lines) EXPECT_FALSE(line.starts_with("refused")) << line;
  }

  void Enter() {
    auto session = net->InitSession("a device");
    Run(0.2);
    Answer answer = session.Result();
    if (!answer) throw std::logic_error("the server lets nobody in: " + (lines.empty() ? "" : lines.back()));
    int64_t serverTime = 0;
    answer->Find("serverTime")->Get(serverTime);
    // The clock is set before the profile exists, so that timers read from the profile are
    // measured against the server's time.
    main->SetServerTime(serverTime, false);
    town = &World::Add(std::make_unique<SceneObject>("Town"));
    profile = &town->Add<ProfileController>();
    if (beforeInit) beforeInit(answer);
    // The map and its grid must stand before the profile starts, because loading the profile puts
    // entities into them.
    town->Add<MapController>().Map = &town->Add<Map>();
    auto& map = *MapController::Instance()->Map;
    map.CurrentLocation = &DataBaseController::Instance().locationsDB->db.locations.front();
    map.Grid.Init(*map.CurrentLocation);
    Running load = profile->Start(LoadProfile(answer));
    // Waits for at most 20 rounds of 0.05 seconds, one second in all, and goes on even if the load
    // isn't over.
    for (int i = 0; i < 20 && !load.IsOver(); ++i) Run(0.05);  // somebody may keep it waiting on purpose
    for (Entity* entity : Registry().Entities.Values()) {
      // Entities in storage have no place on the grid and are left out.
      if (!entity->Stored()) map.SetOnMap(*entity, entity->IsometricData->Position());
    }
    TakeCalls();
  }

  // All that a few messages can carry: somebody may hold the server back.
  void TellAll() {
    // Sends at least one batch, even if the net looks idle, because calls may still be waiting for
    // it. Ten rounds are the limit, so a server that is held back can't hang the test.
    for (int i = 0; i < 10 && (i == 0 || !net->IsIdle()); ++i) {
      net->SendCurrentBatch();
      Run(0.05);
    }
  }

  void Leave() {
    town->DestroyNow();
    // A frame of zero length completes the removal without letting any time pass.
    Frame::Step(0);
  }

  void ComeBack() {
    // Has to come first: the new session knows only what the server was told, so anything unsent
    // would be lost with the old town.
    TellAll();
    Leave();
    Enter();
  }

  EntityController& Registry() { return *profile->entityController; }
  ::Grid& Grid() { return MapController::Instance()->Map->Grid; }
  template <class T = BuildingEntity>
  T& Find(int sceneId) {
    // The id must exist. An entity of another type throws std::bad_cast, so the test fails there
    // and not later.
    return dynamic_cast<T&>(*Registry().Entities.TryGetEntityBySceneId(sceneId));
  }

  // Puts up something new, of which the server doesn't know.
  template <class T = Entity>
  T& Place(int entityId, Vector2i cell, Direction direction = Direction::se) {
    Entity::Place place{.position = cell, .direction = direction, .sceneId = profile->sceneIDGenerator->GetNew()};
    Entity& entity = *Registry().AddEntity(Entity::CreateEntity(place, entityId));
    // Buildings are set to finished, so that a test can use them without going through
    // construction.
    if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) building->InitBuildingFinished();
    Grid().SetOnMap(entity, entity.IsometricData->Position());
    return dynamic_cast<T&>(entity);
  }
  int Money() { return profile->currencyManager->GetCurrencyCount(AwardType::money); }

  // Both point into the current scene. Leave destroys it and Enter makes a new one, so pointers
  // and references taken before ComeBack must not be used after it.
  SceneObject* town = nullptr;
  ProfileController* profile = nullptr;
  // Called with the server's answer before the profile is loaded from it. The constructor already
  // enters once while this is still empty, so it first takes effect on a later Enter or ComeBack.
  std::function<void(Answer&)> beforeInit;
};
