/*
 * Turns the text of map.json into the lists of a DbMap and tests ground against path lines. LoadDb
 * parses the text once and walks four sections, expansions, paths, specPositions and vectors,
 * through the Read helpers. Those rely on Member, ObjectOf and ArrayOf, which throw DataError with
 * the name of the part that is missing or has the wrong shape. Cross works on line lists such as
 * those ReadLines builds.
 */
#include "game/rules/records/DbMap.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Log.h"

namespace {

const Json& Member(const Json::Object& object, std::string_view name) {
  if (const Json* member = object.Find(name)) return *member;
  throw DataError(std::string(name), "is missing");
}

const Json::Object& ObjectOf(const Json& json, std::string_view name) {
  if (auto* object = json.As<Json::Object>()) return *object;
  throw DataError(std::string(name), "expected an object");
}

const Json::Array& ArrayOf(const Json& json, std::string_view name) {
  if (auto* array = json.As<Json::Array>()) return *array;
  throw DataError(std::string(name), "expected a list");
}

// A value that is not a string, null included, gives an empty text and no error.
std::string TextOf(const Json& json) {
  auto* text = json.As<std::string>();
  return text ? *text : "";
}

int IntOf(const Json& json) {
  int number = 0;
  if (!json.IsNull()) ReadJson(json, number);
  return number;
}

std::optional<int> NumberIn(std::string_view text) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must be a number: "12" gives 12, while "", "12a" and a value too large for int
  // give nothing.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

ExpansionData ReadExpansion(const std::string& id, const Json& json) {
  auto number = NumberIn(id);
  if (!number) throw DataError("expansions." + id, "expected a number as name");
  auto& expansion = ObjectOf(json, id);
  return {*number, TextOf(Member(expansion, "location")), IntOf(Member(expansion, "group"))};
}

std::vector<DbMap::LinePathData> ReadLines(const Json& json) {
  std::vector<DbMap::LinePathData> lines;
  auto* object = json.As<Json::Object>();
  if (!object) return lines;
  for (auto& [name, cells] : *object) {
    auto line = NumberIn(name);
    // Names that are not numbers are skipped here, whereas ReadExpansion throws on them.
    if (!line || cells.IsNull()) continue;
    auto& path = lines.emplace_back(DbMap::LinePathData{*line});
    auto& numbers = ArrayOf(cells, name);
    // The cells are a flat list of start and finish pairs: [3, 7, 10, 12] gives start {3, 10} and
    // finish {7, 12}. The i + 1 bound drops an unpaired last number and keeps both vectors the
    // same length, which Cross relies on.
    for (size_t i = 0; i + 1 < numbers.size(); i += 2) {
      path.start.push_back(IntOf(numbers[i]));
      path.finish.push_back(IntOf(numbers[i + 1]));
    }
  }
  return lines;
}

DbMap::PathData ReadPath(const std::string& location, const Json& json) {
  auto& path = ObjectOf(json, location);
  DbMap::PathData data{location, ReadLines(Member(path, "lock"))};
  if (const Json* partial = path.Find("partial")) data.partialPaths = ReadLines(*partial);
  return data;
}

DbMap::SpecPositonData ReadPosition(const Json& json) {
  auto& position = ObjectOf(json, "specPositions");
  return {IntOf(Member(position, "itemId")), IntOf(Member(position, "x")), IntOf(Member(position, "y")),
          position.Find("key") ? TextOf(Member(position, "loc")) : "def"};
}

DbMap::VectorType TypeOf(std::string_view name) {
  for (auto& [prefix, type] : NamesOf(DbMap::VectorType())) {
    // The first name that begins the key wins, so if one name is the prefix of another, the longer
    // must come first in NamesOf.
    if (name.starts_with(prefix)) return type;
  }
  Log::Write(LogKind::Assert, "bad map.json data: undefined vector type: " + std::string(name));
  return DbMap::VectorType::empty;
}

// The tools draw a way from its end, in half pixels, with y pointing down.
std::vector<DbMap::Vector2i> ReadPoints(const std::string& name, const Json& json) {
  std::vector<DbMap::Vector2i> points;
  auto& array = ArrayOf(json, name);
  for (auto given = array.rbegin(); given != array.rend(); ++given) {
    auto& point = ObjectOf(*given, name);
    DbMap::Vector2i scaled{2 * IntOf(Member(point, "x")), -2 * IntOf(Member(point, "y"))};
    // Drops a point equal to the one just added: (1, 2), (1, 2), (3, 4) becomes (6, -8), (2, -4).
    if (points.empty() || points.back() != scaled) points.push_back(scaled);
  }
  return points;
}

}  // namespace

// Appends to the lists without clearing them, so a second call adds to the first; a DataError
// partway leaves the parts read so far in place.
void DbMap::LoadDb(std::string_view text) {
  Json json = Json::Parse(text);
  auto& map = ObjectOf(json, "");
  for (auto& [id, expansion] : ObjectOf(Member(map, "expansions"), "expansions")) {
    expansions.push_back(ReadExpansion(id, expansion));
  }
  for (auto& [location, path] : ObjectOf(Member(map, "paths"), "paths")) pathDatas.push_back(ReadPath(location, path));
  for (auto& position : ArrayOf(Member(map, "specPositions"), "specPositions")) specPositions.push_back(ReadPosition(position));
  for (auto& [name, way] : ObjectOf(Member(map, "vectors"), "vectors")) {
    auto points = ReadPoints(name, way);
    if (!points.empty()) vectorDatas.push_back({TypeOf(name), std::move(points)});
  }
}

bool DbMap::Cross(const std::vector<LinePathData>& lines, const Footprint& ground) {
  return std::ranges::any_of(lines, [&](auto& path) {
    if (path.line < ground.top || path.line > ground.bottom) return false;
    for (size_t i = 0; i < path.start.size(); ++i) {
      // Both ends count: a segment from 3 to 7 meets ground from 7 to 9, since 3 <= 9 and 7 >= 7.
      // The test needs start at or below finish.
      if (path.start[i] <= ground.right && path.finish[i] >= ground.left) return true;
    }
    return false;
  });
}
