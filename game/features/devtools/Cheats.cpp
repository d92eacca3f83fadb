/*
 * Registers console commands that change a running game: money, quests, tutorials, windows, the
 * shop and test errors. One AtStart block at the end hands them to DeveloperConsole, the longer
 * ones as functions from the namespace above it and the short ones as lambdas. Each command takes
 * the rest of the line as text and answers with text, where an empty answer means there is nothing
 * to report. Numbers are read with std::stoi, which throws on anything else;
 * ConsoleDebug::ConvertCheat catches that and logs it, so the commands don't check for it
 * themselves.
 */
#include <sstream>

#include "engine/base/JsonMembers.h"
#include "engine/base/Waits.h"
#include "game/base/AtStart.h"
#include "game/base/DebugController.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/hud/AwardController.h"
#include "game/city/map/Map.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/QuestsDB.h"
#include "game/features/devtools/CheatWindow.h"
#include "game/features/devtools/ConsoleDebug.h"
#include "game/features/devtools/TextTest.h"
#include "game/features/events/Disasters.h"
#include "game/features/promotions/LeaderboardPromoComponent.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/quests/QuestCompleteWindow.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/RequestsManager.h"
#include "game/features/social/SocialController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/HandlingTutorials.h"
#include "game/features/tutorials/scripts/LandTutorials.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/tutorials/scripts/TravelTutorials.h"
#include "game/net/Call.h"
#include "game/net/NetworkRequest.h"
#include "game/profile/Bank.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbQuests.h"
#include "game/ui/WindowManager.h"

// What a developer does to a running game.

namespace {

using Argument = const std::string&;

// Starts a quest through its special event, and answers with the reason if it can't. Numbers below
// 1 are ignored without a word. A Special quest that names an entity needs that entity to stand in
// the city as a building, which is looked up first.
std::string AddQuest(Argument text) {
  int id = std::stoi(text);
  if (id < 1) return "";
  auto* quest = DataBaseController::Instance().questsDB->GetQuestDescription(id);
  if (!quest) return fmt::format("can't find quest {}", id);
  bool needsBuilding = quest->eventType == QuestEventType::Special && quest->eventId;
  if (needsBuilding && !dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(*quest->eventId, false))) {
    return "need building  " + Localization::GetEntityName(*quest->eventId);
  }
  QuestManager::Current()->SpecialEvent(id);
  return "";
}

std::string ClearAll(Argument) {
  auto& map = *MapController::Instance()->Map;
  if (map.IsFriend) throw std::runtime_error("a friend's city can't be cleared");
  // The entities are gathered before any of them is moved, because putting one away may change the
  // collection that the city hands out. The Refs are tested again in the second loop, as one may
  // have become empty by then.
  std::vector<Ref<Entity>> all;
  for (Entity* entity : Player::City().EntitiesIn(map.CurrentLocation->id)) all.emplace_back(entity);
  int count = 0;
  for (auto& entity : all) {
    // Left where they are: entities already stored, those that may not be moved to the warehouse
    // and those in the middle of a disaster. The next test also passes over entities on land that
    // isn't open. None of these count in the answer.
    if (!entity || entity->Stored() || !entity->CanMoveToWarehouse() || entity->HasState(EntityStateType::Disastering)) continue;
    if (!map.Grid.IsLandOpen(entity->IsometricData->Position())) continue;
    map.EntityPlaceManager->PutEntityToWarehouse(*entity, false, true);
    ++count;
  }
  return std::to_string(count);
}

// Takes the item by value, since the routine goes on after its caller has returned and a reference
// would point to nothing once the three seconds are over.
Routine Drop(Resource item) {
  co_await Seconds(3);
  AwardController::GiveAwards({item}, ShowAwardType::drop);
}

std::string DropOnMap(Argument id) {
  // The id is read before the routine starts, so a wrong number is reported to the console at once
  // and not three seconds later.
  MainController::Instance()->Start(Drop(Resource({AwardType::item, std::stoi(id)}, 2)));
  return "";
}

// Nothing is thrown here: each exception is only made and handed to the log, so the loop reaches
// its full count. Zero or a negative number logs nothing.
std::string ThrowExceptions(Argument count) {
  for (int i = std::stoi(count); i > 0; --i) Logger::LogError(std::make_exception_ptr(std::runtime_error("Test Exception")));
  return "";
}

// Accepts exactly these two lower-case words. Anything else gives an empty result, and the caller
// decides what that means: testtext complains, loadDataLocal keeps its value.
std::optional<bool> TrueOrFalse(Argument text) {
  if (text == "true" || text == "false") return text == "true";
  return {};
}

