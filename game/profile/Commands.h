#pragma once

// What a developer gives the player, or does in the player's place.
void RegisterProfileCommands();
