/*
 * Turns ids of land into cells, neighbours and locations, and cells back into ids. The arithmetic
 * comes from LandIds and can give an id to a place that has no land, so the map database is asked
 * separately whether land is there. A neighbour is found by stepping one cell over a side and
 * looking up what lies under that cell.
 */
#include "game/city/map/ExpansionIds.h"

#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/MapDB.h"

int ExpansionIds::GetLocationOrderId(const std::string& location) { return LandIds::OrderOf(location); }

std::string ExpansionIds::GetLocation(int id) {
  int order = id / EXPANSIONS_LIMIT_PER_LOCATION;
  // Each location has a block of ids. An order below zero or past the end of the list falls back
  // to the first location.
  return std::string(LandIds::locations[order > 0 && order < int(LandIds::locations.size()) ? order : 0]);
}

Vector2i ExpansionIds::GetExpansionPosition(int id) {
  auto [column, row] = LandIds::PlaceOf(id);
  return {column * EXPANSION_SIZE, row * EXPANSION_SIZE};
}

int ExpansionIds::GetExpansionIdByPosition(Vector2i cell, const std::string& location) { return LandIds::IdAt(cell.x, cell.y, location); }

std::optional<int> ExpansionIds::GetExistingExpansionIdByPosition(Vector2i cell, const std::string& location) {
  int id = GetExpansionIdByPosition(cell, location);
  return IsExpansionEnabled(id) ? std::optional(id) : std::nullopt;
}

// An id the database doesn't know counts as not enabled, so an id worked out from a cell can be
// passed in unchecked.
bool ExpansionIds::IsExpansionEnabled(int id) {
  auto* land = DataBaseController::Instance().mapDB->GetExpansionData(id);
  return land && land->group != int(ExpansionType::Disabled) && land->group != int(ExpansionType::Temporary);
}

Vector2i ExpansionIds::CellBeyond(int id, ExpansionBorder side) {
  constexpr int half = EXPANSION_SIZE / 2;
  Vector2i first = GetExpansionPosition(id);
  switch (side) {
    case ExpansionBorder::LeftTop: return first + Vector2i(-1, half);
    case ExpansionBorder::RightTop: return first + Vector2i(half, -1);
    case ExpansionBorder::RightBottom: return first + Vector2i(EXPANSION_SIZE, half);
    case ExpansionBorder::LeftBottom: break;
  }
  // LeftBottom leaves the switch and ends here, one row past the last, since the piece's own rows
  // end at first.y + EXPANSION_SIZE - 1.
  return first + Vector2i(half, EXPANSION_SIZE);
}

std::optional<int> ExpansionIds::GetNeighbourId(int id, ExpansionBorder side) {
  return GetExistingExpansionIdByPosition(CellBeyond(id, side), GetLocation(id));
}

std::vector<int> ExpansionIds::GetNeighbors(int id) {
  using enum ExpansionBorder;
  std::vector<int> found;
  for (auto side : {RightTop, LeftBottom, LeftTop, RightBottom}) {
    // The grid is asked first, so a cell off the current map gives no neighbour, whatever id it
    // would work out to.
    auto neighbour = MapController::Instance()->Map->Grid.Contains(CellBeyond(id, side)) ? GetNeighbourId(id, side) : std::nullopt;
    if (neighbour) found.push_back(*neighbour);
  }
  return found;
}
