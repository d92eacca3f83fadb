#include "game/city/placement/EntityPlaceManager.h"

#include "engine/base/Retire.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/hud/AwardController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/ConstantsDB.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"

// The two visitors of the city show themselves, the second one when its building is finished.
bool EntityPlaceManager::CanShowEntity(const Entity& entity) {
  if (entity.Data->id == EntityID::UFO_ID) return false;
  auto* building = dynamic_cast<const BuildingEntity*>(&entity);
  return entity.Data->id != EntityID::COLOSSUS_ID || !building || !building->IsBuildingFinished();
}

void EntityPlaceManager::TryShowEntity(Entity& entity, bool visible) {
  if (CanShowEntity(entity)) ShowEntity(entity, visible);
}

void EntityPlaceManager::ShowEntity(Entity& entity, bool visible) {
  if (!entity.EntityBehaviour) CreateNewBehaviour().Initialize(entity, MoveEntityAction::None, visible);
  if (entity.IsometricData->Action != MoveEntityAction::Moving) map.AddEntity(*entity.EntityBehaviour);
}

EntityBehaviour& EntityPlaceManager::CreateNewBehaviour() {
  return *ResourcesManager::Instance()->InstantiateTemplate<EntityBehaviour>("Prefabs/EntityBeh", &map.Object());
}

EntityBehaviour& EntityPlaceManager::InitNewBehaviour(Entity& entity) {
  EntityBehaviour& behaviour = CreateNewBehaviour();
  behaviour.Initialize(entity, MoveEntityAction::None, true);
  return behaviour;
}

void EntityPlaceManager::PlaceEntityOnMap(Entity& entity) { map.SetOnMap(entity, entity.IsometricData->Position()); }

void EntityPlaceManager::PlaceEntity(Entity& entity, bool fromWarehouse) {
  TryShowEntity(entity, true);
  PlaceEntityOnMap(entity);
  ActionFinished(entity, fromWarehouse);
}

// The action is still the one that has brought it here. An upgrade comes without one, and is told by itself.
void EntityPlaceManager::ActionFinished(Entity& entity, bool fromWarehouse) {
  using enum MoveEntityAction;
  switch (entity.IsometricData->Action) {
    case None:
    case ContinuousSelecting: return;
    case Moving: return NetworkController::Instance()->SendRequest(std::make_unique<SaveEntityRequest>(entity), true, false);
    case MovingFromWarehouse: return MovingFromWarehouseFinished(entity);
    case Placing:
    case ContinuousPlacingCore:
    case ContinuousPlacingSub: return fromWarehouse ? MovingFromWarehouseFinished(entity) : Buy(entity);
    case FromItem: return UseItem(entity);
  }
}

void EntityPlaceManager::MovingFromWarehouseFinished(Entity& entity) {
  entity.SetStored(false);
  entity.Location = map.CurrentLocation->id;
  NetworkController::Instance()->SendRequest(std::make_unique<SaveEntityRequest>(entity), true, false);
}

void EntityPlaceManager::Buy(Entity& entity) {
  if (!shopOffer) shopOffer = std::make_unique<EntityPlaceShopOffer>(*entity.Data);
  shopOffer->Buy(entity,
                 BuyEntityRequest::OnResponse(this, [](int sceneId, const std::optional<std::vector<Resource>>& awards) {
                   if (awards) AwardController::GiveBuildingAwards(*awards, sceneId, false);
                 }));
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) building->InitBuilding();
}

void EntityPlaceManager::UseItem(Entity& entity) {
  int itemId = FromItemId.value();
  ProfileController::Instance()->inventory->AddItem(itemId, -1);
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) building->InitBuilding();
  Vector2i cell = entity.IsometricData->Position();
  auto& server = NetworkController::Instance()->Request();
  server.UseItem(itemId, cell.x, cell.y, entity.SceneId, entity.Location, entity.Direction(), entity.Data->id);
  entity.SetStored(false);
  if (entity.Data->decorData && entity.Data->decorData->type == DecorType::Temporary) GiveLifetime(entity);
  FromItemId.reset();
}

void EntityPlaceManager::GiveLifetime(Entity& entity) {
  Moment end = Clock::Now() + ConstantsDB::DecorLifetime;
  int64_t serverEnd = MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(end);
  NetworkController::Instance()->Request().SetVar(DECOR_TIME_LEFT + std::to_string(entity.SceneId), serverEnd);
  if (auto* decor = dynamic_cast<DecorEntity*>(&entity)) decor->SetDieTime(end);
}

