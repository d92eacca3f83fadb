/*
 * Fills the table that BuildingKind::Of searches, pairing each type of building with its entity
 * and its tap handler. Constructing an element enters it, so nothing has to call this code.
 */
#include "game/city/entities/BusinessEntity.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/ProductionEntity.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/placement/BuildingInputHandlers.h"
#include "game/city/placement/BuildingKind.h"

// The table keeps the address of each element, so they need static storage. The entry for None
// must stay: Of falls back to it with at(), which throws if it is missing.
static const BuildingKind kinds[] = {
    BuildingKind::With<BuildingEntity, BuildingInputHandler>(BuildingType::None),
    BuildingKind::With<SimpleEntity, BuildingInputHandler>(BuildingType::Simple),
    BuildingKind::With<SimpleEntity, BuildingInputHandler>(BuildingType::NewResidence),
    BuildingKind::With<ProductionEntity, FactoryInputHandler>(BuildingType::Factory),
    BuildingKind::With<BusinessEntity, BusinessInputHandler>(BuildingType::Business),
    BuildingKind::With<BusinessEntity, BusinessInputHandler>(BuildingType::Yacht),
    BuildingKind::With<BusinessEntity, MultipleBusinessInputHandler>(BuildingType::BoatStation),
    BuildingKind::With<CraftEntity, CraftInputHandler>(BuildingType::Craft),
    BuildingKind::With<BuildingEntity, AdministrationInputHandler>(BuildingType::Administration),
    BuildingKind::With<BuildingEntity, OrderBoardInputHandler>(BuildingType::Orderboard),
    BuildingKind::With<BuildingEntity, OrderBoardInputHandler>(BuildingType::SeaOrderBoard),
};