std::string EnableLog(Argument name) {
  Logger::Instance()->EnableLog(ValueNamed<LogType>(name, Path()), true);
  return "";
}

std::string WrongCommand(Argument) {
  Json::Object data;
  data["itemIds"] = Json::Array(1011, Json(11));
  Send<Request>(NetworkRequetsSimple::BuyItems, data);
  return "";
}

// When the answers of friends get lost.
std::string GetGiftTimes(Argument) {
  std::string lines;
  for (auto& message : RequestsManager::Current()->Gifts.Messages()) {
    auto* gift = dynamic_cast<GiftNotification*>(message.get());
    // Gifts without a timer don't expire and are left out. If no gift is left the answer is empty,
    // and ConvertCheat then shows its plain "OK:" line.
    if (gift && gift->ExpireTimer())
      lines += fmt::format("gift {} expires {}\n", gift->What.RequestId, TimeManager::DateTimeToTimestamp(gift->ExpireTimer()->EndTime()));
  }
  return lines;
}

std::string AbortPurchase(Argument text) {
  if (text != "0" && text != "1" && text != "2") return "wrong cheat";
  // The test above lets through a single digit from 0 to 2, so subtracting '0' gives the value of
  // the enum directly: "2" becomes 2.
  DebugController::Instance().AbortPurchases = AbortPurchases(text[0] - '0');
  return "";
}

// The group is passed on as text, unparsed. An open bank window is set up again so that it takes
// up the new group; a closed one needs nothing.
void SetPaymentGroup(Argument group) {
  ProfileController::Instance()->SetPaymentGroupId(group);
  if (auto* bank = Windows().FindOpenWindow(Bank::WINDOW)) bank->Init();
}

void StartTutorial(std::shared_ptr<BaseTutorial> tutorial) {
  TutorialController::Instance()->StartTutorial(std::move(tutorial), true, true);
}

// Throws for an unknown promotion and for one without leaderboards, so that the log tells why
// nothing began.
void ActivateLeaderboards(Argument promotionId) {
  auto* promotion = PromotionsController::Current()->GetPromotionById(std::stoi(promotionId));
  if (!promotion || !promotion->Leaderboards) throw std::invalid_argument("nobody competes there");
  promotion->Leaderboards->ActivateLeaderboards();
}

void OpenTwoWindows() {
  // Both go through the queue of windows, which is what this command is there to try.
  for (int id : {3002, 3003}) QuestCompleteWindow::AddWindowToQueue({id, {}});
}

}  // namespace

