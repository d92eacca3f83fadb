/*
 * Plays the game by text commands, off screen and on a clock that it moves itself, so that the
 * speed of the machine doesn't change a story. Play reads the lines, Do finds the command in the
 * table and calls its method, and Answer prints one line of JSON for each. Where time has to pass,
 * Step moves the clock, waits for open calls and runs one frame. What must outlive a restart is
 * kept in past: Restart passes it on the command line to a new process, where GoOn takes over.
 */
#include "app/parts/Pilot.h"

#include <unistd.h>

#include <iostream>
#include <thread>

#include "app/parts/Reader.h"
#include "app/parts/Sight.h"
#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "engine/base/Workers.h"
#include "engine/draw/Graphics.h"
#include "engine/input/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/ui/InputField.h"
#include "engine/web/HttpClient.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/LaunchLink.h"
#include "game/base/MainController.h"
#include "game/config/Localization.h"
#include "game/net/NetworkController.h"
#include "game/rules/ConfigDate.h"
#include "game/rules/OuterSite.h"
#include "practice/PracticeServer.h"

namespace {

constexpr int framesPerSecond = 60;
// Ten in the morning of 1 June 2024, UTC.
constexpr Moment beginning = std::chrono::sys_days(std::chrono::year(2024) / 6 / 1) + std::chrono::hours(10);
constexpr auto longestSilence = std::chrono::seconds(60);  // real ones; whoever is this late is lost

// Byte by byte: whatever follows the line stays in the file, for the process that takes over.
bool ReadLine(std::string& line) {
  line.clear();
  char next;
  while (read(STDIN_FILENO, &next, 1) == 1) {
    if (next == '\n') return true;
    line += next;
  }
  // A last line without a newline still counts. An empty line in the middle returns true above, so
  // false means that the input has ended.
  return !line.empty();
}

// A usage without a space, such as "back", is the name itself, since substr then takes everything.
std::string_view NameOf(const Pilot::Command& command) { return command.usage.substr(0, command.usage.find(' ')); }

std::string MakeDisk() {
  // mkdtemp replaces the six X in place, so the string holds the real name afterwards.
  std::string folder = (std::filesystem::temp_directory_path() / "brimstead-XXXXXX").string();
  if (!mkdtemp(folder.data())) throw std::runtime_error("no temporary folder can be made");
  return folder;
}

}  // namespace

// Both the help and Do read this table. The first word of the usage is what a script must write,
// so changing a usage can rename its command.
const std::vector<Pilot::Command>& Pilot::Commands() {
  static const std::vector<Command> commands = {
      {"start [PROFILE] [tutorial|quiet]",
       "server and game, until it has loaded or says why not; lessons and scenes play unless it is quiet", &Pilot::Start},
      {"follow LINK", "the player comes by an invitation; before the start", &Pilot::Follow},
      {"run SECONDS", "time passes", &Pilot::Run},
      {"wait WHAT [SECONDS]", "until: loaded, idle, window NAME, object PATH, gone PATH, text \"...\"", &Pilot::Wait},
      {"tap WHAT", "an object's path or its end, text \"...\", cell X Y, entity SCENE_ID, at X Y from the lower left", &Pilot::Tap},
      {"twice WHAT", "a double tap", &Pilot::TapTwice},
      {"hold WHAT", "keeps the finger there for a second", &Pilot::Hold},
      {"drag FROM TO", "moves a finger from one to the other", &Pilot::Drag},
      {"zoom FACTOR", "two fingers; above 1 they spread", &Pilot::Zoom},
      {"type \"...\"", "into the field that is being edited", &Pilot::Type},
      {"back", "the back key", &Pilot::Back},
      {"show WHAT", "status, windows, balances, entities, quests, requests, texts, lesson, objects PATH, log", &Pilot::Show},
      {"expect \"...\"", "an error with these words in the log is no fault; any other one fails the script", &Pilot::Expect},
      {"read", "every text has its room, in all languages and on screens of several shapes", &Pilot::Read},
      {"picture FILE [WIDTH HEIGHT]", "what the player sees now, or would see on another screen", &Pilot::Picture},
      {"server ...", "fail, drop, delay S, badsign, code N, stop, start: what the network does", &Pilot::Server},
      {"clock +SECONDS", "moves the device's clock", &Pilot::MoveClock},
      {"date \"...\" [ZONE]", "what the device shows: date \"2024-12-31 23:58\" IST-5:30; also before the start", &Pilot::SetDate},
      {"dice SEED", "what luck brings from here on doesn't depend on what it has brought before", &Pilot::Dice},
      {"background", "the player leaves the game; time passes without frames", &Pilot::Background},
      {"foreground", "and comes back", &Pilot::Foreground},
      {"restart", "a new process with the same disk", &Pilot::Restart},
      {"console \"...\"", "a developer's command", &Pilot::Console},
  };
  return commands;
}

