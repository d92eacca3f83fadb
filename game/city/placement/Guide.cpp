/*
 * Asks the registered finders in turn; the first way that isn't null wins.
 */
#include "game/city/placement/Guide.h"

std::function<void()> Guide::Way(const HelpRequest& request) {
  for (auto* find : All()) {
    if (auto way = find(request)) return way;
  }
  return nullptr;
}
