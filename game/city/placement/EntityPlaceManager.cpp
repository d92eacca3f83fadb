/*
 * Puts buildings and decor into the player's hand and carries a finished placement through to its
 * result: a purchase, a used item or a saved position. The ways in from shop, item and warehouse
 * first cancel the action under way, then choose or create an entity, give it a first cell and
 * pass it to TakeInHand, which makes its view. PlaceEntity takes the cells and lets ActionFinished
 * pick the result by the kind of action. Between those two moments newEntity, shopOffer,
 * FromItemId and currentBehaviourUnderAction describe what is in hand. Rows are driven by handlers
 * of OnMoveActionFinish, so the order in which they are subscribed matters.
 */
#include "game/city/placement/EntityPlaceManager.h"

#include "engine/animate/Tween.h"
#include "engine/base/Retire.h"
#include "engine/input/Collider.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/RewardWindow.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/ConstantsDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/ItemsDB.h"
#include "game/config/Localization.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/ITutorials.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

// What comes with a purchase that is never seen on the map.
BuyEntityRequest::OnResponse GiveAtOnce() {
  // The scene id is ignored, since there is no view on the map for the awards to belong to. They
  // go straight into the profile, and an absent list adds nothing.
  return BuyEntityRequest::OnResponse::OfValues([](int, const std::optional<std::vector<Resource>>& awards) {
    if (awards) ProfileController::Instance()->AddResources(*awards);
  });
}

// The place that the game proposes may lie at the edge of the screen, or beyond it. A lesson leads there by itself, but "Show me" ends
// with the purchase.
Routine BringIntoSight(Ref<Entity> entity) {
  constexpr Vector2 edge{420, 330};  // for the buttons around it, clear of the HUD
  // A frame passes here, so the entity and the camera are looked up and tested only afterwards:
  // either may be gone by then.
  co_await NextFrame();
  auto ui = UIController::Instance();
  if (!entity || !ui || !ui->MapCamera() || ITutorials::Current().IsActive()) co_return;
  Vector2 place = entity->IsometricData->GetBounds().Center();
  // Canvas coordinates count from the middle, so half the size less the edge is how far a place
  // may lie to either side. A canvas of 1920 by 1080 leaves 540 by 210: a place at (600, 0) makes
  // the camera scroll, one at (500, 200) doesn't.
  Vector2 reach = ui->UI().LocalRect().Size() / 2.f - edge, shown = glm::abs(ui->MakeCanvasFromMap(place));
  if (shown.x <= reach.x && shown.y <= reach.y) co_return;
  auto& camera = *MapController::Instance()->CameraBehaviour;
  camera.Stop();
  camera.ScrollCameraTo(place, 0.5f);
}

}  // namespace

// The mother of the little monster goes when she is awake.
bool EntityPlaceManager::CanShowEntity(const Entity& entity) {
  // The cast gives null for anything but a building, and that is always shown. Only a finished
  // building with this one id is held back.
  auto* building = dynamic_cast<const BuildingEntity*>(&entity);
  return entity.Data->id != EntityID::COLOSSUS_ID || !building || !building->IsBuildingFinished();
}

void EntityPlaceManager::TryShowEntity(Entity& entity, bool visible) {
  if (CanShowEntity(entity)) ShowEntity(entity, visible);
}

// An entity that has a view keeps it, and then the visible flag has no effect. PlaceEntity comes
// here while the action is still set, so an entity that was being moved isn't added to the map a
// second time.
void EntityPlaceManager::ShowEntity(Entity& entity, bool visible) {
  if (!entity.EntityBehaviour) CreateNewBehaviour().Initialize(entity, MoveEntityAction::None, visible);
  if (entity.IsometricData->Action != MoveEntityAction::Moving) map.AddEntity(*entity.EntityBehaviour);
}

// The new object hangs under the map's object and knows no entity yet, so whoever calls this must
// call Initialize on it before anything else uses it.
EntityBehaviour& EntityPlaceManager::CreateNewBehaviour() {
  return *ResourcesManager::Instance()->InstantiateTemplate<EntityBehaviour>("Prefabs/EntityBeh", &map.Object());
}

