#pragma once
#include "engine/ui/ListAdapter.h"
#include "game/profile/ResourceElement.h"

// How much the player has of what orders bring, over their board. Awards fly there.
class OrderCounters {
 public:
  void Show(SceneObject& layout, const std::vector<ResourceType>& kinds) {
    if (!counters) counters.emplace(layout);
    counters->SetData(kinds, [](ResourceCounter& counter, const ResourceType& kind) { counter.Init(kind, true); });
  }
  std::optional<Vector2> PlaceOf(const ResourceType& kind) const {  // nothing for what isn't counted here
    for (size_t i = 0; counters && i < counters->Count(); ++i) {
      if ((*counters)[i].Kind() == kind) return (*counters)[i].FlyTargetPosition();
    }
    return {};
  }

 private:
  std::optional<SimpleList<ResourceCounter>> counters;
};
