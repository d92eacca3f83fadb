#pragma once
#include "engine/files/Bundle.h"
#include "tools/art/Recipe.h"
#include "tools/pack/Sources.h"
#include "tools/pack/Tables.h"

// The land of a location, from the sea to the signs on what is for sale.
//
//   {"location": "def", "rect": [x, y, width, height],     of the ground, in units of the world
//    "winter": true,                                       it has a winter, too
//    "land": [[7, 4, 9, 12]],                              tiles of land that nobody can buy, from the first to the last
//    "props": [["lighthouse", 96, 80]],                    pictures that only stand there
//    "animals": [["sheep", 88, 75]],                       pictures that wander about
//    "forests": [{"of": ["wild_pine"], "count": 40, "area": [84, 50, 95, 110]}]}
//
// Every tile that "map.json" knows of the location is land, and for sale.
class Scenery {
 public:
  Scenery(const fs::path& file, const Json& map, const TableIndex& tables, Mistakes& mistakes);

  std::string Location() const { return location; }
  std::vector<Bundle::Asset> Make();

  template <class Fields>
  void Describe(Fields& f) {
    f("location", location, Required);
    f("rect", rect, Required);
    f("winter", hasWinter);
    f("land", lands);
    f("props", props);
    f("animals", animals);
    f("forests", forests);
  }

 private:
  struct Point {
    double x, y;  // in units of the world, upwards
  };
  struct StandingPicture {
    std::string picture;
    double x = 0, y = 0;
  };
  struct Forest {
    std::vector<std::string> of;
    int count = 0;
    std::vector<double> area;

    template <class Fields>
    void Describe(Fields& f) {
      f("of", of, Required);
      f("count", count, Required);
      f("area", area, Required);
    }
  };
  friend void ReadOwnJson(const Json& json, StandingPicture& prop, const ::Path& path);
  using Tile = std::pair<int, int>;
  struct Band;
  class BandAlong;

  static Point At(double x, double y) { return {(x - y) * 48, -(x + y) * 24}; }

  void PaintGround(const std::string& path, bool isWild, bool isWinter);
  void PaintSea();
  void PaintAreaMap(const std::string& path, bool isWinter);
  Json Sea() const;
  Json::Object Shore() const;
  std::vector<std::vector<Dot>> CoastLines() const;
  Json Coast(bool isWinter) const;
  static void AddPieces(Json::Array& pieces, const Band& band, const std::vector<Dot>& line);
  Json Ground(Tile tile, const std::string& season) const;
  const char* LayerAt(double x) const;
  Json Prop(const std::string& picture, double x, double y, const std::string& layer = "") const;
  Json Animal(const std::string& picture, double x, double y) const;
  void AddTiles();
  void AddFlowers(const std::string& season, const Json::Array& flowers);
  void AddForSale(const std::string& season, bool isWinter);
  void AddRopes(const std::string& season);
  void AddSnowfall(const std::string& season);
  void AddBackground(const std::string& season, bool isWinter);

  void Add(const std::string& path, const Json& json);
  void Add(const std::string& path, const Paint& paint);

  std::string location, folder;
  std::vector<double> rect;
  std::array<double, 4> whole{};  // the location, as far as the game knows it
  bool hasWinter = false;
  std::vector<std::vector<int>> lands;
  std::vector<StandingPicture> props, animals;
  std::vector<Forest> forests;

  std::map<Tile, int> forSale;  // with their ids
  std::set<Tile> land;
  std::vector<Bundle::Asset> assets;
};
