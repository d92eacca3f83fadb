/*
 * Describes fires and floods, together with what it takes to recover from them. From
 * DbDisastersRoot the visitor goes into two branches: disasters, which hold a list of DbDisaster
 * per kind, and restoration, which holds a single DbRestoration per kind. Both kinds of disaster
 * share the DbDisaster record and differ in the element name of their list entries.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbDisaster {
  struct DbConditions {
    struct DbHaveBuilding {
      int buildingId = 0;

      template <class Fields>
      void Describe(Fields& f) {
        f("buildingId", buildingId);
      }
    };

    /* Optional inside an optional: DbDisaster::conditions can be set while haveBuilding is empty,
       so test both before reading buildingId. */
    std::optional<DbHaveBuilding> haveBuilding;

    template <class Fields>
    void Describe(Fields& f) {
      f("haveBuilding", haveBuilding);
    }
  };

  struct DisasterOptions {
    int activeTime = 0;
    int minDelayTime = 0;
    int maxDelayTime = 0;
    int dayLimit = 0;
    int progressTime = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("activeTime", activeTime);
      f("minDelayTime", minDelayTime);
      f("maxDelayTime", maxDelayTime);
      f("dayLimit", dayLimit);
      f("progressTime", progressTime);
    }
  };

  int id = 0;
  std::optional<DbConditions> conditions;
  DisasterOptions options;
  std::vector<DbResource> needResources;
  std::vector<DbResource> awards;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("conditions", conditions);
    f("options", options);
    f("needResources", needResources, Items("resource"));
    f("awards", awards, Items("resource"));
  }
};

/* Base for the lists of each kind. Describe is a template and so cannot be virtual: called through
   a DbDisasters reference it hands over the id and leaves out the derived list. */
struct DbDisasters {
  int id = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
  }
};

struct DbFireDisasters : DbDisasters {
  std::vector<DbDisaster> disasters;

  template <class Fields>
  void Describe(Fields& f) {
    /* Hands over the inherited id first; without this call the visitor would not see it, because
       the derived Describe hides the base version. */
    DbDisasters::Describe(f);
    f("fire", disasters, Repeated);
  }
};

struct DbFloodDisasters : DbDisasters {
  std::vector<DbDisaster> disasters;

  template <class Fields>
  void Describe(Fields& f) {
    DbDisasters::Describe(f);
    f("flood", disasters, Repeated);
  }
};

struct DbDifferentDisasters {
  DbFireDisasters fires;
  DbFloodDisasters flooding;

  template <class Fields>
  void Describe(Fields& f) {
    f("fires", fires);
    f("flooding", flooding);
  }
};

struct DbRestoration {
  struct RestorationOptions {
    int progressTime = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("progressTime", progressTime);
    }
  };

  int id = 0;
  RestorationOptions options;
  std::vector<DbResource> needResources;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("options", options);
    f("needResources", needResources, Items("resource"));
  }
};

struct DbDifferentRestorations {
  DbRestoration fires;
  DbRestoration flooding;

  template <class Fields>
  void Describe(Fields& f) {
    f("fires", fires);
    f("flooding", flooding);
  }
};

struct DbDisastersRoot {
  static constexpr ConfigFile configFile{"disasters.xml", "root"};

  DbDifferentDisasters differentDisasters;
  DbDifferentRestorations differentRestorations;

  template <class Fields>
  void Describe(Fields& f) {
    f("disasters", differentDisasters);
    f("restoration", differentRestorations);
  }
};
