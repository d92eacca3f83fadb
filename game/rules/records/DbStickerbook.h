/*
 * Describes the sticker book: stages with a target score and awards, and collections of stickers
 * with awards of their own. The elements name their stickers by id alone, so the stickers
 * themselves must be looked up elsewhere.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbStickerbook {
  static constexpr ConfigFile configFile{"stickerbook.xml", "stickerbook"};

  enum class DbCategoryType { Unknown, MapObjects, SuperEvents };
  /* Reached through the argument's type, since the enum is a member of this class. The text
     map_objects gives MapObjects. */
  friend constexpr auto NamesOf(DbCategoryType) {
    using enum DbCategoryType;
    return Names<DbCategoryType>({{"unknown", Unknown}, {"map_objects", MapObjects}, {"super_events", SuperEvents}});
  }

  struct DbStage {
    int id = 0;
    int targetScore = 0;
    std::vector<DbResource> awards;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("targetScore", targetScore);
      f("awards", awards, Items("resource"));
    }
  };

  struct DbElement {
    /* Starts at -1, so an element without a sticker doesn't pass for one with id 0. */
    int stickerId = -1;
    bool isComingSoon = false;

    template <class Fields>
    void Describe(Fields& f) {
      f("stickerId", stickerId);
      f("comingSoon", isComingSoon);
    }
  };

  struct DbCollection {
    int id = 0;
    std::string alias;
    /* Unknown until the table names a category, and "unknown" can also be written out, so the two
       look the same afterwards. */
    DbCategoryType category = DbCategoryType::Unknown;
    std::vector<DbElement> elements;
    std::vector<DbResource> awards;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("alias", alias);
      f("category", category);
      f("elements", elements, Items("element"));
      f("awards", awards, Items("resource"));
    }
  };

  std::vector<DbStage> stages;
  std::vector<DbCollection> collections;

  template <class Fields>
  void Describe(Fields& f) {
    f("stages", stages, Items("stage"));
    f("collections", collections, Items("collection"));
  }
};
