#include "engine/base/Retire.h"

std::vector<std::shared_ptr<void>> Retired::all;

void Retired::Free() {
  for (auto gone = std::exchange(all, {}); !gone.empty(); gone = std::exchange(all, {})) gone.clear();
}

// What goes at the very end may retire others, too.
static const struct AtExit {
  ~AtExit() { Retired::Free(); }
} atExit;
