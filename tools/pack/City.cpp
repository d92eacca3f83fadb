/*
 * Builds a location from a short plan of things, runs, districts and scattered groups. All of them
 * end in Put, which marks the ground as taken, gives out a scene id and writes the JSON records.
 * What comes earlier has the right to its ground: listed things that clash are reported, while
 * generated ones are silently left out. The result can be merged into a profile or given as a
 * layout of its own.
 */
#include "tools/pack/City.h"

#include <random>

#include "engine/base/DescribeJson.h"

void ReadOwnJson(const Json& json, City::Thing& thing, const Path& path) {
  auto* list = json.As<Json::Array>();
  // The size is tested before any item is touched, and Get fills the cell on the way.
  if (!list || list->size() < 3 || !(*list)[0].As<std::string>() || !(*list)[1].Get(thing.x) || !(*list)[2].Get(thing.y))
    path.Refuse("expected a model and its cell: [\"cottage\", 39, 84]");
  thing.model = *(*list)[0].As<std::string>();
  // The facing and the options may be left out. Options that are no object are ignored.
  if (list->size() > 3) ReadJson((*list)[3], thing.direction);
  if (list->size() > 4 && (*list)[4].As<Json::Object>()) thing.options = *(*list)[4].As<Json::Object>();
}

// Both cells belong to the area: 36 to 58 are 23 cells.
void ReadOwnJson(const Json& json, City::Area& area, const Path& path) {
  auto* list = json.As<Json::Array>();
  if (!list || list->size() != 4 || !(*list)[0].Get(area.left) || !(*list)[1].Get(area.top) || !(*list)[2].Get(area.right) ||
      !(*list)[3].Get(area.bottom))
    path.Refuse("expected the first and the last cell: [36, 80, 58, 80]");
}

City::City(const fs::path& file, const Json& plan, const TableIndex& tables, Mistakes& mistakes)
    : file(file), tables(tables), mistakes(mistakes) {
  try {
    ReadJson(plan, *this);
  } catch (const DataError& error) {
    mistakes.Add(file, error);
    // After an unreadable plan nothing is placed, so both outputs add no things.
    return;
  }
  // Things with ids of their own go first, so that nobody else takes these.
  for (auto& thing : things) {
    if (thing.options.Find("id")) Place(thing);
  }
  for (auto& thing : things) {
    if (!thing.options.Find("id")) Place(thing);
  }
  // Runs come after the listed things and so leave gaps where these stand.
  for (auto& run : roads) PlaceRun("road", run);
  for (auto& run : walks) PlaceRun("walk", run);
  for (auto& run : fences) PlaceRun("fence_white", run);
  for (auto& district : districts) Build(district);
  for (auto& group : scattered) Scatter(group);
}

// Lays a grid of roads and fills each block between them with a walk around its edge, houses along
// three sides and a garden in what is left. Each layer goes through PlaceIfFree, so their order
// decides who gets a cell.
void City::Build(const District& district) {
  constexpr int Block = 14, Lot = 3;
  const Area& area = district.area;
  for (int x = area.left; x <= area.right; x += Block) PlaceRun("road", {x, area.top, x, area.bottom});
  // A piece that would touch a road already laid is left out, which settles the crossings.
  for (int y = area.top; y <= area.bottom; y += Block) PlaceRun("road", {area.left, y, area.right, y});

  // The seed comes from the corner of the area, so the same plan gives the same district. Each
  // draw moves the sequence on, so one more or less changes all that follows.
  std::minstd_rand chance(unsigned(area.left * 31 + area.top));
  auto oneOf = [&](const std::vector<std::string>& names) { return names[chance() % names.size()]; };
  // A block spans 12 cells: with the area beginning at 0 it runs from 2 to 13, and the next road
  // lies at 14. Blocks that don't fit whole are dropped.
  for (int left = area.left + 2; left + Block - 3 <= area.right; left += Block) {
    for (int top = area.top + 2; top + Block - 3 <= area.bottom; top += Block) {
      int right = left + Block - 3, bottom = top + Block - 3;
      for (auto& side :
           {Area{left, top, right, top}, Area{left, bottom, right, bottom}, Area{left, top, left, bottom}, Area{right, top, right, bottom}})
        PlaceRun("walk", side);
      // With 11 between left and right, at becomes 1, 4 and 7, which makes three lots on a side.
      for (int at = 1; at + Lot <= right - left; at += Lot) {
        PlaceIfFree(oneOf(district.houses), left + at, bottom - Lot, "sw");
        PlaceIfFree(oneOf(district.houses), right - Lot, top + at, "se");
        PlaceIfFree(oneOf(district.houses), left + at, top + 1, "sw");
      }
      // Covers the 10 by 10 cells inside the walk, row by row: 37 is column 7 of row 3. About one
      // in nine is left empty, and houses keep theirs.
      for (int i = 0; i < 100; ++i) {
        if (chance() % 9) PlaceIfFree(oneOf(district.garden), left + 1 + i % 10, top + 1 + i / 10);
      }
    }
  }
}

void City::Scatter(const Scattered& group) {
  const Area& area = group.area;
  std::minstd_rand chance(unsigned(area.left * 31 + area.top * 7 + group.count));
  for (int i = 0; i < group.count; ++i) {
    chance.discard(2);
    // One is added because the last cell belongs to the area. The draw for x comes before the one
    // for y.
    int x = area.left + int(chance() % unsigned(area.right - area.left + 1)),
        y = area.top + int(chance() % unsigned(area.bottom - area.top + 1));
    // A spot that is taken isn't drawn again, so fewer than count may stand in the end.
    PlaceIfFree(group.of[chance() % group.of.size()], x, y);
  }
}

