#include <cmath>

#include "game/city/entities/EntityController.h"
#include "game/city/entities/GhostEntity.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityTables.h"
#include "game/config/ItemData.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/LaterWays.h"
#include "game/features/tutorials/steps/RemoveObstacleStep.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

bool IsResting(const Entity& entity) {
  auto* ghost = dynamic_cast<const GhostEntity*>(&entity);
  return ghost && !ghost->IsActive();
}

// What is cleared away or photographed leaves what its record says, and what its map has hidden in it besides.
bool Leaves(const ExpeditionEntity& entity, int itemId) {
  if (std::ranges::count(entity.DestroyBonus, ItemResourceType(itemId), &Resource::Kind)) return true;
  auto& records = DataBaseController::Instance().decorDb->db.items;
  auto record = std::ranges::find(records, entity.Data->id, &DbEntity::id);
  auto isIt = [itemId](const DbResource& bonus) { return bonus.type == AwardType::item && bonus.itemId == itemId; };
  return record != records.end() && std::ranges::any_of(record->destroyBonus, isIt);
}

bool Holds(const Entity& entity, int itemId) {
  if (entity.Stored()) return false;
  if (entity.HasState(EntityStateType::Loot) && TutorialLibraryHelper::ProducesItem(*entity.Data, itemId)) return true;
  auto* found = dynamic_cast<const ExpeditionEntity*>(&entity);
  return found && Leaves(*found, itemId);
}

// Between two stages nothing leads to the expedition of a promotion.
bool IsClosed(const std::string& location) {
  return !IExpeditions::Current().IsRegularExpedition(location) && !TutorialLibraryHelper::DoesPromotionLeadTo(location);
}

// Nobody is sent away from a ghost that comes out in a moment.
std::shared_ptr<BaseTutorial> WaitForGhost() {
  auto script = std::make_shared<BaseTutorial>();
  auto words = TutorialAssistData::Says("#GHOST_TEA_BREAK", AssistDataPosition::Bottom, HoleType::NoVisual);
  words->Portrait = IExplorer::Current().CharacterId();
  script->Step(std::make_shared<ClickToContinueStep>(), words);
  return script;
}

// Here what the explorer can reach goes first, and of that the nearest. From elsewhere the first one will do. Ghosts that rest will come out
// when the player is there: only beside them there is nothing to do but wait.
std::shared_ptr<BaseTutorial> WayToFind(const SourceOfItem& wanted) {
  if (wanted.item.source != ItemSource::ExpeditionDrop) return nullptr;
  std::vector<Entity*> holders;
  auto& here = MapController::Instance()->Map->CurrentLocation->id;
  auto& explorer = IExplorer::Current();
  bool isOneThere = false, isOneComing = false;
  for (auto* one : Player::City().Entities.Values()) {
    if (!Holds(*one, wanted.item.id)) continue;
    bool isInReach = one->Location == here && explorer.CanReach(*one), isAwaited = isInReach && IsResting(*one);
    if (!isAwaited) holders.push_back(one);
    isOneThere |= isInReach && !isAwaited;
    isOneComing |= isAwaited && dynamic_cast<GhostEntity&>(*one).RespawnTime;
  }
  if (isOneComing && !isOneThere) return WaitForGhost();
  if (holders.empty()) return nullptr;
  auto rank = [&](Entity* one) {
    if (one->Location != here) return std::tuple(true, IsResting(*one), 0.);
    Vector2i way = one->IsometricData->Position() - explorer.Cell();
    return std::tuple(false, !explorer.CanReach(*one), std::hypot(way.x, way.y));
  };
  Entity& best = **std::ranges::min_element(holders, {}, rank);
  if (best.Location != here && IsClosed(best.Location)) return nullptr;
  auto script = std::make_shared<BaseTutorial>();
  auto& steps = script->CurrentSteps();
  bool isElsewhere = TutorialLibraryHelper::AddTravelStepsIfNeeded(steps, best);
  if (!isElsewhere) RemoveObstacleStep::AddRemoveObstacleStep(steps, best, explorer.CanReach(best));
  return script;
}

}  // namespace

static const LaterWay<SourceOfItem> finds(&WayToFind);
