#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Describe.h"
#include "game/base/Vector2i.h"
#include "game/rules/LandIds.h"

enum class ExpansionType { Disabled = 0, Opened = 1, Closed = 2, Bridge = 3, Railway = 4, Airport = 5, Temporary = 99, Undefined = 100 };

// The sides of a piece of land.
enum class ExpansionBorder { LeftTop, RightTop, RightBottom, LeftBottom };
constexpr auto NamesOf(ExpansionBorder) {
  using enum ExpansionBorder;
  return Names<ExpansionBorder>({{"LeftTop", LeftTop}, {"RightTop", RightTop}, {"RightBottom", RightBottom}, {"LeftBottom", LeftBottom}});
}

// Where the squares of land lie, and what the map says of them.
struct ExpansionIds {
  static constexpr int EXPANSION_SIZE = LandIds::side, EXPANSIONS_LIMIT_PER_LOCATION = LandIds::mostPerLocation;

  static int GetLocationOrderId(const std::string& location);
  static std::string GetLocation(int id);

  static Vector2i GetExpansionPosition(int id);  // its first cell
  static Vector2i GetMiddle(int id) { return GetExpansionPosition(id) + Vector2i(EXPANSION_SIZE / 2, EXPANSION_SIZE / 2); }
  static int GetExpansionIdByPosition(Vector2i cell, const std::string& location);  // whether there is such land or not
  static std::optional<int> GetExistingExpansionIdByPosition(Vector2i cell, const std::string& location);
  static bool IsExpansionEnabled(int id);

  static Vector2i CellBeyond(int id, ExpansionBorder side);
  static std::optional<int> GetNeighbourId(int id, ExpansionBorder side);
  static std::vector<int> GetNeighbors(int id);  // on the current map
};
