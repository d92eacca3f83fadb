/*
 * Gathers the registration functions of the engine's and the game's modules into two calls, one
 * for components and one for commands. A module whose function is not called here has its
 * components or commands missing from what this sets up.
 */
#include "app/parts/Components.h"

#include "engine/animate/Components.h"
#include "engine/draw/Components.h"
#include "engine/input/Components.h"
#include "engine/ui/Components.h"
#include "game/assets/Commands.h"
#include "game/assets/Components.h"
#include "game/city/map/Commands.h"
#include "game/city/map/Components.h"
#include "game/config/Commands.h"
#include "game/config/Components.h"
#include "game/features/devtools/Components.h"
#include "game/profile/Commands.h"
#include "game/start/Commands.h"
#include "game/start/Components.h"
#include "game/ui/Components.h"

void RegisterAllComponents() {
  RegisterDrawComponents();
  RegisterUiComponents();
  RegisterAnimateComponents();
  RegisterInputComponents();
  RegisterAssetComponents();
  RegisterConfigComponents();
  RegisterShellComponents();
  RegisterMapComponents();
  RegisterDevtoolsComponents();
  RegisterWindowComponents();
}

// Asset, config, map and start modules appear in both lists, so a new module may need a line in
// each.
void RegisterAllCommands() {
  RegisterAssetCommands();
  RegisterConfigCommands();
  RegisterMapCommands();
  RegisterProfileCommands();
  RegisterShellCommands();
  RegisterWindowCommands();
}
