/*
 * Builds all assets of one location from its plan: painted ground and sea, and the JSON of the
 * materials, meshes and prefabs that show them. The constructor gathers what the later steps
 * share: `land`, the tiles above the sea, and `forSale`, which gives some of them the id of an
 * expansion. Make then paints the sea, adds one background per season and last the tiles for sale,
 * and everything goes through Add into `assets`. Pictures and JSON meet only by path, so a path
 * that changes in one place must change in the other. What looks random comes from Chance with
 * fixed seeds.
 */
#include "tools/pack/Scenery.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "engine/base/DescribeJson.h"
#include "game/rules/LandIds.h"
#include "tools/pack/Drawings.h"

namespace {

constexpr int Size = LandIds::side;  // cells along a tile
constexpr const char* Backgrounds = "prefabs/map/mapbackgrounds/";

// The seed alone decides the sequence: the standard fixes what minstd_rand yields, but not what
// its distributions make of it, so the remainders are taken by hand here. Each draw moves the
// engine on, so adding, dropping or reordering one changes everything drawn later from the same
// Chance.
class Chance {
 public:
  explicit Chance(int seed) : engine(unsigned(seed) * 7919 + 11) { engine.discard(4); }
  // Both ends can come up, since the remainder runs from 0 to 10006 and is divided by 10006.
  double Between(double low, double high) { return low + (high - low) * (engine() % 10007) / 10006.0; }
  // From 0 to count - 1. A count of 0 would divide by zero, so lists to choose from must not be
  // empty.
  int Below(int count) { return int(engine() % unsigned(count)); }

 private:
  std::minstd_rand engine;
};

// An object at the origin gets no transform at all.
Json::Object Object(const std::string& name, double x, double y) {
  Json::Object object, transform;
  object["name"] = name;
  if (x != 0 || y != 0) transform["position"] = Numbers({x, y}), object["transform"] = std::move(transform);
  return object;
}

Json::Object Renderer(const char* layer, int order) {
  Json::Object renderer;
  renderer["layer"] = layer;
  renderer["order"] = order;
  return renderer;
}

// Sets the components anew: an object that already has some would lose them. Prop, SignBoard and
// AddTiles, with more than one component or other needs, fill the map themselves.
Json With(Json::Object object, const char* component, Json::Object fields) {
  Json::Object components;
  components[component] = std::move(fields);
  object["components"] = std::move(components);
  return object;
}

Json Group(const std::string& name, Json::Array children) {
  Json::Object object;
  if (!name.empty()) object["name"] = name;
  object["children"] = std::move(children);
  return object;
}

Json MaterialOf(const std::string& shader, const std::string& picture) {
  Json::Object material;
  material["shader"] = shader;
  material["_MainTex"] = picture;
  return material;
}

// Builds a mesh of coloured or textured quads.
class MeshMaker {
 public:
  // Expects four corners in order around the quad, as the triangles 0, 1, 2 and 0, 2, 3 share the
  // diagonal from the first to the third. Indices count on from the vertices already there, so the
  // second quad uses 4 to 7. Colours go by vertex: give four, or none in a textured mesh.
  void Quad(std::initializer_list<std::pair<double, double>> corners, std::initializer_list<std::string> cornerColors) {
    int first = int(vertices.size());
    for (auto [x, y] : corners) vertices.push_back(Numbers({x, y}));
    for (auto& color : cornerColors) colors.push_back(color);
    for (int i : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + i);
  }
  // Number 3, for example, is column 1 and row 1, so its texture runs from 0.5 to 1 both ways. The
  // texture corners follow the same order as the vertices above them.
  void Quarter(int number, double x, double y, double width, double height) {  // of a picture
    Quad({{x, y}, {x, y + height}, {x + width, y + height}, {x + width, y}}, {});
    int column = number % 2, row = number / 2;
    double left = column * 0.5, low = row * 0.5;
    for (auto [u, v] : {std::pair(0.0, 0.0), std::pair(0.0, 0.5), std::pair(0.5, 0.5), std::pair(0.5, 0.0)})
      texture.push_back(Numbers({left + u, low + v}));
  }
  void Diamond(double x, double y, double half) {  // of a whole picture, `half` as wide
    Quad({{x, y}, {x + half, y - half / 2}, {x, y - half}, {x - half, y - half / 2}}, {});
    for (auto [u, v] : {std::pair(0.5, 1.0), std::pair(1.0, 0.5), std::pair(0.5, 0.0), std::pair(0.0, 0.5)})
      texture.push_back(Numbers({u, v}));
  }
  // Moves the arrays out, so it can be called once per mesh.
  Json Done() {
    Json::Object mesh;
    mesh["vertices"] = std::move(vertices);
    if (!texture.empty()) mesh["texture"] = std::move(texture);
    if (!colors.empty()) mesh["colors"] = std::move(colors);
    mesh["triangles"] = std::move(triangles);
    return mesh;
  }

 private:
  Json::Array vertices, texture, colors, triangles;
};

}  // namespace