// Unlike ShowEntity, this makes a view even if the entity has one, asks nothing about whether it
// may be shown, and doesn't add it to the map.
EntityBehaviour& EntityPlaceManager::InitNewBehaviour(Entity& entity) {
  EntityBehaviour& behaviour = CreateNewBehaviour();
  behaviour.Initialize(entity, MoveEntityAction::None, true);
  return behaviour;
}

// Takes the cells under the entity's present position, so that position has to be final by now.
void EntityPlaceManager::PlaceEntityOnMap(Entity& entity) { map.SetOnMap(entity, entity.IsometricData->Position()); }

// ActionFinished comes last: it sends the entity to the server as it stands, and the two steps
// before it still rely on the action that is being finished.
void EntityPlaceManager::PlaceEntity(Entity& entity, bool fromWarehouse) {
  TryShowEntity(entity, true);
  PlaceEntityOnMap(entity);
  ActionFinished(entity, fromWarehouse);
}

// The action is still the one that has brought it here. An upgrade comes without one, and is told by itself.
void EntityPlaceManager::ActionFinished(Entity& entity, bool fromWarehouse) {
  using enum MoveEntityAction;
  // PlaceInTurn reads this field to learn whether something is in hand, so it is cleared before
  // any of the results below.
  currentBehaviourUnderAction = nullptr;
  switch (entity.IsometricData->Action) {
    case None:
    case ContinuousSelecting: return;
    case Moving: return Send<SaveEntityRequest>(entity);
    case MovingFromWarehouse: return MovingFromWarehouseFinished(entity);
    case Placing:
    case ContinuousPlacingCore:
    // A continuous row can be fed from the warehouse as well as from the shop, so the action alone
    // doesn't tell them apart. The flag decides between taking out a stored entity and paying for
    // a new one.
    case ContinuousPlacingSub: return fromWarehouse ? MovingFromWarehouseFinished(entity) : Buy(entity);
    case FromItem: return UseItem(entity);
  }
}

// The entity may have been stored while the player was in another location, so it takes on the
// current one. Both fields are set before the request is made from the entity.
void EntityPlaceManager::MovingFromWarehouseFinished(Entity& entity) {
  entity.SetStored(false);
  entity.Location = map.CurrentLocation->id;
  Send<SaveEntityRequest>(entity);
}

void EntityPlaceManager::Buy(Entity& entity) {
  // A placement that holds no offer is bought at the price in the entity's own shop data. The
  // local pointer also keeps the offer alive until its price has been read below.
  auto offer = shopOffer ? shopOffer : std::make_shared<EntityPlaceShopOffer>(*entity.Data);
  offer->Buy(entity, BuyEntityRequest::OnResponse(this, [](int sceneId, const std::optional<std::vector<Resource>>& awards) {
               if (awards) AwardController::GiveBuildingAwards(*awards, sceneId, false);
             }));
  // Decor is done once its purchase is sent. Only a building is tracked and has its own start,
  // InitBuilding.
  auto* building = dynamic_cast<BuildingEntity*>(&entity);
  if (!building) return;
  SpendAnalytics::TrackBuyBuilding(*building, offer->Price());
  building->InitBuilding();
}

void EntityPlaceManager::UseItem(Entity& entity) {
  // PlaceEntityFromItem must have set this, as value() throws when it is empty.
  int itemId = FromItemId.value();
  // The count drops only now, when the entity is set down, so while it is in hand its own item is
  // still counted.
  Player::Held().AddItem(itemId, -1);
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) building->InitBuilding();
  Vector2i cell = entity.IsometricData->Position();
  auto& server = NetworkController::Instance()->Request();
  server.UseItem(itemId, cell.x, cell.y, entity.SceneId, entity.Location, entity.Direction(), entity.Data->id);
  // CreateNew made it as a stored one; from here on it counts as standing in the city.
  entity.SetStored(false);
  if (entity.Data->decorData && entity.Data->decorData->type == DecorType::Temporary) GiveLifetime(entity);
  FromItemId.reset();
}

