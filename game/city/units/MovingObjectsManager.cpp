/*
 * Runs the traffic along the ways of the current location. A loading step rebuilds waysOpen, with
 * one Traffic for each entry of KINDS that has a way there. Each frame OnUpdate hands every
 * Traffic the city whose buildings decide whether it may run; it then starts rides, moves them and
 * removes those that have left. A ride joins a MovingObject, which knows the position, with the
 * sprites of its carriages.
 */
#include "game/city/units/MovingObjectsManager.h"

#include "engine/base/Chance.h"
#include "game/base/AtStart.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LocationLoad.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapSortingData.h"
#include "game/city/map/MapUtils.h"
#include "game/city/units/TurnedPicture.h"
#include "game/config/DataBaseController.h"
#include "game/config/MapDB.h"
#include "game/config/VectorsDB.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"

using enum DbMap::VectorType;
using namespace std::chrono_literals;

namespace {

// The ways were laid for certain layers of their locations.
void Sort(SpriteRenderer& carriage, DbMap::VectorType type, const MovingObject::Place& place) {
  using enum SortingLayers;
  bool isUp = place.course.y > 0, isRight = place.course.x > 0;
  // Sort runs for each carriage in each frame, so the renderer is touched only when something
  // changes.
  auto put = [&](SortingLayers layer, int order = 0) {
    if (carriage.Layer() != layer || carriage.Order() != order) carriage.SetSorting(layer, order);
  };
  switch (type) {
    case defTrain: return put(delimiter_2);
    case defSki: return put(delimiter_b);
    case defWaterBike: return put(Road);
    case defCar:
      // The layer changes along the way: at an isometric y of 32 a car is on delimiter_a, at 33 on
      // delimiter_b.
      return put(MapUtils::MakeIsometricFromPixels(place.point).y < 33 ? delimiter_a : delimiter_b, isUp && isRight ? 30996 : 30995);
    case valleyCar: return put(delimiter_2, isUp ? 25012 : isRight ? 25013 : 25011);
    case valleyTrain:  // it passes behind the hills
      if (isUp && !isRight) return put(place.progress > 1.23f ? delimiter_2 : delimiter_b);
      return put(place.progress > 0.715f ? delimiter_b : delimiter_2);
    // Up to the right and down to the left share one layer, the other two directions the other.
    case nagorCar: return put(isUp == isRight ? delimiter_a : delimiter_1);
    default: return put(delimiter_a);
  }
}

// Each inner list is one look, its carriages from front to back: a car has one, a train four.
const std::vector<std::vector<const char*>> cars{{"car_1"}, {"car_2"}, {"car_3"}, {"car_4"}};
const std::vector<std::vector<const char*>> trains{{"train_engine", "train_wagon", "train_wagon", "train_engine"}};

const StepOf<LocationLoad> leave("moving objects", [](LocationLoad&) {
  if (auto traffic = MovingObjectsManager::Instance()) traffic->CheckCurrentListOfAvalableWays("");
});
const StepOf<LocationLoad> setOut("moving objects set out", [](LocationLoad& load) {
  if (!MovingObjectsManager::Instance()) load.map.Object().Add<MovingObjectsManager>();
  MovingObjectsManager::Instance()->CheckCurrentListOfAvalableWays(load.location.id);
});
const AtStart component([] { ComponentClass::Register<MovingObjectsManager>("MovingObjectsManager"); });

}  // namespace

// The first row reads: once the building TRAIN_DEF is finished, at most one train at a time, a new
// one due about every 45 seconds, with carriages 220 pixels apart. Where the flag is true, the
// building must also be in its Timer state.
const std::vector<Traffic::Kind> MovingObjectsManager::KINDS{
    {defTrain, {EntityID::TRAIN_DEF}, false, 1, 45s, trains, 220},
    {defSki, {EntityID::SKI}, true, 12, 3s, {{"skier_1"}, {"skier_2"}}},
    {defCar, {EntityID::CAR_DEF}, false, 111, 900ms, cars},
    {defWaterBike, {EntityID::WATER_BIKE}, true, 12, 3s, {{"water_bike_1"}, {"water_bike_2"}, {"water_bike_3"}}},
    {valleyCar, {EntityID::CAR_VALLEY}, false, 111, 900ms, cars},
    {nagorCar, {EntityID::CAR_NAGOR}, false, 111, 900ms, cars},
    {winterTrain, {EntityID::TRAIN_WINTER}, false, 1, 45s, trains, 220},
};

// A building that is missing or unfinished keeps the whole kind off its way.
bool Traffic::MayRun(const EntityController& city) const {
  return std::ranges::all_of(kind.buildings, [&](int id) {
    auto* building = dynamic_cast<BuildingEntity*>(city.GetEntityByEntityId(id, false));
    if (!building || !building->IsBuildingFinished()) return false;
    return !kind.needsWork || building->HasState(EntityStateType::Timer);
  });
}

