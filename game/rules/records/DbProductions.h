/*
 * Describes what can be produced, in three levels: DbProductions lists items, an item lists its
 * productions, and a production turns incoming resources into outcoming ones. Both sides use
 * DbResource, so a field added there shows up in each.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbProduction {
  int id = 0;
  std::vector<DbResource> incomingResources;
  std::vector<DbResource> outcomingResources;
  int time = 0;
  int level = 0;
  std::string locKey;
  std::string icon;
  std::string animation;
  std::string growAnimation;
  int progressFrames = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    /* Items names the single entry, so both lists hold entries called resource and only the outer
       key tells input from output. */
    f("incoming", incomingResources, Items("resource"));
    f("outcoming", outcomingResources, Items("resource"));
    f("time", time);
    f("level", level);
    f("locKey", locKey);
    f("icon", icon);
    f("animation", animation);
    f("growAnimation", growAnimation);
    f("progressFrames", progressFrames);
  }
};

struct DbProductionItem {
  /* The item's own number; each production below carries another id of its own. */
  int id = 0;
  std::vector<DbProduction> productions;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("productions", productions, Items("production"));
  }
};

struct DbProductions {
  static constexpr ConfigFile configFile{"productions.xml", "items"};

  std::vector<DbProductionItem> items;

  template <class Fields>
  void Describe(Fields& f) {
    f("item", items, Repeated);
  }
};
