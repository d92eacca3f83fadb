#pragma once
#include <vector>

#include "game/rules/EntityKinds.h"

struct EntityData;

// Whether the player can have something from the shop right now, and if not, why. The first that holds counts.
enum class ShopEntryState {
  Closed,   // nothing can be built here until a certain building stands
  Locked,   // until a level, a building or a quest; some open earlier for Brimbucks
  Owned,    // there can only be one, and it stands in the city
  NoRoom,   // for the people who would live there
  NotHere,  // its place is in another location
  AtLimit,  // the city has as many as it may have
  NoLand,   // it wants more land for one more
  ForSale
};

struct ShopEntries {
  static constexpr ShopPage Pages[] = {ShopPage::houses,         ShopPage::entertainment, ShopPage::productions, ShopPage::business,
                                       ShopPage::administrative, ShopPage::decor,         ShopPage::wonders,     ShopPage::zoo};

  static ShopEntryState StateOf(const EntityData& entity);

  // Sorted for the player: first what can be bought.
  static std::vector<const EntityData*> OfPage(ShopPage page);
  static bool HasGoods(ShopPage page);              // else it has no door
  static std::vector<const EntityData*> Popular();  // bought lately, and new

  static std::string TitleOf(ShopPage page);  // its key
  static std::string HintOf(ShopPage page);   // the same for what it sells; empty if that goes without saying
};