// Runs as a static object, so linking this file in is enough to have the commands; nothing has to
// call it.
static const AtStart cheats([] {
  auto add = [](const char* name, const char* help, DeveloperConsole::Command command) {
    DeveloperConsole::Register(name, help, std::move(command));
  };
  // Something that answers nothing.
  auto act = [&add](const char* name, const char* help, std::function<void(Argument)> command) {
    // Wraps a command without a result into one that answers with an empty text. The wrapper owns
    // the command it was given and keeps no reference to add or act, which end with this block
    // while the registered commands live on.
    add(name, help, [command = std::move(command)](Argument text) { return command(text), std::string(); });
  };
  act("setCash", "so many gems, also on the server: setCash 500", [](Argument n) { ConsoleDebug::SetCash(std::stoi(n)); });
  act("setMoney", "so many coins, also on the server", [](Argument n) { ConsoleDebug::SetMoney(std::stoi(n)); });
  act("setLevel", "up to a level, also on the server: setLevel 12", [](Argument n) { ConsoleDebug::SetLevel(std::stoi(n)); });
  act("exp", "experience, also on the server: exp 100", [](Argument n) { ConsoleDebug::AddExperience(std::stoi(n)); });
  act("blackMarket", "the cheat window with the items of a source: blackMarket craft",
      [](Argument source) { CheatWindow::OpenItems(ValueNamed<ItemSource>(source, Path())); });
  act("cheatBuildings", "the cheat window with all buildings", [](Argument) { CheatWindow::Open(CheatTypeWindow::Buildings); });
  act("cheatDecor", "the cheat window with all decor", [](Argument) { CheatWindow::Open(CheatTypeWindow::Decor); });
  act("blackShop", "the shop shows what it hides, or what it sells", [](Argument) {
    // A reference, so that the next line flips the setting itself and not a copy. Running the
    // command twice restores the shop.
    auto& hidden = DebugController::Instance().HiddenShopOnly;
    hidden = !hidden;
  });
  act("resetQuestTimer", "ends the time of all quests that have any", [](Argument) { QuestManager::Current()->RestartAllTimersCheat(); });
  // Another name for a command that is registered elsewhere. It is looked up when the command
  // runs, so the order in which the two are registered doesn't matter.
  add("disaster", "a building burns at once", [](Argument) { return DeveloperConsole::Run("fire"); });
  act("flushDisaster", "disasters may come as often as on a new day", [](Argument) { DisasterController::Current()->ClearTimer(); });
  act("addFriend", "asks the server for the friends", [](Argument) { FriendCalls::GetFriends({}); });
  act("getFriendByHash", "a request by an invitation: getFriendByHash HASH",
      [](Argument hash) { SocialController::Current()->SendFriendRequest(hash); });
  // The number travels on behind the other command's name: "40" runs "zombies 40".
  add("zombie", "nothing but boys in the streets: zombie 40", [](Argument n) { return DeveloperConsole::Run("zombies " + n); });
  act("settings", "the window with the settings",
      [](Argument) { Windows().AddWindowToQueue("Prefabs/UI/Windows/SettingsWindow/SettingsWindow"); });
  act("endTutor", "ends the running tutorial", [](Argument) { TutorialController::Instance()->EndCurrentTutorial(true); });
  add("addQuest", "begins a quest: addQuest 3025", AddQuest);
  add("wrongcmd", "a call that the server refuses", WrongCommand);
  // The id becomes part of a text key, so 3025 asks for "#QUEST_3025_NAME". It isn't checked
  // against the quests, and the hours are always 1.
  add("questname", "the words about a quest that is short of time: questname 3025", [](Argument id) {
    return Localization::LocEx("#MOBILE_NOTIF_HURRY_UP_1",
                               MakeObject({{"hours", 1}, {"name", Localization::Loc("#QUEST_" + id + "_NAME")}}));
  });
  act("doublewindow", "two windows, one after the other", [](Argument) { OpenTwoWindows(); });
  add("clearAll", "everything here that may goes to the warehouse", ClearAll);
  add("exception", "so many in the log: exception 2", ThrowExceptions);
  add("dropOnMap", "two items fall onto the map: dropOnMap 104", DropOnMap);
  add("enableLog", "shows one kind of lines again: enableLog Map", EnableLog);
  add("abortPurchases", "0 never, 1 before and 2 after the server has looked at them", AbortPurchase);
  act("bankSetGroup", "what the bank asks of another group of players: bankSetGroup 203", SetPaymentGroup);
  add("getGiftTime", "when the gifts of friends get lost", GetGiftTimes);
  // Both ways out return a std::string by name, because a lambda without a declared result needs
  // the same type from each return.
  add("testtext", "the finger names texts: testtext true", [](Argument text) {
    auto on = TrueOrFalse(text);
    if (!on) return std::string("wrong cheat");
    TextTest::SetActive(*on);
    return std::string();
  });
  act("loadDataLocal", "tables from the folder in the setting \"localTables\": loadDataLocal true", [](Argument text) {
    // A word that is neither true nor false leaves the setting as it was.
    DebugController::Instance().LoadDataLocal = TrueOrFalse(text).value_or(DebugController::Instance().LoadDataLocal);
  });
  act("expantion", "leads to some land: expantion 3, or to all that can be bought: expantion -1", [](Argument id) {
    // -1 is no land but stands for the tutorial about many expansions; other numbers name one
    // expansion.
    if (std::stoi(id) == -1) StartTutorial(std::make_shared<ShowManyExpansionsTutorial>(2));
    else StartTutorial(std::make_shared<ShowExpansionTutorial>(std::stoi(id)));
  });
  act("zoomTutor", "shows how to come nearer", [](Argument) { StartTutorial(std::make_shared<ZoomTutorial>()); });
  act("entitiesList", "leads to buildings, one after the other: entitiesList 1,8", [](Argument ids) {
    std::istringstream list(ids);
    // Starts one tutorial for each number between the commas, in the order given: "1,8" starts 1
    // and then 8. A piece that isn't a number throws, but the tutorials before it have been
    // started by then.
    for (std::string id; std::getline(list, id, ',');) StartTutorial(std::make_shared<ShowBuildingTutorial>(std::stoi(id)));
  });
  act("travelValleyTutor", "leads into the valley", [](Argument) { StartTutorial(std::make_shared<TravelTutorial>("valley")); });
  // ConvertCheat turns away names that the console doesn't know, even before its own case for
  // "help". Registered here, these are accepted although they do nothing.
  for (auto* name : {"getBankInfo", "help", "setMaterial"}) act(name, "nothing", [](Argument) {});
  act("activateLeaderboards", "a promotion's league begins, whatever its stage: activateLeaderboards 808", ActivateLeaderboards);
  add("completeBingo", "completes the card", [](Argument) { return DeveloperConsole::Run("bingo"); });
});
