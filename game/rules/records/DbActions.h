/*
 * Describes the action records of actions.xml field by field, so that one Fields visitor can start
 * at DbActions and go on into its DbAction entries with their resource lists.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbAction {
  int id = 0;
  std::vector<DbResource> needResources;
  std::vector<DbResource> awards;
  int limit = 0;
  int limitTotal = 0;
  /* An empty optional means no price was given, which differs from a DbPrice holding zeros; test
     iap and oldPrice separately. */
  std::optional<DbPrice> iap;
  std::optional<DbPrice> oldPrice;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("needResources", needResources, Items("resource"));
    f("awards", awards, Items("resource"));
    f("limit", limit);
    f("limitTotal", limitTotal);
    f("IAP", iap);
    f("oldPrice", oldPrice);
  }
};

struct DbActions {
  static constexpr ConfigFile configFile{"actions.xml", "actions"};

  std::vector<DbAction> actions;

  template <class Fields>
  void Describe(Fields& f) {
    f("action", actions, Repeated);
  }
};
