/*
 * Registers the command "calls", which has UnsentCalls send its calls through the current
 * NetworkController.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/net/UnsentCalls.h"

static const AtStart commands([] {
  DeveloperConsole::Register("calls", "Send one call of each kind that no feature sends yet", [](const std::string&) {
    UnsentCalls::SendAll(*NetworkController::Instance());
    return "";
  });
});
