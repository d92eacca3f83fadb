/*
 * Answers a search with steps to an entity, by the first way that works. Run tries what stands in
 * the city and then, if allowed, BuildNew, which goes from the inventory over sites and unique
 * ones to buying. Empty steps mean that no way was found, and EntityShowTutorial passes them on as
 * they are.
 */
#include "game/features/tutorials/scripts/EntityTutorEngine.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/config/DataBaseController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/BuildTutorials.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/profile/Player.h"

using Steps = BaseTutorial::Steps;

Steps EntityTutorEngine::Run() const {
  // Here existing has three states: false skips the search in the city, true stops after it, and
  // unset equals neither, so BuildNew follows when the search gave no steps.
  auto steps = existing == false ? Steps() : TryToShowExisting();
  return steps.empty() && existing != true ? BuildNew() : steps;
}

Steps EntityTutorEngine::TryToShowExisting() const {
  auto* found = FindExisting();
  return found ? ShowBuildingTutorial(*found).CurrentSteps() : Steps();
}

// What is being built is shown before anybody offers another one, and so is what there can only be one of.
Steps EntityTutorEngine::BuildNew() const {
  auto* data = entityId ? DataBaseController::Instance().GetEntityData(*entityId) : FindInDB();
  if (!data) return {};
  auto& city = Player::City();
  // Only an entity asked for by its id is looked up in the inventory; one that FindInDB chose is
  // not.
  if (entityId && city.CountEntitiesAtInventory(data->id) > 0) return ShowInWarehouseTutorial(*data).CurrentSteps();

  auto& standing = city.Entities.GetEntitiesById(data->id);
  auto isSite = [](Entity* one) {
    auto* building = dynamic_cast<BuildingEntity*>(one);
    return building && !building->IsBuildingFinished();
  };
  auto site = std::ranges::find_if(standing, isSite);
  if (site != standing.end()) return ShowBuildingTutorial(**site).CurrentSteps();
  if (data->shopData && data->shopData->unique && !standing.empty()) return ShowBuildingTutorial(*standing.front()).CurrentSteps();
  // With true, an upgrade begins at the building it grows from.
  return BuildBuildingTutorial(data->id, true).CurrentSteps();
}

EntityShowTutorial::EntityShowTutorial(int id, std::optional<bool> existing, std::optional<std::string> location) {
  EntityTutorEngine engine;
  engine.entityId = id;
  engine.existing = existing;
  engine.location = std::move(location);
  ReplaceTutorial(engine.Run());
}
