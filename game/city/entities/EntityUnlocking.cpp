#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/LocationsController.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileController.h"

void EntityController::Init() {
  auto& profile = *ProfileController::Instance();
  profile.level->OnLevelChanged.On(this, &EntityController::OnLevelChanged);
  profile.eventManager->OnBuildingFinished.On(this, &EntityController::OnBuildingFinished);
  profile.eventManager->OnBuildingStepStarted.On(this, [this](const Ref<BuildingEntity>&, int) { UpdateNeeds(); });
  UpdateNeeds();
}

// The first of these that decides gives the answer. As long as there are no quests, none is finished.
bool EntityController::IsEntityUnlocked(const EntityData& data) const {
  auto& profile = *ProfileController::Instance();
  auto& unlock = data.unlockData;
  if (data.mapData.isLocked) return false;
  if (std::ranges::find(unlockedByCashEntities, data.id) != unlockedByCashEntities.end()) return true;
  auto base = data.buildingData ? data.buildingData->upgradesFrom : std::nullopt;
  if (base && !HaveEntity(*base, true, false, 1) && !HaveEntity(data.id, false, false, 1)) return false;
  if (!unlock.needLocation.empty() && !profile.locationsController->IsOpen(unlock.needLocation)) return false;
  if (unlock.level && profile.level->Value() < *unlock.level) return false;
  if (unlock.needBuilding) return HaveBuildingOrItsUpgrade(*unlock.needBuilding);
  return !unlock.quest;
}

bool EntityController::IsSceneEntityUnlocked(const Entity& entity) const {
  auto& building = entity.Data->buildingData;
  bool isOrdinary = building && !building->isMapObject && building->type != BuildingType::NewResidence;
  return (isOrdinary && Entities.HasEntityWithSceneId(entity.SceneId)) || IsEntityUnlocked(*entity.Data);
}

bool EntityController::HaveBuildingOrItsUpgrade(int entityId) const {
  if (HaveEntity(entityId, true, false, 1)) return true;
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  auto upgrade = data && data->buildingData ? data->buildingData->upgrade : std::nullopt;
  return upgrade && HaveEntity(upgrade->toEntityId, false, true, 1);
}

template <class Test>
void EntityController::TellUnlocked(Test test) {
  std::vector<int> unlocked;
  for (auto* data : DataBaseController::Instance().Entities()) {
    if (test(*data) && IsEntityUnlocked(*data)) unlocked.push_back(data->id);
  }
  for (int id : unlocked) OnEntityUnlocked.Raise(id);
}

void EntityController::OnLevelChanged(int level, int) {
  TellUnlocked([level](const EntityData& data) { return data.unlockData.level == level; });
}

void EntityController::OnBuildingFinished(const Ref<BuildingEntity>& building) {
  int id = building->Data->id;
  TellUnlocked([id](const EntityData& data) {
    return data.unlockData.needBuilding == id || (data.buildingData && data.buildingData->upgradesFrom == id);
  });
  UpdateNeeds();
}

void EntityController::TryToUnlockEntityByCash(int entityId, Callback<PayResult> callback, PayData payData) {
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  bool isUnlocked = std::ranges::find(unlockedByCashEntities, entityId) != unlockedByCashEntities.end();
  if (isUnlocked || !data || !data->unlockData.unlockCost) return callback(PayResult::Cancelled);
  auto onPaid = [this, entityId, callback](PayResult result) {
    if (result == PayResult::Success) {
      NetworkController::Instance()->Request().UnlockBuilding(entityId);
      ForceEntityUnlock(entityId);
    }
    callback(result);
  };
  Resource price(AwardType::cash, *data->unlockData.unlockCost);
  ProfileController::Instance()->currencyManager->TryToUseResources({price}, Callback<PayResult>(this, onPaid), std::move(payData));
}

void EntityController::ForceEntityUnlock(int entityId) {
  if (std::ranges::find(unlockedByCashEntities, entityId) == unlockedByCashEntities.end()) unlockedByCashEntities.push_back(entityId);
  OnEntityUnlocked.Raise(entityId);
}

// The items that building sites ask for. The server lets them drop more often.
void EntityController::UpdateNeeds() {
  std::vector<Resource> needs;
  for (Entity* entity : Entities.Values()) {
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    if (!building || building->IsBuildingFinished() || !IsSceneEntityUnlocked(*building)) continue;
    auto& price = building->BuildStep().price;
    std::ranges::copy_if(price, std::back_inserter(needs), &Resource::IsItem);
  }
  needs = Resource::MergeResources(needs);
  bool isNew = !std::ranges::is_permutation(needs, neededItems);
  neededItems = std::move(needs);
  OnNeedsUpdated.Raise();
  if (!isNew) return;
  auto request = std::make_unique<SaveNeedItemsRequest>(SaveNeedItemsRequest::Category::entity, neededItems);
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
}
