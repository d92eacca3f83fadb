/*
 * Describes the skins of entities. A table gives just the base model and two flags, and the names
 * of the animated models are built from these on request.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbSkin {
  int id = 0;
  int entityId = 0;
  std::string model;
  bool hasAnimationModel = false;
  bool hasWorkAnimationModel = false;
  std::string localizationKey;

  /* With model "cow" and the flag set this gives "cow_anim"; without the flag it gives an empty
     text, which callers must check for. */
  std::string AnimationModel() const { return hasAnimationModel ? model + "_anim" : ""; }
  /* The suffix is _anim_work, so "cow" gives "cow_anim_work". Its flag stands alone:
     hasAnimationModel need not be set. */
  std::string WorkAnimationModel() const { return hasWorkAnimationModel ? model + "_anim_work" : ""; }

  template <class Fields>
  void Describe(Fields& f) {
    f("Id", id, Attribute);
    f("EntityId", entityId);
    f("Model", model);
    f("HasAnimationModel", hasAnimationModel);
    f("HasWorkAnimationModel", hasWorkAnimationModel);
    f("LocalizationKey", localizationKey);
  }
};

struct DbSkins {
  static constexpr ConfigFile configFile{"skins.xml", "skins"};

  std::vector<DbSkin> skins;

  template <class Fields>
  void Describe(Fields& f) {
    f("skin", skins, Repeated);
  }
};
