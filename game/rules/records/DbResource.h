/*
 * Describes an amount of some award type, with optional limits in chance and time, shared by
 * quests, scenes, productions and stickers. DbPrice beside it keeps one text for each store.
 */
#pragma once
#include "game/rules/AwardType.h"
#include "game/rules/ConfigDate.h"

struct DbResource {
  AwardType type = AwardType::money;
  int count = 0;
  /* Starts at -1, which keeps a given 0 apart from the default; itemId and id below do the same. */
  int probability = -1;
  std::optional<int> probabilityNeed;
  std::string dateStartString;
  std::string dateFinishString;
  int itemId = -1;
  int id = -1;
  std::vector<int> promotionsId;

  /* Parsed anew on each call from the stored text, so keep the result when it is needed often, and
     check it before use. */
  std::optional<Moment> DateStart() const { return ParseConfigDate(dateStartString); }
  std::optional<Moment> DateFinish() const { return ParseConfigDate(dateFinishString); }

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type);
    f("count", count);
    f("probability", probability);
    f("probabilityNeed", probabilityNeed);
    f("dateStart", dateStartString);
    f("dateFinish", dateFinishString);
    f("itemId", itemId);
    f("id", id);
    f("promotionsId", promotionsId, Items("promotionId"));
  }
};

struct DbPrice {
  std::string ios;
  std::string googlePlay;

  template <class Fields>
  void Describe(Fields& f) {
    f("ios", ios);
    f("google_play", googlePlay);
  }
};
