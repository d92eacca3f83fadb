/*
 * Finds, lists and creates the files of default maps, and works out which squares an expedition's
 * land covers. Ids and paths are turned into each other by DefaultMapPath and IdOf, which must
 * keep to the same pattern. CreateNewExpedition and IsInside share one calculation of the indent,
 * so a written layout and the later test agree.
 */
#include "tools/layout/DefaultMapData.h"

#include <algorithm>

#include "game/rules/LandIds.h"

namespace {

constexpr std::string_view prefix = "default_map", extension = ".dat";

void Write(const Json& json, std::string& out, const std::string& indent) {
  // Writes one item per line, two spaces deeper than its parent. The comma goes before each item
  // but the first, so none is left after the last. Empty objects and arrays don't come here and
  // stay on one line.
  auto all = [&](const auto& items, char open, char close, auto write) {
    std::string inner = indent + "  ";
    out += open;
    for (bool isFirst = true; auto& item : items) {
      out += (std::exchange(isFirst, false) ? "\n" : ",\n") + inner;
      write(item, inner);
    }
    (out += '\n' + indent) += close;
  };
  auto* object = json.As<Json::Object>();
  auto* array = json.As<Json::Array>();
  if (object && object->size() > 0) {
    all(*object, '{', '}', [&](auto& member, const std::string& inner) {
      // The key is written as a Json string, which gives it its quotes and escapes.
      out += Json(member.key).Write() + ": ";
      Write(member.value, out, inner);
    });
  } else if (array && !array->empty()) {
    all(*array, '[', ']', [&](auto& item, const std::string& inner) { Write(item, out, inner); });
  } else {
    out += json.Write();
  }
}

}  // namespace

// A name becomes a path.
fs::path DefaultMapData::DefaultMapPath(const std::string& locationId) {
  // No dot or slash passes, so an id can't lead out of the folder. The letter is taken as unsigned
  // because std::isalnum is undefined for negative values.
  auto isPlain = [](unsigned char letter) { return std::isalnum(letter) || letter == ' ' || letter == '-' || letter == '_'; };
  if (locationId.empty() || !std::ranges::all_of(locationId, isPlain)) {
    throw std::invalid_argument("\"" + locationId + "\" is no name: take letters, digits, spaces, - and _");
  }
  std::string name(prefix);
  // "def" gives default_map.dat, and "valley" gives default_map_valley.dat.
  if (locationId != "def") name += "_" + locationId;
  return LocationsDirPath / (name + std::string(extension));
}

std::string DefaultMapData::IdOf(const fs::path& file) {
  std::string name = file.stem();
  // Skips the prefix and the underscore: default_map_valley becomes "valley". The name must begin
  // with the prefix, which GetLocationIds tests first.
  return name == prefix ? "def" : name.substr(prefix.size() + 1);
}

std::vector<std::string> DefaultMapData::GetLocationIds() {
  std::vector<std::string> ids;
  for (auto& entry : fs::directory_iterator(LocationsDirPath)) {
    auto& path = entry.path();
    if (path.extension() == extension && path.filename().string().starts_with(prefix)) ids.push_back(IdOf(path));
  }
  // A directory is listed in no certain order.
  std::ranges::sort(ids);
  return ids;
}

int DefaultMapData::FirstSceneId(const std::string& locationId) {
  if (locationId == "valley") return 5000;
  if (locationId == "test") return 10000;
  return locationId == "sands" ? 100000 : 0;
}

std::string DefaultMapData::Indented(const Json& json) {
  std::string out;
  Write(json, out, "");
  return out + '\n';
}

// Without taking the place of another one of that name, which may also be a plan.
void DefaultMapData::CreateNewExpedition(const std::string& name, Size size) {
  // DefaultMapPath comes first and throws on a bad name, before the name is used for the second
  // path.
  if (fs::exists(DefaultMapPath(name)) || fs::exists(LocationsDirPath / (name + ".json")))
    throw std::invalid_argument(name + " exists already");
  if (std::min(size.width, size.height) < 2) throw std::invalid_argument("an expedition is at least 2 pieces of land wide and high");
  auto [mapSize, indent] = GetExpeditionMapArrayDimensions(size);
  Json::Object layout;
  for (auto* section : {"entities", "backgroundEntities", "notReadyBuildings", "readyBuildings"}) layout[section] = Json::Object();
  layout["width"] = size.width;
  layout["height"] = size.height;
  layout["mapSize"] = mapSize;
  layout["indent"] = indent;
  // With the indent added to both, this point falls in the middle of the land that IsInside
  // describes.
  layout["spawnX"] = layout["spawnY"] = LandIds::side * (size.height - 1) / 2;
  WriteFile(DefaultMapPath(name), Indented(layout));
}

std::optional<DefaultMapData::Size> DefaultMapData::ExpeditionSize(const Json::Object& layout) {
  Size size;
  auto *width = layout.Find("width"), *height = layout.Find("height");
  // A missing or unfit number gives no size, instead of half of one.
  if (!width || !height || !width->Get(size.width) || !height->Get(size.height)) return {};
  return size;
}

std::pair<int, int> DefaultMapData::GetExpeditionMapArrayDimensions(Size size) {
  constexpr int side = LandIds::side;
  return {2 * side * (std::max(size.width, size.height) - 1), side * (size.width - 1) / 2};
}

bool DefaultMapData::IsInside(int x, int y, Size size) {
  int indent = GetExpeditionMapArrayDimensions(size).second;
  int width = LandIds::side * (size.width - 1), height = LandIds::side * (size.height - 1);
  int column = x + indent, row = y + indent, sum = column + row;
  // The land lies diagonally on the grid, so the sum of column and row measures along one of its
  // directions and their difference along the other. If width and height came to 10, the indent
  // would be 5 and sums from 9 to 27 would count: x = y = 0 gives 10 and is inside, x = y = -1
  // gives 8 and is outside.
  return sum >= width - 1 && sum < width + 2 * height - 2 && row - column < width && column - row < width;
}
