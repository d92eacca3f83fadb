/*
 * Sets up and takes down the running game: its folder, window, sound, input, server and first
 * scene. The folder is found and locked first, then the preferences are read, and then the window
 * opens in its last place. Without a server address in the options it brings a practice server and
 * points the network at it. Pausing tells the components and saves; while it lasts, the main loop
 * calls Sleep, which takes in answers and notices when the game is started once more.
 */
#include "app/parts/Game.h"

#include <malloc.h>

#include <iostream>

#include "app/parts/RegisterAll.h"
#include "app/parts/StoreDialogue.h"
#include "app/parts/SupportDialogue.h"
#include "engine/audio/Audio.h"
#include "engine/base/Chance.h"
#include "engine/base/Retire.h"
#include "engine/base/Workers.h"
#include "engine/files/AppFolders.h"
#include "engine/files/Doorbell.h"
#include "engine/files/Preferences.h"
#include "engine/files/Settings.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/World.h"
#include "engine/web/HttpClient.h"
#include "game/assets/BuiltInResources.h"
#include "game/base/BuildConfig.h"
#include "game/base/LaunchLink.h"
#include "game/base/Pref.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/net/Network.h"
#include "game/net/NetworkController.h"
#include "platform/Browser.h"
#include "platform/Device.h"
#include "practice/PracticeServer.h"

namespace {

bool IsSending() {
  // Before the controller exists nothing can be underway, so a missing one counts as not sending.
  auto net = NetworkController::Instance();
  return net && net->IsSending();
}

// Where the player has put the window.
struct WindowPlace {
  std::optional<float> x, y;  // missing as long as it has only filled the screen
  int width = 0, height = 0;
  bool isMaximized = false, isFullScreen = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("x", x);
    f("y", y);
    f("width", width);
    f("height", height);
    f("isMaximized", isMaximized);
    f("isFullScreen", isFullScreen);
  }
};

OptionalPref<WindowPlace> PlaceOfWindow() { return OptionalPref<WindowPlace>("window"); }

std::string WithSlash(const std::string& address) { return address.ends_with('/') ? address : address + "/"; }

}  // namespace

// Members are made in the order of their declaration, and ownDisk stands before window. So the
// folder is chosen and locked before OpenDisk reads the preferences in it; the other way round, a
// second game could read them while the first one writes.
Game::Game(const Options& options) : ownDisk(FindDisk(options)), window(OpenDisk(options)) {
  // Decoded pictures come and go by the megabyte. Left to itself, the allocator keeps the room that they leave.
  mallopt(M_MMAP_THRESHOLD, 256 << 10);

  // Nobody looks, listens or reads pages either.
  Audio::Open(options.window.offScreen);
  if (options.window.offScreen) Browser::Simulate();
  if (!BuildConfig::IsDebug) Log::least = LogKind::Warning;
  Log::OnLine().On(this, &Game::PrintLog);
  window.OnQuitAsked.On(this, [this] { isOver = true; });
  window.OnFocusChanged.On(this, [](bool hasFocus) { World::Tell(&Component::OnApplicationFocus, hasFocus); });
  window.OnPauseChanged.On(this, &Game::OnPauseChanged);
  if (!options.window.offScreen) {
    // At 60 frames a second the door is looked at ten times a second.
    Frame::At(Frame::Phase::Input).On(this, [this, frame = 0]() mutable {
      if (++frame % 6 == 0) AnswerDoor();  // who rings waits for two seconds
    });
    Frame::At(Frame::Phase::Input).On(this, &Game::NoticeSleep);
  }
  Input::Start();
  EventSystem::Start();

  // The network must know its address and key before the first scene starts.
  FindServer(options);
  RegisterAll();
  StoreDialogue::Install();
  SupportDialogue::Install();
  if (options.window.offScreen) SimulatedStore::crash = [] {};  // a script then restarts by itself
  BuiltInResources::Open();
  routines.Start(Scene::Load("StartScene"));
}

Game::~Game() {
  EndLife();
  // A paused game has told its components already, in OnPauseChanged.
  if (!isPaused) World::Tell(&Component::OnApplicationPause, true);
  World::Tell(&Component::OnApplicationQuit);
  // Stands before the save, which writes the place to disk along with the rest.
  KeepWindowPlace();
  Device::KeepId();
  Preferences::Save();  // whatever may go wrong below, this is safe
  for (Scene* scene : Scene::All()) scene->Clear();
  Retired::Free();  // what goes now still tells others
  // Takes in what components have still set while their scenes were cleared.
  Preferences::Save();
  HttpClient::Stop();
  Workers::Stop();
  Audio::Close();
}

std::filesystem::path Game::FindDisk(const Options& options) {
  // Must come before AppFolders::Data is asked, here and in OpenDisk, or the system's folder would
  // be used.
  if (options.disk) AppFolders::Use(*options.disk);
  return AppFolders::Data();
}

