/*
 * Registers two console commands when the program starts. One moves a building site of the player
 * on by a step, the other acts on a building in the friend's city that is being visited. Both take
 * the id of a kind of building, and std::stoi throws if it isn't a number.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/placement/FriendEntityInputHandler.h"

static const AtStart commands([] {
  DeveloperConsole::Register("build", "the next step of the first unfinished building of a kind: build 1", [](const std::string& entityId) {
    BuildingEntity::CheatTryBuild(std::stoi(entityId));
    return "";
  });
  DeveloperConsole::Register("assist", "helps the first building of a kind in a friend's city: assist 1", [](const std::string& entityId) {
    auto session = FriendProfileController::Instance();
    if (!session) throw std::runtime_error("the game isn't running");
    auto& visit = *session;
    if (!visit.Friend() || !visit.EntityController) throw std::runtime_error("nobody is visited");
    // The cast of a null pointer gives null, so the check below covers both a missing entity and
    // one that isn't a building.
    auto* building = dynamic_cast<BuildingEntity*>(visit.EntityController->Entities.TryGetFirstOrDefaultEntityById(std::stoi(entityId)));
    if (!building) throw std::runtime_error("there is no such building");
    FriendEntityInputHandler::OnInteract(*building);  // as a tap does
    return "";
  });
});