// Steps by the width of the piece in both directions. A piece 2 wide run from 0 to 4 lies at 0, 2
// and 4, and the last one reaches to 5.
void City::PlaceRun(const std::string& model, const Area& run) {
  int id = IdOf(model), step = id < 0 ? 1 : tables.entities.at(id).width;
  for (int x = run.left; x <= run.right; x += step) {
    for (int y = run.top; y <= run.bottom; y += step) PlaceIfFree(model, x, y);
  }
}

bool City::PlaceIfFree(const std::string& model, int x, int y, const std::string& direction) {
  Thing thing{model, x, y, direction, {}};
  int id = IdOf(model);
  if (id < 0 || !IsFree(GroundOf(thing, id))) return false;
  Put(thing, id);
  return true;
}

void City::Place(const Thing& thing) {
  int id = IdOf(thing.model);
  if (id < 0) return;
  std::string near = "\"" + thing.model + "\", " + std::to_string(thing.x) + ", " + std::to_string(thing.y);
  // Stored things stand nowhere, so their ground isn't tested.
  if (!thing.options.Find("stored") && !IsFree(GroundOf(thing, id))) mistakes.Add(file, thing.model + " stands on something else", near);
  else Put(thing, id);
}

// Takes the first kind with this model that isn't fixed. For an unknown model it notes a mistake
// and returns -1, which callers must test before they look up the size.
int City::IdOf(const std::string& model) {
  for (auto& [id, thing] : tables.entities) {
    if (thing.model == model && !thing.isFixed) return id;
  }
  mistakes.Add(file, "no table knows the model \"" + model + "\"", "\"" + model + "\"");
  return -1;
}

// The cell of a thing is its first corner. A kind of 3 by 2 at 10, 20 that faces sw covers 10 to
// 11 and 20 to 22.
City::Area City::GroundOf(const Thing& thing, int id) const {
  int width = tables.entities.at(id).width, depth = tables.entities.at(id).height;
  if (thing.direction != "se") std::swap(width, depth);
  return {thing.x, thing.y, thing.x + width - 1, thing.y + depth - 1};
}

bool City::IsFree(const Area& ground) const {
  for (int x = ground.left; x <= ground.right; ++x) {
    for (int y = ground.top; y <= ground.bottom; ++y) {
      if (taken.contains({x, y})) return false;
    }
  }
  return true;
}

// Doesn't test the ground; callers have done so. Writes the entity and, unless it is decor, its
// state as a site or as a finished building.
void City::Put(const Thing& thing, int id) {
  bool isStored = thing.options.Find("stored");
  Area ground = GroundOf(thing, id);
  for (int x = ground.left; x <= ground.right && !isStored; ++x) {
    for (int y = ground.top; y <= ground.bottom; ++y) taken.insert({x, y});
  }

  int sceneId = 0;
  // Without an id of its own a thing gets the next number that nobody holds, which is why things
  // with ids are placed first.
  if (auto* own = thing.options.Find("id")) own->Get(sceneId);
  else
    while (sceneIds.contains(sceneId = ++lastId)) {
    }
  if (!sceneIds.insert(sceneId).second)
    mistakes.Add(file, "the id " + std::to_string(sceneId) + " is taken", "\"id\": " + std::to_string(sceneId));

  Json::Object entity;
  entity["sceneId"] = sceneId;
  entity["entityId"] = id;
  // Ground from 10 to 12 gives 11, and so does ground from 10 to 11.
  entity["x"] = (ground.left + ground.right + 1) / 2;  // a position is the middle cell, or the one behind the middle
  entity["y"] = (ground.top + ground.bottom + 1) / 2;
  entity["dir"] = thing.direction;
  entity["location"] = location;
  entity["stored"] = isStored;
  entities.push_back(std::move(entity));
  if (tables.entities.at(id).isDecor) return;

  std::string key = std::to_string(sceneId);
  Json::Object state;
  state["sceneId"] = sceneId;
  state["entityId"] = id;
  // The option "step" alone makes it a site; the options for finished buildings are then not
  // looked at.
  if (auto* step = thing.options.Find("step")) {
    state["currentBuildStep"] = *step;
    if (auto* time = thing.options.Find("buildTime")) state["buildTimeStep"] = *time;
    if (auto* time = thing.options.Find("cooldown")) state["cdTimeStep"] = *time;
    notReady[key] = std::move(state);
    return;
  }
  if (auto* time = thing.options.Find("ready")) state["timeleft"] = *time;
  state["enabled"] = true;
  ready[key] = std::move(state);
  if (auto* product = thing.options.Find("product")) {
    Json::Object production;
    production["productionId"] = *product;
    // Without "in" no time is left.
    production["timeleft"] = thing.options.Find("in") ? *thing.options.Find("in") : Json(0);
    productions[key] = std::move(production);
  }
}

// Adds to what the profile holds. Entities are appended, building records with the same key are
// replaced, and expansions are overwritten only if the plan names some.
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
  if (!expansions.empty()) profile["expansions"] = WriteJson(expansions);
}

// Lists the entities by scene id and includes empty sections too, as LocationMapData refuses a
// layout without its building sections. Productions are left out.
Json::Object City::Layout() const {
  Json::Object layout, byId;
  layout["expansions"] = WriteJson(expansions);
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