// Begins a new story: an empty folder, the fixed date and no failure. A TZ that is set already is
// kept, since setenv is told not to overwrite.
Pilot::Pilot(Game::Options given) : Pilot(std::move(given), {.disk = MakeDisk(), .clock = beginning.time_since_epoch().count()}) {
  setenv("TZ", "UTC0", false);  // a story is the same wherever it is played
}

Pilot::Pilot(Game::Options given, Past before) : options(std::move(given)), past(std::move(before)) {
  options.window.offScreen = true;
  options.disk = past.disk;
  // The clock starts at the moment handed over, so after a restart the story goes on at the time
  // at which it stopped.
  Clock::Hold(Moment(Duration(past.clock)));
  Chance::Seed(1);
  Log::OnLine().On(this, [this](const LogLine& line) { log.push_back({line}); });
}

Pilot::~Pilot() {
  // The game saves while it ends, so it must be gone before its folder is removed.
  game.reset();
  std::error_code ignored;
  std::filesystem::remove_all(past.disk, ignored);
}

bool Pilot::GoOn() {
  // Prints the answer to "restart": the process before was replaced before it could print one.
  Answer([this] {
    StartGame();
    return AwaitLoaded();
  });
  return Play();
}

// A failed command marks the whole script as failed, but the next line still runs. The error takes
// the place of the fields collected so far. Flushing each line lets a reader follow along, and
// leaves nothing in the buffer that execv would throw away.
void Pilot::Answer(const std::function<Json::Object()>& command) {
  Json::Object answer;
  answer["ok"] = true;
  try {
    for (auto& [name, value] : command()) answer[name] = value;
  } catch (const std::exception& error) {
    past.hasFailed = true;
    answer = {};
    answer["ok"] = false;
    answer["error"] = error.what();
  }
  std::cout << Json(std::move(answer)).Write() << std::endl;
}

bool Pilot::Play() {
  for (std::string line; ReadLine(line);) {
    // A comment needs its # in the first column; with spaces before it the line is taken for a
    // command.
    if (line.find_first_not_of(" \t\r") == line.npos || line[0] == '#') continue;
    Answer([&] { return Do(line); });
  }
  EndGame();
  return !past.hasFailed;
}

// What goes wrong while the game ends counts, too.
void Pilot::EndGame() {
  game.reset();
  for (auto& line : log) {
    // Some of the words as part of the text are enough, and one expectation covers any number of
    // such errors.
    bool isExpected = std::ranges::any_of(past.expected, [&](auto& words) { return line.text.find(words) != line.text.npos; });
    if (line.kind < LogKind::Error || isExpected) continue;
    past.hasFailed = true;
    std::cerr << "Nobody expected this: " << line.text << std::endl;
  }
}