void ReadOwnJson(const Json& json, Scenery::StandingPicture& prop, const Path& path) {
  auto* list = json.As<Json::Array>();
  // The checks run from left to right, so elements are touched only once the list is known to have
  // three. The line after the refusal reads the list unchecked and relies on Refuse not returning.
  if (!list || list->size() != 3 || !(*list)[0].As<std::string>() || !(*list)[1].Get(prop.x) || !(*list)[2].Get(prop.y))
    path.Refuse("expected a picture and its cell: [\"boat\", 12, 90]");
  prop.picture = *(*list)[0].As<std::string>();
}

Scenery::Scenery(const fs::path& file, const Json& map, const TableIndex& tables, Mistakes& mistakes) {
  Json plan = ReadJsonFile(file, mistakes);
  if (plan.IsNull()) return;
  try {
    ReadJson(plan, *this);
  } catch (const DataError& error) {
    mistakes.Add(file, error);
    // An empty location is the sign for Make to produce nothing, also if the plan failed halfway
    // through reading.
    location.clear();
    return;
  }
  folder = Backgrounds + location + "/";
  if (auto place = tables.locations.find(location); place != tables.locations.end()) whole = place->second;
  else mistakes.Add(file, "the table of locations has no " + location);
  // The map must have "expansions", each with a "location", because nothing here checks for them.
  // Tiles for sale count as land, too, so the coast runs around them.
  for (auto& [id, tile] : *map.As<Json::Object>()->Find("expansions")->As<Json::Object>()) {
    if (*tile.As<Json::Object>()->Find("location")->As<std::string>() != location) continue;
    Tile place = LandIds::PlaceOf(std::stoi(id));
    forSale[place] = std::stoi(id);
    land.insert(place);
  }
  // Areas are first x, first y, last x, last y in tiles, with both ends included: 0, 0, 2, 1 adds
  // six tiles. A tile that is also for sale stays for sale, as AddBackground asks `forSale` before
  // it lays ground.
  for (auto& area : lands) {
    for (int x = area.at(0); x <= area.at(2); ++x) {
      for (int y = area.at(1); y <= area.at(3); ++y) land.insert({x, y});
    }
  }
}

// Both seasons use the one sea picture and the one set of tiles for sale, so these are made
// outside the loop. The assets are moved out at the end, which makes this a call for once.
std::vector<Bundle::Asset> Scenery::Make() {
  if (location.empty()) return {};
  PaintSea();
  for (bool isWinter : {false, true}) {
    if (isWinter && !hasWinter) continue;
    AddBackground(folder + (isWinter ? "winter/" : ""), isWinter);
  }
  AddTiles();
  return std::move(assets);
}

// A path with a dot anywhere in it is taken to have its ending already, as the materials do;
// others become prefabs.
void Scenery::Add(const std::string& path, const Json& json) {
  assets.push_back({Resources + LowerCase(path) + (path.find('.') == path.npos ? ".prefab" : ""), json.Write()});
}

void Scenery::Add(const std::string& path, const Paint& paint) {
  assets.push_back({Resources + LowerCase(path) + ".png", PictureFile(paint.Sheet())});
}

// One tile of grass. It is painted beyond its diamond, so that nothing shines through where two meet.
void Scenery::PaintGround(const std::string& path, bool isWild, bool isWinter) {
  Paint sheet(Size * 96, Size * 48);
  Chance chance(isWild ? 5 : 3);
  // From cells to pixels: a cell is 96 wide and 48 high, and the first one has its upper corner at
  // the middle of the sheet's top. Cell corner (Size, 0) lands on the right edge, halfway down.
  auto at = [](double x, double y) { return Dot{Size * 48 + (x - y) * 48, (x + y) * 24}; };
  // The player's own land is the lighter one, in snow, too.
  struct Field {
    Tint color, other;
  };
  constexpr Field Meadow{{0.608, 0.816, 0.373}, {0.584, 0.796, 0.349}}, Wild{{0.53, 0.74, 0.35}, {0.51, 0.72, 0.34}};
  constexpr Field Snow{{0.94, 0.97, 0.99}, {0.915, 0.955, 0.98}}, WildSnow{{0.82, 0.88, 0.94}, {0.8, 0.865, 0.93}};
  auto [grass, other] = isWinter ? (isWild ? WildSnow : Snow) : (isWild ? Wild : Meadow);
  // A tile more on each side fills the corners of the sheet outside the diamond. For negative
  // cells the remainder is -1, which still counts as true, so the chequers go on unbroken.
  for (int x = -Size; x < 2 * Size; ++x) {
    for (int y = -Size; y < 2 * Size; ++y)
      sheet.Fill({at(x, y), at(x + 1, y), at(x + 1, y + 1), at(x, y + 1)}, (x + y) % 2 ? grass : other);
  }
  // The margin keeps patches off the border: even a size of 52 reaches less than 0.8 cells from
  // its middle, so no patch is cut off where the next tile begins. Summer and winter share the
  // seed and these draws, so their patches lie in the same places.
  for (int i = 0; i < (isWild ? 46 : 22); ++i) {  // lighter and darker patches
    Dot dot = at(chance.Between(1.5, Size - 1.5), chance.Between(1.5, Size - 1.5));
    double size = chance.Between(18, 52);
    sheet.Oval(dot, size, size / 2, grass.Lit(i % 2 ? 1.3 : 0.86), 0.16);
  }
  for (int i = 0; i < (isWild ? 420 : 120); ++i) {
    Dot dot = at(chance.Between(0.3, Size - 0.3), chance.Between(0.3, Size - 0.3));
    // Only summer draws a number here, so from the second tuft on the seasons differ.
    Tint blade = isWinter ? Tint{0.72, 0.8, 0.88} : grass.Lit(chance.Between(0.72, 0.86));
    double tall = isWild ? chance.Between(5, 10) : chance.Between(3, 6);
    // Three blades fan out from one root, the outer ones shorter by their lean: with `tall` at 8
    // the tips are 5.5, 8 and 5.5 above it.
    for (double lean : {-2.5, 0.0, 2.5}) sheet.Line({dot, {dot.x + lean, dot.y - tall + std::abs(lean)}}, 1.5, blade);
  }
  constexpr Tint Petals[] = {{1, 0.98, 0.92}, {1, 0.84, 0.4}, {0.98, 0.66, 0.72}, {0.76, 0.68, 0.94}};
  for (int i = 0; i < (isWinter ? 0 : isWild ? 70 : 8); ++i) {
    Dot dot = at(chance.Between(0.4, Size - 0.4), chance.Between(0.4, Size - 0.4));
    sheet.Oval(dot, 2.1, 1.8, Petals[chance.Below(4)]);
  }
  Add(path, sheet);
}

