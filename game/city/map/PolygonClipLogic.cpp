/*
 * Joins polygons with the Clipper library, which works on whole numbers. Weld scales the corners
 * up, unites the areas, pushes the outlines slightly outward and scales them back. WeldVertices
 * then thins out corners that lie almost on each other.
 */
#include "game/city/map/PolygonClipLogic.h"

#include <algorithm>
#include <clipper.hpp>
#include <cmath>

std::vector<PolygonClipLogic::Polygon> PolygonClipLogic::Weld(const std::vector<Polygon>& polygons) {
  using namespace ClipperLib;
  // A coordinate of 1.5 becomes 15000, and the outward push of 5 is 0.0005 on the map.
  constexpr double unit = 10000, hair = 5;
  Clipper clipper;
  for (auto& polygon : polygons) {
    ClipperLib::Path path;
    for (Vector2 corner : polygon) path.emplace_back(cInt(std::floor(corner.x * unit)), cInt(std::floor(corner.y * unit)));
    clipper.AddPath(path, ptSubject, true);
  }
  Paths joined, grown;
  // Positive filling keeps areas with a winding above zero, so a polygon that runs the other way
  // adds nothing.
  clipper.Execute(ctUnion, joined, pftPositive, pftPositive);
  ClipperOffset offset(2, 0.25);
  offset.AddPaths(joined, jtMiter, etClosedPolygon);
  offset.Execute(grown, hair);

  std::vector<Polygon> outlines;
  for (auto& path : grown) {
    auto& outline = outlines.emplace_back();
    for (auto& corner : path) outline.emplace_back(float(double(corner.X) / unit), float(double(corner.Y) / unit));
  }
  return WeldVertices(std::move(outlines));
}

std::vector<PolygonClipLogic::Polygon> PolygonClipLogic::WeldVertices(std::vector<Polygon> polygons) {
  constexpr float near = 0.1f, same = 0.00001f;
  for (auto& polygon : polygons) {
    Polygon dropped;
    auto isDropped = [&](Vector2 corner) { return std::ranges::count(dropped, corner) > 0; };
    for (Vector2 corner : polygon) {
      // A corner goes if another that still stands is near, so the last of a chain stays: of x 0,
      // 0.08 and 0.16 on one line, 0.16 is left.
      bool hasTwin = std::ranges::any_of(polygon, [&](Vector2 other) {
        Vector2 away = glm::abs(other - corner);
        return glm::length(away) >= same && !isDropped(other) && away.x < near && away.y < near;
      });
      if (hasTwin) dropped.push_back(corner);
    }
    // Erased after the loop, which still walks over the polygon and searches it.
    std::erase_if(polygon, isDropped);
  }
  std::erase_if(polygons, [](auto& polygon) { return polygon.empty(); });
  return polygons;
}