// One end is kept in two clocks: the server variable holds server seconds, the entity holds client
// time. The scene id is part of the variable's name, so scene 57 writes to decor_time_left_57.
void EntityPlaceManager::GiveLifetime(Entity& entity) {
  Moment end = Clock::Now() + ConstantsDB::DecorLifetime;
  int64_t serverEnd = MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(end);
  NetworkController::Instance()->Request().SetVar(DECOR_TIME_LEFT + std::to_string(entity.SceneId), serverEnd);
  if (auto* decor = dynamic_cast<DecorEntity*>(&entity)) decor->SetDieTime(end);
}

// What is in the player's hand goes, also a house that he was moving: its ground isn't free.
void EntityPlaceManager::CheckCurrentAction() { MapController::Instance()->EntityActionManager->CancelCurrentAction(); }

// The result is only borrowed: newEntity owns it until TakeNew hands it over or DropNew destroys
// it. It starts at the cell in the middle of the camera, where the search for a free place then
// begins. Null means that no entity could be made, and callers must stop there.
Entity* EntityPlaceManager::CreateNew(const EntityData& data, Direction direction, bool stored) {
  Vector2i centre = MapController::Instance()->CameraBehaviour->IsometricPosition();
  int sceneId = Player::SceneIds().GetNew();
  newEntity = Entity::CreateEntity({map.CurrentLocation->id, centre, direction, sceneId, stored, false}, data.id);
  return newEntity.get();
}

// The trial entity has scene id 0, is never shown and is freed on return; newEntity isn't touched.
// The finder returns a cell without saying whether it is free, hence the second question to the
// map. A tutorial's own choice of place plays no part here.
bool EntityPlaceManager::HasRoomFor(int entityId) const {
  Vector2i centre = MapController::Instance()->CameraBehaviour->IsometricPosition();
  auto trial = Entity::CreateEntity({map.CurrentLocation->id, centre, Direction::se, 0, false, false}, entityId);
  return trial && map.CanBePlacedHere(*trial, GetStandardPosition(*trial));
}

void EntityPlaceManager::DropNew() {
  if (!newEntity) return;
  // The member is emptied before Destroy runs, so a call that comes back here meanwhile finds
  // nothing to drop.
  auto gone = std::move(newEntity);
  gone->Destroy();
  Retire(std::move(gone));
}

// Callers set the position first, so that the view starts from it. BringIntoSight waits a frame
// before it looks, so a MoveToTarget that a caller makes right after this is already taken into
// account.
EntityBehaviour& EntityPlaceManager::TakeInHand(Entity& entity, MoveEntityAction action) {
  EntityBehaviour& behaviour = CreateNewBehaviour();
  behaviour.Initialize(entity, action, true);
  currentBehaviourUnderAction = &behaviour;
  MapController::Instance()->Start(BringIntoSight(&entity));
  return behaviour;
}

// Once it has been set down; the camera goes there, so that the next one begins beside it.
void EntityPlaceManager::AfterPlacing(Entity& entity, Callback<> next) {
  auto onFinish = [this, placed = &entity, next = std::move(next)](bool applied, MoveEntityAction, const Ref<EntityBehaviour>&) {
    // This has to come before next(), which may subscribe the following entity through the same
    // member; ending it afterwards would cut off the new one.
    following.End();
    if (!applied) return;
    Vector2i cell = placed->IsometricData->Position();
    finder.SetPos(cell);
    // With a duration of zero the camera is there at once. The next placement reads the camera's
    // cell straight away, and a slow scroll would start it from the old place.
    MapController::Instance()->CameraBehaviour->ScrollCameraTo(cell, 0);
    next();
  };
  following = entity.IsometricData->OnMoveActionFinish.On(this, onFinish);
}

