/*
 * Pays out what buildings yield, starts productions and puts out fires. ClickBuilding is the
 * player's click: with a disaster it goes to PutOut, else it costs one energy and goes to Collect,
 * which chooses between a finished product and rent. StartProduction fills the building's place in
 * `productions`, and collecting empties it again. At the start KeepUpWithTables mends productions
 * that the tables no longer know, so that they can still be looked up when they are collected.
 */
#include <fmt/format.h>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

Json::Object CollectRent(Books& books, const DbEntity& house, ReadyBuilding& ready, int bonus) {
  books.CheckOver(ready.timeleft.value_or(0));
  int around = books.DecorAround(books.Entity(ready.sceneId));
  // The game reckons the bonus itself, and it may be too low but not too high. With 30 percent
  // around the house, 31 is refused, 20 is paid as 20 and noted, and 30 passes silently.
  if (bonus < 0 || bonus > around) throw Refusal(fmt::format("the decor around it brings {} percent", around));
  if (bonus < around) books.notes.push_back(fmt::format("the decor around it would have brought {} percent", around));
  auto& rent = books.tables.Production(house, 1);
  // The next rent counts from this visit, so a house that was left alone for long doesn't save up
  // several.
  ready.timeleft = books.now + rent.time;
  return books.Award(rent.outcomingResources, bonus);
}

Json::Object CollectProduct(Books& books, const DbEntity& building, int sceneId) {
  // There must be a production for this building, since an empty node has no mapped value; Collect
  // makes sure of it. Taking it out also frees the building for the next one.
  auto production = books.player.productions.extract(sceneId).mapped();
  books.CheckOver(production.timeleft);
  books.CountForTasks("MakeProduction", 1, building.id, production.productionId);
  return books.Award(books.tables.Production(building, production.productionId).outcomingResources);
}

// Collects what a building has earned or made, or puts out its fire.
struct ClickBuilding {
  int sceneId = 0;
  std::optional<int> bonus;
  std::optional<std::vector<int>> disaster;  // its type and its number

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("bonus", bonus);
    f("disaster", disaster);
  }

  Json::Object Do(Books& books) {
    books.Standing(sceneId);
    if (disaster) return PutOut(books);
    books.Pay({AwardType::energy, 1});
    // Without a bonus in the request it counts as 0. It matters for rent alone; a product is paid
    // without it.
    return Collect(books, sceneId, bonus.value_or(0));
  }

  // They break out by chance, but not one right after the other, and only where there is somebody to put them out. How long after is for
  // the game to say: one that a story has promised comes soon after the start.
  Json::Object PutOut(Books& books) {
    if (disaster->size() != 2) throw Refusal("a disaster has a type and a number", Refusal::wrongData);
    int type = disaster->front();
    auto& record = books.tables.Disaster(type, disaster->back());
    if (!books.player.readyBuildings.contains(sceneId)) throw Refusal("a building site doesn't burn");
    if (record.conditions && record.conditions->haveBuilding) books.CheckOwns(record.conditions->haveBuilding->buildingId);
    // Each type has its own time. One that hasn't been put out before is created here with 0 and
    // needn't wait; one put out at 1000 can be put out again from 1020 on.
    auto& last = books.player.disasters[type];
    constexpr int soonest = 20;
    if (last > 0) books.CheckOver(last + soonest);
    books.Pay(record.needResources);
    last = books.now;
    return books.Award(record.awards);
  }
};

struct StartProduction {
  int productionId = 0, entityId = 0, buildingSceneId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("productionId", productionId, Required);
    f("entityId", entityId, Required);
    f("buildingSceneId", buildingSceneId, Required);
  }

  void Do(Books& books) {
    auto& player = books.player;
    // The game names the place and the building; if they don't match, this ends before anything is
    // paid or collected.
    if (books.Standing(buildingSceneId).entityId != entityId) throw Refusal("another building stands there");
    if (!player.readyBuildings.contains(buildingSceneId)) throw Refusal("the building isn't finished");
    if (auto before = player.productions.find(buildingSceneId); before != player.productions.end()) {
      // A production that ends this very second no longer counts as busy. What is ready must be
      // collected now, because the assignment below would overwrite it.
      if (before->second.timeleft > books.now) throw Refusal("the building is busy");
      Collect(books, buildingSceneId, 0);  // a friend's help found it ready, but not yet by the clock here
    }
    auto& product = books.tables.Production(books.tables.Entity(entityId), productionId);
    books.CheckLevel(product.level);
    books.Pay(product.incomingResources);
    player.productions[buildingSceneId] = {productionId, books.now + product.time};
  }
};

// Who waits for what isn't made any more gets the first thing that is.
void KeepUpWithTables(Books& books) {
  for (auto& [sceneId, production] : books.player.productions) {
    auto building = std::ranges::find(books.player.entities, sceneId, &PlacedEntity::sceneId);
    if (building == books.player.entities.end()) continue;
    auto& made = books.tables.ProductionsOf(building->entityId);
    bool isMade = std::ranges::count(made, production.productionId, &DbProduction::id) > 0;
    // If production 4 is gone and the building now makes 1 and 2, it becomes 1, and its time stays
    // as it was. If the building makes nothing at all, 1 is put in, as there is no first entry to
    // take.
    if (!isMade) production.productionId = made.empty() ? 1 : made.front().id;
  }
}

}  // namespace

Json::Object Collect(Books& books, int sceneId, int bonus) {
  auto& building = books.tables.Entity(books.Standing(sceneId).entityId);
  // Asked before the rent, so a house that has a production gives its product first.
  if (books.player.productions.contains(sceneId)) return CollectProduct(books, building, sceneId);
  bool paysRent = building.buildingType == BuildingType::Simple || building.buildingType == BuildingType::NewResidence;
  if (!paysRent) throw Refusal("there is nothing to collect");
  auto ready = books.player.readyBuildings.find(sceneId);
  if (ready == books.player.readyBuildings.end()) throw Refusal("the house isn't finished");
  return CollectRent(books, building, ready->second, bonus);
}

static const Joins income({
    .methods =
        [](Methods& methods) {
          methods.Add<ClickBuilding>("Building\\ClickBuilding");
          methods.Add<StartProduction>("Building\\StartProduction");
        },
    .onStart = KeepUpWithTables,
});

}  // namespace practice
