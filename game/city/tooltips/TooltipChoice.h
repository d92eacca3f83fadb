#pragma once
#include <optional>
#include <string>

#include "game/city/tooltips/TooltipType.h"

class Entity;
class PreparingState;

// Which sign an entity wears now, if any. What only its state knows, the state answers.
std::optional<TooltipType> ChooseTooltip(const Entity& entity);

std::string ProgressText(const Entity& entity, const PreparingState& state);  // the key of what it is busy with
