#include "game/city/placement/Guide.h"

#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/ExpansionInputManager.h"
#include "game/config/DataBaseController.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/HudBase.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr const char* shopWindow = "Prefabs/UI/Windows/ShopWindow/ShopWindow";

Entity* FindHere(const std::function<bool(const Entity&)>& isWanted) {
  auto& map = *MapController::Instance()->Map;
  if (map.IsFriend || !map.CurrentLocation) return nullptr;
  return Player::City().Entities.FirstOrDefault([&](Entity& entity) {
    return !entity.Stored() && entity.Location == map.CurrentLocation->id && isWanted(entity);
  });
}

std::function<bool(const Entity&)> Yields(const Resource& wanted) {
  return [wanted](const Entity& entity) {
    if (!entity.Data->buildingData) return false;
    for (auto& [id, production] : entity.Data->buildingData->productions) {
      for (auto& loot : production.Outcoming()) {
        if (loot.resource.Kind() == wanted.Kind()) return true;
      }
    }
    return false;
  };
}

std::function<bool(const Entity&)> SightOf(const HelpRequest& request) {
  auto hasId = [id = request.id](const Entity& entity) { return entity.Data->id == id; };
  auto isOfType = [](BuildingType type) {
    return [type](const Entity& entity) { return entity.Data->buildingData && entity.Data->buildingData->type == type; };
  };
  switch (request.topic) {
    case HelpTopic::AnyBusiness: return isOfType(BuildingType::Business);
    case HelpTopic::CollectFromHouse: return isOfType(BuildingType::Simple);
    case HelpTopic::CollectFromBuilding:
      if (request.id == 0) return isOfType(BuildingType::Simple);
      return hasId;
    case HelpTopic::Building:
    case HelpTopic::Production:
    case HelpTopic::StartProduction: return hasId;
    case HelpTopic::Earn:
    case HelpTopic::Resource: return Yields(request.resource);
    case HelpTopic::Obstacle:
      return [id = request.id](const Entity& entity) {
        auto& decor = entity.Data->decorData;
        return decor && decor->type == DecorType::Obstacle && (id == 0 || decor->id == id);
      };
    default: return nullptr;
  }
}

void LookAt(Ref<Entity> entity) {
  UIController::Instance()->WindowManager().CloseAllWindows([entity] {
    if (entity) MapController::Instance()->CameraBehaviour->ConstSpeedScrollCameraTo(entity->IsometricData->Position());
  });
}

void LookAtLand() { UIController::Instance()->WindowManager().CloseAllWindows(&ExpansionInputManager::LeadToLand); }

}  // namespace

// What stands in the city is shown there, and what can be built is in the shop. What another building becomes begins at that one.
std::function<void()> Guide::Way(const HelpRequest& request) {
  for (auto* find : All()) {
    if (auto way = find(request)) return way;
  }
  if (!MapController::Instance() || !UIController::Instance()) return nullptr;
  if (request.topic == HelpTopic::Land) return LookAtLand;
  auto isWanted = SightOf(request);
  Entity* entity = isWanted ? FindHere(isWanted) : nullptr;
  auto* wanted = request.topic == HelpTopic::Building ? DataBaseController::Instance().GetEntityData(request.id) : nullptr;
  if (!entity && wanted) entity = FindHere([wanted](const Entity& one) { return wanted->IsUpgradeOf(one.Data->id); });
  if (entity) return [entity = Ref(entity)] { LookAt(entity); };
  bool isForSale = request.topic == HelpTopic::Building || request.topic == HelpTopic::Place || request.topic == HelpTopic::Population;
  if (!isForSale) return nullptr;
  return [] { UIController::Instance()->WindowManager().CloseAllWindows([] { HudBase::OpenWindow(shopWindow, true); }); };
}
