#pragma once

class Entity;

// Moves the city so that this building stands to the left of its window, or above it on an upright screen.
void ShowBeside(const Entity& building);
