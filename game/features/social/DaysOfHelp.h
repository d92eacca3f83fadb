#pragma once
#include "engine/base/Waits.h"
#include "game/profile/OfPlayer.h"

// Each friend can be helped and asked so many times a day. The server's day changes while the game stays open.
class DaysOfHelp : public OfPlayer<DaysOfHelp> {
 public:
  DaysOfHelp() { AwaitNext(); }

 private:
  void AwaitNext();
  Routine Begin();

  RoutineHost routines;
};