Json::Object Pilot::Do(const std::string& line) {
  Words words(line);
  std::string name = words.Take("the command");
  for (auto& command : Commands()) {
    if (NameOf(command) != name) continue;
    // These four work without a game. The methods of the others may use game without checking it.
    bool needsGame =
        command.run != &Pilot::Start && command.run != &Pilot::Expect && command.run != &Pilot::Follow && command.run != &Pilot::SetDate;
    if (!game && needsGame) throw std::logic_error("the game has not been started yet");
    // Lets calls and downloads finish first, so a command finds the same state on a slow machine
    // as on a fast one.
    if (game) AwaitAnswers();
    auto answer = (this->*command.run)(words);
    // Each command takes as many words as it needs, so what is left over shows only after it has
    // run. By then its effect has taken place, though the answer is an error.
    if (!words.AreOver()) throw std::invalid_argument("\"" + words.TakeRest() + "\" is too much: " + std::string(command.usage));
    return answer;
  }
  throw std::invalid_argument("there is no command \"" + name + "\"");
}

void Pilot::StartGame() {
  // The profile comes from past, so the process after a restart starts with the same one.
  options.profile = past.profile;
  game = std::make_unique<Game>(options);
}

Json::Object Pilot::AwaitLoaded() {
  int steps = 0;  // looking for an end screen takes longer than many steps
  // Looks for loading after each step, but for an end screen once in 60 steps, which is once a
  // second of game time. Either ends the wait, at the latest after 300 such seconds.
  StepUntil([&steps] { return Sight::IsLoaded() || (++steps % framesPerSecond == 0 && !Sight::EndScreen().empty()); }, 300,
            "the game has not loaded");
  Json::Object answer;
  answer["loaded"] = Sight::IsLoaded();
  if (std::string screen = Sight::EndScreen(); !screen.empty()) answer["screen"] = screen;
  return answer;
}

void Pilot::Step() {
  // Whole microseconds: 1,000,000 / 60 gives 16,666, so 60 steps move the clock by 999,960. The
  // frame itself gets the exact sixtieth.
  PassTime(Duration(1'000'000 / framesPerSecond));
  // In the background time goes on and answers arrive, but no frame runs.
  if (isInBackground) game->DeliverAnswers();
  else game->Step(1.0 / framesPerSecond);
}

// The server hears of everything at the time at which it was sent, and has done all that is due: how fast this machine is, and what else
// it does, must not matter.
void Pilot::PassTime(Duration time) {
  AwaitAnswers();
  // The server does its due work once the clock enters another second: from 0.990 a step of 16,666
  // microseconds leads to 1.006 and calls it, while one from 0.500 doesn't. A long jump calls it
  // once.
  auto second = [] { return std::chrono::floor<std::chrono::seconds>(Clock::Now()); };
  auto before = second();
  Clock::Move(time);
  if (game->Server() && second() != before) game->Server()->LetTimePass();
  AwaitAnswers();
}

void Pilot::AwaitAnswers() {
  auto start = Clock::Real();
  // Requests that the server holds back on purpose, after "server delay" for instance, stay
  // underway. Waiting for them too would stop the clock that has to reach their time.
  auto heldBack = [this] { return game->Server() ? game->Server()->CountHeldBack() : 0; };
  auto nap = std::chrono::microseconds(50);  // the longer it takes, the less often we look
  while (Workers::CountUnderway() > 0 || HttpClient::CountUnderway() > heldBack()) {
    // Measured in real time, since the game's clock stands still during this wait.
    if (Clock::Real() - start > longestSilence) throw std::runtime_error("a call or a download gets no answer");
    std::this_thread::sleep_for(nap);
    // The nap grows by half each time, 50, 75, 112, 168 and so on, up to a millisecond.
    nap = std::min(nap * 3 / 2, std::chrono::microseconds(1000));
  }
}

void Pilot::RunFor(double seconds) {
  // Rounds to whole frames: 0.1 seconds are 6 steps, and zero or less are none.
  for (int64_t left = std::llround(seconds * framesPerSecond); left > 0; --left) Step();
}

void Pilot::StepUntil(const std::function<bool()>& isTrue, double seconds, const std::string& what) {
  // Asks before the first step, so what is true already costs no time, and once more after the
  // last step. Ten seconds are at most 600 steps.
  for (int64_t left = std::llround(seconds * framesPerSecond); !isTrue(); --left) {
    if (left <= 0) throw std::runtime_error(fmt::format("{} after {} seconds", what, seconds));
    Step();
  }
}

