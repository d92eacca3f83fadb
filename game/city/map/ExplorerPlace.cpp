/*
 * Keeps the explorer's last cell in the player's variables, one variable per location, named
 * CHARACTER_POS followed by the location.
 */
#include "game/city/map/ExplorerPlace.h"

#include "game/profile/ClientVars.h"
#include "game/profile/Player.h"

namespace {

constexpr const char* CHARACTER_POSITION = "CHARACTER_POS";

struct SavedCell {
  int x = 0, y = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("x", x);
    f("y", y);
  }
};

}  // namespace

std::optional<Vector2i> ExplorerPlace::Load(const std::string& location) {
  auto saved = Player::Vars().GetVar<SavedCell>(CHARACTER_POSITION + location);
  // Both at 0 count as nothing saved, as in a fresh SavedCell; a cell such as (0, 5) is returned.
  if (saved.x == 0 && saved.y == 0) return {};
  return Vector2i(saved.x, saved.y);
}

void ExplorerPlace::Save(const std::string& location, Vector2i cell) {
  Player::Vars().SaveVar(CHARACTER_POSITION + location, SavedCell{cell.x, cell.y});
}