// Four pieces of water that fit together in any order.
void Scenery::PaintSea() {
  Paint sheet(1152, 576);
  Tint water{0.475, 0.769, 0.871};
  sheet.Fill({{-9, -9}, {1200, -9}, {1200, 600}, {-9, 600}}, water);
  Chance chance(8);
  // The remainders deal the waves out evenly, 21 to each quarter of 576 by 288; i = 3 goes to the
  // right one of the second row. A wave reaches at most 20 to either side and starts 24 from the
  // edge, so none crosses into another quarter, and any two can be neighbours.
  for (int i = 0; i < 84; ++i) {
    Dot dot{i % 2 * 576 + chance.Between(24, 552), i / 2 % 2 * 288 + chance.Between(8, 280)};
    double wide = chance.Between(8, 20);
    sheet.Line({{dot.x - wide, dot.y + 2}, {dot.x - wide / 3, dot.y}, {dot.x + wide / 3, dot.y}, {dot.x + wide, dot.y + 2}}, 2, {1, 1, 1},
               chance.Between(0.12, 0.34));
  }
  Add(folder + "sea", sheet);
}

Json Scenery::Sea() const {
  MeshMaker mesh;
  Chance chance(5);
  // `rect` is x, y, width and height. The pieces keep their full size, so the last ones may reach
  // beyond it: a width of 1000 takes two columns, 1152 in all.
  for (double x = rect[0]; x < rect[0] + rect[2]; x += 576) {
    for (double y = rect[1]; y < rect[1] + rect[3]; y += 288) mesh.Quarter(chance.Below(4), x, y, 576, 288);
  }
  auto renderer = Renderer("Background", -20);
  renderer["mesh"] = mesh.Done();
  renderer["material"] = MaterialOf("Custom/BackgroundNoAlpha", folder + "sea");
  return With(Object("Sea", 0, 0), "MeshRenderer", std::move(renderer));
}

// All land, by the first cells of its tiles.
Json::Object Scenery::Shore() const {
  Json::Array tiles;
  for (auto [x, y] : land) {
    Json::Object cell;
    cell["x"] = x * Size, cell["y"] = y * Size;
    tiles.push_back(std::move(cell));
  }
  Json::Object shore;
  shore["tiles"] = std::move(tiles);
  return shore;
}