Json::Object Pilot::Start(Words& words) {
  if (game) throw std::logic_error("the game runs already; restart starts it anew");
  // The profile comes first, so "tutorial" or "quiet" can only follow a name. Without any word the
  // profile from the options is used.
  past.profile = words.AreOver() ? options.profile : words.Take("PROFILE");
  std::string led = words.AreOver() ? "" : words.Take("tutorial or quiet");
  // Without a second word the first tutorial is skipped while lessons still play; "tutorial" turns
  // both on, "quiet" both off.
  options.hasFirstTutorial = led == "tutorial";
  options.hasLessons = led != "quiet";
  StartGame();
  return AwaitLoaded();
}

Json::Object Pilot::Follow(Words& words) {
  if (game) throw std::logic_error("the game runs already; console \"link\" follows one now");
  LaunchLink::Given = words.Take("LINK");
  return {};
}

Json::Object Pilot::Run(Words& words) {
  RunFor(words.TakeNumber("SECONDS"));
  return {};
}

Json::Object Pilot::Wait(Words& words) {
  // The conditions below refer to which, so it has to live until StepUntil returns.
  std::string what = words.Take("WHAT"), which;
  std::function<bool()> isThere;
  if (what == "loaded") {
    isThere = Sight::IsLoaded;
  } else if (what == "idle") {
    // As long as there is no controller nothing can be sent, which counts as idle.
    isThere = [] { return !NetworkController::Instance() || NetworkController::Instance()->IsIdle(); };
  } else if (what == "window") {
    which = words.Take("NAME");
    isThere = [&which] { return Sight::IsOpen(which); };
  } else if (what == "object") {
    which = words.Take("PATH");
    isThere = [&which] { return !Sight::Objects(which).empty(); };
  } else if (what == "gone") {
    which = words.Take("PATH");
    isThere = [&which] { return Sight::Objects(which).empty(); };
  } else if (what == "text") {
    which = words.Take("the text");
    isThere = [&which] { return !Sight::Texts(which).empty(); };
  } else {
    throw std::invalid_argument("\"" + what + "\" can't be waited for");
  }
  StepUntil(isThere, words.TakeNumber("SECONDS", 30), what + (which.empty() ? "" : " " + which) + " has not come");
  return {};
}

void Pilot::Press(Vector2 from, Vector2 to, double seconds) {
  Input::TouchDown(0, from);
  // A tap of 0.05 seconds takes 3 frames and a drag of 0.4 takes 24. At least two keep even the
  // shortest press visible to the game.
  int frames = std::max(2, int(std::lround(seconds * framesPerSecond)));
  for (int frame = 1; frame <= frames; ++frame) {
    Step();
    // The last move has frame equal to frames and so lands exactly on the target.
    if (from != to) Input::TouchMove(0, from + (to - from) * (float(frame) / float(frames)));
  }
  // One more step lets the game see the finger at its goal before it is lifted; the two after it
  // let the game react to the release.
  Step();
  Input::TouchUp(0, to);
  Step();
  Step();
}

Json::Object Pilot::Tap(Words& words) {
  // The point is fixed before the finger goes down. If the object moves during the press, the
  // finger doesn't follow.
  Vector2 point = Target::Take(words).Point();
  Press(point, point, 0.05);
  return {};
}

Json::Object Pilot::TapTwice(Words& words) {
  Vector2 point = Target::Take(words).Point();
  Press(point, point, 0.05);
  // Six steps between the taps, on top of the two at the end of the first press.
  RunFor(0.1);
  Press(point, point, 0.05);
  return {};
}

Json::Object Pilot::Hold(Words& words) {
  Vector2 point = Target::Take(words).Point();
  Press(point, point, 1);
  return {};
}

Json::Object Pilot::Drag(Words& words) {
  Vector2 from = Target::Take(words).Point();
  // Both targets are looked up before anything is touched, in the order of the words.
  Press(from, Target::Take(words).Point(), 0.4);
  return {};
}

