/*
 * Draws the panel in which a developer picks an account and a date, then hands the chosen id to
 * the game. Open creates the shared choice, and Show draws it in each frame for as long as it
 * exists. Each way to play ends in Login, which remembers the account, sets the test date in
 * DebugController and destroys choice before it calls the start function. The drawing functions
 * therefore return true after a login, so that nothing later in the frame reads choice.
 */
#include "game/features/devtools/AccountChooser.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include <ctime>

#include "engine/base/Chance.h"
#include "engine/base/Trimmed.h"
#include "game/base/DebugController.h"
#include "game/base/DeviceUtils.h"
#include "game/base/LocalTime.h"
#include "game/base/Logger.h"
#include "game/features/devtools/Accounts.h"
#include "game/features/devtools/DebugHud.h"

namespace {

struct Choice {
  void (*startGame)(const std::string& platformId);
  Accounts accounts;
  std::string typed, startDateTime, date;
};
std::unique_ptr<Choice> choice;
std::string lastStartDateTime;  // of the last login

std::string Written(Moment moment) {
  char text[32];
  std::tm date = LocalTime(moment).date;
  std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &date);
  return text;
}

// Empty unless the whole text fits the format: a word left over after the seconds fails as well.
// The -1 for tm_isdst lets mktime find out by itself whether summer time holds on that day.
std::optional<Moment> Read(const std::string& text) {
  std::tm date{};
  date.tm_isdst = -1;
  const char* end = strptime(text.c_str(), "%Y-%m-%d %H:%M:%S", &date);
  if (!end || *end) return {};
  return std::chrono::time_point_cast<Moment::duration>(std::chrono::system_clock::from_time_t(mktime(&date)));
}

void Login(const std::string& id) {
  Logger::Log("Login platformId: ..." + DeviceUtils::EndOf(id));
  choice->accounts.Remember(id);
  choice->date = std::string(Trimmed(choice->date));
  auto& testDate = DebugController::Instance().TestDateTime;
  testDate.reset();
  // A date equal to the one the panel was opened with counts as untouched, and the game then runs
  // without a test date.
  bool hasDate = !choice->date.empty() && choice->date != choice->startDateTime;
  // A date that can't be read keeps the panel open with its opening date put back, so another
  // press of Play starts without a test date.
  if (hasDate && !(testDate = Read(choice->date))) {
    choice->date = choice->startDateTime;
    return;
  }
  lastStartDateTime = hasDate ? choice->date : "";
  // Taken out first, because the next line destroys the Choice that holds it.
  auto startGame = choice->startGame;
  choice = nullptr;
  startGame(id);
}

// Buttons beside an account; true once somebody has logged in, and the panel is gone.
bool ShowAccount(const std::string& id, bool isRecent) {
  // An account may stand in both lists, and its buttons need different ImGui ids in each.
  ImGui::PushID((isRecent ? "recent" : "favourite" + id).c_str());
  ImGui::PushID(id.c_str());
  bool isDevice = id == DeviceUtils::UDID(), isChosen = ImGui::Button("Play");
  ImGui::SameLine();
  if (!isRecent && ImGui::Button("Forget")) choice->accounts.RemoveFromFavorite(id);
  else if (isRecent && !isDevice && !choice->accounts.IsFavourite(id) && ImGui::Button("Keep")) choice->accounts.AddToFavorites(id);
  ImGui::SameLine();
  ImGui::TextUnformatted(isDevice ? "DEVICE ID" : id.c_str());
  ImGui::PopID();
  ImGui::PopID();
  if (isChosen) Login(std::string(id));
  return isChosen;
}

// Takes the ids as a copy, since Forget removes an account from the favourites while the loop
// still runs over them.
bool ShowAccounts(const char* title, std::vector<std::string> ids, bool areRecent) {
  if (ids.empty()) return false;
  ImGui::Separator();
  ImGui::TextUnformatted(title);
  // Stops at the first row that reports a login, because the next row would read choice again.
  return std::ranges::any_of(ids, [areRecent](auto& id) { return ShowAccount(id, areRecent); });
}

bool ShowButtons() {
  ImGui::InputText("id", &choice->typed);
  ImGui::SameLine();
  std::string id = choice->typed;
  if (ImGui::Button("Play##typed") && !id.empty()) return Login(id), true;
  ImGui::SameLine();
  if (ImGui::Button("Keep##typed")) choice->accounts.AddToFavorites(id);
  ImGui::InputText("the server's date", &choice->date);
  auto& debug = DebugController::Instance();
  ImGui::Checkbox("start in", &debug.setStartLocation);
  ImGui::SameLine();
  ImGui::BeginDisabled(!debug.setStartLocation);
  ImGui::InputText("##location", &debug.StartLocation);
  ImGui::EndDisabled();
  ImGui::Checkbox("tables from the folder in the setting \"localTables\"", &debug.LoadDataLocal);
  if (ImGui::Button("This device")) return Login(DeviceUtils::UDID()), true;
  ImGui::SameLine();
  if (!ImGui::Button("Somebody new")) return false;
  Login(std::to_string(Chance::Between(10000, 9999998)));
  return true;
}

}  // namespace

void PanelAccountChooser::Open(void (*startGame)(const std::string&)) {
  std::string now = Written(Clock::Now());
  // The date of the last login differs from now, so it applies again unless it is edited.
  choice = std::make_unique<Choice>(Choice{startGame, {}, "", now, lastStartDateTime.empty() ? now : lastStartDateTime});
  DebugHud::Wake();
}

void PanelAccountChooser::Show() {
  if (!choice) return;
  auto screen = ImGui::GetIO().DisplaySize;
  ImGui::SetNextWindowPos({screen.x / 2, screen.y / 2}, ImGuiCond_Always, {0.5f, 0.5f});
  ImGui::SetNextWindowSize({760, 640});
  if (ImGui::Begin("Who plays?", nullptr, ImGuiWindowFlags_NoCollapse | ImGuiWindowFlags_NoResize)) {
    if (!choice->accounts.Trouble.empty()) ImGui::TextUnformatted(choice->accounts.Trouble.c_str());
    // The order matters: once ShowButtons returns true, the accounts behind choice may be gone and
    // must not be asked for.
    bool isDone = ShowButtons() || ShowAccounts("Favourites", choice->accounts.Favourites(), false);
    if (!isDone) ShowAccounts("The last ones", choice->accounts.History(), true);
  }
  ImGui::End();
}
