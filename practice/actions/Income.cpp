#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int mostBonus = 500;  // percent, by the decor around a house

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
    auto& building = books.tables.Entity(books.Entity(sceneId).entityId);
    if (disaster) return books.Award({Resource(AwardType::experience, 1)});
    auto production = books.player.productions.find(sceneId);
    if (production != books.player.productions.end()) return CollectProduct(books, building, production->second);
    if (building.buildingType == BuildingType::Simple || building.buildingType == BuildingType::NewResidence) {
      return CollectRent(books, building);
    }
    throw Refusal("there is nothing to collect");
  }

  Json::Object CollectRent(Books& books, const DbEntity& house) {
    auto ready = books.player.readyBuildings.find(sceneId);
    if (ready == books.player.readyBuildings.end()) throw Refusal("the house isn't finished");
    books.CheckOver(ready->second.timeleft.value_or(0));
    books.Pay({AwardType::energy, 1});
    auto& rent = books.tables.Production(house, 1);
    ready->second.timeleft = books.now + rent.time;
    return books.Award(rent.outcomingResources, std::clamp(bonus.value_or(0), 0, mostBonus));
  }

  Json::Object CollectProduct(Books& books, const DbEntity& building, const Production& production) {
    books.CheckOver(production.timeleft);
    books.Pay({AwardType::energy, 1});
    auto& product = books.tables.Production(building, production.productionId);
    books.CountForRegularQuests("MakeProduction", 1, building.id, production.productionId);
    books.player.productions.erase(sceneId);
    return books.Award(product.outcomingResources);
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
    if (books.Entity(buildingSceneId).entityId != entityId) throw Refusal("another building stands there");
    if (!player.readyBuildings.contains(buildingSceneId)) throw Refusal("the building isn't finished");
    if (player.productions.contains(buildingSceneId)) throw Refusal("the building is busy");
    auto& product = books.tables.Production(books.tables.Entity(entityId), productionId);
    books.CheckLevel(product.level);
    books.Pay(product.incomingResources);
    player.productions[buildingSceneId] = {productionId, books.now + product.time};
  }
};

}  // namespace

void AddIncome(Methods& methods) {
  methods.Add<ClickBuilding>("Building\\ClickBuilding");
  methods.Add<StartProduction>("Building\\StartProduction");
}

}  // namespace practice