Json::Object Pilot::Zoom(Words& words) {
  double factor = words.TakeNumber("FACTOR");
  // Written as a negation so that a value that is no number fails as well.
  if (!(factor >= 0.1 && factor <= 10)) throw std::invalid_argument("FACTOR is between 0.1 and 10");
  Vector2 middle = Screen::Area().Center();
  // On a screen 900 high the fingers are at most 405 from the middle, so they stay on it. Factor 2
  // spreads them from 202.5 to 405, factor 0.5 brings them from 405 to 202.5.
  float widest = middle.y * 0.9f;
  float from = factor > 1 ? widest / float(factor) : widest, to = from * float(factor);
  constexpr int frames = 20;
  for (int finger : {0, 1}) Input::TouchDown(finger, middle + Vector2(0, finger ? from : -from));
  for (int frame = 1; frame <= frames; ++frame) {
    Step();
    float distance = from + (to - from) * float(frame) / frames;
    for (int finger : {0, 1}) Input::TouchMove(finger, middle + Vector2(0, finger ? distance : -distance));
  }
  Step();
  for (int finger : {0, 1}) Input::TouchUp(finger, middle + Vector2(0, finger ? to : -to));
  Step();
  Step();
  return {};
}

Json::Object Pilot::Type(Words& words) {
  std::string text = words.Take("the text");
  SceneObject* selected = EventSystem::Selected();
  // Checked first, so that a script hears of it when its text would go nowhere.
  if (!selected || !selected->Find<InputField>()) throw std::runtime_error("no field is being edited");
  Input::Type(text);
  Step();
  return {};
}

Json::Object Pilot::Back(Words&) {
  Input::Press(Key::Back);
  Step();
  return {};
}

Json::Object Pilot::Show(Words& words) {
  std::string what = words.Take("WHAT");
  Json::Object answer;
  if (what == "log") answer[what] = WriteJson(log);
  else if (what == "requests") answer[what] = WriteJson(game->TakeRequests());
  else answer[what] = Sight::Show(what, words);
  return answer;
}

Json::Object Pilot::Expect(Words& words) {
  past.expected.push_back(words.Take("the words"));
  return {};
}

void Pilot::Resize(int width, int height) {
  Window::Current()->Resize(width, height);
  // Six frames give the layout time to settle in the new size.
  RunFor(0.1);
}

Json::Object Pilot::Read(Words&) {
  // A window that stands otherwise on an upright screen was opened there.
  constexpr std::array<std::pair<int, int>, 4> wide{{{1600, 900}, {1280, 960}, {2000, 900}, {720, 1280}}};
  constexpr std::array<std::pair<int, int>, 4> upright{{{720, 1280}, {768, 1024}, {900, 2000}, {1600, 900}}};
  int width = Screen::Width(), height = Screen::Height();
  Language spoken = Localization::CurrentLanguage();
  Json::Object complaints;
  auto speak = [this](Language language) {
    // Changing the language is a routine that needs frames, hence the wait of up to ten seconds of
    // game time.
    MainController::Instance()->Start(Localization::SetCurrentLanguage(language));
    StepUntil([language] { return Localization::CurrentLanguage() == language; }, 10, std::string(NameOf(language)) + " has not come");
  };
  for (auto& [name, language] : NamesOf(Language())) {
    // Languages whose texts are not among the loaded configs are left out.
    if (!OuterSite::Instance().configsData.FindItem(Localization::GetAssetName(language))) continue;
    speak(language);
    // The present shape picks the list: 1600 by 900 takes the wide one. Each list ends with a
    // screen of the other orientation.
    for (auto [across, high] : height > width ? upright : wide) {
      Resize(across, high);
      for (auto& [place, complaint] : Reader::FindCrampedTexts()) {
        // One complaint for each place is enough; the first language and size that show it are
        // reported.
        if (!complaints.Find(place)) complaints[place] = fmt::format("{} {}x{}: {}", name, across, high, complaint);
      }
    }
  }
  // Language and size go back before the error is thrown, so later commands find the game as it
  // was.
  speak(spoken);
  Resize(width, height);
  if (complaints.size() > 0) throw std::runtime_error("some texts have no room: " + Json(std::move(complaints)).Write());
  return {};
}

