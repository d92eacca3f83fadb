#pragma once
#include "app/parts/Game.h"
#include "app/parts/Target.h"
#include "app/parts/Words.h"
#include "engine/base/Clock.h"

constexpr auto NamesOf(LogKind) {
  using enum LogKind;
  return Names<LogKind>({{"info", Info}, {"warning", Warning}, {"error", Error}, {"assert", Assert}, {"exception", Exception}});
}

// Plays the whole game by script: one command a line, one JSON object a line in answer. The game draws off screen, and its clock
// moves only when a command says so, 60 frames a second. No frame begins while a call, a download, an asset or a pushed message
// is on its way, but for answers that a command holds back.
class Pilot : public Living {
 public:
  struct Command {
    std::string_view usage;  // begins with its name
    std::string_view effect;
    Json::Object (Pilot::*run)(Words& words);
  };
  static const std::vector<Command>& Commands();

  // What a new process takes over from the one before it.
  struct Past {
    std::string disk;
    int64_t clock = 0;  // microseconds
    std::string profile;
    bool hasFailed = false;
    std::vector<std::string> expected;  // parts of errors that belong to the script
  };

  explicit Pilot(Game::Options options);
  Pilot(Game::Options options, Past past);
  ~Pilot();

  // Reads commands from standard input until it ends. Says whether all went well.
  bool Play();
  bool GoOn();  // the same, with the game running already

  Json::Object Do(const std::string& line);  // one command; throws if a player couldn't do it

 private:
  struct LoggedLine : LogLine {
    template <class Fields>
    void Describe(Fields& f) {
      f("kind", kind);
      f("text", text);
      f("stack", stack);
    }
  };

  void EndGame();
  void Answer(const std::function<Json::Object()>& command);
  void StartGame();
  Json::Object AwaitLoaded();
  void Step();
  void PassTime(Duration time);
  void AwaitAnswers();
  void RunFor(double seconds);
  // Steps until it is true; throws once the time is over.
  void StepUntil(const std::function<bool()>& isTrue, double seconds, const std::string& what);
  void Resize(int width, int height);
  void Press(Vector2 from, Vector2 to, double seconds);

  Json::Object Start(Words& words);
  Json::Object Run(Words& words);
  Json::Object Wait(Words& words);
  Json::Object Tap(Words& words);
  Json::Object TapTwice(Words& words);
  Json::Object Hold(Words& words);
  Json::Object Drag(Words& words);
  Json::Object Zoom(Words& words);
  Json::Object Type(Words& words);
  Json::Object Back(Words& words);
  Json::Object Show(Words& words);
  Json::Object Expect(Words& words);
  Json::Object Follow(Words& words);
  Json::Object Read(Words& words);
  Json::Object Picture(Words& words);
  Json::Object Server(Words& words);
  Json::Object MoveClock(Words& words);
  Json::Object SetDate(Words& words);
  Json::Object Dice(Words& words);
  Json::Object Background(Words& words);
  Json::Object Foreground(Words& words);
  Json::Object Restart(Words& words);
  Json::Object Console(Words& words);

  Game::Options options;
  Past past;
  std::unique_ptr<Game> game;
  std::vector<LoggedLine> log;
  bool isInBackground = false;
};
