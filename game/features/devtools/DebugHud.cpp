/*
 * Chooses with which account each start of the game goes on, and draws the developers' overlay,
 * console and windows over it. Begin runs at each start: it makes the one Hud object on the first
 * call, listens for the loaded game and then either opens the account chooser or starts with the
 * device's own id. Log lines and push events only change fields of that Hud; a panel that Wake
 * adds once reads them in each frame and draws. The switches live in DebugController and are
 * stored as JSON by the switches page, by the toggle and by the console command.
 */
#include "game/features/devtools/DebugHud.h"

#include <SDL2/SDL_events.h>
#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>
#include <malloc.h>

#include <sstream>

#include "engine/base/DescribeJson.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Window.h"
#include "engine/files/Settings.h"
#include "engine/scene/World.h"
#include "game/base/AtStart.h"
#include "game/base/DebugController.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/DeviceUtils.h"
#include "game/base/GameReload.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/base/Pref.h"
#include "game/base/SaveLogsToDirectoryOnExitPlay.h"
#include "game/features/devtools/AccountChooser.h"
#include "game/features/devtools/CheatWindow.h"
#include "game/features/devtools/ConsoleDebug.h"
#include "game/features/devtools/Panels.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/net/Network.h"
#include "game/net/PushMessenger.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/OuterSite.h"
#include "platform/SimulatedService.h"

namespace {

// Made once by Init and kept from then on. The event subscriptions below name it as their owner.
struct Hud : Living {
  bool hasConsole = false, hasHelp = false, hasSpeed = true, isPushDown = false;
  std::string exception;  // the first one, until it is read
  // Time and frames since the speed line was last written. MeasureSpeed sets both back to zero
  // together.
  double seconds = 0;
  int frames = 0;
  std::string speed;

