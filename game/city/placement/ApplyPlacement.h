#pragma once
#include "engine/base/Routine.h"

class Entity;

// The player has confirmed what he does with an entity in hand: it is paid for, set down and told to the server. What he can still
// mend, like too little money, leaves it in his hand. One confirmation at a time.
Routine ApplyPlacement(Ref<Entity> entity);
