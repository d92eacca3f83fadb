#include "engine/files/Preferences.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/features/social/SocialController.h"
#include "game/profile/IHelpRequests.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"

static const AtStart commands([] {
  DeveloperConsole::Register("account", "who you are at the simulated network: account old brimstead", [](const std::string& id) {
    Preferences::Set("SIMULATED_ACCOUNT", id);
    return id;
  });
  DeveloperConsole::Register("invitation", "follows an invitation: invitation quill", [](const std::string& hash) {
    SocialController::Current()->SendFriendRequest(hash);
    return "";
  });
  DeveloperConsole::Register("ask", "asks friends for a thing: ask 105", [](const std::string& itemId) {
    IHelpRequests::current->Ask(std::stoi(itemId), Player::Held().GetItemCount(std::stoi(itemId)), 1);
    return "";
  });
});