// Lines around the land, with the sea on their left.
std::vector<std::vector<Dot>> Scenery::CoastLines() const {
  // The sides of tiles that face the sea, each leading to the next.
  std::multimap<Tile, Tile> sides;
  // Each side is entered in the direction that keeps the sea on its left, so the end of one is the
  // start of the next. A multimap is needed because two sides start at a corner where tiles touch
  // only diagonally.
  for (auto [x, y] : land) {
    if (!land.contains({x, y - 1})) sides.emplace(Tile{x, y}, Tile{x + 1, y});
    if (!land.contains({x + 1, y})) sides.emplace(Tile{x + 1, y}, Tile{x + 1, y + 1});
    if (!land.contains({x, y + 1})) sides.emplace(Tile{x + 1, y + 1}, Tile{x, y + 1});
    if (!land.contains({x - 1, y})) sides.emplace(Tile{x, y + 1}, Tile{x, y});
  }
  std::vector<std::vector<Dot>> lines;
  // Each round follows one closed line until no side leads on. As many sides arrive at a corner as
  // leave it, so that happens only back at the start. Water enclosed by land gets a line of its
  // own. Each side gives four dots and leaves its end to the next one, so a lone tile makes 16.
  while (!sides.empty()) {
    auto& line = lines.emplace_back();
    for (auto side = sides.begin(); side != sides.end();) {
      // A copy, since `to` is still needed after the side is erased.
      auto [from, to] = *side;
      for (double t : {0.0, 0.25, 0.5, 0.75})
        line.push_back({(from.first + (to.first - from.first) * t) * Size, (from.second + (to.second - from.second) * t) * Size});
      sides.erase(side);
      side = sides.find(to);
    }
  }

  // Beaches fill the corners of bays; the corners of the land stay where they are.
  for (auto& line : lines) {
    for (int pass = 0; pass < 24; ++pass) {
      // All dots of a pass are softened from the same state, so the result doesn't depend on where
      // the line begins.
      std::vector<Dot> before = line;
      for (size_t i = 0; i < line.size(); ++i) {
        Dot last = before[(i + line.size() - 1) % line.size()], next = before[(i + 1) % line.size()];
        Dot soft = (last + before[i] * 2 + next) * 0.25, way = soft - before[i], along = next - last;
        // The cross product is positive if the dot would move to the left of the line, towards the
        // sea. So the land only grows: at the outer corner of a lone tile the soft place lies
        // inside the tile, the product is negative, and the dot stays. On a straight stretch it is
        // 0.
        if (way.x * along.y - way.y * along.x > 0) line[i] = soft;
      }
    }
  }
  return lines;
}

// A strip along the coast, from `inner` to `outer` cells beyond the line of the land.
struct Scenery::Band {
  double inner, outer, wobble;
  std::string innerColor, outerColor;
};

// Shared by the grass band in Coast and by the corner rule in EdgeAtDot, which has to solve for
// exactly that band's width.
constexpr double GrassOuter = 1, GrassWobble = 0.7;

// Where a band lies along one line of the coast, which it follows softly.
class Scenery::BandAlong {
 public:
  static constexpr size_t StepsOfDot = 4;  // between its dots the edge bends, too

  // Keeps references, so the band and the line must outlive it.
  BandAlong(const Band& band, const std::vector<Dot>& line) : band(band), line(line) {}

  size_t Steps() const { return StepsOfDot * line.size(); }

  // On the map; `beyond` adds cells.
  std::pair<double, double> Edge(size_t step, bool isOuter, double beyond = 0) const {
    // Step 10 is halfway (t = 0.5) between dots 2 and 3. The step after the last, Steps(), wraps
    // round to the first dot and closes the ring.
    size_t i = step / StepsOfDot, count = line.size();
    double t = double(step % StepsOfDot) / StepsOfDot;
    if (t == 0) return EdgeAtDot(i, isOuter, beyond);
    // `count` is added before 1 is taken away, because size_t can't go below zero.
    auto a = EdgeAtDot(i + count - 1, isOuter, beyond), b = EdgeAtDot(i, isOuter, beyond), c = EdgeAtDot(i + 1, isOuter, beyond),
         d = EdgeAtDot(i + 2, isOuter, beyond);
    // A Catmull-Rom curve: it gives b at t = 0 and would give c at t = 1, with a and d only
    // setting the slopes. So it meets the dots exactly, and the stretches join without a kink.
    auto curve = [t](double a, double b, double c, double d) {
      return b + t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a))) / 2;
    };
    return {curve(a.first, b.first, c.first, d.first), curve(a.second, b.second, c.second, d.second)};
  }

 private:
  Dot At(size_t i) const { return line[i % line.size()]; }
  // The line once more smoothed, now at the land's corners as well, which CoastLines left sharp.
  Dot Soft(size_t i) const { return (At(i + line.size() - 1) + At(i) * 2 + At(i + 1)) * 0.25; }

  // In a narrow bay the bands end before its middle, and grow narrow on the way there.
  double Room(size_t i) const {
    Dot before = Soft(i) - Soft(i + line.size() - 1), after = Soft(i + 1) - Soft(i);
    // How far the next step swerves towards the sea. The step's square divided by it is about the
    // radius of the turn, beyond which lines drawn outwards from the coast would cross. After a
    // step of (1, 0), one of (1, -0.25) swerves by 0.25, which leaves 0.8 * 1.0625 / 0.25 = 3.4
    // cells. Where the line is straight or turns away, there is no limit.
    double bay = (after.x * before.y - after.y * before.x) / std::hypot(before.x, before.y);
    return bay > 0 ? 0.8 * (after.x * after.x + after.y * after.y) / bay : 1e9;
  }

  std::pair<double, double> EdgeAtDot(size_t i, bool isOuter, double beyond) const {
    size_t count = line.size();
    Dot here = Soft(i), along = Soft(i + 1) - Soft(i + count - 1);
    double length = std::hypot(along.x, along.y);
    double wave = std::sin(here.x * 0.31 + 1) + std::sin(here.y * 0.37) + 0.6 * std::sin((here.x + here.y) * 0.83);
    Dot corner = At(i) - here;  // of the land: the grass reaches around it, and all bands with the grass
    // Solves the grass's width, GrassOuter + wave * 0.55 * GrassWobble, for a reach of 0.2 cells
    // past the corner. If the corner is 0.97 cells off the soft line, the wave is at least 0.17 /
    // 0.385, and the grass reaches 1.17. The wave is the same for all bands, so wider ones give
    // way along with the grass.
    wave = std::max(wave, (std::hypot(corner.x, corner.y) + 0.2 - GrassOuter) / (0.55 * GrassWobble));
    double out = isOuter ? band.outer + wave * 0.55 * band.wobble : band.inner;
    // The limit of a dot also holds for its neighbours, looser by a cell for each dot of distance:
    // room for 3.4 cells allows 4.4 one dot away and 5.4 two dots away. That makes the bands taper
    // instead of ending abruptly.
    for (size_t near = 0; isOuter && near < 3; ++near)
      out = std::min({out, Room(i + near) + double(near), Room(i + count - near) + double(near)});
    // Added after the limits, so the fading strip keeps its width in narrow bays, too.
    out += beyond;
    // (along.y, -along.x) points to the left of the line, which is the sea. For a line that runs
    // along x it points to smaller y.
    Point point = Scenery::At(here.x + along.y / length * out, here.y - along.x / length * out);
    return {point.x, point.y};
  }

  const Band& band;
  const std::vector<Dot>& line;
};