void EntityPlaceManager::PlaceEntityFromShop(std::shared_ptr<IEntityPlaceShopOffer> offer) {
  CheckCurrentAction();
  if (map.CurrentLocation->isExpedition) {
    Vector2i centre = MapController::Instance()->CameraBehaviour->IsometricPosition();
    // Scene id 0 is a blank that BuyIntoWarehouse fills after the payment, so a refused payment
    // uses up no id. That routine is static and runs on the profile controller, without need of
    // this manager.
    Entity::Place place{map.CurrentLocation->id, centre, GetDirectionForEntity(), 0, true, false};
    ProfileController::Instance()->Start(BuyIntoWarehouse(std::move(offer), place));
    return;
  }
  auto& data = offer->EntityData();
  Entity* entity = CreateNew(data, GetDirectionForEntity(), false);
  if (!entity) return;
  shopOffer = offer;
  auto& place = *entity->IsometricData;
  // Subscribed before AfterPlacing, so that it is heard first. The other way round it would clear
  // the offer that the next placement has just set. The follow-up therefore keeps its own copy of
  // the offer.
  offerEnds = place.OnMoveActionFinish.On(this, [this](bool, MoveEntityAction, const Ref<EntityBehaviour>&) {
    offerEnds.End();
    shopOffer = nullptr;
  });
  place.MoveWithCam(GetPositionForEntity(*entity), true);
  EntityBehaviour& behaviour = TakeInHand(*entity, MoveEntityAction::Placing);
  OnPlaceEntityFromShop.Raise(&behaviour, offer->Type());
  // Only decor goes on by itself, unless it is unique or the offer ends with this purchase. Where
  // continuous placing is possible, no follow-up is arranged here.
  bool isSingle = data.type != EntityType::Decor || (data.shopData && data.shopData->unique) || offer->IsLimited();
  if (!isSingle && !place.CanUseContiniousPlacing()) AfterPlacing(*entity, {this, [this, offer] { PlaceEntityFromShop(offer); }});
  // The target overrides whatever cell was found above.
  if (auto* fixed = dynamic_cast<SpecZoneIsometricData*>(&place)) fixed->MoveToTarget();
}

// Needs both an offer and a new entity in hand. The entity is marked as stored before Buy, which
// makes its request from it, and loses its view before the city becomes its owner.
void EntityPlaceManager::StoreWhatIsBought() {
  auto offer = shopOffer;
  auto bought = TakeNew();
  bought->SetStored(true);
  offer->Buy(*bought, GiveAtOnce());
  bought->IsometricData->EndAction();
  bought->DestroyView();
  Player::City().ApplyBuildToWarehouse(std::move(bought), true);
}

// On an expedition nothing is built: what is bought there waits at home.
Routine EntityPlaceManager::BuyIntoWarehouse(std::shared_ptr<IEntityPlaceShopOffer> offer, Entity::Place place) {
  PayData payment;
  payment.purpose = PaymentPurpose::Shop;
  payment.entityId = offer->EntityData().id;
  auto paid = Player::Currencies().TryToUseResources(offer->Price(), payment);
  PayResult result = co_await paid;
  // Any other result ends here, before an entity or a scene id exists.
  if (result != PayResult::Success) co_return;
  place.sceneId = Player::SceneIds().GetNew();
  auto entity = Entity::CreateEntity(place, offer->EntityData().id);
  if (!entity) co_return;
  offer->Buy(*entity, GiveAtOnce());
  Player::City().ApplyBuildToWarehouse(std::move(entity), true);
  auto& data = offer->EntityData();
  auto itemId = DataBaseController::Instance().itemsDB->GetItemWithEntity(data.id);
  // The purchase is complete by now; without an item that stands for the entity there is only no
  // window to show it.
  if (!itemId) co_return;
  auto window = RewardWindow::ForPromotion({Resource(ResourceType{AwardType::item, *itemId}, 1)}, data.BingoThumb());
  window->ToCome->Take();  // it lies in the warehouse already
  window->Header = Localization::Loc("#COMEBACK_AWARD_HEADER");
  window->Desc = Localization::Loc("#BINGO_TUTORIAL_6");
  window->SubtitleTextGetter = [id = data.id] { return Localization::GetEntityName(id); };
  Windows().OpenWindowOnTop(std::move(window));
}

