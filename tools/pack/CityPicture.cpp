/*
 * Paints a list of placed entities as one flat PNG. A first pass notes which entity covers each
 * cell, since pieces that join, such as roads, take their look from their neighbours. A second
 * pass draws each distinct picture once and collects where it goes. The collected pictures are
 * then sorted and painted from back to front.
 */
#include "tools/pack/CityPicture.h"

#include <algorithm>

#include "engine/base/DescribeJson.h"

namespace {

struct Placed {
  int entityId = 0, x = 0, y = 0;
  std::string dir = "se";
  bool stored = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("entityId", entityId);
    f("x", x);
    f("y", y);
    f("dir", dir);
    f("stored", stored);
  }
};

struct Shown {
  std::shared_ptr<Picture> picture;
  Dot place;
  int layer, depth;
};

}  // namespace

void DrawCity(const Json& entities, const TableIndex& tables, const RecipeBook& book, double zoom, const fs::path& out) {
  std::vector<Placed> all;
  ReadJson(entities, all);
  std::map<std::pair<int, int>, int> ground;  // what lies on a cell
  for (auto& thing : all) {
    auto& kind = tables.entities.at(thing.entityId);
    // The position is the middle of the ground, halved with integers: at x 10 a width of 3 covers
    // 9 to 11, a width of 2 covers 9 and 10.
    for (int i = 0; i < kind.width * kind.height; ++i)
      ground[{thing.x - kind.width / 2 + i % kind.width, thing.y - kind.height / 2 + i / kind.width}] = thing.entityId;
  }

  std::map<std::string, std::shared_ptr<Picture>> drawn;
  std::vector<Shown> shown;
  double left = 1e9, right = -1e9, top = 1e9, bottom = -1e9;
  for (auto& thing : all) {
    if (thing.stored) continue;
    auto& kind = tables.entities.at(thing.entityId);
    Recipe recipe = book.Read(kind.model);
    // Must match the grid below: at zoom 2 a cell step is 24 pixels sideways and 12 down.
    recipe.scale = 1 / zoom;
    Facing facing = recipe.facings.empty() ? Facing::sw : ValueNamed<Facing>(thing.dir, {});
    std::string key = kind.model + thing.dir;
    if (!recipe.joins.empty()) {
      auto joins = [&](int dx, int dy) {
        auto there = ground.find({thing.x - kind.width / 2 + dx, thing.y - kind.height / 2 + dy});
        return there != ground.end() && there->second == thing.entityId;
      };
      std::string sides;
      if (joins(0, -1)) sides += " ne";
      if (joins(-1, 0)) sides += " nw";
      if (joins(kind.width, 0)) sides += " se";
      if (joins(0, kind.height)) sides += " sw";
      for (auto& part : recipe.parts) part.style += sides;
      // Without the sides, differently joined pieces would share one cached picture.
      key += sides;
    }
    auto& picture = drawn[key];
    if (!picture) picture = std::make_shared<Picture>(recipe.Draw(facing));
    Dot place = Dot{(thing.x - thing.y) * 48 / zoom, (thing.x + thing.y) * 24 / zoom} - picture->pivot;
    if (recipe.isCentred) place.y += 24 / zoom;
    // Twice the true centre, to stay whole: width 3 at x 10 spans 9 to 12, centre 10.5, hence the
    // odd 1. Roads lie below the rest.
    shown.push_back({picture, place, kind.isRoad ? 0 : 1, 2 * (thing.x + thing.y) + (kind.width % 2) + (kind.height % 2)});
    left = std::min(left, place.x), top = std::min(top, place.y);
    right = std::max(right, place.x + picture->paint.Width()), bottom = std::max(bottom, place.y + picture->paint.Height());
  }
  std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return std::pair(a.layer, a.depth) < std::pair(b.layer, b.depth); });

  Paint sheet(int(right - left) + 80, int(bottom - top) + 80);
  cairo_set_source_rgb(sheet.Pen(), 0.61, 0.82, 0.37);
  cairo_paint(sheet.Pen());
  for (auto& thing : shown) {
    cairo_set_source_surface(sheet.Pen(), thing.picture->paint.Sheet(), thing.place.x - left + 40, thing.place.y - top + 40);
    cairo_paint(sheet.Pen());
  }
  cairo_surface_write_to_png(sheet.Sheet(), out.c_str());
}
