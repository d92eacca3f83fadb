/*
 * Describes the stickers: what each stands for, what triggers it and what it awards. A sticker's
 * type and trigger are read from text through the NamesOf friends, and its links to entities,
 * collections and quests are ids, not pointers.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbStickers {
  static constexpr ConfigFile configFile{"stickers.xml", "stickers"};

  enum class DbStickerType { Unknown, Entity, Collection };
  friend constexpr auto NamesOf(DbStickerType) {
    using enum DbStickerType;
    return Names<DbStickerType>({{"unknown", Unknown}, {"entity", Entity}, {"collection", Collection}});
  }

  enum class DbStickerTriggerType { Unknown, FinishBuilding, CompleteQuest, CompleteCollection };
  /* A second NamesOf in the same class; the parameter type alone keeps it apart from the one for
     DbStickerType, so neither can drop its parameter. */
  friend constexpr auto NamesOf(DbStickerTriggerType) {
    using enum DbStickerTriggerType;
    return Names<DbStickerTriggerType>({{"unknown", Unknown},
                                        {"finish_building", FinishBuilding},
                                        {"complete_quest", CompleteQuest},
                                        {"complete_collection", CompleteCollection}});
  }

  struct DbSticker {
    int id = 0;
    std::string alias;
    DbStickerType type = DbStickerType::Unknown;
    /* This id, collectionId and questId start at -1, so a link that was not given differs from one
       to id 0. Check for it before looking anything up. */
    int entityId = -1;
    int collectionId = -1;
    /* Separate from type: both start as Unknown, and neither is derived from the other. */
    DbStickerTriggerType trigger = DbStickerTriggerType::Unknown;
    int questId = -1;
    std::vector<DbResource> awards;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("alias", alias);
      f("type", type);
      f("entityId", entityId);
      f("collectionId", collectionId);
      f("trigger", trigger);
      f("questId", questId);
      f("awards", awards, Items("resource"));
    }
  };

  std::vector<DbSticker> stickers;

  template <class Fields>
  void Describe(Fields& f) {
    f("sticker", stickers, Repeated);
  }
};
