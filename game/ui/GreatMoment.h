#pragma once

// What the player has worked for, while he sees it: a house gets its roof, an award stands in its rays. It lasts as long as this object,
// and whatever opens by itself waits for its end: windows by their queue, all else by EntityActionManager::WhenHandIsFree.
class GreatMoment {
 public:
  static constexpr double PATIENCE = 5;  // so many seconds it waits for the server, and no longer on a slow line

  GreatMoment() { ++running; }
  ~GreatMoment() { --running; }
  GreatMoment(const GreatMoment&) = delete;
  GreatMoment& operator=(const GreatMoment&) = delete;

  static bool IsOn() { return running > 0; }
  bool IsAlone() const { return running == 1; }

 private:
  inline static int running = 0;
};
