/*
 * Adds three commands to the developer console at start: one stores which account the simulated
 * network should use, one hands a link to the deep link controller as if it had been followed, and
 * one asks friends for an item.
 */
#include "engine/files/Preferences.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/features/social/ShareLinks.h"
#include "game/profile/IHelpRequests.h"

static const AtStart commands([] {
  DeveloperConsole::Register("account", "who you are at the simulated network: account old brimstead", [](const std::string& id) {
    Preferences::Set("SIMULATED_ACCOUNT", id);
    return id;
  });
  DeveloperConsole::Register("link", "follows a link: link http://.../get_gift/?id=marlow", [](const std::string& link) {
    DeepLinkController::Current()->ProcessDeepLinkData(link);
    return "";
  });
  DeveloperConsole::Register("ask", "asks friends for a thing: ask 105", [](const std::string& itemId) {
    IHelpRequests::current->Ask(std::stoi(itemId), 1);
    return "";
  });
});
