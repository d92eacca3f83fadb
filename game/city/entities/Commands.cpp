#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/entities/BuildingEntity.h"

static const AtStart commands([] {
  DeveloperConsole::Register("build", "the next step of the first unfinished building of a kind: build 1", [](const std::string& entityId) {
    BuildingEntity::CheatTryBuild(std::stoi(entityId));
    return "";
  });
});
