#pragma once
#include "engine/base/Waits.h"
#include "game/profile/OfPlayer.h"

// Each friend can be helped and asked so many times a day. The next one may begin while the game stays open.
class DaysOfHelp : public OfPlayer<DaysOfHelp> {
 public:
  DaysOfHelp();

 private:
  Routine Begin();

  RoutineHost routines;
};
