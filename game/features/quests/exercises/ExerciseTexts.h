#pragma once
#include <functional>

#include "game/config/QuestDescription.h"

// What a task says: "Build: Cottage (2)".
std::string GetDescriptionText(const ExerciseDescription& exercise);

// And where that is done, in the language of the moment; null if there is nothing to say.
std::function<std::string()> GetActionHintText(const ExerciseRecord& exercise, const char* button = "#SHOW");
