#pragma once
#include "game/features/tutorials/BaseTutorial.h"

struct EntityData;
struct ItemData;

// Where something can be had that only a feature after the tutorials knows of. Each hands in its own rule, and the first script with steps
// counts:
//
//   static const LaterWay<OfferedEntity> promotions([](const OfferedEntity& wanted) { return WindowOf(wanted.data); });
template <class Wanted>
class LaterWay {
 public:
  using Plan = std::shared_ptr<BaseTutorial> (*)(const Wanted&);

  explicit LaterWay(Plan plan) { All().push_back(plan); }

  // Null if nobody knows one.
  static std::shared_ptr<BaseTutorial> To(const Wanted& wanted) {
    for (auto* plan : All()) {
      if (auto script = plan(wanted); script && !script->IsEmpty()) return script;
    }
    return nullptr;
  }

 private:
  static std::vector<Plan>& All() {
    static std::vector<Plan> all;
    return all;
  }
};

struct OfferedEntity {  // sold or given by an offer of these days
  const EntityData& data;
};
struct SourceOfItem {  // the board, shop or expedition that its table names as its source
  const ItemData& item;
};
struct AwardedBy {  // a chest or the like that may hold it
  ResourceType resource;
};