void Traffic::Update(const EntityController& city, float seconds) {
  bool mayRun = MayRun(city);
  // A ride sent by PassBy may finish although the buildings don't allow traffic. The flag falls
  // with the last ride, and from then on the buildings alone decide.
  isPassingBy = isPassingBy && !rides.empty();
  if (!mayRun && !isPassingBy) return Stop();
  if (mayRun && (!next || Clock::Now() >= *next)) {
    if (rides.size() < kind.most) AddOne();
    // The time is set anew even if the way was full and nothing was added. The factor keeps rides
    // from coming like clockwork: 45 seconds become roughly 39 to 51.
    next = Clock::Now() + std::chrono::duration_cast<Duration>(kind.period * double(Chance::Between(0.875f, 1.125f)));
  }
  std::erase_if(rides, [&](Ride& ride) {
    // The length reaches from the front to the last carriage, so a ride ends only when that one
    // has left too: 3 * 220 = 660 pixels for a train, 0 for a car.
    bool goesOn = ride.object->Update(seconds, float(ride.carriages.size() - 1) * kind.carriage);
    if (goesOn) Show(ride);
    else Remove(ride);
    return !goesOn;
  });
}

void Traffic::Stop() {
  for (auto& ride : rides) Remove(ride);
  rides.clear();
  // With no time set, the first ride starts at once when traffic is allowed again.
  next.reset();
}

void Traffic::AddOne() {
  auto& look = kind.looks[size_t(Chance::Below(int(kind.looks.size())))];
  // Create throws for a way of fewer than two points.
  Ride ride{MovingObject::Create(kind.type, DataBaseController::Instance().vectorsDB->GetVectorByType(kind.type)), {}};
  for (auto* carriage : look) ride.carriages.push_back({carriage, &parent->AddChild(std::string(NameOf(kind.type))).Add<SpriteRenderer>()});
  Show(ride);
  rides.push_back(std::move(ride));
}

// Sends an extra ride, whatever the limit and the timetable say, and moves it ahead until it is
// next to the place.
void Traffic::PassBy(Vector2 place) {
  constexpr float step = 0.05f;
  AddOne();
  isPassingBy = true;
  auto& object = *rides.back().object;
  // Goes on while the distance shrinks and stops at the first step where it doesn't, so the ride
  // ends up just past the nearest point. With distances 300, 297, 298 it stops at 298.
  for (float nearest = INFINITY, now; (now = glm::distance(object.At().point, place)) < nearest; nearest = now) object.Update(step, 0);
}

void Traffic::Show(Ride& ride) const {
  for (size_t i = 0; i < ride.carriages.size(); ++i) {
    auto& [look, carriage, shown] = ride.carriages[i];
    auto place = ride.object->At(float(i) * kind.carriage);
    // A new picture is needed only when the course changes, as at a bend; exchange stores the new
    // course and returns the old one to compare.
    if (std::exchange(shown, place.course) != place.course) {
      carriage->SetSprite(SpriteHandle(TurnedPicture(look, MapUtils::MakeFloatIsometricFromPixels(place.course))));
    }
    carriage->Object().transform.SetLocalPosition(Vector3(place.point, 0));
    constexpr float fading = 60;  // pixels in which it comes into sight and leaves it
    // Halfway through, at 30 pixels from an end, alpha is 0.5. Carriages still before the start or
    // already beyond the end have a toEnd below 0 and are clamped to invisible.
    carriage->SetColor(Color::White.WithAlpha(std::clamp(place.toEnd / fading, 0.f, 1.f)));
    Sort(*carriage, kind.type, place);
  }
}

// Destroys only the scene objects; the caller takes the ride itself out of rides.
void Traffic::Remove(const Ride& ride) {
  for (auto& carriage : ride.carriages) {
    if (carriage.renderer) carriage.renderer->Object().Destroy();
  }
}

void MovingObjectsManager::CheckCurrentListOfAvalableWays(const std::string& locationId) {
  waysOpen.clear();
  auto known = VectorsDB::DependenceByLocation.find(locationId);
  if (known == VectorsDB::DependenceByLocation.end()) return;
  auto& ways = DataBaseController::Instance().mapDB->db.vectorDatas;
  for (auto& kind : KINDS) {
    // The location must list the kind and the map must hold a way for it, or AddOne would have
    // nothing to follow.
    bool isHere = std::ranges::count(known->second, kind.type) > 0 && std::ranges::count(ways, kind.type, &DbMap::VectorData::type) > 0;
    if (isHere) waysOpen.push_back(std::make_unique<Traffic>(kind, *MapController::Instance()->Map->Object().Child("Units")));
  }
}

void MovingObjectsManager::PassBy(DbMap::VectorType type, Vector2 place) {
  for (auto& way : waysOpen) {
    if (way->Of().type == type) way->PassBy(place);
  }
}

void MovingObjectsManager::OnUpdate() {
  if (waysOpen.empty() || !MapController::Instance()->Map->Object().Child("Units")->IsActive()) return;  // behind a still picture
  bool isFriend = MapController::Instance()->Map->IsFriend;
  // On a visit the friend's buildings decide what runs, not the player's own.
  auto& city = isFriend ? *FriendProfileController::Instance()->EntityController : Player::City();
  for (auto& way : waysOpen) way->Update(city, float(FrameTime::Delta()));
}
