/*
 * Describes timed events tied to a building, with slots that each have a cost and may give a
 * bonus. DbEvents holds the repeated item entries; an item leads to its slots, and both items and
 * slots wrap their reward in DbOneResource.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbEventItem {
  /* Stands for a wrapping element with one resource inside. The wrapper and its resource are both
     optional where it is used, so a bonus needs two checks: bonus, then bonus->resource. */
  struct DbOneResource {
    std::optional<DbResource> resource;

    template <class Fields>
    void Describe(Fields& f) {
      f("resource", resource);
    }
  };

  struct DbSlot {
    int cost = 0;
    std::optional<DbOneResource> bonus;

    template <class Fields>
    void Describe(Fields& f) {
      f("cost", cost);
      f("bonuses", bonus);
    }
  };

  int id = 0;
  int buildingId = 0;
  std::vector<DbSlot> slots;
  int time = 0;
  std::string localizationId;
  std::string uiMobileBackground;
  std::string animation;
  std::optional<DbOneResource> bonus;
  std::optional<DbOneResource> paymentMethod;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("buildingId", buildingId);
    f("slots", slots, Items("slot"));
    f("time", time);
    f("localizationId", localizationId);
    f("uiMobileBackground", uiMobileBackground);
    f("animation", animation);
    f("bonuses", bonus);
    f("paymentMethods", paymentMethod);
  }
};

struct DbEvents {
  static constexpr ConfigFile configFile{"events.xml", "items"};

  std::vector<DbEventItem> items;

  template <class Fields>
  void Describe(Fields& f) {
    f("item", items, Repeated);
  }
};
