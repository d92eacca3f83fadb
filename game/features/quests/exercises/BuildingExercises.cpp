/*
 * Follows tasks about what stands or happens in the city. Each StartTracking watches events,
 * compares the entity with the asked id and reports through Changed or a count. HaveBuilding and
 * HaveEntity recount the city at each check, so what was there before counts too, while
 * BuildBuilding adds up what comes after tracking has begun.
 */
#include "game/features/quests/exercises/BuildingExercises.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/placement/Guide.h"
#include "game/config/DataBaseController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"

namespace {

using Player::City;
using Player::Events;

// What has become a better one still counts: the old one can't be had again.
bool CountsAs(const Ref<Entity>& entity, int asked) { return entity && (entity->Data->id == asked || entity->Data->IsUpgradeOf(asked)); }

}  // namespace

int HaveBuilding::Count() const { return City().GetEntityCount(EntityId(), true, true); }

void HaveBuilding::Check() {
  // The number is read from the city each time, so several events for one building don't count it
  // twice. Below the target, listeners only learn that the count may look different.
  if (Count() >= Target()) Changed(true);
  else OnCountVusialChanged.Raise();
}

void HaveBuilding::StartTracking() {
  Watch(Events().OnBuildingFinished, [this](const Ref<BuildingEntity>& building) {
    if (CountsAs(building, EntityId())) Check();
  });
  Watch(City().OnEntityAdd, [this](const Ref<Entity>& entity) {  // some come finished
    if (CountsAs(entity, EntityId())) Check();
  });
  // The target may have been met before tracking, with no event left to come.
  Check();
}

std::function<void()> HaveBuilding::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Have, EntityId()}); }

void HaveBuildingStep::StartTracking() {
  Watch(Events().OnBuildingStepFinished, [this](const Ref<BuildingEntity>& built, int) {
    if (built && built->Data->id == ItemId()) Changed(true);
  });
  // Catches a step that was finished before tracking began. The cast gives null if nothing is
  // found or if it isn't a building.
  auto* building = dynamic_cast<BuildingEntity*>(City().GetEntityByEntityId(ItemId(), false));
  if (building && building->CurrentBuildStepNumber() > 0) Changed(true);
}

std::function<void()> HaveBuildingStep::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Place, ItemId()}); }

// The last tap counts, for whoever leaves before its answer. Some finish by themselves, also before anybody looks.
void BuildBuilding::StartTracking() {
  auto count = [this](const auto& entity) {
    // insert reports whether the SceneId is new, so each object counts once, however many events
    // it brings.
    if (entity && entity->Data->id == ItemId() && counted.insert(entity->SceneId).second) CountOne();
  };
  auto* data = DataBaseController::Instance().GetEntityData(ItemId());
  // A decoration counts as soon as it is added, and the building events below aren't watched for
  // it.
  if (data && data->type == EntityType::Decor) return Watch(City().OnEntityAdd, count);
  Watch(Events().OnStartBuildNextStep, [count](const Ref<BuildingEntity>& building, int step) {
    // With 3 steps the building counts when step is 2, as 2 + 1 == 3. OnBuildingFinished later
    // brings the same SceneId, which is refused.
    if (building && step + 1 == int(building->BuildingSteps().size())) count(building);
  });
  Watch(Events().OnBuildingFinished, count);
}

std::optional<float> BuildBuilding::CalculateItemPrice() const {
  return Description().type == ExerciseType::BuildDecoration ? GetDefaultItemPrice() : std::nullopt;
}

std::function<void()> BuildBuilding::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Place, ItemId()}); }

int HaveEntity::Count() const { return City().GetEntityCount(ItemId(), false, true); }

void HaveEntity::Check() {
  if (Count() >= Target()) Changed(true);
  else OnCountVusialChanged.Raise();
}

void HaveEntity::StartTracking() {
  Watch(City().OnEntityAdd, [this](const Ref<Entity>& entity) {
    if (CountsAs(entity, ItemId())) Check();
  });
  Check();
}

std::function<void()> HaveEntity::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Place, ItemId()}); }

// What a building becomes isn't added to the city: it stands there as soon as the work on it begins.
void UpgradeBuilding::StartTracking() {
  Watch(Events().OnBuildingStepStarted, [this](const Ref<BuildingEntity>& building, int) {
    if (CountsAs(building, ItemId())) Check();
  });
  // Called last because it ends with the first check, which may already report the task as done.
  HaveEntity::StartTracking();
}

std::function<void()> UpgradeBuilding::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Building, ItemId()}); }

void RotateEntity::StartTracking() {
  Watch(City().OnEntitieRotate, [this](const Ref<Entity>& entity) {
    // An id below 1 accepts any entity, and the reference isn't even looked at then.
    if (ItemId() < 1 || (entity && entity->Data->id == ItemId())) Changed(true);
  });
}

std::function<void()> RotateEntity::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Rotate}); }

void MoveEntity::StartTracking() {
  Watch(City().OnEntityMove, [this](const Ref<Entity>& entity) {
    // As with RotateEntity, an id below 1 makes any move count.
    if (ItemId() < 1 || (entity && entity->Data->id == ItemId())) Changed(true);
  });
}

std::function<void()> MoveEntity::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Move}); }
