#pragma once
#include "tools/art/Recipe.h"
#include "tools/pack/Tables.h"

// Draws the plan of a city on plain grass, so that one sees it without starting the game. `zoom` is the size of the game's
// pixels.
void DrawCity(const Json& entities, const TableIndex& tables, const RecipeBook& book, double zoom, const fs::path& out);
