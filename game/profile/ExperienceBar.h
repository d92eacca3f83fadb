#pragma once
#include "engine/ui/Slider.h"
#include "game/config/LocalizationComponent.h"

// How far the player is on the way to the next level: on a bar, and in numbers beside it.
void ShowExperience(Slider& bar, LocalizationComponent& numbers);