// Grass, sand, foam and shallow water around the land.
Json Scenery::Coast(bool isWinter) const {
  // From the lowest to the topmost: all pieces have the same order, -19, so only their sequence
  // tells which covers which. Sand up to 2.4 leaves foam visible from there to 2.9, before the
  // wave is added. Sand and grass begin 6 cells inland, so that no gap opens between them and the
  // tiles.
  const Band bands[] = {{0, 7.5, 1, "#b5e6ef", "#79c4de00"},
                        {0, 2.9, 1, "#f7fcfd", "#dff3f8"},
                        {-6, 2.4, 1, isWinter ? "#eef4f8" : "#f6e6b8", isWinter ? "#d5e2ec" : "#e4ca95"},
                        {-6, GrassOuter, GrassWobble, isWinter ? "#cfdeee" : "#86bb58", isWinter ? "#cfdeee" : "#86bb58"}};
  Json::Array pieces;
  auto lines = CoastLines();
  for (auto& band : bands) {
    for (auto& line : lines) AddPieces(pieces, band, line);
  }
  return Group("Coast", std::move(pieces));
}

// Short ones, since a mesh is drawn whole or not at all, and the screen never shows much of the shore.
void Scenery::AddPieces(Json::Array& pieces, const Band& band, const std::vector<Dot>& line) {
  constexpr size_t StepsOfPiece = 64;
  constexpr double Soft = 0.08;  // cells in which a band fades out, so that its edge shows no steps
  // The same colour with no opacity: "#dff3f8" becomes "#dff3f800", and a colour that already ends
  // in an opacity has it replaced.
  std::string faded = band.outerColor.substr(0, 7) + "00";
  BandAlong along(band, line);
  // A piece covers 16 dots of four steps each. Neighbours compute their common edge from the same
  // step, so they meet without a gap.
  for (size_t first = 0; first < along.Steps(); first += StepsOfPiece) {
    MeshMaker mesh;
    for (size_t i = first; i < std::min(first + StepsOfPiece, along.Steps()); ++i) {
      mesh.Quad({along.Edge(i, false), along.Edge(i + 1, false), along.Edge(i + 1, true), along.Edge(i, true)},
                {band.innerColor, band.innerColor, band.outerColor, band.outerColor});
      mesh.Quad({along.Edge(i, true), along.Edge(i + 1, true), along.Edge(i + 1, true, Soft), along.Edge(i, true, Soft)},
                {band.outerColor, band.outerColor, faded, faded});
    }
    auto renderer = Renderer("Background", -19);
    renderer["mesh"] = mesh.Done();
    pieces.push_back(With(Object("Piece", 0, 0), "MeshRenderer", std::move(renderer)));
  }
}

// A tile's diamond, from the upper corner of its first cell.
static Json TileMesh() {
  MeshMaker mesh;
  mesh.Diamond(0, 0, Size * 48);
  return mesh.Done();
}

// Land that nobody can buy.
Json Scenery::Ground(Tile tile, const std::string& season) const {
  Point place = At(tile.first * Size, tile.second * Size);
  auto renderer = Renderer("Background", -10);
  renderer["mesh"] = TileMesh();
  renderer["material"] = MaterialOf("Custom/BackgroundNoAlpha", season + "ground_wild");
  return With(Object("Land", place.x, place.y), "MeshRenderer", std::move(renderer));
}

// The layer where the game draws what stands there. Small locations have only one.
const char* Scenery::LayerAt(double x) const {
  if (location != "def" && location != "valley" && location != "winter") return "A1";
  return x >= 102 ? "B2" : "B1";
}

