#pragma once
#include "engine/base/Describe.h"

// What is being done with an entity on the map.
enum class MoveEntityAction {
  None,
  Moving,  // one that stands there is moved or turned
  MovingFromWarehouse,
  Placing,                // bought in the shop
  ContinuousPlacingCore,  // the first of a row of roads or fences drawn in one go
  ContinuousPlacingSub,
  FromItem,
  ContinuousSelecting
};
constexpr auto NamesOf(MoveEntityAction) {
  using enum MoveEntityAction;
  return Names<MoveEntityAction>({{"None", None},
                                  {"Moving", Moving},
                                  {"MovingFromWarehouse", MovingFromWarehouse},
                                  {"Placing", Placing},
                                  {"ContinuousPlacingCore", ContinuousPlacingCore},
                                  {"ContinuousPlacingSub", ContinuousPlacingSub},
                                  {"FromItem", FromItem},
                                  {"ContinuousSelecting", ContinuousSelecting}});
}
