#include "tools/pack/City.h"

#include <random>

namespace {

int NumberAt(const Json::Array& list, size_t i) {
  int number = 0;
  if (i < list.size()) list[i].Get(number);
  return number;
}

const Json::Array& ListIn(const Json::Object& object, const char* key) {
  static const Json::Array none;
  auto* found = object.Find(key);
  return found && found->As<Json::Array>() ? *found->As<Json::Array>() : none;
}

std::string TextOf(const Json& json) { return json.As<std::string>() ? *json.As<std::string>() : ""; }

}  // namespace

City::City(const fs::path& file, const Json& plan, const TableIndex& tables, Mistakes& mistakes)
    : file(file), tables(tables), mistakes(mistakes) {
  const Json::Object none;
  const Json::Object& object = plan.As<Json::Object>() ? *plan.As<Json::Object>() : none;
  if (auto* name = object.Find("location")) location = TextOf(*name);
  if (auto* first = object.Find("firstId")) first->Get(nextId);
  expansions = ListIn(object, "expansions");

  // Things with ids of their own go first, so that nobody else takes these.
  for (bool hasId : {true, false}) {
    for (auto& item : ListIn(object, "things")) {
      if (!item.As<Json::Array>()) continue;
      auto& thing = *item.As<Json::Array>();
      const Json::Object& options = thing.size() > 4 && thing[4].As<Json::Object>() ? *thing[4].As<Json::Object>() : none;
      if (bool(options.Find("id")) != hasId || thing.size() < 3) continue;
      Place(TextOf(thing[0]), NumberAt(thing, 1), NumberAt(thing, 2), thing.size() > 3 ? TextOf(thing[3]) : "se", options);
    }
  }
  for (auto [key, model, width] : {std::tuple("roads", "road", 2), std::tuple("walks", "walk", 1)}) {
    for (auto& item : ListIn(object, key)) {
      auto& run = *item.As<Json::Array>();
      for (int x = NumberAt(run, 0); x <= NumberAt(run, 2); x += width) {
        for (int y = NumberAt(run, 1); y <= NumberAt(run, 3); y += width) Place(model, x, y, "se", none, true);
      }
    }
  }
  for (auto& item : ListIn(object, "scatter")) {
    auto& group = *item.As<Json::Object>();
    auto& kinds = ListIn(group, "of");
    auto& area = ListIn(group, "area");
    int count = 0;
    if (auto* number = group.Find("count")) number->Get(count);
    std::minstd_rand chance(unsigned(NumberAt(area, 0) * 31 + NumberAt(area, 1) * 7 + count));
    int across = NumberAt(area, 2) - NumberAt(area, 0) + 1, down = NumberAt(area, 3) - NumberAt(area, 1) + 1;
    for (int i = 0; i < count && across > 0 && down > 0 && !kinds.empty(); ++i) {
      chance.discard(2);
      int x = NumberAt(area, 0) + int(chance() % unsigned(across)), y = NumberAt(area, 1) + int(chance() % unsigned(down));
      Place(TextOf(kinds[chance() % kinds.size()]), x, y, "se", none, true);
    }
  }
}

int City::IdOf(const std::string& model) {
  for (auto& [id, thing] : tables.entities) {
    if (thing.model == model) return id;
  }
  mistakes.Add(file, "no table knows the model \"" + model + "\"", "\"" + model + "\"");
  return -1;
}

void City::Place(const std::string& model, int x, int y, const std::string& direction, const Json::Object& options, bool mayFail) {
  int id = IdOf(model);
  if (id < 0) return;
  auto& thing = tables.entities.at(id);
  int width = thing.width, depth = thing.height;
  if (direction != "se") std::swap(width, depth);
  bool isStored = options.Find("stored");
  for (int i = 0; i < width * depth && !isStored; ++i) {
    if (!taken.contains({x + i % width, y + i / width})) continue;
    if (!mayFail) mistakes.Add(file, model + " at " + std::to_string(x) + ", " + std::to_string(y) + " stands on something else",
                               "\"" + model + "\", " + std::to_string(x) + ", " + std::to_string(y));
    return;
  }
  for (int i = 0; i < width * depth && !isStored; ++i) taken.insert({x + i % width, y + i / width});

  int sceneId = 0;
  if (auto* own = options.Find("id")) own->Get(sceneId);
  else while (sceneIds.contains(sceneId = ++nextId)) {}
  if (!sceneIds.insert(sceneId).second) mistakes.Add(file, "the id " + std::to_string(sceneId) + " is taken", "\"id\": " + std::to_string(sceneId));

  Json::Object entity;
  entity["sceneId"] = sceneId;
  entity["entityId"] = id;
  entity["x"] = x + width / 2;  // a position is the middle cell, or the one behind the middle
  entity["y"] = y + depth / 2;
  entity["dir"] = direction;
  entity["location"] = location;
  entity["stored"] = isStored;
  entities.push_back(std::move(entity));
  if (thing.isDecor) return;

  std::string key = std::to_string(sceneId);
  Json::Object state;
  state["sceneId"] = sceneId;
  state["entityId"] = id;
  if (auto* step = options.Find("step")) {
    state["currentBuildStep"] = *step;
    if (auto* time = options.Find("buildTime")) state["buildTimeStep"] = *time;
    notReady[key] = std::move(state);
    return;
  }
  if (auto* time = options.Find("ready")) state["timeleft"] = *time;
  state["enabled"] = true;
  ready[key] = std::move(state);
  if (auto* product = options.Find("product")) {
    Json::Object production;
    production["productionId"] = *product;
    production["timeleft"] = options.Find("in") ? *options.Find("in") : Json(0);
    productions[key] = std::move(production);
  }
}

void City::PutInto(Json::Object& profile) const {
  Json::Array all;
  if (auto* before = profile.Find("entities"); before && before->As<Json::Array>()) all = *before->As<Json::Array>();
  all.insert(all.end(), entities.begin(), entities.end());
  profile["entities"] = std::move(all);
  auto put = [&](const char* section, const Json::Object& added) {
    Json::Object whole;
    if (auto* before = profile.Find(section); before && before->As<Json::Object>()) whole = *before->As<Json::Object>();
    for (auto& [key, value] : added) whole[key] = value;
    profile[section] = std::move(whole);
  };
  put("readyBuildings", ready);
  put("notReadyBuildings", notReady);
  put("productions", productions);
  if (!expansions.empty()) profile["expansions"] = expansions;
}

Json::Object City::Layout() const {
  Json::Object layout, byId;
  layout["expansions"] = expansions;
  for (auto& entity : entities) {
    int sceneId = 0;
    entity.As<Json::Object>()->Find("sceneId")->Get(sceneId);
    byId[std::to_string(sceneId)] = entity;
  }
  layout["entities"] = std::move(byId);
  layout["backgroundEntities"] = Json::Object();
  layout["readyBuildings"] = ready;
  layout["notReadyBuildings"] = notReady;
  return layout;
}
