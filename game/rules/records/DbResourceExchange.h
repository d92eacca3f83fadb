/*
 * Describes the packages on offer for each resource in resourceExchange.xml, grouped by award
 * type.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbResourceExchange {
  static constexpr ConfigFile configFile{"resourceExchange.xml", "resourceExchange"};

  struct DbPackage {
    int id = 0;
    std::string packageName;
    int basePack = 0;
    int discount = 0;
    int cash = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("packageName", packageName);
      f("basePack", basePack);
      f("discount", discount);
      f("cash", cash);
    }
  };

  /* Hides the global DbResource inside this struct: resources below holds this type, and the award
     record would have to be written ::DbResource. */
  struct DbResource {
    AwardType type = AwardType::money;
    std::vector<DbPackage> packages;

    template <class Fields>
    void Describe(Fields& f) {
      /* The award type itself serves as the id here, so the attribute is a type's name and not a
         free number. */
      f("id", type, Attribute);
      f("package", packages, Repeated);
    }
  };

  std::vector<DbResource> resources;

  template <class Fields>
  void Describe(Fields& f) {
    f("resource", resources, Repeated);
  }
};
