#pragma once
#include <vector>

// What the back key does while no window is open, instead of asking whether the player wants to leave:
//
//   static const BackKey puttingDown([] { return PutDown(); });  // true if there was something to put down
class BackKey {
 public:
  explicit BackKey(bool (*answer)()) { All().push_back(answer); }

  static bool IsAnswered() {
    for (auto* answer : All()) {
      if (answer()) return true;
    }
    return false;
  }

 private:
  static std::vector<bool (*)()>& All() {
    static std::vector<bool (*)()> all;
    return all;
  }
};