// The one in hand stays marked as stored until it is set down, so a caller that holds one passes
// it as the exception, or it would be found as its own successor.
Entity* EntityPlaceManager::AnotherStored(int entityId, const Entity* but) const {
  auto& list = Player::City().Entities.GetEntitiesById(entityId);
  auto found = std::ranges::find_if(list, [&](Entity* one) { return one != but && one->Stored(); });
  return found == list.end() ? nullptr : *found;
}

std::optional<int> EntityPlaceManager::ItemThatStandsFor(int entityId) {
  for (auto* item : Player::Held().GetItemsByType(ItemType::ExteriorItem)) {
    if (item->data->entityId == entityId && item->count > 0) return item->data->id;
  }
  return {};
}

// A refusal opens the population window by itself, so callers only have to stop. Don't use this as
// a silent test.
bool EntityPlaceManager::HavePopulationSpaceForBuild(const EntityData& data) {
  int need = 0;
  if (Population::Current()->CheckMaxPopulationIsEnoughFor(data, need)) return true;
  Windows().OpenWindowOnTop("Prefabs/UI/Windows/PopulationWindow", true);
  return false;
}

void EntityPlaceManager::PlaceEntityFromItem(int itemId) {
  CheckCurrentAction();
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  auto* data = item && item->entityId ? DataBaseController::Instance().GetEntityData(*item->entityId) : nullptr;
  if (!data || !HavePopulationSpaceForBuild(*data)) return;
  // Made as stored until UseItem sets it down. The direction is fixed here; GetDirectionForEntity
  // is asked only for the shop.
  Entity* entity = CreateNew(*data, Direction::se, true);
  if (!entity) return;
  FromItemId = itemId;
  auto& place = *entity->IsometricData;
  place.SetPosition(GetPositionForEntity(*entity));
  EntityBehaviour& behaviour = TakeInHand(*entity, MoveEntityAction::FromItem);
  OnPlaceEntityFromItem.Raise(&behaviour);
  // The item in hand is still counted: of two, one is left to follow, while a count of one leads
  // on to the warehouse.
  if (Player::Held().GetItemCount(itemId) > 1) {
    AfterPlacing(*entity, {this, [this, itemId] { PlaceEntityFromItem(itemId); }});
  } else if (AnotherStored(data->id, nullptr)) {
    AfterPlacing(*entity, {this, [this, id = data->id] { PlaceEntityFromWarehouse(id, false); }});
  }
  if (auto* fixed = dynamic_cast<SpecZoneIsometricData*>(&place)) fixed->MoveToTarget();
}

void EntityPlaceManager::PlaceEntityFromItemOneByOne(std::vector<int> itemIds) {
  MapController::Instance()->Start(PlaceInTurn(std::move(itemIds)));
}

// Until the player lets one go. The next one of a kind comes into his hand by itself. He may have travelled since he got them: what can't
// stand where he is now stays with his things.
Routine EntityPlaceManager::PlaceInTurn(std::vector<int> itemIds) {
  for (int itemId : itemIds) {
    if (!AwardController::CanBePlacedHere(ItemResource(itemId, 1))) continue;
    // AfterPlacing may already have brought the next of the kind into the hand. With 7 twice in
    // the list, the second turn then adopts that one, where a new call would cancel it.
    bool isThere = currentBehaviourUnderAction && FromItemId == itemId;
    Ref<EntityBehaviour> before = currentBehaviourUnderAction;
    if (!isThere) PlaceEntityFromItem(itemId);
    // An empty hand, or the same view as before the call, means that nothing new was taken up, and
    // the row ends.
    if (!currentBehaviourUnderAction || (!isThere && currentBehaviourUnderAction == before)) break;
    RequestResult<bool> placed;
    currentBehaviourUnderAction->Entity->IsometricData->OnMoveActionFinish.On(
        this, [placed](bool applied, MoveEntityAction, const Ref<EntityBehaviour>&) { placed.OnResult(applied); });
    bool isPlaced = co_await placed;
    if (!isPlaced) break;
  }
  // Reached both when the list has run out and when the row was broken off.
  OneByOneCompleteObservable.Next({});
}