Window::Options Game::OpenDisk(const Options& options) {
  Device::Id();  // whoever can't read it right now must not begin a new city
  Preferences::Open(AppFolders::Data() / "preferences.json");
  if (!options.hasFirstTutorial) TutorialController::AlwaysSkipFirst(true);
  if (!options.hasLessons) TutorialController::SetLessonsOff(true);

  Window::Options window = options.window;
  // Off screen the size from the options holds, whatever place was kept.
  if (window.offScreen) return window;
  window.icon = "build/content/icon.png";
  if (auto place = PlaceOfWindow(); place.HasValue()) {
    auto& last = place.Get();
    // A place without both coordinates still gives its size, but leaves the corner unset.
    if (last.x && last.y) window.corner = Vector2(*last.x, *last.y);
    window.width = last.width;
    window.height = last.height;
    window.isMaximized = last.isMaximized;
    window.fullScreen = last.isFullScreen;
  }
  return window;
}

void Game::KeepWindowPlace() const {
  Window::Options now = window.Place();
  if (now.offScreen) return;
  WindowPlace place{.width = now.width, .height = now.height, .isMaximized = now.isMaximized, .isFullScreen = now.fullScreen};
  // The corner stays missing when the window reports none, and OpenDisk reads it back as missing.
  if (now.corner) place.x = now.corner->x, place.y = now.corner->y;
  PlaceOfWindow().Set(place);
}

void Game::FindServer(const Options& options) {
  // The practice server and the network get the same key, so the two agree.
  std::string key = Settings::Get("gameKey", "practice");
  if (options.server.empty()) {
    // Off screen nothing is forgiven and luck is a fixed 0, so that scripts repeat; for a player
    // luck is drawn anew. The print callback runs on the server's thread, hence the lock, and
    // keeps the last 1,000 lines.
    server = std::make_unique<practice::PracticeServer>(
        practice::PracticeServer::Options{.profile = "build/content/profiles/" + options.profile + ".json",
                                          .saves = AppFolders::Data() / "practice",
                                          .applicationKey = key,
                                          .forgives = !options.window.offScreen,
                                          .luck = options.window.offScreen ? 0 : Chance::Below(1 << 30),
                                          .print = [this](const std::string& line) {
                                            std::lock_guard guard(lock);
                                            requests.push_back(line);
                                            if (requests.size() > 1000) requests.erase(requests.begin());
                                          }});
    setenv("BRIMSTEAD_GRAPH_ENDPOINT", (server->Url() + "graph/").c_str(), true);
  }
  // An address that was given gets a slash at its end if it has none. In that case server stays
  // null, and callers of Server() must check for it.
  Network::Server = {.HostUrl = server ? server->Url() : WithSlash(options.server), .ApplicationKey = key};
}

std::vector<std::string> Game::TakeRequests() {
  std::lock_guard guard(lock);
  // Hands the lines over and empties the list under one lock, so none is lost or told twice.
  return std::exchange(requests, {});
}

// Raises the window's own events, so that a script takes the same path as a real window. Focus
// goes before the pause and comes back after it.
void Game::SetPaused(bool to) {
  if (to) window.OnFocusChanged.Raise(false);
  window.OnPauseChanged.Raise(to);
  if (!to) window.OnFocusChanged.Raise(true);
}

void Game::Sleep() {
  AnswerDoor();
  DeliverAnswers();
  // Wakes up about 100 times a second while answers are due and five times otherwise. Even the
  // longer wait is far below the two seconds for which a second start waits at the door.
  window.WaitForEvents(IsSending() ? 0.01 : 0.2);
}

void Game::DeliverAnswers() {
  if (IsSending()) Workers::DeliverResults();
}

// No frame runs while the computer sleeps, and nobody tells that it has.
void Game::NoticeSleep() {
  // If the last frame was at 10:00 and this one is at 10:05, components hear that the game has
  // come back, though no pause was told before.
  Moment before = std::exchange(lastFrame, Clock::Now());
  if (lastFrame - before > std::chrono::minutes(1)) World::Tell(&Component::OnApplicationPause, false);
}

void Game::OnPauseChanged(bool to) {
  isPaused = to;
  // Starts the count afresh; otherwise the first frame after a long pause would look like a sleep
  // of the computer and tell the components a second time.
  lastFrame = Clock::Now();
  Audio::SetPaused(to);
  World::Tell(&Component::OnApplicationPause, to);
  if (!isPaused) return;
  // Saved on the way into the background, so a process that ends there without its destructor
  // keeps what was set until now.
  KeepWindowPlace();
  Device::KeepId();
  Preferences::Save();
}

void Game::AnswerDoor() {
  auto link = Doorbell::Answer(AppFolders::Data());
  if (!link) return;
  window.ComeToFront();
  // An empty link comes from a plain second start: the window comes to the front and nothing is
  // followed.
  if (link->empty()) return;
  LaunchLink::Given = *link;
  LaunchLink::OnGiven().Raise();
}

void Game::PrintLog(const LogLine& line) {
  if (line.kind == LogKind::Info) return;
  std::cerr << line.text << '\n' << (BuildConfig::IsDebug ? line.stack : "") << std::flush;
}
