#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Waits.h"
#include "game/base/RequestResult.h"
#include "game/net/NetResponse.h"

class MainController;

// One start of the game: what its steps hand on to each other. The steps stand in one table in StartUp.cpp.
class StartUp : public Living {
 public:
  explicit StartUp(MainController& main) : main(main) {}

  Routine Run();
  // Ends the start early. Whoever gives up has seen to it that the player learns why.
  void GiveUp() { isOver = true; }

  // Steps whose managers have no code yet. They do nothing.
  static std::vector<std::string> EmptySteps();

  MainController& main;
  Answer profile;                          // the answer that opened the session
  RequestResult<bool> database;            // whether the configuration could be read
  std::optional<std::string> downloadFailure;

 private:
  bool isOver = false;
};