  void Show();
  void ShowOverlay();
  void MeasureSpeed();
  void ShowConsole();
  void ShowCheats();
  void ShowSwitches();
  void ShowLog();
  void ShowException();
  void OnLine(const LogLine& line);
  void OnGameLoaded();
};
Hud* hud = nullptr;

DebugController& Switches() { return DebugController::Instance(); }
Pref<std::string>& Stored() {
  static Pref<std::string> stored("DebugSwitches", "{}");
  return stored;
}
// Writes the whole settings object, not only the switch that has changed.
void StoreSwitches() { Stored().Set(WriteJson(Switches()).Write()); }

// The account chooser, the cheat window and the exception come before the check, so they appear
// even while the overlay is switched off. The console belongs to the overlay and disappears with
// it.
void Hud::Show() {
  PanelAccountChooser::Show();
  CheatWindow::Show();
  ShowException();
  if (!Switches().ShowDebugHUD) return;
  ShowOverlay();
  if (hasConsole) ShowConsole();
}

// The version, and where the rest of the game comes from.
std::string VersionLine() {
  // The archive may be missing, and then the hash is left out. Otherwise its first eight
  // characters are shown. If both local switches are on, only the one for data is named.
  auto& tables = OuterSite::Instance().configsData;
  auto* archive = tables.FindItem(tables.mainName);
  return fmt::format("{} - {} - {} {}{}", BuildConfig::Version, Network::Server.HostUrl, tables.mainName,
                     archive ? archive->hash.substr(0, 8) : "",
                     Switches().LoadDataLocal      ? " // Data Local"
                     : Switches().LoadBundlesLocal ? " // Bundles Local"
                                                   : "");
}

void Hud::ShowOverlay() {
  MeasureSpeed();
  constexpr int flags = ImGuiWindowFlags_NoTitleBar | ImGuiWindowFlags_AlwaysAutoResize | ImGuiWindowFlags_NoSavedSettings;
  // The pivot of 0.5 centres the window on the middle of the upper edge. The condition places it
  // just once, so it stays where a developer drags it.
  ImGui::SetNextWindowPos({ImGui::GetIO().DisplaySize.x / 2, 6}, ImGuiCond_Once, {0.5f, 0});
  if (ImGui::Begin("overlay", nullptr, flags)) {
    ImGui::TextUnformatted(VersionLine().c_str());
    if (ImGui::Button("Console")) hasConsole = !hasConsole;
    ImGui::SameLine();
    if (ImGui::Button("FPS")) hasSpeed = !hasSpeed;
    ImGui::SameLine();
    if (ImGui::Button("Restart")) GameReload::Begin();
    if (hasSpeed) ImGui::TextUnformatted(speed.c_str());
    if (isPushDown) ImGui::TextColored({0.8f, 0.1f, 0.1f, 1}, "no pushes");
  }
  // ImGui wants End after each Begin, even one that returned false, so it stands outside the
  // condition.
  ImGui::End();
}

// Counts a mesh once however many renderers share it, since the set is keyed by its address.
// Renderers without a mesh leave one null in the set, which is taken out before counting. The
// bytes are those of the elements in use, not of the reserved capacity.
Graphics::Held Meshes() {
  std::set<const Mesh*> meshes;
  for (auto* shown : World::FindAll<MeshRenderer>(true)) meshes.insert(shown->GetMesh().get());
  meshes.erase(nullptr);
  Graphics::Held all{.count = meshes.size()};
  auto bytesOf = [](auto& list) { return list.size() * sizeof(list[0]); };
  for (auto* mesh : meshes)
    all.bytes += bytesOf(mesh->vertices) + bytesOf(mesh->texture) + bytesOf(mesh->colors) + bytesOf(mesh->triangles);
  return all;
}

// Averages over at least one second and then starts afresh: 50 frames that took 1.25 seconds give
// 40.0. Until the first second is full the line stays empty. The walk over the meshes happens only
// when the line is rewritten, not in each frame. Unscaled time keeps the figure right when the
// game's own time is slowed or stopped.
void Hud::MeasureSpeed() {
  ++frames;
  seconds += FrameTime::UnscaledDelta();
  if (seconds < 1) return;
  auto megabytes = [](size_t bytes) { return double(bytes) / (1 << 20); };
  // uordblks is what malloc has handed out and not yet got back, in bytes.
  speed = fmt::format("fps {:.1f} heap {:.1f} mb, {} draw calls", frames / seconds, megabytes(mallinfo2().uordblks),
                      Graphics::LastFrame().calls);
  for (auto& [name, held] : {std::pair("textures", Graphics::Textures()), std::pair("meshes", Meshes())})
    speed += fmt::format(", {} {} / {:.1f} mb", name, held.count, megabytes(held.bytes));
  seconds = frames = 0;
}

void Hud::ShowConsole() {
  ImGui::SetNextWindowSize({900, 640}, ImGuiCond_Once);
  ImGui::SetNextWindowPos({40, 160}, ImGuiCond_Once);
  // The pointer gives the window a close button that clears hasConsole. The tab bar is begun only
  // in an open window, and EndTabBar may follow only when BeginTabBar returned true, unlike End.
  if (ImGui::Begin("Console", &hasConsole) && ImGui::BeginTabBar("pages")) {
    std::pair<const char*, void (Hud::*)()> pages[] = {
        {"Cheats", &Hud::ShowCheats}, {"Log", &Hud::ShowLog}, {"Switches", &Hud::ShowSwitches}};
    // BeginTabItem is true just for the chosen tab, so one page at most is drawn in a frame.
    for (auto& [name, show] : pages) {
      if (!ImGui::BeginTabItem(name)) continue;
      (this->*show)();
      ImGui::EndTabItem();
    }
    ImGui::EndTabBar();
  }
  ImGui::End();
}

// As on a device that has little left. It stays taken.
void TakeMemory() {
  // 10 << 20 is 10,485,760 bytes. The vector fills them with zeros, so the memory is really
  // written to and not merely reserved.
  constexpr size_t step = 10 << 20;
  static std::vector<std::vector<char>> taken;
  taken.emplace_back(step);
}

// Needs a loaded profile, which ShowCheats checks first. The setters for gems, coins and level
// take a new total, so the present value is added here: with 250 gems, "+1000 gems" sends 1250.
// Experience is passed as the amount to add.
void ShowQuickCheats() {
  auto& money = Player::Currencies();
  int level = Player::Level().Value();
  std::pair<std::string, std::function<void()>> quick[] = {
      {"+1 gem", [&] { ConsoleDebug::SetCash(money.GetCurrencyCount(AwardType::cash) + 1); }},
      {"+1000 gems", [&] { ConsoleDebug::SetCash(money.GetCurrencyCount(AwardType::cash) + 1000); }},
      {"+10000 coins", [&] { ConsoleDebug::SetMoney(money.GetCurrencyCount(AwardType::money) + 10000); }},
      {"+100 experience", [] { ConsoleDebug::AddExperience(100); }},
      {"+1 level", [level] { ConsoleDebug::SetLevel(level + 1); }},
      {"+10 levels", [level] { ConsoleDebug::SetLevel(level + 10); }},
      {"End tutorial", [] { TutorialController::Instance()->EndCurrentTutorial(true); }},
      {"Buildings", [] { CheatWindow::Open(CheatTypeWindow::Buildings); }},
      {"Decor", [] { CheatWindow::Open(CheatTypeWindow::Decor); }},
      {"+10 MB of memory", TakeMemory}};
  int column = 0;
  for (auto& [name, act] : quick) {
    // SameLine is left out at columns 0, 5 and so on, which begins a new row after five buttons.
    // The item sources below do the same after seven.
    if (column++ % 5) ImGui::SameLine();
    if (ImGui::Button(name.c_str())) act();
  }
  column = 0;
  for (auto& named : NamesOf(ItemSource())) {
    if (column++ % 7) ImGui::SameLine();
    if (ImGui::SmallButton(std::string(named.name).c_str())) CheatWindow::OpenItems(named.value);
  }
}

void Hud::ShowCheats() {
  auto& console = ConsoleDebug::Instance();
  // With this flag the field returns true only when Enter is pressed, not at each letter.
  bool isEntered = ImGui::InputText("##line", &console.CommandLine, ImGuiInputTextFlags_EnterReturnsTrue);
  ImGui::SameLine();
  // Button stands first so that it is drawn in the frame of the Enter key, too; the other way
  // round, || would skip it. The command goes in as a copy, because running it empties
  // CommandLine, which a reference would still point to.
  if (ImGui::Button("Run") || isEntered) console.ConvertCheat(std::string(console.CommandLine));
  ImGui::SameLine();
  if (ImGui::Button("<")) console.OnPrevClick();
  ImGui::SameLine();
  if (ImGui::Button(">")) console.OnNextClick();
  // The reply is passed as an argument, not as the format, so a percent sign in it is only text.
  ImGui::TextWrapped("%s", console.Reply().c_str());
  if (ProfileController::Instance() && MainController::Instance()->IsGameLoaded()) ShowQuickCheats();
  for (auto& [name, isOn] : Switches().QuickCheats) ImGui::Checkbox(name.c_str(), &isOn);
  ImGui::Checkbox("Help", &hasHelp);
  if (!hasHelp) return;
  ImGui::BeginChild("help");
  // A chosen name becomes a command that still wants its arguments: "setCash" puts "$setCash()"
  // into the line. The help then closes.
  for (auto& name : DeveloperConsole::Names()) {
    if (ImGui::Selectable(name.c_str())) console.CommandLine = "$" + name + "()", hasHelp = false;
  }
  ImGui::EndChild();
}

void Hud::ShowLog() {
  auto& logger = *Logger::Instance();
  int column = 0;
  for (auto& named : NamesOf(LogType())) {
    if (column++ % 7) ImGui::SameLine();
    // The checkbox works on a local copy, and the logger is told only when it was clicked.
    bool isOn = logger.IsLogEnabled(named.value);
    if (ImGui::Checkbox(std::string(named.name).c_str(), &isOn)) logger.EnableLog(named.value, isOn);
  }
  bool hasWarnings = !logger.DisableWarningLogs;
  if (ImGui::Checkbox("Warnings", &hasWarnings)) {
    logger.DisableWarningLogs = !hasWarnings;
    // DisableWarningLogs is a plain field, so the filtered text has to be invalidated by hand
    // before it is read below.
    logger.InvalidateFilteredMessages();
  }
  ImGui::BeginChild("lines");
  ImGui::TextUnformatted(logger.GetFilteredMessages().c_str());
  ImGui::EndChild();
}

// One row for each field of the settings object.
struct SwitchRows {
  // Gathered with |=, which still calls the widget when a change is already noted. With || the
  // rows after the first change would be missing for a frame.
  bool hasChanged = false;