// It hangs from the arm of its post.
static Json SignBoard(const char* layer, int order) {
  Json::Object board = Object("Board", 34, 68), components, renderer = Renderer(layer, order);
  renderer["sprite"] = "Sprite/Map/valley_sign_board";
  components["SpriteRenderer"] = std::move(renderer);
  components["ValleySignAnim"] = Json::Object();
  board["components"] = std::move(components);
  return board;
}

// Pictures that only stand there, sorted among the buildings. What lies on the ground comes first, also under clouds.
Json Scenery::Prop(const std::string& picture, double x, double y, const std::string& layer) const {
  static const std::set<std::string> flat{"wild_grass", "wild_flowers", "wild_daisies", "wild_poppies"};
  Point place = At(x, y);
  // Cells further down the screen have a larger x + y and get a higher order, and so stand in
  // front. At (10, 20) it is 31 * 240 - 32767 = -25327. Up to x + y = 272 the order stays within
  // 32767. Fractions of a cell count, too, as props needn't stand on whole cells.
  double depth = flat.contains(picture) ? 0 : (x + y + 1) * 240;
  const char* shownOn = layer.empty() ? LayerAt(x) : layer.c_str();
  int order = int(std::lround(depth)) - 32767;
  auto renderer = Renderer(shownOn, order);
  renderer["sprite"] = picture;
  Json::Object components, prop = Object(picture, place.x, place.y);
  components["SpriteRenderer"] = std::move(renderer);
  if (picture == "buoy") components["BouyAnimation"] = Json::Object();
  prop["components"] = std::move(components);
  // The board's order is one above that of its post, so it hangs in front.
  if (picture == "Sprite/Map/valley_sign") prop["children"] = Json::Array{SignBoard(shownOn, order + 1)};
  return prop;
}

// It walks a few steps, rests, turns round and comes back.
Json Scenery::Animal(const std::string& picture, double x, double y) const {
  // Seeded by its place, so the animal moves the same way in both seasons, but not in step with
  // others elsewhere.
  Chance chance(int(x * 57 + y));
  // It covers 16 units a second. A reach of 80 takes 5 seconds; with a rest of 3 it turns at 8, is
  // back at 13 and starts over at 16.
  double reach = chance.Between(40, 110), walk = reach / 16, rest = chance.Between(2, 6);
  auto key = [](double at, double first, double second) { return Json(Json::Array{at, Numbers({first, second})}); };
  auto track = [](const char* of, Json::Array keys) {
    Json::Object track;
    track["of"] = of, track["keys"] = std::move(keys);
    return Json(std::move(track));
  };
  double there = walk + rest, back = there + walk, end = back + rest;
  Json::Object state, graph, states, sort;
  state["name"] = "Wandering", state["loops"] = true, state["seconds"] = end;
  // Two equal keys hold it still while it rests. The mirroring happens between keys 0.1 seconds
  // apart, as a longer gap would slowly squeeze the picture flat. The last keys equal the state at
  // the start, so the loop doesn't jump.
  state["tracks"] = Json::Array{
      track("offset", {key(0, 0, 0), key(walk, -reach, -reach / 2), key(there, -reach, -reach / 2), key(back, 0, 0), key(end, 0, 0)}),
      track("scale", {key(there - 0.1, 1, 1), key(there, -1, 1), key(end - 0.1, -1, 1), key(end, 1, 1)})};
  graph["states"] = Json::Array{std::move(state)};
  states["graph"] = std::move(graph);
  sort["sortingLayerName"] = LayerAt(x);
  Json::Object animal = *Prop("Sprite/Map/" + picture, x, y).As<Json::Object>();
  auto& components = *animal["components"].As<Json::Object>();
  components["AnimationStates"] = std::move(states);
  components["AnimalSort"] = std::move(sort);
  return animal;
}

void Scenery::AddBackground(const std::string& season, bool isWinter) {
  PaintGround(season + "ground_clean", false, isWinter);
  PaintGround(season + "ground_wild", true, isWinter);
  // The colours differ in path only: materials of the same state show the same ground.
  for (auto* color : {"primary", "secondary", "mixed"}) {
    for (auto* state : {"clean", "wild"})
      Add(season + "expansions/materials/" + color + "_" + state + ".mat",
          MaterialOf("Custom/BackgroundNoAlpha", season + "ground_" + state));
  }

  Json::Array children{Sea(), Coast(isWinter)};
  // Tiles for sale are left out here; AddTiles puts them into a prefab of their own.
  for (auto tile : land) {
    if (!forSale.contains(tile)) children.push_back(Ground(tile, season));
  }
  std::string snow = isWinter ? "Winter/" : "";
  static const std::set<std::string> hills{"ski_slope", "tunnel_hill"};
  for (auto& [picture, x, y] : props) children.push_back(Prop(hills.contains(picture) ? snow + picture : picture, x, y));
  for (auto& [picture, x, y] : animals) children.push_back(Animal(picture, x, y));
  for (auto& forest : forests) {
    // Seeded by the corner of the forest, so in winter the same trees stand in the same places,
    // with other pictures. Forests with a count need at least one kind in `of`.
    Chance chance(forest.area.at(0) * 31 + forest.area.at(1));
    for (int i = 0; i < forest.count; ++i) {
      double x = chance.Between(forest.area[0], forest.area.at(2)), y = chance.Between(forest.area[1], forest.area.at(3));
      children.push_back(Prop(snow + forest.of.at(size_t(chance.Below(int(forest.of.size())))), x, y));
    }
  }
  Add(season + location + "_pref.prefab", With(*Group("", std::move(children)).As<Json::Object>(), "Shore", Shore()));
  PaintAreaMap(season + location + "_area_map", isWinter);
  AddForSale(season, isWinter);
  AddRopes(season);
  if (isWinter) AddSnowfall(season);
}

