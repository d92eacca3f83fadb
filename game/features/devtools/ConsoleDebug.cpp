/*
 * Reads cheat lines such as "$setLevel(12)", runs them through DeveloperConsole and keeps a stored
 * list of the last ones to step through. The static methods below carry out cheats that change
 * currency, experience and level both on the server and in the local profile.
 */
#include "game/features/devtools/ConsoleDebug.h"

#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/Logger.h"
#include "game/config/DataBaseController.h"
#include "game/net/NetworkController.h"
#include "game/net/NetworkRequest.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

namespace {

// Turns a wanted total into a difference, which goes to the server and to the local profile alike:
// 500 wanted with 620 in hand sends -120. Zero and negative totals are ignored.
void SetCurrency(AwardType type, CheatType cheat, int value) {
  if (value <= 0) return;
  int change = value - Player::Currencies().GetCurrencyCount(type);
  if (change == 0) return;
  NetworkController::Instance()->Request().DoCheat(cheat, change);
  Player::Currencies().AddValue(type, change);
}

}  // namespace

ConsoleDebug& ConsoleDebug::Instance() {
  static ConsoleDebug console;
  return console;
}

// The index is computed from lastCheats, so lastCheats must be declared before it in the class. An
// empty list gives -1.
ConsoleDebug::ConsoleDebug() : lastCheats(stored.Get()), lastCheatListIndex(int(lastCheats.size()) - 1) {}

std::string ConsoleDebug::ConvertCheat(const std::string& text) {
  if (text.empty()) return "";
  if (text[0] != '$' && text[0] != '/') return WrongCheat();
  // Remembered before it is checked, so a mistyped line can be brought back and corrected after
  // WrongCheat has overwritten the command line.
  Remember(text);
  size_t open = text.find('('), close = text.find(')');
  if (open == text.npos || close == text.npos || close < open) return WrongCheat();
  // In "$setLevel(12)" the brackets are at 9 and 12, which gives "setLevel" and "12".
  std::string name = text.substr(1, open - 1), argument = text.substr(open + 1, close - open - 1);
  if (!DeveloperConsole::Knows(name)) return WrongCheat();
  std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  reply = "OK:" + name;
  if (name == "help") return reply;  // the panel beside it lists them all
  try {
    std::string answer = DeveloperConsole::Run(argument.empty() ? name : name + " " + argument);
    if (!answer.empty()) reply = answer;
    CommandLine.clear();
  } catch (const std::exception& error) {
    Logger::LogError("WTF " + text + ": " + error.what());
  }
  return reply;
}

std::string ConsoleDebug::WrongCheat() { return CommandLine = reply = "wrong cheat"; }

void ConsoleDebug::Remember(const std::string& text) {
  // A repeated line moves to the end instead of appearing twice.
  std::erase(lastCheats, text);
  lastCheats.push_back(text);
  if (lastCheats.size() > MAX_LAST_CHEAT_LIST_INDEX) lastCheats.erase(lastCheats.begin());
  lastCheatListIndex = int(lastCheats.size()) - 1;
  stored.Set(lastCheats);
  Preferences::Save();
}

void ConsoleDebug::OnNextClick() {
  if (lastCheats.empty()) return;
  lastCheatListIndex = (lastCheatListIndex + 1) % int(lastCheats.size());
  CommandLine = lastCheats[size_t(lastCheatListIndex)];
}

// Shows the line at the index and then steps back. With three lines the clicks give the third,
// second and first, then the index is -1 and the third comes again.
void ConsoleDebug::OnPrevClick() {
  if (lastCheats.empty()) return;
  if (lastCheatListIndex < 0) lastCheatListIndex = int(lastCheats.size()) - 1;
  CommandLine = lastCheats[size_t(lastCheatListIndex--)];
}

void ConsoleDebug::SetCash(int value) { SetCurrency(AwardType::cash, CheatType::cash, value); }
void ConsoleDebug::SetMoney(int value) { SetCurrency(AwardType::money, CheatType::money, value); }

void ConsoleDebug::AddExperience(int count) {
  if (count <= 0) return;
  NetworkController::Instance()->Request().DoCheat(CheatType::experience, count);
  Player::Level().AddExperience(count);
}

// Never down.
void ConsoleDebug::SetLevel(int value) {
  auto& level = Player::Level();
  if (level.Value() >= value || !level.ExpToNextLevel()) return;
  // Adds up what the levels in between need, less what is there already. From level 3 with 40
  // points to level 5, with needs of 100 and 150, that makes 210. A level without such a number
  // ends the sum, so the highest one can't be passed.
  int needed = -level.Experience();
  for (int next = level.Value(); next < value; ++next) {
    auto* data = DataBaseController::Instance().GetLevelData(next);
    if (!data || !data->totalExpToNextLevel) break;
    needed += *data->totalExpToNextLevel;
  }
  AddExperience(needed);
}

static const AtStart console([] {
  // The ConsoleDebug object, and with it the stored list, is first created when it is needed, not
  // at the start.
  DeveloperConsole::onCheat = [](const std::string& line) { return ConsoleDebug::Instance().ConvertCheat(line); };
});
