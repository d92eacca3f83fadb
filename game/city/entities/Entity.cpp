/*
 * Builds entities from saved records or from a place, and runs what they have in common: state,
 * view, awards and removal. A record is turned into a Place, the config is looked up by entity id,
 * Make picks the class and Init fills it in. Later changes go through SetState, which tells the
 * entity's own listeners and then the player's events. Destroy ends the running action, then the
 * state, then the view; the object itself is freed by its owner.
 */
#include "game/city/entities/Entity.h"

#include "engine/base/Retire.h"
#include "game/base/JsonHelper.h"
#include "game/base/Report.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/entities/GhostEntity.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/hud/AwardController.h"
#include "game/city/map/IntRect.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/BuildingKind.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/profile/ClientVars.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

bool IsRoadOfTwoCells(const EntityData& data) {
  return data.decorData && data.decorData->type == DecorType::Road && data.mapData.size.x == 2;
}

std::unique_ptr<EntityIsometricData> MakeIsometricData(Entity& entity) {
  auto& data = *entity.Data;
  Vector2i size = data.mapData.size;
  // The special ids are asked first, so such an entity gets its own data whatever its size or
  // decor type.
  if (SpecZoneIsometricData::IsSpecial(data.id)) return std::make_unique<SpecZoneIsometricData>(entity, size);
  if (IsRoadOfTwoCells(data)) return std::make_unique<RoadIsometricData>(entity, size);
  return std::make_unique<EntityIsometricData>(entity, size);
}

// An obstacle that is cleared bit by bit is paid for in expedition energy alone.
bool HasUnfitHealth(const EntityData& data, const Json::Object* adInfo) {
  const Json* health = adInfo ? adInfo->Find("energyHealth") : nullptr;
  int amount = 0;
  if (!health || !health->Get(amount) || !data.decorData || data.decorData->type != DecorType::Obstacle) return false;
  auto& price = data.decorData->destroyPrice;
  // One part of another type is enough to refuse the entity; an empty price passes.
  return std::any_of(price.begin(), price.end(), [](auto& part) { return part.type != AwardType::expedition_energy; });
}

Direction DirectionIn(const Json::Object& json) {
  int number = 0;
  const Json* member = json.Find("dir");
  // The direction may come as a number or as a name. A number outside the enum, such as -1, gives
  // none and isn't tried as a name.
  if (member && member->Get(number)) return number >= 0 && number <= int(Direction::nw) ? Direction(number) : Direction::none;
  auto name = TextIn(json, "dir");
  return name.empty() ? Direction::none : ValueNamed<Direction>(name, Path{nullptr, "dir"});
}

}  // namespace

// The body runs before the members are destroyed, so they still exist during EndLife, while the
// parts of derived classes are already gone.
Entity::~Entity() { EndLife(); }

void Entity::Init(const Place& place, const EntityData& data, const Json::Object* adInfo) {
  Location = place.location;
  SceneId = place.sceneId;
  int editorId = 0;
  const Json* json = adInfo ? adInfo->Find("editorId") : nullptr;
  if (json && json->Get(editorId)) EditorId = editorId;
  Data = &data;
  IsFriend = place.isFriend;
  stored = place.stored;
  // Needs Data, which is set above: the choice of class and the size both come from it.
  IsometricData = MakeIsometricData(*this);
  IsometricData->Init(place.position, place.direction);
}

// Data without a decor part must have a building part, since that is read unchecked at the end. A
// static obstacle is a plain Entity with no behaviour of its own.
std::unique_ptr<Entity> Entity::Make(const EntityData& data) {
  if (data.decorData) {
    if (data.decorData->type == DecorType::Shootable) return std::make_unique<GhostEntity>();
    if (data.decorData->type != DecorType::Obstacle) return std::make_unique<DecorEntity>();
    return data.decorData->isStatic ? std::make_unique<Entity>() : std::make_unique<ObstacleEntity>();
  }
  return BuildingKind::Of(data.buildingData->type).entity();
}

std::unique_ptr<Entity> Entity::CreateEntity(const Place& place, int entityId, const Json::Object* adInfo) {
  const EntityData* data = DataBaseController::Instance().GetEntityData(entityId);
  if (!data) {
    Report::Error(fmt::format("can't find entity in DB by id {}", entityId));
    return nullptr;
  }
  if (HasUnfitHealth(*data, adInfo)) {
    Report::Error(
        fmt::format("Entity: CreateEntity: DestroyPrice for more than just expedition_energy does not currently work with "
                    "energyHealth entityId: {}",
                    entityId));
    return nullptr;
  }
  auto entity = Make(*data);
  Place kept = place;
  // What can't be moved and isn't special is never made as stored, even if the record says so: it
  // stands on the map.
  kept.stored = place.stored && (data->mapData.isMovable || SpecZoneIsometricData::IsSpecial(entityId));
  entity->Init(kept, *data, adInfo);
  return entity;
}

std::unique_ptr<Entity> Entity::CreateEntity(int entityId, const Entity& old) {
  // The new entity takes over the scene id of the old one, so the old one has to leave the
  // registry before this one is added.
  return CreateEntity({old.Location, old.IsometricData->Position(), old.Direction(), old.SceneId, old.Stored(), old.IsFriend}, entityId);
}

