#pragma once
#include <string>

#include "engine/base/Vectors.h"

// The name of a picture of something that was drawn once around, as it moves along `course`: cells to the lower right and
// lower left.
std::string TurnedPicture(const std::string& look, Vector2 course);