void EntityPlaceManager::PlaceEntityFromWarehouse(int entityId, bool isNext) {
  if (Entity* entity = AnotherStored(entityId, nullptr)) PlaceEntityFromWarehouse(*entity, isNext);
}

void EntityPlaceManager::PlaceEntityFromWarehouse(Entity& entity, bool isNext) {
  IsNext = isNext;
  CheckCurrentAction();
  if (!HavePopulationSpaceForBuild(*entity.Data)) {
    // Only a row that was under way is reported as ended. The entity before this one kept silent
    // because another was to follow, so without this nobody would hear of the end.
    if (std::exchange(IsNext, false)) OnEndBuildSequence.Raise();
    return;
  }
  entity.DestroyView();  // it may still be on its way there
  auto& place = *entity.IsometricData;
  // The search begins at the entity's own position, which is still its old one from before it was
  // stored. The middle of the screen has to replace it first.
  place.SetPosition(MapController::Instance()->CameraBehaviour->IsometricPosition());
  place.SetPosition(GetPositionForEntity(entity));
  EntityBehaviour& behaviour = TakeInHand(entity, MoveEntityAction::MovingFromWarehouse);
  OnPlaceEntityFromWarehouse.Raise(&behaviour);
  int id = entity.Data->id;
  bool goesOn = !place.CanUseContiniousPlacing();
  bool hasAnother = goesOn && AnotherStored(id, &entity);
  auto itemId = goesOn && !hasAnother ? ItemThatStandsFor(id) : std::nullopt;
  // Heard before the next one comes into the hand.
  sequenceEnds =
      place.OnMoveActionFinish.On(this, [this, isLast = !hasAnother](bool applied, MoveEntityAction, const Ref<EntityBehaviour>&) {
        sequenceEnds.End();
        if (applied && !isLast) return;
        IsNext = false;
        OnEndBuildSequence.Raise();
      });
  if (hasAnother) AfterPlacing(entity, {this, [this, id] { PlaceEntityFromWarehouse(id, true); }});
  else if (itemId) AfterPlacing(entity, {this, [this, itemId] { PlaceEntityFromItem(*itemId); }});
}

// A second call for a stored entity does nothing, so neither the request nor the event is
// repeated. The event doesn't wait for the flight: the entity counts as stored while its picture
// is still on the way.
void EntityPlaceManager::PutEntityToWarehouse(Entity& entity, bool animate, bool removeFromMap) {
  if (entity.Stored()) return;
  entity.SetStored(true);
  entity.IsometricData->EndAction();
  Send<SaveEntityRequest>(entity);
  if (removeFromMap) map.RemoveFromMap(entity);
  if (animate && entity.EntityBehaviour) FlyToWarehouse(entity);
  else entity.DestroyView();
  TellStored(entity);
}

void EntityPlaceManager::TellStored(Entity& entity) {
  OnPlaceEntityToWarehouse.Raise(&entity);
  ProfileController::Instance()->AddLastWarehouseEntityId(entity.Data->id);
}

// Only its picture, into the button that it can be had back from.
void EntityPlaceManager::FlyToWarehouse(Entity& entity) {
  constexpr float seconds = 0.5f;
  EntityBehaviour& flying = *entity.EntityBehaviour;
  entity.IsFlyingToWarehouse = true;
  flying.EntityView->SetActionSortingOrder();
  // Without its colliders the flying picture takes no taps meant for what lies beneath.
  for (auto* outline : flying.Object().FindAllInChildren<Collider>()) outline->SetEnabled(false);
  // The button lives on the canvas and the view on the map, so its place is converted, once, as
  // the flight begins.
  Vector2 target = UIController::Instance()->MakeMapFromCanvas(AwardController::GetWarehouse());
  Tween::Sequence()
      .Append(Tween::MoveInWorld(flying.Object(), target, seconds))
      .Join(Tween::Scale(flying.Object(), 0.2f, seconds))
      .BindTo(&flying)
      .OnComplete(&entity, &Entity::DestroyView);
}
