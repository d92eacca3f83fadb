/*
 * Keeps one lock for each location of the table, and beside it the records of those the server
 * knows as visited or opened. The constructor reads the records first, then builds the locks from
 * them and passes their changes on as one event. Open sends the request; a successful answer adds
 * the contents to the city, marks the record as open and only then releases whoever waits for the
 * result.
 */
#include "game/city/map/LocationsController.h"

#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/LocationRequests.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/net/NetworkController.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

// The defaults are what counts for an entry that isn't an object: known, but not open and without
// a closing time.
struct LocationRecord {
  bool isOpen = false;
  std::optional<int64_t> removeAt;

  template <class Fields>
  void Describe(Fields& f) {
    f("isOpen", isOpen);
    f("removeAt", removeAt);
  }
};

}  // namespace

// The id is part of the preference key, as in ProfileLocationData_valley.LastVisitTime, so
// locations don't share a visit time.
ProfileLocationData::ProfileLocationData(const std::string& id, bool isOpen, std::optional<Moment> removeAt)
    : IsOpen(isOpen), RemoveAt(removeAt), LastVisitTime("ProfileLocationData_" + id + ".LastVisitTime") {}

LocationsController::LocationsController(const Json::Object& visited) {
  for (auto& [id, json] : visited) {
    LocationRecord record;
    if (json.As<Json::Object>()) ReadJson(json, record);  // anything else says no more than that there is one
    std::optional<Moment> removeAt;
    if (record.removeAt) removeAt = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*record.removeAt);
    openedLocations.insert_or_assign(id, ProfileLocationData(id, record.isOpen, removeAt));
  }
  // Replaces whatever the server sent for the home location, so it is open and has no closing
  // time. It must come before the loop, which hands the records to the locks.
  OnLocationOpened("def");
  for (auto& location : DataBaseController::Instance().locationsDB->db.locations) {
    auto known = openedLocations.find(location.id);
    auto& model =
        *locations.emplace_back(std::make_unique<LocationLockModel>(location, known == openedLocations.end() ? nullptr : &known->second));
    // The captured reference stays valid while the vector grows, since the lock itself lives on
    // the heap. The subscription starts after the lock's constructor, so its first state isn't
    // passed on.
    model.OnStateChanged.On(this, [this, &model](LocationState) { OnLocationStateChanged.Raise(&model); });
  }
  MapController::Instance()->Map->OnLocationLoaded.On(this, &LocationsController::OnLocationLoaded);
}

LocationLockModel& LocationsController::GetLocationModel(const std::string& id) const {
  for (auto& model : locations) {
    if (model->Data.id == id) return *model;
  }
  throw std::invalid_argument("location not implemented: " + id);
}

bool LocationsController::CanWorkIn(const std::string& id) const {
  auto& location = GetLocationModel(id);
  return location.IsOpened() && !location.LockObject();
}

void LocationsController::TryToOpenLocationWithCash(const std::string& id, PayConfirmType payConfirmType, Callback<PayResult> callback) {
  GetLocationModel(id).TryToOpenWithCash(payConfirmType, std::move(callback));
}

// Says nothing of the lock: a location may be open here while its state is still Locked, because
// Open is sent as soon as the opening quest is offered.
bool LocationsController::IsOpen(const std::string& id) const {
  auto location = openedLocations.find(id);
  return location != openedLocations.end() && location->second.IsOpen;
}

void LocationsController::OnLocationOpened(const std::string& id) {
  openedLocations.insert_or_assign(id, ProfileLocationData(id, true, {}));
}

RequestResult<> LocationsController::Open(const std::string& id, bool withCash) {
  RequestResult<> answered;
  // Stored before the request goes out, so that UntilOpened finds it. It stays after the answer,
  // and a later Open for the same id replaces it.
  opening.insert_or_assign(id, answered);
  auto onAnswer = [this, id, answered](const Json::Object& answer) {
    const Json* success = answer.Find("success");
    if (success && success->AsBool() && *success->AsBool()) {
      Player::City().AddLocation(answer);
      OnLocationOpened(id);
    }
    // Comes after a refusal too: it tells that the answer is there, not that the location is open.
    answered.OnResult();
  };
  NetworkController::Instance()->ObserveRequest(std::make_unique<OpenLocationRequest>(id, withCash)).On(this, onAnswer);
  return answered;
}

RequestResult<> LocationsController::UntilOpened(const std::string& id) const {
  auto found = opening.find(id);
  return found == opening.end() ? RequestResult<>(std::monostate()) : found->second;
}

std::optional<int> LocationsController::LockObject(const std::string& locationId) {
  auto& lock = DataBaseController::Instance().GetLocationData(locationId).objectUnlockBuildingMode;
  bool isBuilt = lock && Player::City().HaveEntity(*lock, true, false, 1);
  // Without a lock object the field itself is empty, so an empty result means either that none is
  // needed or that it is built.
  return isBuilt ? std::nullopt : lock;
}

std::optional<std::string> LocationsController::PlaceFor(const EntityData& entity) const {
  for (auto& location : entity.mapData.GetAvailableLocations()) {
    // The first match in the entity's own order wins. IsOpened is enough here, so unlike in
    // CanWorkIn the lock object may still be unfinished.
    if (location != MapController::Instance()->Map->CurrentLocation->id && GetLocationModel(location).IsOpened()) return location;
  }
  return {};
}

void LocationsController::LeadTo(const Entity& entity) {
  auto& maps = *MapController::Instance();
  if (entity.Location != maps.Map->CurrentLocation->id)
    MainController::Instance()->LoaderManager().LoadLocationAsync(entity.Location, false);
  else maps.CameraBehaviour->ConstSpeedScrollCameraTo(entity.IsometricData->Position());
}

std::string LocationsController::WayTo(const std::string& locationId) {
  auto& key = DataBaseController::Instance().GetLocationData(locationId).goToLocKey;
  return key.empty() ? "#SHOP_GO_HOME" : key;
}

void LocationsController::OnLocationLoaded(const std::string& id, bool isFriend) {
  auto visited = openedLocations.find(id);
  if (!isFriend && visited != openedLocations.end()) visited->second.LastVisitTime.Set(Clock::Now());
}
