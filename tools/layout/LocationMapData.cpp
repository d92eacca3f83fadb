/*
 * Turns the JSON layout of a location into records keyed by scene id, lets callers change them,
 * and turns them back. Reading goes in two passes: first the things themselves, then the two
 * building sections, which add state to things already known. Writing splits the records into
 * these sections again and lays them over a copy of the document that was read, so whatever else
 * it held is carried along. New things get their id and first state here, and the ground of all
 * records can be tested for clashes.
 */
#include "tools/layout/LocationMapData.h"

#include "game/rules/Footprint.h"
#include "tools/layout/DefaultMapData.h"
#include "tools/pack/City.h"

namespace {

// One shape for both building sections: a site fills currentBuildStep, a finished building fills
// enabled, and the other stays empty.
struct BuildingRecord {
  int sceneId = 0, entityId = 0;
  std::optional<int> currentBuildStep;
  std::optional<bool> enabled;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId);
    f("entityId", entityId);
    f("currentBuildStep", currentBuildStep);
    f("enabled", enabled);
  }
};

// The result refers into the given object and must not outlive it. A missing section and one of
// the wrong type both end in a DataError.
const Json::Object& ObjectIn(const Json::Object& object, std::string_view key) {
  const Json* member = object.Find(key);
  if (!member) throw DataError(std::string(key), "is missing");
  if (auto* section = member->As<Json::Object>()) return *section;
  throw DataError(std::string(key), "expected an object");
}

// A facing other than se swaps the sides, so a kind of 3 by 2 covers 2 by 3. Without a facing it
// counts as se.
Footprint FootprintOf(const LocationMapData::MapEntityData& entity, const TableIndex::Thing& kind) {
  bool isTurned = entity.dir.value_or(Direction::se) != Direction::se;
  return isTurned ? Footprint(entity.x, entity.y, kind.height, kind.width) : Footprint(entity.x, entity.y, kind.width, kind.height);
}

}  // namespace

// Records are known by the scene id in them, whatever their key says.
LocationMapData::LocationMapData(std::string location, Json layout, bool background)
    : location(std::move(location)), isBackground(background) {
  auto* object = layout.As<Json::Object>();
  if (!object) throw DataError("", "expected an object");
  file = std::move(*object);
  // Only the background may be absent. A layout without its main section is refused by the lookup
  // below.
  if (isBackground && !file.Find(Section())) file[Section()] = Json::Object();
  Path root, section{&root, Section()};
  for (auto& [key, json] : ObjectIn(file, Section())) {
    MapEntityData entity;
    ReadJson(json, entity, Path{&section, key});
    // If two records carry the same scene id, the later one replaces the earlier.
    Entities.insert_or_assign(entity.sceneId, entity);
  }
  // Both building sections must be there, even if empty, and also when the background is read. An
  // entry whose scene id belongs to no thing is passed over.
  auto forBuildings = [&](const char* name, auto take) {
    Path here{&root, name};
    for (auto& [key, json] : ObjectIn(file, name)) {
      BuildingRecord record;
      ReadJson(json, record, Path{&here, key});
      auto entity = Entities.find(record.sceneId);
      if (entity != Entities.end()) take(entity->second, record, *json.template As<Json::Object>());
    }
  };
  forBuildings("notReadyBuildings", [](MapEntityData& entity, const BuildingRecord& record, const Json::Object& json) {
    // A missing step becomes 0 and not nothing, since ToJson knows a site by this value being set.
    entity.currentBuildStep = record.currentBuildStep.value_or(0);
    // Only the presence of the field counts; it is written back as 0.
    entity.cooldownComplete = json.Find("cdTimeStep");
  });
  forBuildings("readyBuildings", [](MapEntityData& entity, const BuildingRecord& record, const Json::Object&) {
    entity.enabled = record.enabled.value_or(false);
  });
}

LocationMapData LocationMapData::LoadLocationFromJson(const std::string& location, bool background) {
  fs::path path = DefaultMapData::DefaultMapPath(location);
  try {
    return LocationMapData(location, Json::Parse(ReadFile(path)), background);
  } catch (const DataError& error) {
    // Puts the path in front of what the document's error says. Exceptions of other types pass
    // unchanged.
    throw std::runtime_error(path.string() + ": " + error.what());
  }
}

