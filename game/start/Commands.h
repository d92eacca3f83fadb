#pragma once

// The log, reports, and what tries out the runtime.
void RegisterShellCommands();
