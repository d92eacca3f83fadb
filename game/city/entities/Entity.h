#pragma once
#include <functional>

#include "engine/base/Callback.h"
#include "engine/base/Streams.h"
#include "game/city/entities/states/PreparingState.h"
#include "game/city/map/EntityIsometricData.h"
#include "game/config/EntityData.h"

class EntityBehaviour;
struct DbSkin;

// One thing on the map of a city: a building, a piece of decor, a road, an obstacle. The registry of its city owns it.
class Entity : public Living {
 public:
  Event<Ref<EntityState>> OnEntityStateChanged;
  Event<Ref<Entity>> OnDestroyEventView;
  Event<Ref<Entity>> OnEnableChange;                // by every write, changed or not
  Subject<Ref<Entity>> NeighbourChangedObservable;  // who came or went beside it

  std::string Location;  // "def" is home
  int SceneId = 0;       // its name to the server, one of a kind in the player's city
  std::optional<int> EditorId;
  bool IsFriend = false;  // it stands in the city of a friend on a visit
  const EntityData* Data = nullptr;
  std::unique_ptr<EntityIsometricData> IsometricData;
  Ref<::EntityBehaviour> EntityBehaviour;  // none while it has no view
  bool IsFlyingToWarehouse = false;
  bool HaveNewSkinOffer = false;

  explicit Entity(std::unique_ptr<EntityState> state = nullptr) : state(std::move(state)) {}
  virtual ~Entity();

  struct Place {
    std::string location = "def";
    Vector2i position;
    ::Direction direction = ::Direction::none;
    int sceneId = 0;
    bool stored = false;
    bool isFriend = false;
  };
  virtual void Init(const Place& place, const EntityData& data, const Json::Object* adInfo);

  // All three give nothing if there can't be such an entity; the reason is reported.
  static std::unique_ptr<Entity> CreateEntity(const Place& place, int entityId, const Json::Object* adInfo = nullptr);
  static std::unique_ptr<Entity> CreateEntity(int entityId, const Entity& inPlaceOf);  // an upgrade
  static std::unique_ptr<Entity> CreateEntity(const Json::Object& json, bool isFriend);

  EntityState* State() const { return state.get(); }
  void SetState(std::unique_ptr<EntityState> next);
  bool HasState(EntityStateType type) const { return state && state->StateType() == type; }

  virtual bool Stored() const { return stored; }
  virtual void SetStored(bool isStored) { stored = isStored; }
  const DbSkin* SkinData() const { return skinData; }
  void SetSkinData(const DbSkin* skin);  // another look; none is its own
  bool Enabled() const { return enabled; }
  virtual void SetEnabled(bool isEnabled);
  ::Direction Direction() const { return IsometricData->Direction(); }
  bool IsMovable() const;
  virtual bool CanMoveToWarehouse() const;

  // A short action that the server confirms: the state changes at once, then the call goes out, and `onPrepared` runs when both the
  // state's time is over and the answer is here. `sendNet` sends the call and has its answer run what it is given.
  using PrepareHandler = std::function<void(Callback<> onAnswer)>;
  void MakePrepareState(std::unique_ptr<PreparingState> prepareState, Callback<> onPrepared, const PrepareHandler& sendNet);
  void MakePrepareState(PreparingType type, Callback<> onPrepared, const PrepareHandler& sendNet);
  void Prepare(PreparingType type);  // the answer is here

  void GiveBuildingAwards(const std::vector<Resource>& awards);

  virtual void Destroy();
  void DestroyView();

  void NotifyNeighbourAdded(Entity& neighbour) { NeighbourChangedObservable.Next(&neighbour); }
  void NotifyNeighbourRemoved(Entity& neighbour) { NeighbourChangedObservable.Next(&neighbour); }

  Rect MakeCullingBounds() const;  // in map pixels
  virtual std::string ToString() const;

 private:
  static std::unique_ptr<Entity> Make(const EntityData& data);

  std::unique_ptr<EntityState> state;
  const DbSkin* skinData = nullptr;
  bool stored = false;
  bool enabled = true;
  bool isDestroyingView = false;
};

// Gives new entities their scene ids.
class SceneIDGenerator {
 public:
  void Check(int id) { currentId = std::max(currentId, id); }  // this one is taken
  int GetNew() { return ++currentId; }
  std::string ToString() const { return "NewId: " + std::to_string(currentId); }

 private:
  int currentId = 0;
};
