#include "app/parts/RegisterAll.h"

#include "engine/animate/Components.h"
#include "engine/draw/Components.h"
#include "engine/input/Components.h"
#include "engine/ui/Components.h"
#include "game/base/AtStart.h"

// The game comes last: it has some components of its own in the place of the engine's.
void RegisterAll() {
  RegisterDrawComponents();
  RegisterUiComponents();
  RegisterAnimateComponents();
  RegisterInputComponents();
  AtStart::CallAll();
}
