#pragma once

// Developer commands for bundles and assets, downloads, sounds and the simulated services.
void RegisterAssetCommands();
