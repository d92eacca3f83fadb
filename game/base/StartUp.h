#pragma once
#include <optional>
#include <string>

#include "engine/base/Json.h"
#include "game/base/RequestResult.h"
#include "game/base/Steps.h"

class MainController;

// One start of the game: what its rows hand on to each other. They stand in one table in game/start/StartUp.cpp; a feature fills its
// own from its folder, as Steps.h shows.
class StartUp : public Living {
 public:
  explicit StartUp(MainController& main) : main(main) {}

  // Ends the start early. Whoever gives up has seen to it that the player learns why.
  void GiveUp() { isOver = true; }
  bool IsOver() const { return isOver; }

  MainController& main;
  std::shared_ptr<const Json::Object> profile;  // the answer that opened the session
  RequestResult<bool> database;                 // whether the configuration could be read
  std::optional<std::string> downloadFailure;

 private:
  bool isOver = false;
};