std::unique_ptr<Entity> Entity::CreateEntity(const Json::Object& json, bool isFriend) {
  Place place;
  int entityId = JsonObjectExt::Get<int>(json, "entityId");
  place.sceneId = JsonObjectExt::Get<int>(json, "sceneId");
  place.direction = DirectionIn(json);
  place.position = {JsonObjectExt::Get<int>(json, "x"), JsonObjectExt::Get<int>(json, "y")};
  // Without a location the default of Place stays, "def".
  if (auto location = TextIn(json, "location"); !location.empty()) place.location = location;
  const Json* stored = json.Find("stored");
  place.stored = stored && stored->AsBool() && *stored->AsBool();
  place.isFriend = isFriend;
  const Json* adInfo = json.Find("adInfo");
  auto entity = CreateEntity(place, entityId, adInfo ? adInfo->As<Json::Object>() : nullptr);
  // Only here: a new one may get the scene id of one that was sold when the last game ended.
  if (auto* decor = dynamic_cast<DecorEntity*>(entity.get())) decor->RestoreDieTime();
  const Json* slots = json.Find("productionSlotsCount");
  int slotsCount = 0;
  auto* workshop = dynamic_cast<CraftEntity*>(entity.get());
  if (workshop && slots && slots->Get(slotsCount)) workshop->SetProductionSlotsCount(slotsCount);
  return entity;
}

void Entity::SetState(std::unique_ptr<EntityState> next) {
  if (state) state->OnDestroy();
  auto old = std::exchange(state, std::move(next));
  // A state that keeps the previous one takes ownership of it, so the old state lives on inside
  // the new one although its OnDestroy has run.
  if (state && state->keepsPreviousState) state->previousState = std::move(old);
  else Retire(std::move(old));  // its own end may have brought us here
  // Taken before the signals: a listener of the first may call SetState again, and the second
  // still speaks of the state set here.
  Ref<EntityState> current(state.get());
  OnEntityStateChanged.Raise(current);
  Player::Events().EntityStateChanged(this, current);
}

void Entity::SetSkinData(const DbSkin* skin) {
  // The view is refreshed just when the skin differs. Without a view the skin is merely
  // remembered.
  if (std::exchange(skinData, skin) != skin && EntityBehaviour) EntityBehaviour->EntityView->UpdateSkin();
}

void Entity::SetEnabled(bool isEnabled) {
  enabled = isEnabled;
  OnEnableChange.Raise(this);
}

bool Entity::IsMovable() const { return Data->mapData.isMovable && (!state || state->IsMovable()); }

bool Entity::CanMoveToWarehouse() const {
  if (!Data->mapData.isStorable) return false;
  // The state is asked for buildings alone. Decor passes here in any state, so DecorEntity tests
  // for Disabled itself.
  return !state || !Data->buildingData || state->CanMoveToWarehouse(Data->buildingData->type);
}

void Entity::MakePrepareState(std::unique_ptr<PreparingState> prepareState, Callback<> onPrepared, const PrepareHandler& sendNet) {
  // Read now, because the state is moved away below. The answer carries the type and not the
  // state, which may be gone by then.
  auto type = prepareState->PreparingType();
  prepareState->OnPrepared.On(this, [onPrepared] { onPrepared(); });
  SetState(std::move(prepareState));
  sendNet(Callback<>(this, [this, type] { Prepare(type); }));
}

void Entity::MakePrepareState(PreparingType type, Callback<> onPrepared, const PrepareHandler& sendNet) {
  MakePrepareState(std::make_unique<PreparingState>(type), std::move(onPrepared), sendNet);
}

void Entity::Prepare(PreparingType type) {
  auto* preparing = dynamic_cast<PreparingState*>(State());
  // The answer may come after another state was set. It is then dropped, unless the current state
  // prepares for the same type.
  if (preparing && preparing->PreparingType() == type) preparing->Prepare();
}

void Entity::GiveBuildingAwards(const std::vector<Resource>& awards) {
  if (awards.empty()) return;
  auto& map = *MapController::Instance()->Map;
  bool isSeen = !map.IsFriend && map.CurrentLocation && map.CurrentLocation->id == Location;
  // Awards go by scene id if there is a view, or if the entity isn't in the location being shown.
  // What is left is an entity in plain sight without a view: its awards start from its map
  // position.
  if (EntityBehaviour || !isSeen) return AwardController::GiveBuildingAwards(awards, SceneId, false);
  AwardController::GiveAwards(awards, Vector2(MapUtils::MakePixelsFromIsometric(IsometricData->Position())));
}

void Entity::Destroy() {
  // Has to precede DestroyView, which cancels the action that is still running.
  IsometricData->EndAction();  // it won't go back to its old place
  if (state) state->OnDestroy();
  DestroyView();
}

void Entity::DestroyView() {
  IsFlyingToWarehouse = false;
  if (!EntityBehaviour || isDestroyingView) return;
  isDestroyingView = true;  // to end the running action may ask for the same
  // Listeners are told while the view still exists.
  OnDestroyEventView.Raise(this);
  IsometricData->Disable();
  IsometricData->CancelAction();
  // Asked again, because a listener or the cancelled action may have cleared it.
  if (EntityBehaviour) EntityBehaviour->Destroy();
  EntityBehaviour = nullptr;
  isDestroyingView = false;
}

Rect Entity::MakeCullingBounds() const {
  IntRect cells = IntRect::Footprint(IsometricData->Position(), IsometricData->Size());
  auto corner = [](int x, int y) { return glm::trunc(Vector2(MapUtils::MakePixelsFromIsometric({x, y}))); };
  // The far edges lie one past the last cell: with xmin 3 and xmax 4 the area runs from 3 to 5.
  // The cells form a diamond on screen, so each of its four corners supplies one side of the
  // upright rectangle.
  int left = cells.xmin, top = cells.ymin, right = cells.xmax + 1, bottom = cells.ymax + 1;
  return Rect::Between({corner(left, bottom).x, corner(right, bottom).y}, {corner(right, top).x, corner(left, top).y});
}

std::string Entity::ToString() const { return fmt::format("{}:{}:{}", Data->viewData.model, Data->id, SceneId); }
