#pragma once
#include "app/parts/Game.h"
#include "app/parts/Words.h"

// Plays the whole game by script: one command a line, one JSON object a line in answer. The game draws off screen, and its clock
// moves only when a command says so, 60 frames a second. No frame begins while a call, a download or an asset is on its way.
class Pilot : public Living {
 public:
  struct Command {
    std::string_view usage;  // begins with its name
    std::string_view effect;
    Json::Object (Pilot::*run)(Words& words);
  };
  static const std::vector<Command>& Commands();

  explicit Pilot(Game::Options options);

  // Reads commands until the file ends. Says whether all went well.
  bool Play(int file);

 private:
  Json::Object Do(const std::string& line);
  void Run(double seconds);
  void Step();

  Json::Object RunCommand(Words& words);
  Json::Object PictureCommand(Words& words);
  Json::Object ShowCommand(Words& words);
  Json::Object ClockCommand(Words& words);

  Game::Options options;
  std::unique_ptr<Game> game;
  std::vector<LogLine> log;
};
