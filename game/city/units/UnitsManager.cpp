/*
 * Fills the city with cars and walkers up to a limit worked out from its road cells, people and
 * homes. Steps of the location load send the old units away, create the manager once and add the
 * first units in bulk. After that a repeating timer recounts the city and asks for one more unit
 * per tick. ChooseNext serves special units first, then picks a car or a walker by their shares.
 * CreateUnit makes the unit in each case and remembers names that have no usable template.
 */
#include "game/city/units/UnitsManager.h"

#include "engine/base/Chance.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/loading/LocationLoad.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/units/PathMapAICar.h"
#include "game/city/units/PathMapAIPedestrian.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr int MAX_UNITS = 250;
constexpr float CARS_RATIO = 0.25f;
constexpr auto UNITS_SPAWN_PERIOD = std::chrono::milliseconds(3500);

constexpr const char* carsPath[] = {"car_1", "car_2", "car_3", "car_4"};
// The first three are met twice as often.
constexpr const char* unitsPath[] = {"girl_001",     "boy_002",      "roller_003",   "cyclist_004",  "girl_001",
                                     "boy_002",      "roller_003",   "character_10", "character_11", "character_12",
                                     "character_13", "character_14", "character_15", "character_16", "character_17",
                                     "character_18", "character_19", "character_20", "character_21"};

template <size_t Count>
const char* OneOf(const char* const (&names)[Count]) {
  return names[Chance::Between(0, int(Count) - 1)];
}

Map& TheMap() { return *MapController::Instance()->Map; }

const AtStart components([] {
  ComponentClass::Register<UnitsManager>("UnitsManager");
  ComponentClass::Register<CarBehaviour>("CarBehaviour");
  ComponentClass::Register<PedestrianBehaviour>("PedestrianBehaviour");
});

const StepOf<LocationLoad> leave("units leave", [](LocationLoad&) {
  // During the first load there is no manager yet, since a later step creates it.
  if (auto units = UnitsManager::Instance()) units->Leave();
});
const StepOf<LocationLoad> arrive("units", [](LocationLoad& load) {
  // Init subscribes to window and input events, so it runs only when the manager is created, while
  // LocationChange runs at each load.
  if (!UnitsManager::Instance()) load.map.Object().Add<UnitsManager>().Init();
  UnitsManager::Instance()->LocationChange();
});
const StepOf<LocationLoad> setOut("units set out", [](LocationLoad&) { UnitsManager::Instance()->Restart(); });

}  // namespace

void UnitsManager::Init() {
  paths = std::make_shared<PathMap>(TheMap());
  auto& windows = Windows();
  windows.OnCameraStop.On(this, [this] { SetActive(false); });
  windows.OnCameraStart.On(this, [this] {
    SetActive(true);
    // A window that closes while the player is building must not bring the units back into view.
    ShowAll(MainController::Instance()->InputManager->InputMode() != InputMode::Building);
  });
  MainController::Instance()->InputManager->OnInputModeChanged.On(this, [this](InputMode mode) { ShowAll(mode != InputMode::Building); });
}

void UnitsManager::OnDestroy() {
  if (timer) timer->Cancel();
  // The list is emptied before the loop, so that nothing Despawn sets off can change the vector
  // being walked.
  for (auto& unit : std::exchange(units, {})) {
    if (unit) unit->Despawn();
  }
}

// Wide roads and many people bring traffic, but no city has fewer units than homes.
UnitsManager::Limits UnitsManager::LimitsOf(int roadCells, int people, int homes) {
  // 200 road cells and 400 people give 20 * 0.75 + 1 = 16. Below 100 people the factor is
  // negative, and the number of homes takes over. No people at all would mean a division by zero.
  float wanted = people == 0 ? 0 : float(roadCells) / 10 * (1 - 100 / float(people)) + 1;
  // MAX_UNITS caps only the wanted number: 300 homes still give 300.
  return {homes, std::max(std::min(int(wanted), MAX_UNITS), homes)};
}

void UnitsManager::UpdateUnitsCount() {
  int homes = 0, people = 0, roadCells = 0;
  for (auto& entity : TheMap().Entities()) {
    if (entity->Stored()) continue;
    auto* building = dynamic_cast<BuildingEntity*>(entity.Get());
    // Buildings in progress bring neither a home nor people.
    if (building && building->IsBuildingFinished() && building->Data->buildingData->populationIncrease) {
      ++homes;
      people += *building->Data->buildingData->populationIncrease;
    }
    auto& decor = entity->Data->decorData;
    if (decor && decor->type == DecorType::Road) roadCells += entity->Data->mapData.size.x * entity->Data->mapData.size.y;
  }
  maxUnits = LimitsOf(roadCells, people, homes).max;
}

void UnitsManager::LocationChange() {
  // A name that failed in one location is tried again in the next.
  missing.clear();
  paths->Init();
  // Has to come before the loop, which reads maxUnits.
  UpdateUnitsCount();
  SetActive(true);
  // A limit of 10 gives 7 attempts, and an attempt adds nothing if ChooseNext returns no name.
  for (int i = 0; float(i) < 0.7f * float(maxUnits); ++i) AddUnit();
}

void UnitsManager::Restart() {
  // Together with the first units this may ask for more than the limit, but ChooseNext stops
  // ordinary units at maxUnits.
  for (int i = 0; i < maxUnits / 2; ++i) AddUnit();
}

void UnitsManager::Leave() {
  // The timer stops first, which also keeps pictures still loading from adding a unit afterwards.
  SetActive(false);
  for (auto& unit : std::exchange(units, {})) {
    if (unit) unit->Despawn();
  }
}

