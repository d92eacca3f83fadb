/*
 * Pairs each kind of resource with the word that stands for it in data. NamesOf takes its argument
 * only for the type, which picks the right overload among the enumerations that have one.
 */
#pragma once
#include "engine/base/Describe.h"

// What can be earned, owned, spent or needed. It travels by name.
enum class AwardType {
  money,
  material,
  experience,
  cash,
  energy,
  recharge,
  item,
  levelup,
  needItem,
  friendEnergy,
  chest,
  skin,
  collection_score,
  expedition_energy,
  expedition_recharge,
  unknown
};
constexpr auto NamesOf(AwardType) {
  using enum AwardType;
  // Each word is spelled just like its enumerator, with needItem and collection_score in their
  // different styles. A new enumerator needs its pair here as well.
  return Names<AwardType>({{"money", money},
                           {"material", material},
                           {"experience", experience},
                           {"cash", cash},
                           {"energy", energy},
                           {"recharge", recharge},
                           {"item", item},
                           {"levelup", levelup},
                           {"needItem", needItem},
                           {"friendEnergy", friendEnergy},
                           {"chest", chest},
                           {"skin", skin},
                           {"collection_score", collection_score},
                           {"expedition_energy", expedition_energy},
                           {"expedition_recharge", expedition_recharge},
                           {"unknown", unknown}});
}
