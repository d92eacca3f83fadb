#pragma once
#include "engine/base/Event.h"

// What the player has worked for, while he sees it: a house gets its roof, an award stands in its rays. It lasts as long as this object,
// and whatever opens by itself waits for its end: windows by their queue, all else by EntityActionManager::WhenHandIsFree.
class GreatMoment {
 public:
  GreatMoment() { ++running; }
  ~GreatMoment() {
    if (--running == 0) OnSeen().Raise();
  }
  GreatMoment(const GreatMoment&) = delete;
  GreatMoment& operator=(const GreatMoment&) = delete;

  static bool IsOn() { return running > 0; }
  bool IsAlone() const { return running == 1; }
  static Event<>& OnSeen() {  // a destructor speaks: nothing may begin before the next frame
    static Event<> event;
    return event;
  }

 private:
  inline static int running = 0;
};