// How wooded the wild land is at a cell: woods above 0.3, clearings below 0.
static double Woods(double x, double y) {
  // Depends on the place alone and not on the tile, so woods and clearings run on across the
  // borders of tiles.
  return std::sin(x / 5.5 + 0.8) * std::cos(y / 6.5 - 0.4) + 0.45 * std::sin((x + y) / 4.5) + 0.25 * std::cos((x - 2 * y) / 5);
}

// What grows on land that is still to be bought, and the signs that offer it.
void Scenery::AddForSale(const std::string& season, bool isWinter) {
  std::string snow = isWinter ? "Winter/" : "";
  Json::Array overlays, signs, flowers;
  for (auto& [tile, id] : forSale) {
    int x = tile.first * Size, y = tile.second * Size;
    std::string suffix = "_" + std::to_string(x) + "_" + std::to_string(y);
    // Seeded by the expansion's id, so what grows on a tile doesn't depend on which others are for
    // sale.
    Chance chance(id);
    Json::Array trees;
    constexpr int Spots = 7;  // along a tile, where a tree finds room
    for (int spot = 0; spot < Spots * Spots; ++spot) {
      static const std::vector<std::string> wood{"wild_pine", "wild_tree", "wild_pine"}, edge{"wild_bush", "wild_tree", "stump", "boulder"};
      constexpr double step = double(Size) / Spots;
      int column = spot % Spots, row = spot / Spots;
      double treeX = x + (column + chance.Between(0.1, 0.8)) * step - 0.4, treeY = y + (row + chance.Between(0.1, 0.8)) * step - 0.4;
      double woods = Woods(treeX, treeY), luck = chance.Between(0, 1);
      // Woods fill four spots in five, their fringe three in ten, and clearings one in 25.
      bool isWood = woods > 0.3, grows = isWood ? luck < 0.8 : luck < (woods > 0 ? 0.3 : 0.04);
      auto& kinds = isWood ? wood : edge;
      // Drawn even if nothing grows, so each spot takes four draws, and changing the odds leaves
      // the places of the other trees alone.
      auto& kind = kinds[size_t(chance.Below(int(kinds.size())))];
      // Keeps a diamond in the tile free for the sign, which stands at 6, 6. A tree at 4, 4 is 1.5
      // + 1.5 = 3 away from 5.5, 5.5 and may grow; one at 4.5, 5 is 1.5 away and may not.
      if (grows && std::abs(treeX - x - 5.5) + std::abs(treeY - y - 5.5) > 2.6) trees.push_back(Prop(snow + kind, treeX, treeY));
    }
    overlays.push_back(Group("Expansion" + suffix, std::move(trees)));
    signs.push_back(Group("Signs" + suffix, {Prop("land_sign", x + 6, y + 6)}));
    for (int i = 0; i < 14; ++i) {
      int cellX = x + chance.Below(Size), cellY = y + chance.Below(Size);
      if (Woods(cellX, cellY) > 0) continue;
      constexpr const char* Kinds[] = {"wild_grass", "wild_flowers", "wild_grass", "wild_daisies", "wild_poppies"};
      flowers.push_back(Prop(Kinds[chance.Below(5)], cellX, cellY, "Flowers"));
    }
  }
  Add(season + "expansions/allexpansions.prefab", Group("", std::move(overlays)));
  Add(season + "expansions/allsigns.prefab", Group("", std::move(signs)));
  // Winter gets the prefab as well, only without flowers.
  AddFlowers(season, isWinter ? Json::Array() : flowers);
}

// Around open land, on the side of the neighbour that is still wild.
void Scenery::AddRopes(const std::string& season) {
  struct Side {
    const char* name;
    double x, y;
    const char* picture;
  };
  constexpr double Middle = Size / 2.0;
  // Places count from the first cell of a tile, not from the map's, so one prefab per side and
  // colour serves any tile.
  for (auto& side : {Side{"lefttop", 0, Middle, "land_rope_y"}, Side{"righttop", Middle, 0, "land_rope_x"},
                     Side{"rightbottom", Size, Middle, "land_rope_y"}, Side{"leftbottom", Middle, Size, "land_rope_x"}}) {
    for (auto* color : {"primary", "secondary"})
      Add(season + "expansions/border/" + color + "/" + side.name + ".prefab",
          Group("", {Group("Rope", {Prop(side.picture, side.x, side.y, "ExpansionsBorders")})}));
  }
}