  // Describe calls one of these two for each field, chosen by its type. A field of another type
  // needs an overload of its own before this compiles.
  void operator()(std::string_view name, bool& value) { hasChanged |= ImGui::Checkbox(std::string(name).c_str(), &value); }
  void operator()(std::string_view name, int& value) { hasChanged |= ImGui::InputInt(std::string(name).c_str(), &value); }
};

// What the outside services, which the game plays by itself, answer next: how a film ends, whether there is a store.
void ShowServices() {
  ImGui::Separator();
  for (auto* service : SimulatedService::All()) {
    // BeginCombo is true only while the list is open, and only then may EndCombo follow.
    if (!ImGui::BeginCombo(service->Name().c_str(), std::string(NameOf(service->answer)).c_str())) continue;
    for (auto& [name, answer] : NamesOf(ServiceAnswer())) {
      if (ImGui::Selectable(std::string(name).c_str(), service->answer == answer)) service->answer = answer;
    }
    ImGui::EndCombo();
  }
}

// Stores once after all rows are drawn, and only in a frame where one of them changed. The
// services' answers don't count as a change.
void Hud::ShowSwitches() {
  SwitchRows rows;
  ImGui::BeginChild("switches");
  Switches().Describe(rows);
  ShowServices();
  ImGui::EndChild();
  if (rows.hasChanged) StoreSwitches();
}

// Closing the window empties the text, and that lets OnLine keep the next exception.
void Hud::ShowException() {
  if (exception.empty()) return;
  bool isOpen = true;
  ImGui::SetNextWindowSize({900, 420}, ImGuiCond_Once);
  if (ImGui::Begin("Exception", &isOpen)) ImGui::TextWrapped("%s", exception.c_str());
  ImGui::End();
  if (!isOpen) exception.clear();
}

// Keeps the first grave line and ignores later ones until the window is closed. Exceptions and
// asserts count at once, a plain error only while Report logs errors to the engine. Wake is needed
// because the panel may not have been added yet if the overlay is off.
void Hud::OnLine(const LogLine& line) {
  if (!Switches().AutoExceptionWindow || !exception.empty()) return;
  bool isGrave = line.kind == LogKind::Exception || line.kind == LogKind::Assert;
  if (isGrave || (line.kind == LogKind::Error && Report::IsLoggingErrorToEngine())) exception = line.text + "\n" + line.stack;
  if (!exception.empty()) DebugHud::Wake();
}

// The confirmation is written only if it is still on. A new player's cash and level wait until the
// start tutorial has finished, and the switches are read at that moment, not now.
void Hud::OnGameLoaded() {
  auto& settings = Player::Settings();
  if (Switches().DisableBrimbucksConfirmation && settings.BrimbucksConfirmation()) settings.SetBrimbucksConfirmation(false);
  if (!ProfileController::Instance()->IsNewPlayer()) return;
  TutorialController::Instance()->StartTutorFinishedObservable().On(this, [] {
    if (Switches().SetNewPlayerCash) ConsoleDebug::SetCash(Switches().NewPlayerCash);
    if (Switches().SetNewPlayerLevel) ConsoleDebug::SetLevel(Switches().NewPlayerLevel);
  });
}

// "DebugUtils" alone means true, "NewPlayerCash 500" becomes {"NewPlayerCash": 500}. The value
// must be JSON of one word, as the stream splits at blanks. If parsing or reading throws, nothing
// is stored. Returns the name and the value for the reply.
std::string Switch(const std::string& text) {
  std::istringstream words(text);
  std::string name, value;
  words >> name >> value;
  Json::Object change;
  change[name] = Json::Parse(value.empty() ? "true" : value);
  Path strict{.isStrict = true};
  ReadJson(Json(change), Switches(), strict);
  StoreSwitches();
  return name + " " + (value.empty() ? "true" : value);
}

// The folder has to exist already; it isn't created. The object survives loads, so that the logs
// of later scenes are kept as well.
void SaveLogsTo(const std::string& folder) {
  if (!std::filesystem::is_directory(folder)) return Logger::LogError("the logs won't be saved: there is no such folder");
  auto& object = World::Add("SaveLogs");
  object.SurviveLoads();
  object.Add<SaveLogsToDirectoryOnExitPlay>().Init(folder);
}

void TakeKey(const SDL_Event& event) {
  if (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_F1) DebugHud::Toggle();
}

}  // namespace