// A plan goes through City first, which notes unreadable input in mistakes and then yields an
// empty layout, while a .dat with errors throws.
LocationMapData LocationMapData::FromSource(const fs::path& file, const TableIndex& tables, Mistakes& mistakes) {
  if (file.extension() == ".dat") return LoadLocationFromJson(DefaultMapData::IdOf(file));
  return LocationMapData(file.stem(), City(file, ReadJsonFile(file, mistakes), tables, mistakes).Layout());
}

Json::Object LocationMapData::ToJson() const {
  Json::Object entities, ready, notReady;
  for (auto& [sceneId, entity] : Entities) {
    std::string key = std::to_string(sceneId);
    MapEntityData here = entity;
    // Whatever location a record named when it was read, it is written under this one.
    here.location = location;
    entities[key] = WriteJson(here);
    BuildingRecord record{sceneId, entity.entityId};
    // A build step outranks enabled, so no thing lands in both sections. With neither set, as for
    // decor, it lands in none.
    if (entity.currentBuildStep) {
      record.currentBuildStep = entity.currentBuildStep;
      Json site = WriteJson(record);
      if (entity.cooldownComplete) (*site.As<Json::Object>())["cdTimeStep"] = 0;
      notReady[key] = std::move(site);
    } else if (entity.enabled) {
      record.enabled = entity.enabled;
      ready[key] = WriteJson(record);
    }
  }
  Json::Object whole = file;
  whole[Section()] = std::move(entities);
  if (isBackground) return whole;  // which holds no buildings
  whole["readyBuildings"] = std::move(ready);
  whole["notReadyBuildings"] = std::move(notReady);
  return whole;
}

void LocationMapData::SaveLocationToJson() const {
  WriteFile(DefaultMapData::DefaultMapPath(location), DefaultMapData::Indented(ToJson()));
}

// Roads and fences of an even width lie on odd cells, or they wouldn't join.
LocationMapData::MapEntityData& LocationMapData::Place(int entityId, const TableIndex::Thing& kind, int x, int y, Direction dir) {
  // Setting the lowest bit moves an even cell on by one and leaves an odd one: 4 becomes 5, and 5
  // stays.
  if (kind.isRoad && kind.width % 2 == 0) x |= 1, y |= 1;
  // The map is sorted, so its last key is the highest id. If counting begins at 1000 and the
  // highest is 1004, the new id is 1005.
  int sceneId = std::max(DefaultMapData::FirstSceneId(location), Entities.empty() ? 0 : Entities.rbegin()->first) + 1;
  MapEntityData entity{x, y, dir, sceneId, entityId, location};
  if (!kind.isDecor && kind.steps > 0) entity.currentBuildStep = 0;
  else if (!kind.isDecor) entity.enabled = true;
  return Entities[sceneId] = entity;
}

std::vector<std::string> LocationMapData::FindFaults(const TableIndex& tables) const {
  std::vector<std::string> faults;
  std::map<std::pair<int, int>, int> taken;  // cells, and by whom
  auto expedition = DefaultMapData::ExpeditionSize(file);
  for (auto& [sceneId, entity] : Entities) {
    auto fault = [&, id = sceneId](const std::string& what) { faults.push_back("entity " + std::to_string(id) + " " + what); };
    auto kind = tables.entities.find(entity.entityId);
    if (kind == tables.entities.end()) {
      fault("is of a kind that no table knows, " + std::to_string(entity.entityId));
      // Without a kind there is no size, so it takes no ground and can't clash with others.
      continue;
    }
    // A set, so that an overlap of several cells with the same neighbour is told once.
    std::set<std::string> found;
    Footprint ground = FootprintOf(entity, kind->second);
    for (int x = ground.left; x <= ground.right; ++x) {
      for (int y = ground.top; y <= ground.bottom; ++y) {
        // The first to claim a cell keeps it. As ids ascend, the blame falls on the thing with the
        // higher id.
        auto [before, isFree] = taken.try_emplace({x, y}, sceneId);
        if (!isFree) found.insert("stands on entity " + std::to_string(before->second));
        if (expedition && !DefaultMapData::IsInside(x, y, *expedition)) found.insert("stands outside the expedition");
      }
    }
    for (auto& what : found) fault(what);
  }
  return faults;
}
