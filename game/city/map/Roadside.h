#pragma once
#include "game/base/Vector2i.h"

class Entity;
class Grid;

// Whether an entity would have a road beside it if it stood there, corners included.
bool IsAtRoad(const Grid& grid, const Entity& entity, Vector2i position);

// Whether one could still be laid there.
bool HasRoomForRoad(const Grid& grid, const Entity& entity, Vector2i position);
