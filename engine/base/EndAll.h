#pragma once
#include <utility>
#include <vector>

#include "engine/base/Event.h"

// The list is empty before the first of them ends.
inline void EndAll(std::vector<Subscription>& subscriptions) {
  for (auto& subscription : std::exchange(subscriptions, {})) subscription.End();
}
