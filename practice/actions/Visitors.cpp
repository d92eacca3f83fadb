#include <algorithm>

#include "game/rules/Ids.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

struct Visitors {
  static constexpr const char* section = "visitorBooks";
  bool hasMother = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("hasMother", hasMother);
  }
};

// The hill at the edge of the city was a statue once, and many a city has finished it. It begins anew, since the little monster's mother
// sleeps there now.
void LetTheMotherSleep(Books& books) {
  if (std::exchange(books.player.sections.Of<Visitors>().hasMother, true)) return;
  if (std::ranges::count(books.player.quests.complete, QuestId::COLOSSUS_QUEST_HOLDER)) return;
  for (auto& entity : books.player.entities) {
    if (entity.entityId != EntityID::COLOSSUS_ID || !books.player.readyBuildings.erase(entity.sceneId)) continue;
    books.player.productions.erase(entity.sceneId);
    books.player.notReadyBuildings[entity.sceneId] = {.sceneId = entity.sceneId};
  }
}

}  // namespace

static const Joins visitors({.onStart = LetTheMotherSleep});

}  // namespace practice