void UnitsManager::SetActive(bool enable) {
  if (!enable && timer) timer->Cancel();
  if (!enable) timer = nullptr;
  // A running timer is kept, so enabling twice does not start a second one.
  if (!enable || timer || !TheMap().IsLoaded) return;  // a window may close while the city still comes
  timer = Player::Timers().MakeTimer(UNITS_SPAWN_PERIOD, true);
  timer->OnTimer.On(this, [this] {
    UpdateUnitsCount();
    AddUnitWithPictures();
  });
}

// Switches the common parent, under which CreateUnit also puts units made later.
void UnitsManager::ShowAll(bool isShown) { TheMap().Object().Child("Units")->SetActive(isShown); }

void UnitsManager::SetAllEnabled(bool enabled) {
  for (auto& unit : units) {
    if (unit) unit->SetEnabled(enabled);
  }
}

void UnitsManager::StartZombieApocalypse(int remainZombieCount) {
  if (remainZombieCount <= 0) return;
  Leave();
  timer = Player::Timers().MakeTimer(std::chrono::milliseconds(100), true);
  // Calls CreateUnit directly, so maxUnits does not apply. The count lives in the handler: with 3
  // to come, the third tick cancels the timer.
  timer->OnTimer.On(this, [this, left = remainZombieCount]() mutable {
    CreateUnit("boy_002", false);
    if (--left == 0) timer->Cancel();
  });
}

int UnitsManager::Count(const std::string& name) const {
  return int(std::ranges::count_if(units, [&](auto& unit) { return unit && unit->Object().name == name; }));
}

void UnitsManager::SetSpecialUnit(const std::string& id, int count) {
  auto known = std::ranges::find(specialUnits, id, &std::pair<std::string, int>::first);
  if (known != specialUnits.end()) known->second = count;
  else specialUnits.emplace_back(id, count);
  // Counts attempts and not successes, so a missing template cannot keep the loop going.
  for (int have = Count(id); have < count; ++have) CreateUnit(id, true);
  // Goes from the end, so erasing does not shift the entries still to be seen and the newest units
  // leave first: of 5 with 3 wanted, the last two go.
  for (size_t i = units.size(); i-- > 0 && Count(id) > count;) {
    if (units[i] && units[i]->Object().name == id) Ref(units[i])->Despawn(), units.erase(units.begin() + ptrdiff_t(i));
  }
}

std::string UnitsManager::ChooseNext() {
  // Drops units that are destroyed or have lost their mind. This frees their places below the
  // limit, and ChooseOrdinary relies on it when it uses each unit unchecked.
  std::erase_if(units, [](auto& unit) { return !unit || !unit->AI(); });
  for (auto& [name, count] : specialUnits) {
    // Looked at before the limit, so special units come even to a full city. Missing ones are
    // passed over, or they would block the others.
    if (Count(name) < count && !missing.contains(name)) return name;
  }
  return int(units.size()) < maxUnits ? ChooseOrdinary() : "";
}

std::string UnitsManager::ChooseOrdinary() {
  int cars = 0, walkers = 0;
  for (auto& unit : units) {
    cars += dynamic_cast<PathMapAICar*>(unit->AI()) != nullptr;
    walkers += dynamic_cast<PathMapAIPedestrian*>(unit->AI()) != nullptr;
  }
  // With a limit of 40, cars are added while there are fewer than 10 and walkers while there are
  // fewer than 30. Special units count here too if their mind is of that kind.
  bool canDrive = float(maxUnits) * CARS_RATIO > float(cars) && !paths->CarRoads().empty();
  bool canWalk = float(maxUnits) * (1 - CARS_RATIO) > float(walkers) && !paths->PedestrianRoads().empty();
  // If both kinds have room, chance gives cars a quarter; if only one has, it is taken.
  bool drives = canDrive && (!canWalk || Chance::Between(0.f, 1.f) < CARS_RATIO);
  return drives ? OneOf(carsPath) : canWalk ? OneOf(unitsPath) : "";
}

void UnitsManager::AddUnit() {
  std::string name = ChooseNext();
  if (!name.empty()) CreateUnit(name, true);
}

// While the player watches, it appears when its pictures have been decoded beside the game.
void UnitsManager::AddUnitWithPictures() {
  std::string name = ChooseNext();
  if (name.empty()) return;
  auto onLoaded = [this, name](const Asset<SceneObject>&) {
    // The timer is null once SetActive(false) was called, so pictures that arrive late add
    // nothing.
    if (timer) CreateUnit(name, true);
  };
  ResourcesManager::Instance()->LoadAssetAsync<SceneObject>(UnitBehaviourBase::PATH + name, Callback<Asset<SceneObject>>(this, onLoaded));
}

UnitBehaviourBase* UnitsManager::CreateUnit(const std::string& name, bool initial) {
  if (missing.contains(name)) return nullptr;
  auto* body = ResourcesManager::Instance()->TryInstantiateTemplate(UnitBehaviourBase::PATH + name, TheMap().Object().Child("Units"));
  auto* unit = body ? body->Find<UnitBehaviourBase>() : nullptr;
  if (!unit) {
    if (body) body->Destroy();
    // Remembered so that the error is reported once per location and not at each tick.
    missing.insert(name);
    Report::Error("UnitFactory: there is no character " + name);
    return nullptr;
  }
  // Count and SetSpecialUnit recognise units by this name.
  unit->Object().name = name;
  // Needs the mind, so OnCreate must have run by now.
  unit->AI()->initialSpawn = initial;
  units.push_back(unit);
  return unit;
}