void EntityPlaceManager::PlaceEntityFromShop(const EntityData& entityData) {
  auto& maps = *MapController::Instance();
  maps.EntityActionManager->CancelCurrentAction();
  Entity::Place place{map.CurrentLocation->id, maps.CameraBehaviour->IsometricPosition(), Direction::se,
                      ProfileController::Instance()->sceneIDGenerator->GetNew()};
  bought = Entity::CreateEntity(place, entityData.id);
  if (!bought) return;
  Entity& entity = *bought;
  shopOffer = std::make_unique<EntityPlaceShopOffer>(entityData);
  entity.IsometricData->SetPosition(FindPlace(entity));
  EntityBehaviour& behaviour = CreateNewBehaviour();
  behaviour.Initialize(entity, MoveEntityAction::Placing, true);
  entity.IsometricData->MoveWithCam(entity.IsometricData->Position(), true);
  givingUp = entity.IsometricData->OnMoveActionFinish.On(this, [this](bool, MoveEntityAction, const Ref<EntityBehaviour>&) {
    shopOffer.reset();
    Retire(std::move(bought));
  });
  OnPlaceEntityFromShop.Raise(&behaviour, shopOffer->Type());
}

// The nearest free cells around where it is.
Vector2i EntityPlaceManager::FindPlace(const Entity& entity) const {
  constexpr int reach = 40;
  Vector2i start = entity.IsometricData->Position();
  auto isFree = [&](Vector2i cell) {
    return map.CanBePlacedHere(entity, cell) && map.GetObstaclesUnderBuilding(entity, cell).empty();
  };
  for (int ring = 0; ring <= reach; ++ring) {
    for (int x = -ring; x <= ring; ++x) {
      int step = std::abs(x) == ring ? 1 : std::max(1, 2 * ring);
      for (int y = -ring; y <= ring; y += step) {
        if (Vector2i cell = start + Vector2i(x, y); isFree(cell)) return cell;
      }
    }
  }
  return start;
}

// The windows of the payment don't take it out of the player's hand.
void EntityPlaceManager::SetDownAndPay(Entity& entity) {
  if (!shopOffer || std::exchange(entity.IsometricData->AllowWindows, true)) return;
  PayData payment;
  payment.purpose = PaymentPurpose::Shop;
  Callback<PayResult> onPaid(&entity, [this, &entity](PayResult result) { OnPaid(entity, result); });
  ProfileController::Instance()->currencyManager->TryToUseResources(shopOffer->Price(), onPaid, payment);
}

void EntityPlaceManager::OnPaid(Entity& entity, PayResult result) {
  auto& place = *entity.IsometricData;
  place.AllowWindows = false;
  if (result != PayResult::Success) return;
  givingUp.End();
  auto& city = *ProfileController::Instance()->entityController;
  city.AddEntity(std::move(bought));
  PlaceEntity(entity, false);
  EndAction(entity);
  city.OnEntityAdd.Raise(&entity);
  const EntityData& data = *entity.Data;
  shopOffer.reset();
  // Who plants a tree plants more.
  if (data.decorData && !data.shopData->unique) PlaceEntityFromShop(data);
}

void EntityPlaceManager::EndAction(Entity& entity) {
  auto& place = *entity.IsometricData;
  bool isRow = place.CanUseContiniousPlacing(), isDecor = entity.Data->decorData.has_value();
  AudioController::Instance()->PlaySound(isRow ? AudioClipType::RoadSetup : isDecor ? AudioClipType::DecorationSetup : AudioClipType::BuildingMenuClose);
  place.OldPosition = place.Position();
  place.OldDirection = place.Direction();
  place.OnMoveActionFinish.Raise(true, std::exchange(place.Action, MoveEntityAction::None), entity.EntityBehaviour);
}

EntityPlaceShopOffer::EntityPlaceShopOffer(const ::EntityData& entityData)
    : entityData(entityData), price(entityData.shopData ? entityData.shopData->price : std::vector<Resource>()) {}

void EntityPlaceShopOffer::Buy(const Entity& entity, BuyEntityRequest::OnResponse callback) {
  NetworkController::Instance()->SendRequest(std::make_unique<BuyEntityRequest>(entity, std::move(callback)), true, false);
}
