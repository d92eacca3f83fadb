/*
 * Ties a piece of decor to the houses it affects and ends decor whose time runs out. UpdateBonus
 * compares the houses the map names now with the kept list, tells those that dropped out and those
 * in range, then stores the new list; ClearBonus takes the bonus back. The timer leads to
 * Activate, which locks the decor and asks the server to buy it, and the entity goes when the
 * answer is here.
 */
#include "game/city/entities/DecorEntity.h"

#include "game/base/MainController.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/net/NetworkController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Player.h"

void DecorEntity::Init(const Place& place, const EntityData& data, const Json::Object* adInfo) {
  Entity::Init(place, data, adInfo);
  if (data.decorData->bonusData) {
    IsometricData->OnMoveActionFinish.On(this, [this](bool apply, MoveEntityAction, const Ref<::EntityBehaviour>&) {
      if (apply) UpdateBonus();
    });
  }
}

void DecorEntity::RestoreDieTime() {
  if (Data->decorData->type != DecorType::Temporary || IsFriend) return;
  // Saved in server time under a key that ends in the scene id; zero or less means that no end was
  // saved.
  auto endTime = Player::Vars().GetVar<int64_t>(EntityPlaceManager::DECOR_TIME_LEFT + std::to_string(SceneId));
  if (endTime > 0) SetDieTime(MainController::Instance()->TimeManager()->ServerTimestampToClientTime(endTime));
}

void DecorEntity::UpdateBonus() {
  if (!Data->decorData->bonusData) return;
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  auto houses = map ? map->GetAffectedSimpleEntities(*this) : std::vector<SimpleEntity*>();
  for (auto& house : affectedEntities) {
    // With A and B kept and B and C reported, A loses the decor, B and C are told of it, and the
    // list becomes B, C. Without a map nothing is reported, so each kept house loses it.
    if (house && std::find(houses.begin(), houses.end(), house.Get()) == houses.end()) house->OnDecorRemoved(*this);
  }
  for (auto* house : houses) house->OnDecorAdded(*this);
  affectedEntities.assign(houses.begin(), houses.end());
}

void DecorEntity::AddToAffectedList(SimpleEntity& house) {
  auto found = std::find(affectedEntities.begin(), affectedEntities.end(), &house);
  if (found == affectedEntities.end()) affectedEntities.push_back(&house);
}

void DecorEntity::RemoveFromAffectedList(SimpleEntity& house) {
  std::erase_if(affectedEntities, [&](auto& one) { return one == &house; });
}

void DecorEntity::ClearBonus() {
  // The list is emptied before the houses are told, so a call to RemoveFromAffectedList meanwhile
  // can't disturb this loop.
  for (auto& house : std::exchange(affectedEntities, {})) {
    if (house) house->OnDecorRemoved(*this);
  }
}

void DecorEntity::SetStored(bool isStored) {
  Entity::SetStored(isStored);
  if (isStored) ClearBonus();
}

void DecorEntity::SetDieTime(Moment endTime) {
  // The old timer must not reach Activate as well.
  if (timer) timer->Stop(false);
  timer = Player::Timers().MakeTimer(endTime, {this, &DecorEntity::Activate});
}

// Its time is over: the server buys it back. Whoever holds it loses it.
void DecorEntity::Activate() {
  struct Over : EntityState {
    Over() : EntityState(EntityStateType::Disabled) {}
    bool IsMovable() const override { return false; }
    std::optional<TooltipType> Tooltip(const Entity&) const override { return {}; }
  };
  IsometricData->CancelAction();
  SetState(std::make_unique<Over>());
  ClearBonus();  // the server reckons without it from this call on
  auto onSold = [this](const std::vector<Resource>& awards) {
    GiveBuildingAwards(awards);
    NetworkController::Instance()->Request().ClearVar(EntityPlaceManager::DECOR_TIME_LEFT + std::to_string(SceneId));
    // Last, because the awards and the key above still need this entity's place and scene id.
    Player::City().DestroyEntity(*this);
  };
  auto request = std::make_unique<SellEntityRequest>(SceneId, Callback<std::vector<Resource>>(this, onSold));
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
}

void DecorEntity::Destroy() {
  if (timer) timer->Stop(false);
  Entity::Destroy();
  ClearBonus();
}
