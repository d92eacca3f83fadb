/*
 * Answers from fixed lists which entities and building footprints have special animations. The
 * names of the building animations are spelled out once from the footprint table and kept in a
 * set, so that asking for one is a simple lookup.
 */
#include "game/city/views/ViewHelper.h"
#include "game/rules/Ids.h"

#include <algorithm>
#include <set>

namespace {

enum class Drawn { Plain, Tall, ByFacing };

struct {
  int x, y;
  Drawn drawn;
  int steps;  // that have workers
} constexpr footprints[] = {
    {2, 2, Drawn::Tall, 2},      {3, 2, Drawn::ByFacing, 3}, {3, 3, Drawn::Plain, 3},    {4, 3, Drawn::ByFacing, 3},
    {4, 4, Drawn::Plain, 5},     {4, 5, Drawn::ByFacing, 3}, {5, 4, Drawn::ByFacing, 3}, {5, 5, Drawn::Plain, 10},
    {5, 6, Drawn::ByFacing, 3},  {6, 4, Drawn::ByFacing, 0}, {6, 6, Drawn::Plain, 6},    {6, 7, Drawn::ByFacing, 9},
    {6, 8, Drawn::ByFacing, 0},  {6, 9, Drawn::ByFacing, 5}, {7, 7, Drawn::Plain, 5},    {8, 8, Drawn::Plain, 0},
    {8, 10, Drawn::ByFacing, 3},
};

// The row {2, 2, Tall, 2} gives building_dust_2_2_anim_tall_x2, its firework twin, and
// building_workfolk_2_2_anim_tall_01_x2 and the same with 02. ByFacing rows give each name twice,
// with _se and _sw. A row with 0 steps still gets dust and firework.
std::set<std::string> MakeNames() {
  // Step 12 lies beyond the 10 steps of the 5 by 5 row, so it is added by hand.
  std::set<std::string> names{"building_workfolk_5_5_anim_12_x2"};
  for (auto [x, y, drawn, steps] : footprints) {
    std::string tall = drawn == Drawn::Tall ? "_tall" : "";
    for (std::string facing : drawn == Drawn::ByFacing ? std::vector<std::string>{"_se", "_sw"} : std::vector<std::string>{""}) {
      for (auto* kind : {"dust", "firework"}) names.insert(fmt::format("building_{}_{}_{}_anim{}{}_x2", kind, x, y, tall, facing));
      for (int step = 1; step <= steps; ++step)
        names.insert(fmt::format("building_workfolk_{}_{}_anim{}_{:02}{}_x2", x, y, tall, step, facing));
    }
  }
  return names;
}

bool IsOneOf(std::initializer_list<int> ids, int id) { return std::ranges::count(ids, id) > 0; }

}  // namespace

bool ViewHelper::ExistStandartBuildAnim(const std::string& name) {
  static const auto names = MakeNames();
  return names.contains(name);
}

// The step matters for SHAR_ID only: it has to be 1, and a missing step gives false.
bool ViewHelper::CheckColliderOnly(int entityId, std::optional<int> step) {
  using E = EntityID;
  return IsOneOf({E::PONY_ID, E::DEER_ID, E::YETI_ID, E::FOREST_SPIRIT_ID}, entityId) || (entityId == E::SHAR_ID && step == 1);
}

bool ViewHelper::CheckWaitForAnimations(int entityId) {
  using E = EntityID;
  return IsOneOf({E::GLASS_SHAR_SANTA, E::GLASS_SHAR_SNOWMAN, E::SHIP_ID, E::NESSY_ID}, entityId);
}