// Decals that vanish where something is built, with the cells on which they lie.
void Scenery::AddFlowers(const std::string& season, const Json::Array& flowers) {
  Json::Array positions, lists, children;
  std::set<std::pair<int, int>> taken;
  for (auto& flower : flowers) {
    Json::Object object = *flower.As<Json::Object>();
    auto& place = *object.Find("transform")->As<Json::Object>()->Find("position")->As<Json::Array>();
    double px = 0, py = 0;
    place[0].Get(px), place[1].Get(py);
    // Turns the position that Prop computed back into a cell: -py / 24 is x + y, and px / 48 is x
    // - y. For (48, -120) these are 5 and 1, so the cell is 3, 2. Rounding absorbs what the
    // arithmetic loses.
    int x = int(std::lround((-py / 24 + px / 48) / 2)), y = int(std::lround((-py / 24 - px / 48) / 2));
    // AddForSale can pick the same cell more than once; the first flower keeps it. This also keeps
    // the names below unique, by which the lists refer to the objects.
    if (!taken.insert({x, y}).second) continue;
    std::string name = "Flower_" + std::to_string(x) + "_" + std::to_string(y);
    object["name"] = name;
    children.push_back(std::move(object));
    Json::Object position, list;
    position["x"] = x, position["y"] = y;
    // Positions and lists grow together: entry n of one belongs to entry n of the other.
    positions.push_back(std::move(position));
    list["decals"] = Json::Array{name};
    lists.push_back(std::move(list));
  }
  Json::Object decals, components, whole;
  decals["positions"] = std::move(positions);
  decals["decals"] = std::move(lists);
  components["Decals"] = std::move(decals);
  whole["components"] = std::move(components);
  whole["children"] = std::move(children);
  Add(season + "wildflowers/" + location + ".prefab", whole);
}

// Flakes in front of everything, as far as the camera can see.
void Scenery::AddSnowfall(const std::string& season) {
  auto flakes = Renderer("ActionLayer", 1000);
  flakes["sprites"] = Json::Array{"Sprite/Map/flake"};
  flakes["count"] = 1200;
  flakes["box"] = Numbers({5200, 3000});
  flakes["scale"] = Numbers({0.5, 1.3});
  // Lower and upper bounds for each axis. Both y values are negative, so the flakes fall, while x
  // lets them drift either way.
  flakes["slowest"] = Numbers({-45, -130});
  flakes["fastest"] = Numbers({15, -65});
  Json::Object components, whole;
  components["SnowfallController"] = Json::Object();
  components["ParticleSystem"] = std::move(flakes);
  whole["components"] = std::move(components);
  Add(season + "winter.prefab", whole);
}

void Scenery::AddTiles() {
  Json::Array tiles;
  for (auto& [tile, id] : forSale) {
    Point place = At(tile.first * Size, tile.second * Size);
    auto renderer = Renderer("Background", -10);
    // The renderer gets a mesh but no material here, unlike the land in Ground.
    renderer["mesh"] = TileMesh();
    Json::Object expansion, components, object = Object("Tile_" + std::to_string(id), place.x, place.y);
    expansion["id"] = id;
    expansion["expColor"] = "Primary";
    components["MeshRenderer"] = std::move(renderer);
    components["ExpansionTile"] = std::move(expansion);
    object["components"] = std::move(components);
    tiles.push_back(std::move(object));
  }
  Add(folder + location + "_background.prefab", Group("", std::move(tiles)));
}

// What the ground is like, as levels of red: the sound of a tap depends on it.
void Scenery::PaintAreaMap(const std::string& path, bool isWinter) {
  constexpr double Scale = 1 / 24.0;
  // One pixel for 24 units of the map. `whole` is x, y, width and height, and y is flipped below
  // because it grows upwards on the map but downwards in the picture.
  Paint sheet(int(whole[2] * Scale), int(whole[3] * Scale));
  auto level = [](int red) { return Tint{red / 255.0, 0, 0}; };
  auto at = [&](double x, double y) {
    Point point = At(x, y);
    return Dot{(point.x - whole[0]) * Scale, (whole[1] + whole[3] - point.y) * Scale};
  };
  // Smoothed edges would mix levels: between 100 and 150 there would be pixels of a level that
  // stands for neither.
  cairo_set_antialias(sheet.Pen(), CAIRO_ANTIALIAS_NONE);
  sheet.Fill({{-1, -1}, {sheet.Width() + 1.0, -1}, {sheet.Width() + 1.0, sheet.Height() + 1.0}, {-1, sheet.Height() + 1.0}}, level(70));
  // First all tiles with a rim of two cells, then all without it. In a single pass the rim of one
  // tile would cover the land of its neighbour. In winter the rim has the same level as the land.
  for (double grow : {2.0, 0.0}) {
    for (auto [x, y] : land) {
      double x0 = x * Size - grow, y0 = y * Size - grow, x1 = (x + 1) * Size + grow, y1 = (y + 1) * Size + grow;
      sheet.Fill({at(x0, y0), at(x1, y0), at(x1, y1), at(x0, y1)}, level(isWinter ? 220 : grow > 0 ? 100 : 150));
    }
  }
  Add(path, sheet);
}
