#pragma once

// What developers can ask of the map.
void RegisterMapCommands();
