#pragma once
#include "game/base/Steps.h"

class MainController;

// What a row of the end of a session gets to work with. The scene still stands. The rows are in one table in game/start/Session.cpp;
// a feature fills its own:
//
//   static const StepOf<SessionEnd> clear("BillingController.Clear", [](SessionEnd&) { BillingController::Instance().Clear(); });
struct SessionEnd : Living {
  MainController& main;

  explicit SessionEnd(MainController& main) : main(main) {}
};
