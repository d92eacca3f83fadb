#pragma once

class Entity;

// Moves the city so that this building stands to the left of its window.
void ShowBeside(const Entity& building);
