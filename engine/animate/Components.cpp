/*
 * Registers AnimationStates with ComponentClass under the name "AnimationStates".
 */
#include "engine/animate/Components.h"

#include "engine/animate/AnimationStates.h"

void RegisterAnimateComponents() { ComponentClass::Register<AnimationStates>("AnimationStates"); }