// Called at each start, but only the first call does anything, so no event is subscribed to twice.
// The stored switches are read before the last line asks whether the overlay is on. If they can't
// be read, the error is logged and the start goes on.
void DebugHud::Init() {
  if (hud) return;
  hud = new Hud;
  try {
    ReadJson(Json::Parse(Stored().Get()), Switches());
  } catch (const std::exception& error) {
    Logger::LogError(std::string("the developers' switches can't be read: ") + error.what());
  }
  Log::OnLine().On(hud, &Hud::OnLine);
  PushMessenger::DEBUG_OnConnectionFail.On(hud, [] { hud->isPushDown = true; });
  PushMessenger::DEBUG_OnConnected.On(hud, [] { hud->isPushDown = false; });
  if (auto* window = Window::Current()) window->OnInput.On(hud, TakeKey);
  if (auto folder = Settings::Get("saveLogsTo"); !folder.empty()) SaveLogsTo(folder);
  if (Switches().ShowDebugHUD) Wake();
}

// exchange sets the flag and returns its old value, so the panel is added once however often this
// is called. Init must have run before the panel is drawn, since it uses hud. The panel is never
// taken away; Show returns early instead.
void DebugHud::Wake() {
  static bool isAwake = false;
  if (!std::exchange(isAwake, true)) Panels::Add([] { hud->Show(); });
}

void DebugHud::Toggle() {
  Switches().ShowDebugHUD = !Switches().ShowDebugHUD;
  Wake();
  StoreSwitches();
}

// At each start of the game, after an error, too.
static void Begin(void (*startGame)(const std::string&)) {
  // First, because the next line needs hud.
  DebugHud::Init();
  MainController::Instance()->OnGameLoaded.On(hud, &Hud::OnGameLoaded);
  // The chooser is handed startGame and takes over from here. Without the switch the game starts
  // at once with the id of the device.
  if (Switches().DebugUtils) return PanelAccountChooser::Open(startGame);
  startGame(DeviceUtils::UDID());
}

// Only registers, so neither the Hud nor ImGui is created before they are needed.
static const AtStart tools([] {
  DebugController::Instance().ChooseAccount = Begin;
  DeveloperConsole::Register("tools", "the developers' tools over the game, or not; F1 does the same", [](const std::string&) {
    DebugHud::Toggle();
    return "";
  });
  DeveloperConsole::Register("switch", "one of the developers' switches, kept on this device: switch DebugUtils true", Switch);
});
