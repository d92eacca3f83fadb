/*
 * Ties an entity to its input handler, its tooltips and the view that draws it. Initialize links
 * both sides, places the entity, starts a pending action and only then makes the view and lets it
 * draw. MakeView picks the class by a chain of tests in which the first match wins, so their order
 * is part of the rules.
 */
#include "game/city/views/EntityBehaviour.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/GhostEntity.h"
#include "game/city/tooltips/ActionTooltip.h"
#include "game/city/tooltips/BuildingTooltipControllers.h"
#include "game/city/tooltips/StateTooltips.h"
#include "game/city/views/CitySign.h"
#include "game/city/views/ColossusView.h"
#include "game/city/views/CompositeViews.h"
#include "game/city/views/DecorViews.h"
#include "game/rules/Ids.h"
#include "game/ui/UIController.h"

// Both are defined here because the header only declares the view and the tooltip controller, and
// a unique_ptr needs the whole type to delete it.
EntityBehaviour::EntityBehaviour() = default;
EntityBehaviour::~EntityBehaviour() = default;

void EntityBehaviour::Initialize(::Entity& shown, MoveEntityAction entityAction, bool visible) {
  // Set first, as MakeView reads it and the views are built from this behaviour.
  Entity = &shown;
  inputHandler = EntityInputHandler::Create(shown);
  // Entities of a friend, and those that aren't buildings, get no tooltip controller, so it may be
  // null.
  auto* building = shown.IsFriend ? nullptr : dynamic_cast<BuildingEntity*>(&shown);
  TooltipController = building ? IEntityTooltipController::Create(*building) : nullptr;
  shown.EntityBehaviour = this;
  shown.IsometricData->SetPixelsPosition();
  shown.IsometricData->Enable();
  if (entityAction != MoveEntityAction::None) shown.IsometricData->StartAction(entityAction);
  EntityView = MakeView();
  // Apart from the constructor, so that EntityView is already set while the view draws for the
  // first time.
  EntityView->Init(entityAction, visible);
}

// Ids go before kinds: the landmarks among the decor have nothing to show while they are placed.
std::unique_ptr<EntityView> EntityBehaviour::MakeView() {
  auto& data = *Entity->Data;
  // Comes before the ids, so decor that joins its neighbours gets this view whatever its id is.
  if (data.type == EntityType::Decor && data.mapData.smartConnectionId) return std::make_unique<ConnectedDecorEntityView>(*this);
  // There is no default here: an id that isn't listed goes on to the tests below.
  switch (data.id) {
    case EntityID::FARM_ID:
    case EntityID::FRUIT_FARM_ID: return std::make_unique<FarmView>(*this);
    case EntityID::CITY_NAME_BOARD: return std::make_unique<CitySignView>(*this);
    case EntityID::CAR_DEF:
    case EntityID::CAR_VALLEY: return std::make_unique<RoadStationEntityView>(*this);
    case EntityID::COLOSSUS_ID: return std::make_unique<ColossusView>(*this);
    case EntityID::SHIP_ID: return std::make_unique<LinerView>(*this);
  }
  if (data.buildingData && data.buildingData->type == BuildingType::NewResidence) return std::make_unique<MayorHouseView>(*this);
  if (dynamic_cast<GhostEntity*>(Entity.Get())) return std::make_unique<GhostEntityView>(*this);
  if (!data.buildingData && dynamic_cast<DecorEntity*>(Entity.Get())) return std::make_unique<DecorEntityView>(*this);
  // Stands before the bridge and the gates, so one of them with a radius above 0 gets this view
  // instead of its own.
  if (data.mapData.forbiddenZoneRadius.value_or(0) > 0) return std::make_unique<EntityWithBorder>(*this);
  switch (data.id) {
    case EntityID::BRIDGE: return std::make_unique<BrigeEntityView>(*this);
    case EntityID::GATE_1:
    case EntityID::GATE_2: return std::make_unique<GateEntityView>(*this);
    default: return std::make_unique<::EntityView>(*this);
  }
}

SortingLayer EntityBehaviour::SortingLayerName() const { return EntityView->SortingLayerName(); }
int EntityBehaviour::SortingOrder() const { return EntityView->SortingOrder(); }

ActionTooltip* EntityBehaviour::CreateTooltip(ActionTooltipType type) {
  auto path = ActionTooltip::PATH_TEMPLATE + std::string(NameOf(type));
  auto* layer = &UIController::Instance()->ActionTooltips().Object();
  auto* tooltip = ResourcesManager::Instance()->InstantiateTemplateByComponent<ActionTooltip>(path, layer);
  // A missing template gives null, which is passed on, so callers have to expect it.
  if (tooltip) tooltip->Init(*Entity);
  return tooltip;
}

void EntityBehaviour::Destroy() {
  // The view ends its animation first, while the scene object still exists.
  EntityView->DestroyAnim();
  Object().Destroy();
}
