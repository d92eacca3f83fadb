#pragma once
#include <map>

#include "engine/base/Json.h"
#include "game/base/Pref.h"
#include "game/base/RequestResult.h"
#include "game/city/map/LocationLockModel.h"

class Entity;
struct EntityData;

// What the server knows of a location that the player has opened.
class ProfileLocationData {
 public:
  ProfileLocationData(const std::string& id, bool isOpen, std::optional<Moment> removeAt);

  bool IsOpen;
  std::optional<Moment> RemoveAt;
  OptionalPref<Moment> LastVisitTime;
};

// The locations of the player, each with its lock. The home location is always open.
class LocationsController : public Living {
 public:
  Event<Ref<LocationLockModel>> OnLocationStateChanged;

  explicit LocationsController(const Json::Object& locations);

  const std::vector<std::unique_ptr<LocationLockModel>>& Locations() const { return locations; }  // as the table has them
  LocationLockModel& GetLocationModel(const std::string& id) const;                               // throws for an unknown id
  bool CanWorkIn(const std::string& id) const;  // the player may go there, and no veil keeps things from his finger
  void TryToOpenLocationWithCash(const std::string& id, PayConfirmType payConfirmType, Callback<PayResult> callback);

  const std::map<std::string, ProfileLocationData>& OpenedVisitedLocations() const { return openedLocations; }
  bool IsOpen(const std::string& id) const;  // the server has prepared what stands there
  void OnLocationOpened(const std::string& id);

  // Lets the server open it, if the player may go there. What stands in it joins the player's city, whatever becomes of the journey.
  RequestResult<> Open(const std::string& id, bool withCash = false);
  RequestResult<> UntilOpened(const std::string& id) const;  // over at once, unless the server is just opening it

  // The building that keeps a location closed as long as the player hasn't finished it.
  static std::optional<int> LockObject(const std::string& locationId);

  // Another location where it could stand, and where the player may go.
  std::optional<std::string> PlaceFor(const EntityData& entity) const;
  static void LeadTo(const Entity& entity);                 // the camera goes there, or the player travels first
  static std::string WayTo(const std::string& locationId);  // the key of what a button that leads there says

 private:
  void OnLocationLoaded(const std::string& id, bool isFriend);

  std::vector<std::unique_ptr<LocationLockModel>> locations;
  std::map<std::string, ProfileLocationData> openedLocations;
  std::map<std::string, RequestResult<>> opening;
};
