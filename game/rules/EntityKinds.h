/*
 * Pairs the enumerations for buildings, decor and the shop with the words used for them in data.
 * Each has a NamesOf overload, chosen by the type of its unnamed argument. The strings must keep
 * the spelling of the data, while an enumerator may be renamed freely if its pair follows.
 */
#pragma once
#include "engine/base/Describe.h"

// By which words the tables sort what can stand on a map.

enum class BuildingViewType { none, usual, tall, mixed };
// The using declaration stays inside the function, because names such as none, NEW and obstacle
// occur in several of these enumerations and would clash outside.
constexpr auto NamesOf(BuildingViewType) {
  using enum BuildingViewType;
  return Names<BuildingViewType>({{"none", none}, {"usual", usual}, {"tall", tall}, {"mixed", mixed}});
}

// A value-initialized RenderType is render2d, since the first enumerator is zero.
enum class RenderType { render2d, render3d };
constexpr auto NamesOf(RenderType) {
  using enum RenderType;
  return Names<RenderType>({{"render2d", render2d}, {"render3d", render3d}});
}

enum class DecorType { None, Decor, Road, Temporary, Obstacle, Building, Shootable };
// Words and enumerators differ here in more than capitals: "temporary_decor" stands for Temporary.
constexpr auto NamesOf(DecorType) {
  using enum DecorType;
  return Names<DecorType>({{"none", None},
                           {"decor", Decor},
                           {"road", Road},
                           {"temporary_decor", Temporary},
                           {"obstacle", Obstacle},
                           {"building", Building},
                           {"shootable", Shootable}});
}

// There is no enumerator for "no page"; zero is NEW.
enum class ShopPage { NEW, houses, entertainment, productions, business, administrative, decor, wonders, mapobjects, zoo };
constexpr auto NamesOf(ShopPage) {
  using enum ShopPage;
  return Names<ShopPage>({{"NEW", NEW},
                          {"houses", houses},
                          {"entertainment", entertainment},
                          {"productions", productions},
                          {"business", business},
                          {"administrative", administrative},
                          {"decor", decor},
                          {"wonders", wonders},
                          {"mapobjects", mapobjects},
                          {"zoo", zoo}});
}

// NEW here is a separate value from ShopPage::NEW, though both are written "NEW" in data.
enum class ShopView { none, external, hidden, NEW };
constexpr auto NamesOf(ShopView) {
  using enum ShopView;
  return Names<ShopView>({{"none", none}, {"external", external}, {"hidden", hidden}, {"NEW", NEW}});
}

// Here end is a tag like the others, with a word of its own, and no marker for the number of tags.
// The tag obstacle is likewise independent of DecorType::Obstacle.
enum class DecorTag { roadfence, trees, flowers, city, statues, misc, spring, summer, autumn, winter, obstacle, end };
constexpr auto NamesOf(DecorTag) {
  using enum DecorTag;
  return Names<DecorTag>({{"roadfence", roadfence},
                          {"trees", trees},
                          {"flowers", flowers},
                          {"city", city},
                          {"statues", statues},
                          {"misc", misc},
                          {"spring", spring},
                          {"summer", summer},
                          {"autumn", autumn},
                          {"winter", winter},
                          {"obstacle", obstacle},
                          {"end", end}});
}

enum class BuildingType {
  None,
  Club,
  Simple,
  Factory,
  Business,
  Craft,
  SpecialEvent,
  NewResidence,
  Yacht,
  SpringHoliday,
  BoatStation,
  Unknown,
  FortuneWheel,
  Administration,
  PostOffice,
  Warehouse,
  Transport,
  Cargoport,
  Orderboard,
  SeaOrderBoard
};
// Most words are the enumerator in lower case with underscores, but two are not: "craftable" gives
// Craft, and "simple_click" gives Unknown. So Unknown is a kind that data can name, distinct from
// None with its word "none".
constexpr auto NamesOf(BuildingType) {
  using enum BuildingType;
  return Names<BuildingType>({{"none", None},
                              {"club", Club},
                              {"simple", Simple},
                              {"factory", Factory},
                              {"business", Business},
                              {"craftable", Craft},
                              {"special_event", SpecialEvent},
                              {"new_residence", NewResidence},
                              {"yacht", Yacht},
                              {"spring_holiday", SpringHoliday},
                              {"boat_station", BoatStation},
                              {"simple_click", Unknown},
                              {"fortune_wheel", FortuneWheel},
                              {"administration", Administration},
                              {"post_office", PostOffice},
                              {"warehouse", Warehouse},
                              {"transport", Transport},
                              {"cargoport", Cargoport},
                              {"orderboard", Orderboard},
                              {"sea_order_board", SeaOrderBoard}});
}

// The order matters for defaults: end comes first, so a value-initialized UpgradeType is end and
// not start.
enum class UpgradeType { end, start };
constexpr auto NamesOf(UpgradeType) {
  using enum UpgradeType;
  return Names<UpgradeType>({{"end", end}, {"start", start}});
}