// What lies behind a window is drawn anew, as for a screen of another size: nobody has watched so far.
static void SavePicture(const std::string& file) {
  // The drawing context is made when the first picture is wanted, so scripts without pictures go
  // without one.
  if (!Graphics::IsReady()) Window::Current()->MakeContext();
  Graphics::isUnwatched = false;
  Screen::OnResized().Raise();
  Screen::Picture().SavePng(file);
  Graphics::isUnwatched = true;
}

Json::Object Pilot::Picture(Words& words) {
  std::string file = words.Take("FILE");
  if (words.AreOver()) return SavePicture(file), Json::Object();
  int width = int(words.TakeNumber("WIDTH"));
  // The width is taken in a statement of its own, since the words must be read in their order.
  Resize(width, int(words.TakeNumber("HEIGHT")));
  SavePicture(file);
  // Returns to the size from the options, which is also the size for the commands that follow.
  Resize(options.window.width, options.window.height);
  return {};
}

Json::Object Pilot::Server(Words& words) {
  if (!game->Server()) throw std::logic_error("the game plays against a server that takes no commands");
  game->Server()->Control(words.TakeRest());
  return {};
}

Json::Object Pilot::Dice(Words& words) {
  Chance::Seed(uint32_t(words.TakeNumber("SEED")));
  return {};
}

Json::Object Pilot::MoveClock(Words& words) {
  // The clock and the server jump ahead at once, but no frame runs until a later command makes a
  // step.
  PassTime(Duration(std::llround(words.TakeNumber("SECONDS") * 1e6)));
  return {};
}

Json::Object Pilot::SetDate(Words& words) {
  std::string date = words.Take("the date");
  if (!words.AreOver()) setenv("TZ", words.Take("ZONE").c_str(), true);
  // Makes the C library take over the new zone before the date is read, since the date is what the
  // device shows there.
  tzset();
  // An unreadable date makes value() throw, which becomes the error of this command. The
  // difference is negative for a date that has passed.
  Duration ahead = ParseConfigDate(date).value() - Clock::Now();
  // PassTime needs a game, because it asks for its server; before the start moving the clock is
  // enough.
  if (game) PassTime(ahead);
  else Clock::Move(ahead);
  return {};
}

Json::Object Pilot::Background(Words&) {
  game->SetPaused(true);
  isInBackground = true;
  return {};
}

Json::Object Pilot::Foreground(Words&) {
  // Cleared before the step below, so that this step runs a frame in which the game reacts to its
  // return.
  isInBackground = false;
  game->SetPaused(false);
  Step();
  return {};
}

Json::Object Pilot::Restart(Words&) {
  // Ends the game first, so that it saves its state and errors from its last moments still reach
  // hasFailed, which is passed on below.
  EndGame();
  // Kept in a variable because the arguments only point to their texts, which must last until
  // execv.
  std::string clock = std::to_string(Clock::Now().time_since_epoch().count());
  // GoOnByScript in app/main.cpp reads these by position: disk, clock, profile, verdict, then the
  // expected errors. A change here needs the same change there.
  std::vector<const char*> arguments{
      "brimstead", "--pilot", "--continue", past.disk.c_str(), clock.c_str(), past.profile.c_str(), past.hasFailed ? "failed" : "good"};
  for (auto& words : past.expected) arguments.push_back(words.c_str());
  arguments.push_back(nullptr);
  // Replaces this process without running destructors, so the disk folder stays for the next one.
  // Standard input stays open at the next line, and a zone set by "date" stays in the environment.
  // It returns only if it fails.
  execv("/proc/self/exe", const_cast<char**>(arguments.data()));
  throw std::runtime_error("no new process can be started");
}

Json::Object Pilot::Console(Words& words) {
  Json::Object answer;
  answer["answer"] = DeveloperConsole::Run(words.Take("the command"));
  return answer;
}
